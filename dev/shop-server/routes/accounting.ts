import { randomUUID } from "node:crypto";
import { LedgerQuerySchema } from "#shared/accounting/account-ledgers.ts";
import {
  AccountCreateInputSchema,
  AccountListQuerySchema,
  type AccountResponse,
  AccountUpdateInputSchema,
} from "#shared/accounting/accounts.ts";
import {
  CreateMoneyAccountSchema,
  MONEY_ACCOUNT_PARENT_CODES,
  type MoneyAccountResponse,
  MoneyAccountResponseSchema,
  MoneyOpeningBalanceSchema,
  UpdateMoneyAccountSchema,
} from "#shared/accounting/money-accounts.ts";
import { PostingRuleInputSchema } from "#shared/accounting/posting-rules.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { addDays, businessDate, financialYearOf } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, newRecord, pageOf, sortedBy } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import { balances, withBalance } from "../trade/books.ts";
import { accountLedger, entrySummary, journalOf } from "../trade/journal.ts";
import { payables, receivables } from "../trade/party-balances.ts";
import { beforeTax, billsBetween } from "../trade/sales-figures.ts";

const RECENT_ENTRIES = 8;

function accounts(call: Call) {
  const { type, includeInactive, includeGroups, search, limit } = call.filters(AccountListQuerySchema);
  const sums = balances(call.shop);
  const rows = call.shop.accounts
    .all()
    .filter(
      (account) =>
        (!type || account.type === type) &&
        (account.isActive || includeInactive) &&
        (!account.isGroup || includeGroups !== false) &&
        (!search || holds([account.name, account.code], search)),
    );
  // The chart is one tree, so it comes whole unless a page of it is asked for.
  call.query.limit = String(limit ?? rows.length);
  return pageOf(
    call,
    sortedBy(rows, (account) => account.code),
    (account) => withBalance(call.shop, account, sums),
  );
}

function nextCode(call: Call, parent: AccountResponse): string {
  const taken = new Set(call.shop.accounts.all().map((account) => account.code));
  let code = Number(parent.code) + 1;
  while (taken.has(String(code))) code += 1;
  return String(code);
}

function createAccount(call: Call): AccountResponse {
  const { code, name, parentId, isGroup = false, description = null } = call.read(AccountCreateInputSchema);
  const parent = call.shop.accounts.find(parentId);
  if (call.shop.accounts.all().some((account) => account.code === code)) throw conflict("That code is taken");
  const { type, taxHead, gstRate } = parent;
  const known = {
    id: randomUUID(),
    code: code ?? nextCode(call, parent),
    name,
    parentId,
    isGroup,
    description,
  };
  return call.shop.accounts.put({
    ...known,
    type,
    taxHead,
    gstRate,
    isSystem: false,
    isActive: true,
    createdAt: call.time,
  });
}

function summary(call: Call) {
  const sums = balances(call.shop);
  const rows = call.shop.accounts.all().filter((account) => !account.isGroup && account.isActive);
  const total = (own: AccountResponse[], isDebit: boolean) =>
    own.reduce((sum, account) => {
      const paise = sums.get(account.id) ?? 0n;
      return paise > 0n === isDebit ? sum + paise : sum;
    }, 0n);
  const groups = [...new Set(rows.map((account) => account.type))].map((type) => {
    const own = rows.filter((account) => account.type === type);
    const net = total(own, true) + total(own, false);
    return {
      type,
      accountCount: own.length,
      balance: toRupees(net < 0n ? -net : net),
      direction: net < 0n ? "credit" : "debit",
    };
  });
  const [totalDebit, totalCredit] = [toRupees(total(rows, true)), toRupees(-total(rows, false))];
  return {
    groups,
    activeCount: rows.length,
    totalDebit,
    totalCredit,
    isBalanced: totalDebit === totalCredit,
  };
}

function overview(call: Call) {
  const today = businessDate(call.now);
  const periodFrom = call.query.dateFrom ?? `${today.slice(0, 7)}-01`;
  const periodTo = call.query.dateTo ?? today;
  const bills = billsBetween(call, periodFrom, periodTo);
  const revenue = beforeTax(bills);
  const spent = call.shop.expenses
    .all()
    .filter((row) => row.status === "paid" && row.expenseDate >= periodFrom && row.expenseDate <= periodTo)
    .reduce((sum, row) => sum + toPaiseSigned(row.totalAmount), 0n);
  const money = (isCash: boolean) =>
    call.shop.moneyAccounts
      .all()
      .filter((account) => (account.kind === "cash") === isCash)
      .reduce((sum, account) => sum + toPaiseSigned(account.balance ?? "0"), 0n);
  const year = financialYearOf(today);
  const owed = receivables(call).aging;
  const owing = payables(call).aging;
  const soon = toPaiseSigned(owed.days1To30.amount) + toPaiseSigned(owed.days31To60.amount);
  const dueSoon = {
    amount: toRupees(soon),
    partyCount: owed.days1To30.partyCount + owed.days31To60.partyCount,
  };
  return {
    financialYear: `20${year.slice(0, 2)}-${year.slice(2)}`,
    periodFrom,
    periodTo,
    entryCount: bills.length,
    unpostedCount: 0,
    isBalanced: true,
    revenue: toRupees(revenue),
    expenses: toRupees(spent),
    revenueDeltaPct: null,
    expensesDeltaPct: null,
    netProfit: toRupees(revenue - spent),
    netMarginPct: revenue > 0n ? ((Number(revenue - spent) / Number(revenue)) * 100).toFixed(2) : "0.00",
    cash: toRupees(money(true)),
    bank: toRupees(money(false)),
    cashAndBank: toRupees(money(true) + money(false)),
    recentEntries: journalOf(call.shop).slice(0, RECENT_ENTRIES).map(entrySummary),
    receivables: { total: owed.total, current: owed.current, dueSoon, overdue: owed.days60Plus },
    payables: { total: owing.total, notDue: owing.notDue, dueSoon: owing.dueIn7Days, overdue: owing.overdue },
    gstPayable: toRupees(bills.reduce((sum, bill) => sum + toPaiseSigned(bill.taxAmount), 0n)),
    gstDueDate: `${addDays(`${periodTo.slice(0, 7)}-28`, 5).slice(0, 7)}-20`,
  };
}

