/*
 * Builds two reports on the shop's money from its journal entries: a cash book with a running
 * balance for one money account, and a cash flow statement for all of them together. Both sum what
 * came before the asked period for the opening figure and what falls within it for the movement.
 * Amounts stay in bigint paise until they are written out as rupees. The cash flow works out the
 * change in money from the other accounts and then compares it with the money accounts themselves,
 * so its last two fields tell whether both ways agree.
 */
import type { AccountResponse } from "#shared/accounting/accounts.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import { addDays } from "#shared/rules/business-date.ts";
import type { Entry } from "../books.ts";
import type { Call } from "../call.ts";
import { pageOf } from "../engine.ts";
import { route } from "../router.ts";
import { between, entriesOf, net, sumUp } from "../trade/account-sums.ts";
import { entryHeader } from "../trade/journal.ts";
import { visible } from "../trade/party-movements.ts";
import { accountFor } from "../trade/postings.ts";
import { daysAsked } from "../trade/windows.ts";

const MOST_PARTICULARS = 3;
/**
 * Math.abs doesn't take a bigint, so the sign is turned by hand.
 */
const sizeOf = (paise: Paise) => (paise < 0n ? -paise : paise);

/** The accounts on the other side, largest first. */
function particularsOf({ shop }: Call, entry: Entry, accountId: string) {
  // The filter makes a new array, so the sort below doesn't reorder the lines of the stored entry.
  const others = entry.lines.filter((line) => line.accountId !== accountId);
  const paise = (line: (typeof others)[number]) => sizeOf(line.paise);
  const sorted = others.sort((a, b) => (paise(b) > paise(a) ? 1 : -1));
  // Money that settles two invoices has a line for each, on the same account.
  const names = [...new Set(sorted.map((line) => shop.accounts.find(line.accountId).name))];
  // Five names give three particulars and 2 more; two names give both and 0 more.
  return {
    particulars: names.slice(0, MOST_PARTICULARS),
    moreParticulars: Math.max(0, names.length - MOST_PARTICULARS),
  };
}

function cashBook(call: Call) {
  const { from, to } = daysAsked(call);
  const accounts = call.shop.moneyAccounts
    .all()
    .map(({ id, code, name, kind }) => ({ id, code, name, kind }));
  // The account asked for comes first, then the first one of kind cash, then whichever is listed
  // first. An unknown id falls through to the next choice instead of failing.
  const account =
    accounts.find(({ id }) => id === call.query.accountId) ??
    accounts.find(({ kind }) => kind === "cash") ??
    accounts[0];
  const accountId = account?.id ?? "";
  const entries = entriesOf(call);
  // Stops a day before `from`, so that entries of that day count among the rows and not in the
  // opening as well.
  const opening = net(sumUp(call, between(entries, "", addDays(from, -1)))(accountId));
  const shown = between(entries, from, to);
  const listed = [...visible(call, shown)];
  const { debit, credit } = sumUp(call, listed)(accountId);

  // The balance is carried from row to row, so the order of `listed` matters. From an opening of
  // 100, a receipt of 50 and a payment of 30 show 150 and then 120.
  let balance = opening;
  const rows = listed.flatMap((entry) => {
    const own = sumUp(call, [entry])(accountId);
    // An entry that doesn't touch this account, or puts in as much as it takes out, gets no row.
    if (own.debit === own.credit) return [];
    balance += net(own);
    return {
      entryId: entry.id,
      ...entryHeader(entry),
      ...particularsOf(call, entry, accountId),
      receipt: toRupees(own.debit),
      payment: toRupees(own.credit),
      balance: toRupees(balance),
    };
  });
  // Paging comes after all balances are worked out, so a later page carries on from the earlier
  // one. The totals cover the whole period, not the page.
  const page = pageOf(call, rows, (row) => row);
  return {
    account,
    accounts,
    period: { from, to },
    opening: toRupees(opening),
    totalReceipts: toRupees(debit),
    totalPayments: toRupees(credit),
    closing: toRupees(opening + debit - credit),
    rows: page.items,
    nextCursor: page.nextCursor,
  };
}

