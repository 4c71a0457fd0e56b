/*
 * Reads whole ledgers and saves accounts and posting rules for the accounting screens. Creating an
 * account goes through the helpers for saving once, which are given a way to find the account
 * among those already there.
 */
import type { LedgerQuery } from "#shared/accounting/account-ledgers.ts";
import type { PostingRuleInput } from "#shared/accounting/posting-rules.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { lookFirst } from "./look-first.ts";
import { shows } from "./once-write.ts";
import { readWhole } from "./reads.ts";
import { useSaveOnce, useUpdate, useWrite } from "./writes.ts";

/**
 * The cursor is left out because readWhole supplies it, page by page.
 */
export type LedgerFilter = Omit<Filters<LedgerQuery>, "cursor">;

export const fetchWholeLedger = (accountId: string, filter?: LedgerFilter) =>
  readWhole((cursor) => api.accounting.ledger(accountId, { ...filter, cursor }));

/**
 * Finds rows that already show what was to be created, by reading the accounts without a filter
 * and comparing each one.
 */
const newAccount = lookFirst(api.accounting.createAccount, async (account) =>
  (await api.accounting.accounts({})).items.filter((row) => shows(row, account)),
);
export const useCreateAccount = () =>
  useSaveOnce({
    ...newAccount,
    // Only the name is known before the save; the code is added from the saved row.
    about: ({ name }) => `account ${name}`,
    nameOf: ({ code, name }) => `${code} ${name}`,
  });

// The account may be one that money is kept in, and the settings carry those too.
export const useUpdateAccount = () => useUpdate(api.accounting.updateAccount, "settings");

export const useSetPostingRule = () =>
  useWrite(({ role, accountId }: PostingRuleInput) => api.accounting.setPostingRule(role, accountId));
