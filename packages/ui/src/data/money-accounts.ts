import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { lookFirst } from "./look-first.ts";
import { shows } from "./once-write.ts";
import { type Change, useSaveOnce, useUpdate } from "./writes.ts";

// The shop's money accounts also stand in its settings, where every billing screen reads them.
const newMoneyAccount = lookFirst(api.accounting.createMoneyAccount, async (account) =>
  (await api.accounting.moneyAccounts()).filter((row) => shows(row, account)),
);
export const useCreateMoneyAccount = () =>
  useSaveOnce(
    { ...newMoneyAccount, about: ({ name }) => `money account ${name}`, nameOf: ({ name }) => name },
    "settings",
  );
export const useUpdateMoneyAccount = () => useUpdate(api.accounting.updateMoneyAccount, "settings");
export const useMoneyOpeningBalance = () =>
  useSaveOnce<Change<typeof api.accounting.enterMoneyOpeningBalance>, unknown>(
    {
      about: ({ id }) => `opening balance of money account ${id}`,
      send: ({ id, input }) => api.accounting.enterMoneyOpeningBalance(id, input),
      // An account has only one, and the server refuses a second.
      madeBefore: async ({ id }) =>
        (await api.accounting.moneyAccounts()).find((row) => row.id === id && row.hasOpeningBalance) ?? null,
      nameOf: () => translate("accounting.money.openingTitle"),
      isOfBranch: true,
    },
    "settings",
  );
