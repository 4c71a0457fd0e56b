import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { ACCOUNTING_STALE_MS } from "./accounting.ts";
import { type Change, useWrite } from "./writes.ts";

export const MONEY_ACCOUNT_QUERY_KEYS = { list: ["accounting", "money-accounts"] } as const;

/** With their balances; the settings carry the same accounts without. */
export const useMoneyAccounts = () =>
  useQuery({
    queryKey: MONEY_ACCOUNT_QUERY_KEYS.list,
    staleTime: ACCOUNTING_STALE_MS,
    queryFn: api.accounting.moneyAccounts,
  });

/** The shop's money accounts also stand in its settings, where every billing screen reads them. */
const useMoneyAccountWrite = <Input, Answer>(write: (input: Input) => Promise<Answer>) =>
  useWrite(write, "settings");

export const useCreateMoneyAccount = () => useMoneyAccountWrite(api.accounting.createMoneyAccount);
export const useUpdateMoneyAccount = () =>
  useMoneyAccountWrite(({ id, input }: Change<typeof api.accounting.updateMoneyAccount>) =>
    api.accounting.updateMoneyAccount(id, input),
  );
export const useMoneyOpeningBalance = () =>
  useMoneyAccountWrite(({ id, input }: Change<typeof api.accounting.enterMoneyOpeningBalance>) =>
    api.accounting.enterMoneyOpeningBalance(id, input),
  );
