/*
 * Writes the shop's whole journal from its documents and keeps the result until one of its tables
 * changes. Each kind of document is turned into signed amounts, which linesOf splits into debit
 * and credit. The opening balances are worked out after all other entries, because they are
 * whatever today's figures hold beyond those. The sum of an entry isn't checked, so whoever calls
 * post has to hand in amounts that come to zero.
 */
import type { JournalSourceType } from "#shared/accounting/journal-sources.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import { divRound, type Paise, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { addDays, businessToday, financialYearStartYear } from "#shared/rules/business-date.ts";
import { sortedBy } from "../engine.ts";
import { seededId } from "../seed/ids.ts";
import type { Shop } from "../store.ts";
import { Table } from "../table.ts";
import { journalOf, type PostedEntry } from "./journal.ts";
import { goodsCost, goodsPayable, payableTo, returnedValue } from "./purchases.ts";
import { costOf, costOfBills } from "./sales-figures.ts";
import { stockOf } from "./stock.ts";

/** An entry and the branch in whose books it stands. */
export interface BookEntry extends PostedEntry {
  branchId: string;
}

/** The journal with what goods, returns, expenses, GST payments and opening balances add to it, oldest first. */
export function fullJournal(shop: Shop): BookEntry[] {
  // Going through all properties of the shop means that a new table is noticed without being
  // listed here. What the journal reads has to live in a Table, or a change to it won't lead to a
  // new write-up.
  const tables: unknown[] = Object.values(shop);
  const revision = tables.reduce<number>(
    (sum, table) => (table instanceof Table ? sum + table.revision : sum),
    0,
  );
  const last = lastRead.get(shop);
  // Callers share this array until the next change, so they must not alter it or its entries.
  if (last?.revision === revision) return last.entries;
  const entries = writeUp(shop);
  lastRead.set(shop, { revision, entries });
  return entries;
}

/** Every screen of the books asks for the whole journal; it changes only when the shop does. */
const lastRead = new WeakMap<Shop, { revision: number; entries: BookEntry[] }>();

function writeUp(shop: Shop): BookEntry[] {
  const entries = [sales, purchases, returns, expenses, gstPayments].flatMap((entriesOf) => entriesOf(shop));
  // The day comes first in the key and the time of writing settles the order within a day.
  // openings relies on this order, as it takes the first entry for the oldest.
  const ordered = sortedBy(entries, ({ date, createdAt }) => date + createdAt);
  return [...openings(shop, ordered), ...ordered];
}

/** Above zero a debit, below a credit. */
type Amounts = [account: PostingRole | { id: string }, paise: Paise][];

/**
 * Amounts of zero leave no line. 1500n becomes a debit of 15 rupees and -1500n a credit of 15; a
 * role is looked up in the posting rules, while an { id } names the account itself.
 */
const linesOf = (shop: Shop, amounts: Amounts): PostedEntry["lines"] =>
  amounts
    .filter(([, paise]) => paise !== 0n)
    .map(([account, paise]) => ({
      accountId: typeof account === "string" ? (shop.postingRules.get(account) ?? "") : account.id,
      debit: toRupees(paise > 0n ? paise : 0n),
      credit: toRupees(paise < 0n ? -paise : 0n),
    }));

type Document = Pick<BookEntry, "id" | "number" | "date" | "branchId" | "createdAt" | "narration">;

/**
 * Callers spread whole rows into `document`, so the wanted fields are picked one by one to keep
 * the rest of the row out of the journal.
 */
function post(shop: Shop, sourceType: JournalSourceType, document: Document, amounts: Amounts): BookEntry {
  const { id, number, date, branchId, createdAt, narration } = document;
  return {
    id,
    number,
    date,
    branchId,
    createdAt,
    narration,
    sourceType,
    sourceId: id,
    lines: linesOf(shop, amounts),
  };
}

/**
 * A named account wins. Without one, cash goes to the cash role and every other method to the
 * bank.
 */
const paidFrom = (accountId: string | null, method: string) =>
  accountId ? { id: accountId } : method === "cash" ? "cash" : "bank";

/** Tax within the state: half to each head. */
function halves(side: "input" | "output", tax: Paise): Amounts {
  // The second head gets what the first leaves, so the two add up to the tax even when it is odd:
  // 101n is split into 50n and 51n, not into two equal roundings. A negative tax works too and
  // gives credits.
  const half = divRound(tax, 2n);
  return [
    [`${side}_cgst`, half],
    [`${side}_sgst`, tax - half],
  ];
}