function ledger(call: Call) {
  const { cursor, limit, ...window } = call.filters(LedgerQuerySchema);
  const accountId = call.param("id");
  const closing = balances(call.shop).get(accountId) ?? 0n;
  const { rows, ...whole } = accountLedger(call.shop, accountId, closing, window);
  const page = pageOf(call, rows, (row) => row);
  return { ...whole, rows: page.items, nextCursor: page.nextCursor };
}

const postingRules = ({ shop }: Call) =>
  [...shop.postingRules].map(([role, accountId]) => {
    const { code: accountCode, name: accountName } = shop.accounts.find(accountId);
    return { role, accountId, accountCode, accountName };
  });

function createMoneyAccount(call: Call): MoneyAccountResponse {
  const input = call.read(CreateMoneyAccountSchema);
  const { shop } = call;
  const group = shop.accounts
    .all()
    .find((account) => account.code === MONEY_ACCOUNT_PARENT_CODES[input.kind]);
  const parent = shop.accounts.get(input.parentId) ?? group;
  const code = input.code ?? (parent ? nextCode(call, parent) : "1199");
  const account = newRecord(
    MoneyAccountResponseSchema,
    { ...input, code, balance: "0.00", isActive: true },
    call.time,
  );
  const { id, name } = account;
  const chart = {
    description: input.description ?? null,
    taxHead: null,
    gstRate: null,
    isSystem: false,
    isActive: true,
  };
  shop.accounts.put({
    ...chart,
    id,
    code,
    name,
    type: "asset",
    parentId: parent?.id ?? null,
    isGroup: false,
    createdAt: call.time,
  });
  return keepOneDefault(call, account);
}

function keepOneDefault({ shop }: Call, account: MoneyAccountResponse): MoneyAccountResponse {
  for (const other of shop.moneyAccounts.all()) {
    const gives = account.isInvoiceDefault && other.isInvoiceDefault && other.id !== account.id;
    if (gives) shop.moneyAccounts.change(other.id, { isInvoiceDefault: false });
  }
  return shop.moneyAccounts.put(account);
}

export const accountingRoutes = [
  route("GET /accounting/overview", "accounting.view", overview),
  route("GET /accounting/accounts", "shop", accounts),
  route("GET /accounting/accounts/summary", "accounting.view", summary),
  route("POST /accounting/accounts", "accounting.account.manage", createAccount),
  route("PATCH /accounting/accounts/{id}", "accounting.account.manage", (call) => {
    const changes = Object.entries(call.read(AccountUpdateInputSchema)).filter(
      ([, value]) => value !== undefined,
    );
    return call.shop.accounts.change(call.param("id"), Object.fromEntries(changes));
  }),
  route("DELETE /accounting/accounts/{id}", "accounting.account.manage", (call) => {
    const account = call.shop.accounts.find(call.param("id"));
    if (account.isSystem) throw conflict("An account of the standard chart stays");
    call.shop.accounts.remove(account.id);
    return { ok: true };
  }),
  route("GET /accounting/accounts/{id}/ledger", "accounting.view", ledger),
  route("GET /accounting/posting-rules", "accounting.view", postingRules),
  route("PUT /accounting/posting-rules", "accounting.account.manage", (call) => {
    const { role, accountId } = call.read(PostingRuleInputSchema);
    call.shop.postingRules.set(role, call.shop.accounts.find(accountId).id);
    return postingRules(call).find((rule) => rule.role === role);
  }),
  route("GET /accounting/trial-balance", "accounting.view", (call) => {
    const sums = balances(call.shop);
    const { totalDebit, totalCredit, isBalanced } = summary(call);
    const rows = call.shop.accounts
      .all()
      .filter((account) => !account.isGroup && (sums.get(account.id) ?? 0n) !== 0n);
    return {
      asOf: call.query.asOf ?? businessDate(call.now),
      rows: rows.map((account) => {
        const { id: accountId, code, name, type, debit, credit } = withBalance(call.shop, account, sums);
        return { accountId, code, name, type, debit, credit };
      }),
      totalDebit,
      totalCredit,
      isBalanced,
    };
  }),

  route("GET /accounting/money-accounts", "shop", (call) => call.shop.moneyAccounts.all()),
  route("POST /accounting/money-accounts", "accounting.account.manage", createMoneyAccount),
  route("PATCH /accounting/money-accounts/{id}", "accounting.account.manage", (call) => {
    const known = call.shop.moneyAccounts.find(call.param("id"));
    const changes = Object.entries(call.read(UpdateMoneyAccountSchema)).filter(
      ([, value]) => value !== undefined,
    );
    return keepOneDefault(call, { ...known, ...Object.fromEntries(changes) });
  }),
  route("POST /accounting/money-accounts/{id}/opening-balance", "accounting.account.manage", (call) => {
    const { amount } = call.read(MoneyOpeningBalanceSchema);
    const { id, balance, hasOpeningBalance } = call.shop.moneyAccounts.find(call.param("id"));
    if (hasOpeningBalance) throw conflict("This account has its opening balance already");
    const opened = toRupees(toPaiseSigned(balance ?? "0") + toPaiseSigned(amount));
    return call.shop.moneyAccounts.change(id, { balance: opened, hasOpeningBalance: true });
  }),
];
