/*
 * Runs the accounting routes against a shop from the fixture and checks that the books agree with
 * each other: chart, ledgers, money accounts, receivables, customer profile and cash book. The
 * tests share one shop and run in order, so vouchers and settings of one are still there in the
 * next. Readings taken beforehand therefore serve as the expected values where a fixed sum would
 * not hold.
 */
import { expect, test } from "vitest";
import type { AccountLedgerResponse } from "#shared/accounting/account-ledgers.ts";
import type { JournalEntryResponse } from "#shared/accounting/journals.ts";
import type { MoneyAccountResponse } from "#shared/accounting/money-accounts.ts";
import type { VoucherResponse } from "#shared/accounting/vouchers.ts";
import type { CustomerFinancials } from "#shared/commerce/customer-financials.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import type { CashBookResponse } from "#shared/reports/cash-statements.ts";
import type { ReceivablesResponse } from "#shared/reports/party-balances.ts";
import { financialYearStartYear } from "#shared/rules/business-date.ts";
import { openShop, today } from "../shop.fixture.ts";

const { till } = await openShop();

const read = <Answer>(path: string) => till.get<Answer>(`GET /api/v1/accounting${path}`);
const chart = async () => (await read<Page<AccountWithBalance>>("/accounts?includeGroups=false")).items;

test("an account has one balance, wherever it is read, and a void voucher leaves it as it was", async () => {
  const before = await chart();
  const codeOf = (code: string) => before.find((account) => account.code === code);
  const cash = codeOf("1101");
  // Both sides come to 250. The order of the lines matters further down, where the reversal is
  // compared line by line.
  const lines = [
    { accountId: codeOf("6100")?.id, debit: "250" },
    { accountId: cash?.id, credit: "250" },
  ];
  const input = { type: "payment", voucherDate: today, lines };
  const { id, journalEntryId } = await till.get<VoucherResponse>("POST /api/v1/accounting/vouchers", input);

  const moneyAccounts = await read<MoneyAccountResponse[]>("/money-accounts");
  for (const account of await chart()) {
    const ledger = await read<AccountLedgerResponse>(`/accounts/${account.id}/ledger`);
    const money = moneyAccounts.find((one) => one.id === account.id);
    // The ledger signs its balance and the chart does not, so the minus goes before comparing:
    // "-250.00" must match "250.00".
    expect(ledger.closingBalance.replace("-", ""), account.name).toBe(account.balance);
    // An account that is no money account falls back to its own ledger balance here and passes by
    // itself.
    expect(money?.balance ?? ledger.closingBalance, account.name).toBe(ledger.closingBalance);
  }

  const reason = "Entered twice";
  const { voidEntryId } = await till.get<VoucherResponse>(`POST /api/v1/accounting/vouchers/${id}/void`, {
    reason,
  });
  const [posted, reversal] = await Promise.all(
    [journalEntryId, voidEntryId].map((entry) => read<JournalEntryResponse>(`/journal-entries/${entry}`)),
  );
  // A reversal swaps the sides: the line with 250 in debit comes back with 250 in credit, in the
  // same place.
  expect(reversal?.lines.map(({ credit }) => credit)).toEqual(posted?.lines.map(({ debit }) => debit));
  expect((await chart()).find((account) => account.id === cash?.id)?.balance).toBe(cash?.balance);
});

test("a customer's debt that a voucher writes off is owed nowhere, and owed again once the voucher is void", async () => {
  const accounts = await chart();
  const debtors = accounts.find(({ roles }) => roles.includes("accounts_receivable"))?.id;
  const expense = accounts.find(({ code }) => code === "6100")?.id;
  const owing = async () => (await read<ReceivablesResponse>("/receivables")).rows;
  // More than one open invoice, so that a single credit has to settle several. The fixture must
  // hold such a customer.
  const [debtor] = (await owing()).filter(({ openInvoices }) => openInvoices > 1);
  const { customerId, outstanding = "" } = debtor ?? {};
  const profile = () => till.get<CustomerFinancials>(`GET /api/v1/customers/${customerId}/financials`);
  const before = await profile();

  // The credit carries the customer, which ties it to their debt. The amount is all they owe, so
  // nothing may stay open.
  const lines = [
    { accountId: expense, debit: outstanding },
    { accountId: debtors, credit: outstanding, customerId },
  ];
  const input = { type: "journal", voucherDate: today, lines };
  const { id } = await till.get<VoucherResponse>("POST /api/v1/accounting/vouchers", input);
  expect((await owing()).some((row) => row.customerId === customerId)).toBe(false);
  expect(await profile()).toMatchObject({ openInvoiceCount: 0, openInvoicesTotal: "0.00" });

  await till.get(`POST /api/v1/accounting/vouchers/${id}/void`, { reason: "They paid after all" });
  // The whole profile is compared, so everything in it must return, not just the two figures
  // checked above.
  expect(await profile()).toEqual(before);
});