/** The journal's own entries; those of bills also say what the goods cost. */
function sales(shop: Shop): BookEntry[] {
  const { bills, receipts, supplierPayments, vouchers } = shop;
  // Payments taken on a bill have ids of their own in the journal; this map leads from them to the
  // branch of their bill.
  const takenAt = new Map(
    bills.all().flatMap(({ branchId, payments }) => payments.map(({ id }) => [id, branchId] as const)),
  );
  return journalOf(shop).map((entry) => {
    const { id, sourceId } = entry;
    const bill = bills.get(id);
    const document = bill ?? receipts.get(id) ?? supplierPayments.get(id) ?? vouchers.get(sourceId);
    // Only bills carry a cost. For other entries it is 0n, and linesOf then adds nothing.
    const cost = bill ? costOfBills(shop, [bill]) : 0n;
    const goods = linesOf(shop, [
      ["cogs", cost],
      ["inventory", -cost],
    ]);
    const branchId = document?.branchId ?? takenAt.get(id) ?? "";
    return { ...entry, branchId, lines: [...entry.lines, ...goods] };
  });
}

function purchases(shop: Shop): BookEntry[] {
  const received = shop.goodsReceipts.all().map((receipt) => {
    const cost = goodsCost(receipt);
    // The value of goods sent back is added again because each return has its own entry below.
    // Without it, a return would lower the debt twice.
    const payable = goodsPayable(shop, receipt) + returnedValue(shop, receipt.id);
    const date = receipt.receivedAt.slice(0, 10);
    const document = { ...receipt, number: receipt.receiptNumber, date, narration: "Goods received" };
    // What is payable beyond the cost is taken as input tax: a cost of 10000n and a payable of
    // 11800n give 1800n, which is 900n to each head.
    return post(shop, "purchase_receipt", document, [
      ["inventory", cost],
      ...halves("input", payable - cost),
      ["accounts_payable", -payable],
    ]);
  });
  const sentBack = shop.purchaseReturns.all().filter((made) => made.status === "issued");
  return [
    ...received,
    ...sentBack.map((made) => {
      const [cost, total] = [toPaise(made.subtotal), toPaise(made.total)];
      const document = {
        ...made,
        number: made.returnNumber,
        date: made.returnDate,
        narration: "Goods sent back",
      };
      // The receipt in reverse. The total is above the cost by the tax, so cost - total is
      // negative and credits the input heads.
      return post(shop, "purchase_return", document, [
        ["accounts_payable", total],
        ["inventory", -cost],
        ...halves("input", cost - total),
      ]);
    }),
  ];
}

function returns(shop: Shop): BookEntry[] {
  const made = shop.returns.all().filter(({ status }) => status !== "voided" && status !== "deleted");
  return made.map((row) => {
    const [total, tax] = [toPaise(row.total), toPaise(row.taxAmount)];
    // With the method "credit" no money leaves the shop, so the whole total comes off what the
    // customer owes.
    const refunded = row.refundMethod === "credit" ? 0n : toPaise(row.refunded);
    const cost = row.lines.reduce(
      (sum, line) => sum + costOf(shop.items.get(line.itemId), Number(line.quantity)),
      0n,
    );
    const document = {
      ...row,
      number: row.returnNumber,
      date: row.returnDate,
      narration: `Returned from ${row.billNumber}`,
    };
    // For a total of 1180 with 180 tax and 500 refunded, 1000 is taken from revenue and 90 from
    // each tax head; 680 comes off the customer's debt and 500 out of cash or bank. The goods go
    // back into stock at the cost computed from the item as it stands now.
    return post(shop, "sales_return", document, [
      ["sales_revenue", total - tax],
      ...halves("output", tax),
      ["accounts_receivable", refunded - total],
      [paidFrom(null, row.refundMethod), -refunded],
      ["inventory", cost],
      ["cogs", -cost],
    ]);
  });
}

function expenses(shop: Shop): BookEntry[] {
  // Every expense is booked to the one account with this code.
  const account = shop.accounts.all().find(({ code }) => code === "6100");
  const paid = shop.expenses.all().filter(({ status }) => status === "paid");
  return paid.map((expense) => {
    const { gst, paidFromAccountId, paymentMethod } = expense;
    const document = {
      ...expense,
      number: expense.reference,
      date: expense.expenseDate,
      narration: expense.description,
    };
    // Balances as long as totalAmount is the base amount plus the three taxes.
    return post(shop, "expense", document, [
      [{ id: account?.id ?? "" }, toPaise(gst.baseAmount)],
      ["input_cgst", toPaise(gst.cgst)],
      ["input_sgst", toPaise(gst.sgst)],
      ["input_igst", toPaise(gst.igst)],
      [paidFrom(paidFromAccountId, paymentMethod), -toPaise(expense.totalAmount)],
    ]);
  });
}

