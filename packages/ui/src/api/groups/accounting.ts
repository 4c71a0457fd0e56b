/*
 * Turns calls on the shop's books into requests under `/accounting`. A member puts ids into the
 * path and hands it, with filters or a body, to one of the helpers from `calls.ts`: reads go
 * through `get`, changes through `post`, `patch`, `put` or `remove`, and voiding through `end`.
 * The shared schemas and reply types come in by `import type`, so they are gone at run time and
 * nothing here checks a body or a reply against them.
 */
import type {
  AccountBalancesResponse,
  AccountLedgerResponse,
  LedgerQuery,
} from "#shared/accounting/account-ledgers.ts";
import type {
  AccountCreateInputSchema,
  AccountListQuery,
  AccountResponse,
  AccountUpdateInputSchema,
} from "#shared/accounting/accounts.ts";
import type {
  CreateGstSettlementSchema,
  GstSettlementListQuery,
  GstSettlementPosition,
  GstSettlementPositionQuery,
  GstSettlementResponse,
  VoidGstSettlementSchema,
} from "#shared/accounting/gst-settlements.ts";
import type {
  JournalEntryListQuery,
  JournalEntryResponse,
  ManualJournalEntryInputSchema,
} from "#shared/accounting/journals.ts";
import type {
  CreateMoneyAccountSchema,
  MoneyAccountResponse,
  MoneyOpeningBalanceSchema,
  UpdateMoneyAccountSchema,
} from "#shared/accounting/money-accounts.ts";
import type { PostingRole, PostingRuleResponse } from "#shared/accounting/posting-rules.ts";
import type {
  SupplierPaymentInputSchema,
  SupplierPaymentResponse,
} from "#shared/accounting/supplier-payments.ts";
import type {
  VoucherCreateInputSchema,
  VoucherEditInputSchema,
  VoucherListQuery,
  VoucherListRow,
  VoucherResponse,
  VoucherVoidInputSchema,
} from "#shared/accounting/vouchers.ts";
import type {
  AccountingOverview,
  AccountingOverviewQuery,
  AccountsSummary,
  AccountWithBalance,
  JournalEntrySummary,
} from "#shared/reports/accounting-overview.ts";
import type {
  PayablesQuery,
  PayablesResponse,
  ReceivablesQuery,
  ReceivablesResponse,
} from "#shared/reports/party-balances.ts";
import { end, type Filters, get, type Page, patch, path, post, put, remove, type Sent } from "../calls.ts";

/**
 * The keys serve as names too: `nameOf` in `endpoints.ts` reports them, so renaming one changes
 * more than its callers.
 */
