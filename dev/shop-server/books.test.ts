/*
 * Asks the practice shop for its accounting, report and dashboard answers and holds each against
 * its shared schema. A request is a row of line, schema and optional body; faults sends the rows
 * in order and turns what a schema refuses into text. The test first collects ids from the shop,
 * then writes, then reads, and at the end compares all the faults with an empty list, so one run
 * names them all.
 */
import { expect, test } from "vitest";
import { z } from "zod";
import {
  AccountBalancesResponseSchema,
  AccountLedgerResponseSchema,
} from "#shared/accounting/account-ledgers.ts";
import { AccountResponseSchema } from "#shared/accounting/accounts.ts";
import { ActivityLogResponseSchema } from "#shared/accounting/activity-log.ts";
import { CounterpartyLinkResponseSchema } from "#shared/accounting/counterparty.ts";
import {
  type GstSettlementPosition,
  GstSettlementPositionSchema,
  GstSettlementResponseSchema,
} from "#shared/accounting/gst-settlements.ts";
import { JournalEntryResponseSchema } from "#shared/accounting/journals.ts";
import { type MoneyAccountResponse, MoneyAccountResponseSchema } from "#shared/accounting/money-accounts.ts";
import { PostingRuleResponseSchema } from "#shared/accounting/posting-rules.ts";
import { SupplierPaymentResponseSchema } from "#shared/accounting/supplier-payments.ts";
import { VoucherListRowSchema, VoucherResponseSchema } from "#shared/accounting/vouchers.ts";
import type { Page } from "#shared/commerce/fields.ts";
import { refusals } from "#shared/commerce/refusals.fixture.ts";
import {
  AccountingOverviewSchema,
  AccountsSummarySchema,
  type AccountWithBalance,
  AccountWithBalanceSchema,
  JournalEntrySummarySchema,
} from "#shared/reports/accounting-overview.ts";
import { CashBookResponseSchema, CashFlowResponseSchema } from "#shared/reports/cash-statements.ts";
import { DASHBOARD_DETAILS, DashboardDetailSchema } from "#shared/reports/dashboard-details.ts";
import { DashboardSummarySchema, ShiftDashboardSchema } from "#shared/reports/dashboards.ts";
import { GSTR1_SECTIONS, Gstr1ResponseSchema } from "#shared/reports/gstr1.ts";
import { InsightsResponseSchema } from "#shared/reports/insights.ts";
import { PayablesResponseSchema, ReceivablesResponseSchema } from "#shared/reports/party-balances.ts";
import {
  CustomerStatementResponseSchema,
  SupplierStatementResponseSchema,
} from "#shared/reports/party-statements.ts";
import { REPORT_TABLE_IDS } from "#shared/reports/report-ids.ts";
import { BranchCompareResponseSchema, SalesSummaryResponseSchema } from "#shared/reports/sales-summary.ts";
import {
  BalanceSheetResponseSchema,
  ProfitLossResponseSchema,
  TrialBalanceResponseSchema,
} from "#shared/reports/statements.ts";
import { ReportTableSchema } from "#shared/reports/tables.ts";
import { openShop } from "./shop.fixture.ts";

/**
 * Opened once while the file loads, so the requests below all meet the same books, including what
 * earlier ones wrote.
 */
const { till } = await openShop();

/**
 * "GET /insights" is split at the blank and sent as "GET /api/v1/insights". The path itself must
 * hold no blank, since whatever follows a second one would be dropped.
 */
const ask = <Data>(line: string, body?: unknown) => {
  const [method, path] = line.split(" ");
  return till.get<Data>(`${method} /api/v1${path}`, body);
};
/**
 * Takes whichever record the shop lists first, so the test depends on no fixed id. An empty list
 * does not throw here but gives an empty id.
 */
const firstOf = async (path: string) => {
  const [first] = (await ask<Page<{ id: string }>>(`GET ${path}`)).items;
  return first?.id ?? "";
};
/**
 * At least one row is demanded, because an empty list would satisfy any row schema and leave the
 * row itself unchecked.
 */
const page = (row: z.ZodType) => z.object({ items: z.array(row).min(1), nextCursor: z.string().nullable() });

/**
 * The body is left out for requests that only read.
 */
type Asked = [line: string, record: z.ZodType, body?: object];

/** What the shop answers that its record does not allow. */
async function faults(asked: Asked[]): Promise<string[]> {
  const found: string[] = [];
  // One request after another, not all at once, so that the writes reach the shop in the order in
  // which they are listed.
  for (const [line, record, body] of asked) {
    const problems = refusals(record, await ask(line, body));
    // Many rows of a list can be refused for the same reason; equal problems are named once for
    // each request, with the request in front.
    found.push(...[...new Set(problems)].map((problem) => `${line}: ${problem}`));
  }
  return found;
}