function gstPayments(shop: Shop): BookEntry[] {
  const standing = shop.gstSettlements.all().filter(({ status }) => status === "posted");
  return standing.map((made) => {
    const { cash, interest, lateFee, totalPaid, paidFromAccountId } = made;
    const document = { ...made, date: made.paymentDate };
    // Balances as long as totalPaid is the three taxes plus interest and late fee. Number and
    // narration come from the settlement itself.
    return post(shop, "gst_settlement", document, [
      ["output_igst", toPaise(cash.igst)],
      ["output_cgst", toPaise(cash.cgst)],
      ["output_sgst", toPaise(cash.sgst)],
      ["gst_interest", toPaise(interest)],
      ["gst_late_fee", toPaise(lateFee)],
      [paidFrom(paidFromAccountId, "bank"), -toPaise(totalPaid)],
    ]);
  });
}

/** What the shop owned and owed before its first document: whatever is counted today and no document explains. */
function openings(shop: Shop, entries: BookEntry[]): BookEntry[] {
  const branches = shop.branches.all();
  // Debts and money accounts aren't split by branch, so their openings stand in the books of the
  // first one.
  const main = branches[0]?.id ?? "";
  const roleId = (role: PostingRole) => shop.postingRules.get(role) ?? "";
  const owed = shop.customers.all().reduce((sum, { balance }) => sum + toPaiseSigned(balance), 0n);
  const owing = shop.suppliers.all().reduce((sum, { id }) => sum + payableTo(shop, id), 0n);
  // In the year before, so that no statement of this year counts them as a movement.
  const date = addDays(`${financialYearStartYear(entries[0]?.date ?? businessToday())}-04-01`, -1);
  // Each row pairs a figure counted today with the entries that may explain it. Stock looks only
  // at its own branch, and -owing is negative because a debt of the shop is a credit.
  const counted = [
    ...branches.map(({ id }) => ({
      branchId: id,
      accountId: roleId("inventory"),
      today: stockValue(shop, id),
      explained: entries.filter(({ branchId }) => branchId === id),
    })),
    { branchId: main, accountId: roleId("accounts_receivable"), today: owed, explained: entries },
    { branchId: main, accountId: roleId("accounts_payable"), today: -owing, explained: entries },
    ...shop.moneyAccounts.all().map(({ id, balance }) => ({
      branchId: main,
      accountId: id,
      today: toPaiseSigned(balance ?? "0"),
      // The balance kept with an account knows nothing of expenses and refunds.
      explained: entries.filter(
        ({ sourceType }) => sourceType !== "expense" && sourceType !== "sales_return",
      ),
    })),
  ];
  return counted.map(({ branchId, accountId, today, explained }, index) => {
    // Vouchers don't count as an explanation, so what they moved comes on top of the counted
    // figure in the journal.
    const documents = explained.filter(({ sourceType }) => !sourceType.startsWith("voucher"));
    // If stock is worth 5000 today and the documents moved it by 3000, the shop opened with 2000.
    // A negative result becomes a credit, and zero gives an entry without lines that still uses up
    // its number.
    const opening = today - movedBy(documents, accountId);
    const id = seededId("opening", index);
    const document = { id, branchId, number: `OB-${index + 1}`, date, createdAt: `${date}T06:30:00.000Z` };
    return post(shop, "opening_balance", { ...document, narration: "Opening balance" }, [
      [{ id: accountId }, opening],
      ["opening_balance_equity", -opening],
    ]);
  });
}

/**
 * Debit minus credit, the same sign as in Amounts, so the result can be subtracted from a counted
 * figure directly.
 */
const movedBy = (entries: BookEntry[], accountId: string) =>
  entries
    .flatMap(({ lines }) => lines.filter((line) => line.accountId === accountId))
    .reduce((sum, { debit, credit }) => sum + toPaise(debit) - toPaise(credit), 0n);

/** What is on the shelves of a branch, at cost. */
const stockValue = (shop: Shop, branchId: string) =>
  shop.items.all().reduce((sum, item) => sum + costOf(item, stockOf(shop, item.id, [branchId]) / 1000), 0n);
