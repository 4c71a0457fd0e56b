/*
 * Answers the shop's accounting requests: the chart of accounts, overview figures, ledgers, trial
 * balance, posting rules and money accounts. Balances are summed from the entries in the books as
 * signed paise, debits above zero and credits below, and become rupees only on the way out. The
 * overview gathers its figures from the same summary and money account functions that serve routes
 * of their own. A money account and its account in the chart share one id, so creating, changing
 * and deleting must keep both records in step. The handlers make their own refusals before their
 * first write.
 */
import { randomUUID } from "node:crypto";
import { LedgerQuerySchema } from "#shared/accounting/account-ledgers.ts";
import {
  AccountCreateInputSchema,
  AccountListQuerySchema,
  type AccountResponse,
  type AccountType,
  AccountUpdateInputSchema,
} from "#shared/accounting/accounts.ts";
import { moneyGroupOf } from "#shared/accounting/chart-of-accounts.ts";
import {
  CreateMoneyAccountSchema,
  type MoneyAccountResponse,
  MoneyAccountResponseSchema,
  MoneyOpeningBalanceSchema,
  UpdateMoneyAccountSchema,
} from "#shared/accounting/money-accounts.ts";
import { PostingRuleInputSchema } from "#shared/accounting/posting-rules.ts";
import type { GstHeadAmounts } from "#shared/documents/gst-setoff.ts";
import { type Paise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { addDays, businessDate, financialYearOf } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, named, newRecord, pageOf, sortedBy } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import { accountLedger } from "../trade/account-ledger.ts";
import {
  balancesOf,
  between,
  entriesOf,
  type Moved,
  net,
  sumUp,
  topGroups,
  withBalance,
} from "../trade/account-sums.ts";
import { taxOpen } from "../trade/gst-books.ts";
import { documentAmount, entrySummary } from "../trade/journal.ts";
import { postOpening } from "../trade/openings.ts";
import { payables, receivables } from "../trade/party-balances.ts";
import { deltaPct } from "../trade/sales-figures.ts";
import { windowOf } from "../trade/windows.ts";

const RECENT_ENTRIES = 8;

/**
 * Without the right to view accounting, the sums are taken over an empty list of entries, so the
 * rows keep their usual shape while no real balance gets out. Groups are listed unless
 * includeGroups is exactly false; inactive accounts are left out unless asked for.
 */
function accounts(call: Call) {
  const { type, includeInactive, includeGroups, search, limit } = call.filters(AccountListQuerySchema);
  // Whoever files an item or a cost under an account sees the chart, but not what is in the till.
  const moved = call.may("accounting.view") ? balancesOf(call) : sumUp(call, []);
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
  // The limit written into call.query just above has to be set before this call, because pageOf is
  // given the call and not a limit of its own.
  return pageOf(
    call,
    sortedBy(rows, (account) => account.code),
    (account) => withBalance(call.shop, account, moved),
  );
}

/**
 * The first free number above the parent's own code. With a parent of 1100 and codes 1101 and 1102
 * taken, the loop stops at 1103. Gaps are filled first, and nothing stops the count at the next
 * group's code. Codes are compared as text, so the number is turned back into a string for each
 * look.
 */
function nextCode(call: Call, parent: AccountResponse): string {
  const taken = new Set(call.shop.accounts.all().map((account) => account.code));
  let code = Number(parent.code) + 1;
  while (taken.has(String(code))) code += 1;
  return String(code);
}

/**
 * An omitted code matches no account and passes, which lets createAccount call this before it has
 * picked one. ownId exempts the account being changed, so sending its present code again is no
 * conflict.
 */
function refuseTakenCode({ shop }: Call, code: string | undefined, ownId?: string): void {
  const isTaken = shop.accounts.all().some((account) => account.code === code && account.id !== ownId);
  if (isTaken) throw conflict(`Code ${code} is taken by another account`);
}

/**
 * The chosen code is checked before anything is stored; if none was sent, nextCode finds one under
 * the parent.
 */
function createAccount(call: Call): AccountResponse {
  const { code, name, parentId, isGroup = false, description = null } = call.read(AccountCreateInputSchema);
  const parent = call.shop.accounts.find(parentId);
  refuseTakenCode(call, code);
  // Type, tax head and GST rate come from the parent and not from the request, so a new account is
  // of the same type as the group it sits in.
  const { type, taxHead, gstRate } = parent;
  return call.shop.accounts.put({
    id: randomUUID(),
    code: code ?? nextCode(call, parent),
    name,
    parentId,
    isGroup,
    description,
    type,
    taxHead,
    gstRate,
    isSystem: false,
    isActive: true,
    createdAt: call.time,
  });
}