test("the shop answers about its books and reports as their records say", async () => {
  // Fetched first because the requests below need account ids, while the test knows accounts by
  // their codes.
  const { items: chart } = await ask<Page<AccountWithBalance>>(
    "GET /accounting/accounts?includeGroups=false",
  );
  const accountOf = (code: string) => chart.find((account) => account.code === code)?.id ?? "";
  const moneyAccounts = await ask<MoneyAccountResponse[]>("GET /accounting/money-accounts");
  // Inside this test the name means the id of the cash account and hides the client of the same
  // name. The helpers above still use the client.
  const till = moneyAccounts.find((account) => account.kind === "cash")?.id ?? "";
  // A settlement has to name a registration and a period; both are taken from the shop's own
  // position instead of being written out here.
  const { registration, period } = await ask<GstSettlementPosition>(
    "GET /accounting/gst-settlements/position",
  );
  const customerId = await firstOf("/customers");
  const supplierId = await firstOf("/suppliers");
  const date = "2026-04-01";
  // The two sides must be equal, as double entry demands: 250 debited to account 6100 and 250
  // credited to the cash account. The voucher and the journal entry share these lines.
  const lines = [
    { accountId: accountOf("6100"), debit: "250" },
    { accountId: till, credit: "250" },
  ];

  // Awaited before the reads begin, so that the vouchers, journal entries and settlement made here
  // can appear in lists that must not be empty. The new account is placed under the same parent as
  // 6100, and the supplier payment allows an advance, so it need not match an open bill.
  const written = await faults([
    ["POST /accounting/vouchers", VoucherResponseSchema, { type: "payment", voucherDate: date, lines }],
    ["POST /accounting/journal-entries", JournalEntryResponseSchema, { entryDate: date, lines }],
    [
      "POST /accounting/accounts",
      AccountResponseSchema,
      { name: "Petrol", parentId: chart.find((account) => account.code === "6100")?.parentId },
    ],
    [
      "PUT /accounting/posting-rules",
      PostingRuleResponseSchema,
      { role: "gst_late_fee", accountId: accountOf("6700") },
    ],
    [
      `POST /accounting/payables/${supplierId}/payments`,
      SupplierPaymentResponseSchema,
      { amount: "100", paymentMethod: "cash", paymentDate: date, allowAdvance: true },
    ],
    [
      "POST /accounting/gst-settlements",
      GstSettlementResponseSchema,
      { registrationId: registration.id, period, paymentDate: date, paidFromAccountId: till },
    ],
  ]);
  // Lists wrapped in page, or marked min(1), must hold a row; the money accounts may come back
  // empty. Sections, report tables and dashboard cards are taken from the shared id lists, so an
  // id added there is asked for here without touching the test. Their callbacks state the type
  // Asked, since a bare array literal would be inferred as an array and not as a tuple.
  const read = await faults([
    ["GET /accounting/accounts", page(AccountWithBalanceSchema)],
    ["GET /accounting/accounts/summary", AccountsSummarySchema],
    [`GET /accounting/accounts/${till}/ledger`, AccountLedgerResponseSchema],
    ["GET /accounting/overview", AccountingOverviewSchema],
    ["GET /accounting/posting-rules", z.array(PostingRuleResponseSchema).min(1)],
    ["GET /accounting/trial-balance", AccountBalancesResponseSchema],
    ["GET /accounting/money-accounts", z.array(MoneyAccountResponseSchema)],
    ["GET /accounting/vouchers", page(VoucherListRowSchema)],
    ["GET /accounting/journal-entries", page(JournalEntrySummarySchema)],
    ["GET /accounting/receivables", ReceivablesResponseSchema],
    ["GET /accounting/payables", PayablesResponseSchema],
    ["GET /accounting/gst-settlements", page(GstSettlementResponseSchema)],
    ["GET /accounting/gst-settlements/position", GstSettlementPositionSchema],

    ["GET /reports/profit-loss", ProfitLossResponseSchema],
    ["GET /reports/balance-sheet", BalanceSheetResponseSchema],
    ["GET /reports/trial-balance", TrialBalanceResponseSchema],
    ["GET /reports/cash-book", CashBookResponseSchema],
    ["GET /reports/cash-flow", CashFlowResponseSchema],
    ["GET /reports/sales-summary", SalesSummaryResponseSchema],
    ["GET /reports/branch-compare", BranchCompareResponseSchema],
    [`GET /reports/customer-statement?customerId=${customerId}`, CustomerStatementResponseSchema],
    [`GET /reports/supplier-statement?supplierId=${supplierId}`, SupplierStatementResponseSchema],
    ...GSTR1_SECTIONS.map((section): Asked => [`GET /reports/gstr1?section=${section}`, Gstr1ResponseSchema]),
    ...REPORT_TABLE_IDS.map((id): Asked => [`GET /reports/table/${id}?withTotal=true`, ReportTableSchema]),

    ["GET /dashboard/summary?period=this-year", DashboardSummarySchema],
    ["GET /dashboard/shift", ShiftDashboardSchema],
    ...DASHBOARD_DETAILS.map(
      (card): Asked => [`GET /dashboard/detail/${card}?period=this-year`, DashboardDetailSchema],
    ),
    ["GET /insights", InsightsResponseSchema],
    [`GET /customers/${customerId}/activity`, ActivityLogResponseSchema],
    [`GET /customers/${customerId}/counterparty`, CounterpartyLinkResponseSchema],
  ]);
  // Compared as text against an empty list, so that a failure prints each request beside what was
  // wrong with its answer.
  expect([...written, ...read]).toEqual([]);
});