/** Money is what no other account holds: whatever else grew or shrank took it or gave it. */
function cashFlow(call: Call) {
  const { from, to } = daysAsked(call);
  const { accounts, moneyAccounts } = call.shop;
  const entries = entriesOf(call);
  // Takes all money accounts together, so a transfer from one to another cancels out.
  const cash = (own: Entry[]) => {
    const moved = sumUp(call, own);
    return moneyAccounts.all().reduce((sum, { id }) => sum + net(moved(id)), 0n);
  };
  const shown = between(entries, from, to);

  // Climbs the parents until there is none and gives the id of the topmost account.
  const topOf = ({ id, parentId }: AccountResponse): string => {
    const parent = accounts.get(parentId);
    return parent ? topOf(parent) : id;
  };
  // The two current groups are found through an account known to sit in each: whatever shares a
  // top with receivables or payables counts as operating.
  const topFor = (role: PostingRole) => topOf(accounts.find(accountFor(call.shop, role)));
  const [currentAssets, currentLiabilities] = [topFor("accounts_receivable"), topFor("accounts_payable")];
  const activityOf = (account: AccountResponse) => {
    // Must come first: a money account would otherwise be sorted by its type, like the accounts it
    // is set against.
    if (moneyAccounts.get(account.id)) return "money";
    if (account.type === "equity") return "financing";
    // A loan stands beside what the trade itself owes.
    if (account.type === "liability")
      return topOf(account) === currentLiabilities ? "operating" : "financing";
    if (account.type !== "asset") return "profit";
    return topOf(account) === currentAssets ? "operating" : "investing";
  };
  const activities = new Map(accounts.all().map((account) => [account.id, activityOf(account)]));
  // What an asset loses in value is a cost that nobody paid.
  const isWriteOff = ({ lines }: Entry) =>
    lines.every(({ accountId }) => ["profit", "investing"].includes(activities.get(accountId) ?? ""));
  // Write-offs stay out because no money moved. With 500 of depreciation let in, the asset would
  // seem to have brought in 500 and the profit to have lost it.
  const moved = sumUp(
    call,
    shown.filter((entry) => !isWriteOff(entry)),
  );
  // The sign is turned because a debit here uses money up: a sale credited with 1,000 gives
  // +1,000, an asset bought for 300 gives -300.
  const gave = ({ id }: AccountResponse) => -net(moved(id));
  const others = accounts.all().filter(({ id, isGroup }) => !isGroup && activities.get(id) !== "money");
  const of = (activity: string) =>
    others.filter((account) => activities.get(account.id) === activity && gave(account) !== 0n);
  const sum = (own: AccountResponse[]) => own.reduce((paise, account) => paise + gave(account), 0n);
  // The profit goes into the total without a line of its own, so the operating lines alone add up
  // to less or more than their total.
  const section = (activity: string, profit = 0n) => ({
    lines: of(activity).map((account) => ({
      key: account.id,
      accountId: account.id,
      name: account.name,
      amount: toRupees(gave(account)),
    })),
    total: toRupees(sum(of(activity)) + profit),
  });

  const writtenOff = sumUp(call, shown.filter(isWriteOff));
  const nonCashCharges = others
    .filter(({ id }) => activities.get(id) === "profit")
    .reduce((paise, { id }) => paise + net(writtenOff(id)), 0n);
  // Earned leaves write-offs out, and the net profit takes them off again: 2,000 earned with 500
  // of depreciation is a net profit of 1,500, while the operating section still starts from 2,000.
  const earned = sum(of("profit"));
  const netChange = sum(others);
  const opening = cash(between(entries, "", addDays(from, -1)));
  const closing = cash(between(entries, "", to));
  // Comes to zero as long as entries balance. Money booked against an account that `others` leaves
  // out, such as a group, would show up here.
  const difference = closing - opening - netChange;
  return {
    period: { from, to },
    netProfit: toRupees(earned - nonCashCharges),
    nonCashCharges: toRupees(nonCashCharges),
    operating: section("operating", earned),
    investing: section("investing"),
    financing: section("financing"),
    netChange: toRupees(netChange),
    openingCash: toRupees(opening),
    closingCash: toRupees(closing),
    reconciled: difference === 0n,
    difference: toRupees(difference),
  };
}

export const cashStatementRoutes = [
  route("GET /reports/cash-book", "reports.view", cashBook),
  route("GET /reports/cash-flow", "reports.view", cashFlow),
];