/**
 * Used for the summary route, for the totals of the trial balance and for the isBalanced flag of
 * the overview. Without asOf, the choice of entries is left to balancesOf.
 */
function summary(call: Call, asOf?: string) {
  const { shop } = call;
  const moved = balancesOf(call, asOf);
  const own = shop.accounts.all().filter((account) => !account.isGroup);
  const active = own.filter((account) => account.isActive);
  // One row for each type that has an active account. The balance is shown without its sign, and
  // direction tells the side: a net of -25000 paise becomes 250 rupees, credit. A net of zero
  // counts as a debit.
  const groups = [...new Set(active.map((account) => account.type))].map((type) => {
    const paise = movedByType(call, moved, type);
    return {
      type,
      accountCount: active.filter((account) => account.type === type).length,
      balance: toRupees(paise < 0n ? -paise : paise),
      direction: paise < 0n ? "credit" : "debit",
    };
  });
  // Inactive accounts stay in these totals, since they can still hold a balance. Groups are left
  // out, or their members' money would be at risk of counting twice. The sum under profitEarlier
  // belongs to no account in this list and has to be added by hand for the two sides to meet.
  const balances = [...own.map(({ id }) => net(moved(id))), net(moved("profitEarlier"))];
  // Multiplying by the side lets one reduce serve both columns. For nets of 500, -300 and -200,
  // side 1 adds up 500; side -1 turns the last two into 300 and 200 and also reaches 500.
  const [totalDebit, totalCredit] = [1n, -1n].map((side) =>
    toRupees(balances.reduce((sum, paise) => (paise * side > 0n ? sum + paise * side : sum), 0n)),
  );
  return {
    groups,
    activeCount: active.length,
    totalDebit,
    totalCredit,
    isBalanced: totalDebit === totalCredit,
  };
}

/** Above zero a debit, below a credit. */
const movedByType = (call: Call, moved: Moved, ...types: AccountType[]) =>
  topGroups(call, ...types).reduce((sum, { id }) => sum + net(moved(id)), 0n);

/** A registration owes its GST as a whole, whichever of its branches is in view. */
function filedWithViewed({ shop, viewedBranches }: Call): string[] {
  // Goes from the viewed branches to their registrations and back to all branches under those. If
  // only branch A is viewed and B files under the same registration, the result holds both.
  const registrations = viewedBranches.map((id) => shop.branches.find(id).registrationId);
  return shop.branches
    .all()
    .flatMap(({ id, registrationId }) => (registrations.includes(registrationId) ? id : []));
}

/** What the earliest month owes that is not settled: each is due on its own day. Below zero, the credit that is left. */
function gstDue(call: Call, until: string): { month: string; paise: Paise } {
  // Months are handled as YYYY-MM text, whose alphabetical order is also the order in time. The
  // sorting and comparing below rely on that.
  const { shop } = call;
  const branchIds = filedWithViewed(call);
  const registrationIds = branchIds.map((id) => shop.branches.find(id).registrationId);
  // Only posted settlements close a period; one in any other status leaves its month open.
  const settled = shop.gstSettlements
    .all()
    .filter(({ status, registrationId }) => status === "posted" && registrationIds.includes(registrationId))
    .map(({ period }) => period);
  const last = until.slice(0, 7);
  const heads = ({ igst, cgst, sgst }: GstHeadAmounts) => igst + cgst + sgst;
  const openIn = (month: string) => {
    // The last month is cut off at until. Earlier months end at day 31 whatever their length: as
    // text, 2025-02-31 sorts after every real day of February.
    const { output, input } = taxOpen(shop, branchIds, month, month === last ? until : `${month}-31`);
    return { month, paise: heads(output) - heads(input) };
  };
  const booked = shop.books.all().filter(({ branchId }) => branchIds.includes(branchId));
  const months = [...new Set(booked.map(({ date }) => date.slice(0, 7)))].sort();
  // A month is open only if it lies after every settled period. With April settled and entries in
  // April, May and June, a view until July leaves May and June.
  const open = months.filter((month) => month < last && settled.every((period) => period < month));
  // The earliest open month with something to pay wins. Months at zero or in credit are passed
  // over, and if none owes anything the last month is returned whatever its sign, which is how a
  // credit can come out.
  return open.map(openIn).find(({ paise }) => paise > 0n) ?? openIn(last);
}

