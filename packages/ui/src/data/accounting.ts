import { type QueryKey, useQuery } from "@tanstack/react-query";
import type { LedgerQuery } from "#shared/accounting/account-ledgers.ts";
import type { AccountListQuery } from "#shared/accounting/accounts.ts";
import type { JournalEntryListQuery } from "#shared/accounting/journals.ts";
import type { PostingRuleInput } from "#shared/accounting/posting-rules.ts";
import type { AccountingOverviewQuery } from "#shared/reports/accounting-overview.ts";
import type { PayablesQuery, ReceivablesQuery } from "#shared/reports/party-balances.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { useAnswer } from "./last-answer.ts";
import { lookFirst } from "./look-first.ts";
import { shows } from "./once-write.ts";
import { readWhole, useById, usePages } from "./reads.ts";
import { useSaveOnce, useUpdate, useWrite } from "./writes.ts";

export const ACCOUNTING_STALE_MS = 30_000;
const RULES_STALE_MS = 5 * 60_000;

export const accountingKeys = {
  overview: (range: object = {}) => ["accounting", "overview", range],
  accounts: (filter: object = {}) => ["accounting", "accounts", filter],
  accountsSummary: ["accounting", "accounts", "summary"],
  ledger: (accountId: string, filter: object = {}) => ["accounting", "ledger", accountId, filter],
  postingRules: ["accounting", "posting-rules"],
  entries: (filter: object = {}) => ["accounting", "entries", filter],
  entry: (id: string) => ["accounting", "entry", id],
  receivables: (filter: object = {}) => ["accounting", "receivables", filter],
  payables: (filter: object = {}) => ["accounting", "payables", filter],
} as const;

/** Figures of the books, which every sale moves. */
export const useBooks = <Answer>(queryKey: QueryKey, queryFn: () => Promise<Answer>) =>
  useQuery({ queryKey, staleTime: ACCOUNTING_STALE_MS, queryFn });

export const useAccountingOverview = ({ dateFrom, dateTo }: Filters<AccountingOverviewQuery> = {}) => {
  const range = { ...(dateFrom && { dateFrom }), ...(dateTo && { dateTo }) };
  return useBooks(accountingKeys.overview(range), () => api.accounting.overview(range));
};

export const useAccountingAccounts = (filter?: Filters<AccountListQuery>) =>
  useBooks(accountingKeys.accounts(filter), () => api.accounting.accounts(filter));

export const useAccountsSummary = () =>
  useBooks(accountingKeys.accountsSummary, api.accounting.accountsSummary);

export type LedgerFilter = Omit<Filters<LedgerQuery>, "cursor">;

export const useAccountLedger = (accountId: string | null | undefined, filter?: LedgerFilter) =>
  usePages(
    accountingKeys.ledger(accountId ?? "", filter),
    (cursor) => api.accounting.ledger(accountId ?? "", { ...filter, cursor }),
    { enabled: Boolean(accountId), staleTime: ACCOUNTING_STALE_MS },
  );

export const fetchWholeLedger = (accountId: string, filter?: LedgerFilter) =>
  readWhole((cursor) => api.accounting.ledger(accountId, { ...filter, cursor }));

export const usePostingRules = () =>
  useQuery({
    queryKey: accountingKeys.postingRules,
    staleTime: RULES_STALE_MS,
    queryFn: api.accounting.postingRules,
  });

export const useJournalEntries = (filter?: Omit<Filters<JournalEntryListQuery>, "cursor">) =>
  usePages(
    accountingKeys.entries({ ...filter, paged: true }),
    (cursor) => api.accounting.journalEntries({ ...filter, cursor }),
    { staleTime: ACCOUNTING_STALE_MS },
  );

export const useJournalEntry = (id: string | null | undefined) =>
  useById(accountingKeys.entry(id ?? ""), id, api.accounting.journalEntry);

export const voucherQueryKeys = { one: (id: string) => ["accounting", "voucher", id] } as const;

export const useVoucher = (id: string | null | undefined) =>
  useById(voucherQueryKeys.one(id ?? ""), id, api.accounting.voucher);

export const useReceivables = (filter: Filters<ReceivablesQuery> = {}) =>
  useAnswer(
    filter,
    useBooks(accountingKeys.receivables(filter), () => api.accounting.receivables(filter)),
  );

export const usePayables = (filter: Filters<PayablesQuery> = {}) =>
  useAnswer(
    filter,
    useBooks(accountingKeys.payables(filter), () => api.accounting.payables(filter)),
  );

/** Whatever is written into the books may move any of their figures. */
export const useAccountingWrite = <Input, Answer>(write: (input: Input) => Promise<Answer>) =>
  useWrite(write);

const newAccount = lookFirst(api.accounting.createAccount, async (account) =>
  (await api.accounting.accounts({})).items.filter((row) => shows(row, account)),
);
export const useCreateAccount = () =>
  useSaveOnce({
    ...newAccount,
    about: ({ name }) => `account ${name}`,
    nameOf: ({ code, name }) => `${code} ${name}`,
  });

// The account may be one that money is kept in, and the settings carry those too.
export const useUpdateAccount = () => useUpdate(api.accounting.updateAccount, "settings");

export const useSetPostingRule = () =>
  useAccountingWrite(({ role, accountId }: PostingRuleInput) =>
    api.accounting.setPostingRule(role, accountId),
  );
