import { api } from "#ui/api/endpoints.ts";
import { SETTINGS_QUERY_KEYS } from "./settings.ts";
import { useWrite } from "./writes.ts";

/** The shop's money accounts also stand in its settings, where every billing screen reads them. */
export const useCreateMoneyAccount = () =>
  useWrite(api.accounting.createMoneyAccount, ["accounting"], SETTINGS_QUERY_KEYS.bundle);