/**
 * Income and expenses follow the requested period, which runs from the first of this month to
 * today by default. Cash and bank are as of today whatever the period, and the recent entries are
 * not narrowed to it either.
 */
function overview(call: Call) {
  const today = businessDate(call.now);
  const { dateFrom = `${today.slice(0, 7)}-01`, dateTo = today } = call.query;
  const window = windowOf(today, { from: dateFrom, to: dateTo }, "");
  const { from: periodFrom, to: periodTo } = window;
  const entries = entriesOf(call);
  // Called once for the period and once for the one before it, so both sides of the change in
  // percent are worked out alike. Income is a credit and comes out below zero; the minus makes
  // revenue a positive figure.
  const earned = (from: string, to: string) => {
    const moved = sumUp(call, between(entries, from, to));
    const expenses = movedByType(call, moved, "cogs", "direct_expense", "indirect_expense");
    return { revenue: -movedByType(call, moved, "income"), expenses };
  };
  const { revenue, expenses } = earned(periodFrom, periodTo);
  const before = earned(window.previousFrom, window.previousTo);

  // Inside this function the name accounts means the money accounts and hides the handler of the
  // same name above.
  const accounts = moneyAccounts(call);
  // Everything that is not of the kind cash counts as bank, so the two figures together cover
  // every money account.
  const money = (isCash: boolean) =>
    accounts
      .filter((account) => (account.kind === "cash") === isCash)
      .reduce((sum, account) => sum + toPaiseSigned(account.balance), 0n);
  const year = financialYearOf(today);
  const owed = receivables(call).aging;
  const owing = payables(call).aging;
  // Soon means the two bands from 1 to 60 days. What is past 60 days goes out as overdue further
  // down, and the current part stays separate.
  const soon = toPaiseSigned(owed.days1To30.amount) + toPaiseSigned(owed.days31To60.amount);
  const dueSoon = {
    amount: toRupees(soon),
    partyCount: owed.days1To30.partyCount + owed.days31To60.partyCount,
  };
  // Measured up to the end of the viewed period, not up to today, so looking at an earlier period
  // can name an earlier month.
  const gst = gstDue(call, periodTo);
  // A year of 2526 is shown as 2025-26. The margin is 25.00 for a revenue of 2000 and expenses of
  // 1500, and 0.00 without revenue, which avoids dividing by zero. slice copies the last entries,
  // so reversing them leaves the list itself alone. Five days after the 28th is always in the next
  // month, even from February or December, so GST for 2025-12 is due on 2026-01-20.
  return {
    financialYear: `20${year.slice(0, 2)}-${year.slice(2)}`,
    periodFrom,
    periodTo,
    entryCount: between(entries, periodFrom, periodTo).length,
    unpostedCount: 0,
    isBalanced: summary(call).isBalanced,
    revenue: toRupees(revenue),
    expenses: toRupees(expenses),
    revenueDeltaPct: deltaPct(revenue, before.revenue),
    expensesDeltaPct: deltaPct(expenses, before.expenses),
    netProfit: toRupees(revenue - expenses),
    netMarginPct: revenue > 0n ? ((Number(revenue - expenses) / Number(revenue)) * 100).toFixed(2) : "0.00",
    cash: toRupees(money(true)),
    bank: toRupees(money(false)),
    cashAndBank: toRupees(money(true) + money(false)),
    recentEntries: entries
      .slice(-RECENT_ENTRIES)
      .reverse()
      .map((entry) => ({ ...entrySummary(entry), amount: documentAmount(call.shop, entry) })),
    receivables: { total: owed.total, current: owed.current, dueSoon, overdue: owed.days60Plus },
    payables: { total: owing.total, notDue: owing.notDue, dueSoon: owing.dueIn7Days, overdue: owing.overdue },
    gstPayable: toRupees(gst.paise),
    gstDueDate: `${addDays(`${gst.month}-28`, 5).slice(0, 7)}-20`,
  };
}

/**
 * Cursor and limit are taken out so that accountLedger works on the whole window. Paging comes
 * afterwards, and the figures beside the rows therefore describe the window and not the page.
 */