test("what is cancelled later stays in the days before, also in rewritten books, and a year's costs end with it", async () => {
  const year = financialYearStartYear(today);
  // Both days fall in the last month of the financial year before the present one, as years here
  // begin in April.
  const [lastYear, closed] = [`${year}-03-20`, `${year}-03-31`];
  const codes = new Map((await chart()).map(({ id, code }) => [code, id]));
  const [cost, cash] = [codes.get("6100"), codes.get("1101")];
  const balanceOf = async (id = "") => (await chart()).find((account) => account.id === id)?.balance;
  const before = await balanceOf(cost);
  const lines = [
    { accountId: cost, debit: "5000" },
    { accountId: cash, credit: "5000" },
  ];
  const input = { type: "payment", voucherDate: lastYear, lines };
  const { id } = await till.get<VoucherResponse>("POST /api/v1/accounting/vouchers", input);
  // The chart shows a cost for the current year only, so 5000 in March must not move it.
  expect(await balanceOf(cost)).toBe(before);
  const ledger = (window: string) => read<AccountLedgerResponse>(`/accounts/${cost}/ledger?${window}`);
  expect((await ledger(`dateFrom=${year}-04-01`)).openingBalance).toBe("0.00");

  // Set before the void, so that the void happens under this mode. The setting stays for the tests
  // below.
  await till.get("PUT /api/v1/settings/billing", { value: { editRecordMode: "rewrite" } });
  await till.get(`POST /api/v1/accounting/vouchers/${id}/void`, { reason: "Never paid" });
  const book = await till.get<CashBookResponse>(
    `GET /api/v1/reports/cash-book?from=${year}-03-01&to=${closed}&accountId=${cash}`,
  );
  // The void is made after March, so March still shows the payment: cash is down by 5000, the cost
  // up by 5000. The sums are exact, so any other posting to these accounts in that year would
  // shift them.
  expect([book.closing, (await ledger(`dateFrom=${year}-03-01&dateTo=${closed}`)).closingBalance]).toEqual([
    "-5000.00",
    "5000.00",
  ]);
});

test("a ledger that is narrowed to some entries shows fewer rows, and the account's own balances", async () => {
  const cash = (await chart()).find(({ code }) => code === "1101")?.id;
  // The expected rows are picked from the whole reading, so the ledger must fit in the 200 rows
  // asked for.
  const ledger = (window: string) =>
    read<AccountLedgerResponse>(`/accounts/${cash}/ledger?limit=200${window}`);
  const [whole, narrowed] = [await ledger(""), await ledger("&kinds=expense")];
  const { openingBalance, closingBalance, rows } = whole;
  expect(narrowed).toMatchObject({ openingBalance, closingBalance });
  const own = rows.filter(({ sourceType }) => sourceType.startsWith("expense"));
  // Without this, two empty lists would pass as equal.
  expect(own.length).toBeGreaterThan(0);
  expect(narrowed.rows).toEqual(own);
});

test("an account that automatic entries post to stays, and keeps its code to itself", async () => {
  // Read with groups, unlike `chart`, so that a group account can be found as the parent.
  const [parent] = (await read<Page<AccountWithBalance>>("/accounts")).items.filter(
    ({ code }) => code === "7000",
  );
  const account = await till.get<AccountWithBalance>("POST /api/v1/accounting/accounts", {
    name: "Goodwill given",
    parentId: parent?.id,
  });
  const money = { kind: "bank", name: "Second bank", code: account.code };
  expect((await till.call("POST /api/v1/accounting/money-accounts", money)).error?.code).toBe("CONFLICT");

  const remove = () => till.call(`DELETE /api/v1/accounting/accounts/${account.id}`);
  const discounts = (accountId?: string) =>
    till.get("PUT /api/v1/accounting/posting-rules", { role: "discount_allowed", accountId });
  // Remembered before the rule is moved, to put it back: the account can go only once the rule no
  // longer points to it.
  const usual = (await chart()).find(({ roles }) => roles.includes("discount_allowed"))?.id;
  await discounts(account.id);
  expect((await remove()).error?.code).toBe("CONFLICT");
  await discounts(usual);
  expect((await remove()).error).toBeUndefined();
});