export const accounting = {
  overview: (filters?: Filters<AccountingOverviewQuery>) =>
    get<AccountingOverview>(path`/accounting/overview`, filters),

  // The rows are `AccountWithBalance`, while `createAccount` and `updateAccount` answer with
  // `AccountResponse`, so a saved account is not typed to stand in for a row.
  accounts: (filters?: Filters<AccountListQuery>) =>
    get<Page<AccountWithBalance>>(path`/accounting/accounts`, filters),
  accountsSummary: () => get<AccountsSummary>(path`/accounting/accounts/summary`),
  createAccount: (account: Sent<typeof AccountCreateInputSchema>) =>
    post<AccountResponse>(path`/accounting/accounts`, account),
  updateAccount: (id: string, changes: Sent<typeof AccountUpdateInputSchema>) =>
    patch<AccountResponse>(path`/accounting/accounts/${id}`, changes),
  deleteAccount: (id: string) => remove(path`/accounting/accounts/${id}`),
  ledger: (accountId: string, filters?: Filters<LedgerQuery>) =>
    get<AccountLedgerResponse>(path`/accounting/accounts/${accountId}/ledger`, filters),
  postingRules: () => get<PostingRuleResponse[]>(path`/accounting/posting-rules`),
  // The role travels in the body, not in the path, and one call sets one role: to point three
  // roles at accounts takes three calls.
  setPostingRule: (role: PostingRole, accountId: string) =>
    put<PostingRuleResponse>(path`/accounting/posting-rules`, { role, accountId }),

  journalEntries: (filters?: Filters<JournalEntryListQuery>) =>
    get<Page<JournalEntrySummary>>(path`/accounting/journal-entries`, filters),
  journalEntry: (id: string) => get<JournalEntryResponse>(path`/accounting/journal-entries/${id}`),
  createJournalEntry: (entry: Sent<typeof ManualJournalEntryInputSchema>) =>
    post<JournalEntryResponse>(path`/accounting/journal-entries`, entry),
  // Takes a bare string, not a filter object, and wraps it itself. Left out, `asOf` is still a key
  // of the query object, with the value undefined.
  trialBalance: (asOf?: string) => get<AccountBalancesResponse>(path`/accounting/trial-balance`, { asOf }),

  receivables: (filters?: Filters<ReceivablesQuery>) =>
    get<ReceivablesResponse>(path`/accounting/receivables`, filters),
  payables: (filters?: Filters<PayablesQuery>) => get<PayablesResponse>(path`/accounting/payables`, filters),
  recordSupplierPayment: (supplierId: string, payment: Sent<typeof SupplierPaymentInputSchema>) =>
    post<SupplierPaymentResponse>(path`/accounting/payables/${supplierId}/payments`, payment),

  moneyAccounts: () => get<MoneyAccountResponse[]>(path`/accounting/money-accounts`),
  createMoneyAccount: (account: Sent<typeof CreateMoneyAccountSchema>) =>
    post<MoneyAccountResponse>(path`/accounting/money-accounts`, account),
  updateMoneyAccount: (id: string, changes: Sent<typeof UpdateMoneyAccountSchema>) =>
    patch<MoneyAccountResponse>(path`/accounting/money-accounts/${id}`, changes),
  // No reply type is named, so a caller that needs to show what the server now holds has to read
  // it again.
  enterMoneyOpeningBalance: (moneyAccountId: string, balance: Sent<typeof MoneyOpeningBalanceSchema>) =>
    post(path`/accounting/money-accounts/${moneyAccountId}/opening-balance`, balance),

  vouchers: (filters?: Filters<VoucherListQuery>) =>
    get<Page<VoucherListRow>>(path`/accounting/vouchers`, filters),
  voucher: (id: string) => get<VoucherResponse>(path`/accounting/vouchers/${id}`),
  createVoucher: (voucher: Sent<typeof VoucherCreateInputSchema>) =>
    post<VoucherResponse>(path`/accounting/vouchers`, voucher),
  // The action is handed to `end` apart from the record's path, whereas `editVoucher` writes its
  // action into the path and posts.
  voidVoucher: (id: string, reason: Sent<typeof VoucherVoidInputSchema>) =>
    end<VoucherResponse>(path`/accounting/vouchers/${id}`, "void", reason),
  editVoucher: (id: string, changes: Sent<typeof VoucherEditInputSchema>) =>
    post<VoucherResponse>(path`/accounting/vouchers/${id}/edit`, changes),

  // The last part of this path stands where `gstSettlement` puts an id, so
  // `gstSettlement("position")` would ask for the same path under the wrong reply type.
  gstSettlementPosition: (filters?: Filters<GstSettlementPositionQuery>) =>
    get<GstSettlementPosition>(path`/accounting/gst-settlements/position`, filters),
  gstSettlements: (filters?: Filters<GstSettlementListQuery>) =>
    get<Page<GstSettlementResponse>>(path`/accounting/gst-settlements`, filters),
  gstSettlement: (id: string) => get<GstSettlementResponse>(path`/accounting/gst-settlements/${id}`),
  createGstSettlement: (settlement: Sent<typeof CreateGstSettlementSchema>) =>
    post<GstSettlementResponse>(path`/accounting/gst-settlements`, settlement),
  // A settlement can be created and voided through this table but not edited, so a correction
  // means voiding it and creating another.
  voidGstSettlement: (id: string, reason: Sent<typeof VoidGstSettlementSchema>) =>
    end<GstSettlementResponse>(path`/accounting/gst-settlements/${id}`, "void", reason),
};