function ledger(call: Call) {
  const { cursor, limit, ...window } = call.filters(LedgerQuerySchema);
  const { rows, ...whole } = accountLedger(call, call.param("id"), window);
  const page = pageOf(call, rows, (row) => row);
  return { ...whole, rows: page.items, nextCursor: page.nextCursor };
}

/** With what they hold today: money dated ahead has not moved yet. */
function moneyAccounts(call: Call) {
  // The balance is worked out anew on each call and replaces the one in the stored record. The
  // lookup by account.id works because the chart account has the same id.
  const moved = sumUp(call, between(entriesOf(call), "", businessDate(call.now)));
  return call.shop.moneyAccounts.all().map((account) => ({
    ...account,
    balance: toRupees(net(moved(account.id))),
    hasOpeningBalance: isOpened(call, account),
  }));
}

/** Each branch has its own money in an account that all of them use. */
function isOpened({ shop, viewedBranches }: Call, { id, branchId }: MoneyAccountResponse): boolean {
  // For a shared account the question is asked for the first active branch in view. An opening
  // balance at one branch therefore doesn't stop another from entering its own.
  const here = branchId ?? viewedBranches.find((own) => shop.branches.find(own).isActive);
  return shop.books
    .about(id)
    .some((entry) => entry.source.type === "opening_balance" && entry.branchId === here);
}

/**
 * The shop keeps only role and account id; code and name are looked up on each request, so a
 * renamed account shows up here at once.
 */
const postingRules = ({ shop }: Call) =>
  [...shop.postingRules].map(([role, accountId]) => {
    const { code: accountCode, name: accountName } = shop.accounts.find(accountId);
    return { role, accountId, accountCode, accountName };
  });

/**
 * Makes two records under one id: the money account and the asset account in the chart that its
 * postings go to. Branch and code are checked before either is stored.
 */
function createMoneyAccount(call: Call): MoneyAccountResponse {
  const input = call.read(CreateMoneyAccountSchema);
  if (input.branchId) call.refuseOtherBranch(input.branchId);
  refuseTakenCode(call, input.code);
  const { shop } = call;
  // The group of its kind is the fallback for a parent that was not sent or is not found. The code
  // follows from whichever was chosen, and the fixed one is used only when there is neither.
  const group = moneyGroupOf(shop.accounts.all(), shop.moneyAccounts.all(), input.kind);
  const parent = shop.accounts.get(input.parentId) ?? group;
  const code = input.code ?? (parent ? nextCode(call, parent) : "1199");
  const account = newRecord(MoneyAccountResponseSchema, { ...input, code, isActive: true }, call.time);
  // The id made for the money account is used again for the chart. Entries, balances and deletion
  // all find the pair through it.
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

/**
 * Stores the account and, if it is the invoice default, first takes that mark from any other. An
 * account without the mark changes no other, so there may be no default at all. Both creating and
 * changing a money account must go through here.
 */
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
  route("GET /accounting/accounts/summary", "accounting.view", (call) => summary(call)),
  route("POST /accounting/accounts", "accounting.account.manage", createAccount),
  route("PATCH /accounting/accounts/{id}", "accounting.account.manage", (call) => {
    const { shop } = call;
    const { code, name, isActive, ...changes } = call.read(AccountUpdateInputSchema);
    const known = shop.accounts.find(call.param("id"));
    refuseTakenCode(call, code, known.id);
    // A money account is one record, seen from two sides.
    const shared = {
      code: code ?? known.code,
      name: name ?? known.name,
      isActive: isActive ?? known.isActive,
    };
    // Most accounts have no money account beside them, hence the look first. Fields that were not
    // sent are filled from the known record, so both sides get the same code, name and state.
    if (shop.moneyAccounts.get(known.id)) shop.moneyAccounts.change(known.id, shared);
    return shop.accounts.change(known.id, { ...named(changes), ...shared });
  }),
  route("DELETE /accounting/accounts/{id}", "accounting.account.manage", (call) => {
    // An account can go only if nothing refers to it: no entry line, no account below it, no
    // expense category and no posting rule. All of this is checked before the first removal.
    const account = call.shop.accounts.find(call.param("id"));
    if (account.isSystem) throw conflict("An account of the standard chart stays");
    // Looks through the lines of every entry in the books, whatever its date or branch, because a
    // line holds just the id of its account.
    const isUsed = call.shop.books
      .all()
      .some((entry) => entry.lines.some((line) => line.accountId === account.id));
    if (isUsed) throw conflict("This account has postings. Make it inactive instead.");
    if (call.shop.accounts.all().some(({ parentId }) => parentId === account.id))
      throw conflict("This group still holds accounts. Move them first.");
    const category = call.shop.expenseCategories.all().find(({ accountId }) => accountId === account.id);
    if (category)
      throw conflict(`Expenses of “${category.name}” post to this account. Choose another one there first.`);
    if ([...call.shop.postingRules.values()].includes(account.id))
      throw conflict("Automatic entries post to this account. Choose another one for them first.");
    // Both records go together; a money account left behind would point to a chart account that is
    // gone.
    call.shop.moneyAccounts.remove(account.id);
    call.shop.accounts.remove(account.id);
    return { ok: true };
  }),
  route("GET /accounting/accounts/{id}/ledger", "accounting.view", ledger),
  route("GET /accounting/posting-rules", "accounting.view", postingRules),
  route("PUT /accounting/posting-rules", "accounting.account.manage", (call) => {
    const { role, accountId } = call.read(PostingRuleInputSchema);
    // The id is taken from the account that was found, so a rule is set to an account of the
    // chart. The answer is read back through postingRules and thus has the account's code and
    // name.
    call.shop.postingRules.set(role, call.shop.accounts.find(accountId).id);
    call.shop.accounts.touch(accountId);
    return postingRules(call).find((rule) => rule.role === role);
  }),
  route("GET /accounting/trial-balance", "accounting.view", (call) => {
    // One date serves both the rows and the totals. Passing it to balancesOf but not to summary
    // would set rows of one day beside totals of another.
    const asOf = call.query.asOf ?? businessDate(call.now);
    const moved = balancesOf(call, asOf);
    const { totalDebit, totalCredit, isBalanced } = summary(call, asOf);
    // Accounts with a net of zero are left out, while inactive ones stay as long as they hold
    // something.
    const rows = call.shop.accounts
      .all()
      .filter((account) => !account.isGroup && net(moved(account.id)) !== 0n);
    return {
      asOf,
      rows: rows.map((account) => {
        const { id: accountId, code, name, type, debit, credit } = withBalance(call.shop, account, moved);
        return { accountId, code, name, type, debit, credit };
      }),
      totalDebit,
      totalCredit,
      isBalanced,
    };
  }),

  route("GET /accounting/money-accounts", "accounting.view", moneyAccounts),
  route("POST /accounting/money-accounts", "accounting.account.manage", createMoneyAccount),
  route("PATCH /accounting/money-accounts/{id}", "accounting.account.manage", (call) => {
    const known = call.shop.moneyAccounts.find(call.param("id"));
    const changed = { ...known, ...named(call.read(UpdateMoneyAccountSchema)) };
    // Both the old and the new place are checked, so an account can be neither taken from a branch
    // nor given to one without passing for each. If it was shared and stays shared, nothing is
    // checked.
    const places = [known.branchId, changed.branchId];
    // Kept for one branch, an account that all of them use is taken from the others.
    if (places.some(Boolean)) for (const place of places) call.refuseOtherBranch(place);
    // The money account is stored first, then its name and state are copied to the chart account
    // with the same id.
    const account = keepOneDefault(call, changed);
    const { id, name, isActive } = account;
    call.shop.accounts.change(id, { name, isActive });
    return account;
  }),
  route("POST /accounting/money-accounts/{id}/opening-balance", "accounting.account.manage", (call) => {
    const { amount, asOf: date } = call.read(MoneyOpeningBalanceSchema);
    const account = call.shop.moneyAccounts.find(call.param("id"));
    const { id, name, branchId } = account;
    if (branchId) call.refuseOtherBranch(branchId);
    // One opening balance for each account and branch; a second would be added on top of the
    // first.
    if (isOpened(call, account)) throw conflict("This account has its opening balance already");
    const own = { id, name, date, ...(branchId && { branchId }) };
    // The amount keeps its sign, so an overdrawn account can open below zero. The branch is passed
    // on only when the account belongs to one.
    postOpening(call, own, { accountId: id, paise: toPaiseSigned(amount) });
    // Read again after posting, so the answer has the new balance and hasOpeningBalance. An
    // opening dated ahead sets the flag but is not in the balance yet.
    return moneyAccounts(call).find((own) => own.id === id);
  }),
];
