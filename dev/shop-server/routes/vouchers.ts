/*
 * Keeps accounting vouchers and shows the journal entries that the books hold. A new voucher is
 * checked, numbered, stored and then posted; an edit takes the old posting back and posts the new
 * lines; a void takes it back and marks the voucher. Voucher and books are tied by the voucher's
 * id, which is the source id of its entry. A manual journal entry is a voucher of type `journal`
 * and takes the same path, but is answered as an entry.
 */
import { randomUUID } from "node:crypto";
import { isManualJournalSource } from "#shared/accounting/journal-sources.ts";
import { JournalEntryListQuerySchema, ManualJournalEntryInputSchema } from "#shared/accounting/journals.ts";
import {
  type VoucherCreateInput,
  VoucherCreateInputSchema,
  type VoucherEditBlock,
  VoucherEditInputSchema,
  type VoucherLineInput,
  type VoucherLineResponse,
  type VoucherListQuery,
  VoucherListQuerySchema,
  type VoucherListRow,
  type VoucherResponse,
  VoucherVoidInputSchema,
} from "#shared/accounting/vouchers.ts";
import { allocateOutstanding } from "#shared/documents/settlement.ts";
import { type Paise, toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { documentEditRuleFor } from "#shared/settings/billing.ts";
import type { Line } from "../books.ts";
import type { Call } from "../call.ts";
import { holds, isWithin, pageOf } from "../engine.ts";
import { conflict, invalid, notFound } from "../refusal.ts";
import { route } from "../router.ts";
import type { Shop, Voucher } from "../store.ts";
import { entriesOf } from "../trade/account-sums.ts";
import { billsOwedBy, dueOn } from "../trade/bill-money.ts";
import { lastEditDay, refuseFixed } from "../trade/edit-window.ts";
import { changeHeld } from "../trade/held-money.ts";
import { entryAmount, entryResponse, entrySummary } from "../trade/journal.ts";
import { takeNumber } from "../trade/numbers.ts";
import { accountFor, post, takeBack } from "../trade/postings.ts";
import { isOfSeriesAsked } from "../trade/sales-figures.ts";
import { settling } from "../trade/shares.ts";

/** Only accounts that take postings, and what people owe or are owed only with their name. */
function checkLines({ shop }: Call, lines: VoucherLineInput[]): void {
  // The names on the left follow the order of the roles in the list, so the two must be changed
  // together.
  const [debtors, creditors, commission] = (
    ["accounts_receivable", "accounts_payable", "commission_payable"] as const
  ).map((role) => accountFor(shop, role));
  for (const { accountId, customerId, supplierId } of lines) {
    const { isGroup, name } = shop.accounts.find(accountId);
    if (isGroup) throw invalid(`${name} is a group. Choose one of its accounts.`);
    if (accountId === commission) throw invalid("Commission is paid to a salesperson, not to its account.");
    // A customer counts for receivables and a supplier for payables. A line on receivables that
    // names just a supplier is refused.
    if ((accountId === debtors && !customerId) || (accountId === creditors && !supplierId))
      throw invalid(`Say whose debt changes on ${name}.`);
  }
}

function postVoucher(call: Call, voucher: Voucher, type: "voucher" | "voucher_edit"): void {
  const { id, number, branchId, narration, voucherDate, lines } = voucher;
  // A new voucher is posted on its own date, an edit on today's business date, even though the
  // voucher keeps its `voucherDate`.
  const date = type === "voucher" ? voucherDate : businessDate(call.now);
  // Debit and credit become one signed sum: a debit of 100.00 is 10000n, a credit of 100.00 is
  // -10000n.
  const posted = lines.map(({ debit, credit, ...line }) => ({
    ...line,
    paise: toPaise(debit) - toPaise(credit),
  }));
  post(call, type, { id, number, branchId, date, narration }, settlingInvoices(call.shop, posted));
}

/** What is credited to a customer, a debt written off for one, settles the oldest invoices as a receipt does. */
function settlingInvoices(shop: Shop, lines: Line[]): Line[] {
  // What earlier lines of this voucher have settled already, by bill. The books don't know of it
  // yet, because posting comes after. With 100.00 due on an invoice and two credits of 60.00 for
  // its customer, the first takes 60.00 and the second finds 40.00 open.
  const settled = new Map<string, Paise>();
  return lines.flatMap((line) => {
    // Debits and lines without a customer go through as they are. A credit is negative, so it is
    // negated below to give the amount to spread.
    if (!line.customerId || line.paise > 0n) return line;
    const open = billsOwedBy(shop, line.customerId).map((bill) => ({
      key: bill.id,
      outstanding: dueOn(shop, bill) - (settled.get(bill.id) ?? 0n),
    }));
    const shares = allocateOutstanding(open, -line.paise);
    for (const [id, paise] of shares) settled.set(id, (settled.get(id) ?? 0n) + paise);
    return settling(line, line.paise, shares);
  });
}

function make(call: Call, input: VoucherCreateInput): Voucher {
  // A repeated idempotency key gets the voucher made the first time, before anything is checked,
  // numbered or posted again.
  const known = call.shop.vouchers.get(call.shop.done.get(input.idempotencyKey ?? ""));
  if (known) return known;
  // Lines are checked before a number is taken and before anything is stored.
  checkLines(call, input.lines);
  const { type, voucherDate, narration = null, lines } = input;
  // Each type has its own number series: type `journal` takes its number from `journalVoucher`.
  const voucher = call.shop.vouchers.put({
    id: randomUUID(),
    type,
    number: takeNumber(call, `${type}Voucher`).number,
    voucherDate,
    narration,
    status: "posted",
    voidReason: null,
    branchId: call.branchId,
    lines,
    createdByName: call.person.name,
    createdAt: call.time,
    editCount: 0,
    voidedAt: null,
  });
  // Remembered only when the caller sent a key; without one, the same input sent twice makes two
  // vouchers.
  if (input.idempotencyKey) call.shop.done.set(input.idempotencyKey, voucher.id);
  postVoucher(call, voucher, "voucher");
  return voucher;
}

function linesOf({ shop }: Call, voucher: Voucher): VoucherLineResponse[] {
  return voucher.lines.map((line) => {
    // Account and party names are looked up when the voucher is read, so a renamed account shows
    // under its present name.
    const { code: accountCode, name: accountName } = shop.accounts.find(line.accountId);
    const partyName =
      (shop.customers.get(line.customerId) ?? shop.suppliers.get(line.supplierId))?.name ?? null;
    // Fields a line leaves out are answered as null, not dropped.
    const { memo = null, customerId = null, supplierId = null, gstRate = null, supplyKind = null } = line;
    return {
      ...line,
      accountCode,
      accountName,
      memo,
      customerId,
      supplierId,
      partyName,
      gstRate,
      supplyKind,
    };
  });
}

function row({ shop }: Call, voucher: Voucher): VoucherListRow {
  // Takes off `lines`, `editCount` and `voidedAt`; the remaining fields go into the list row as
  // they are.
  const { lines, editCount: _, voidedAt: __, ...header } = voucher;
  // The amount below adds up debits alone, since the credits are the other side of the same money:
  // 100.00 debited and 100.00 credited is a voucher of 100.00. `voidEntryId` stays null until the
  // entry has a reversal.
  const entry = shop.books.entryOf(voucher.id);
  return {
    ...header,
    amount: toRupees(lines.reduce((sum, line) => sum + toPaise(line.debit), 0n)),
    journalEntryId: entry?.id ?? null,
    voidEntryId: (entry && shop.books.reversalOf(entry.id)?.id) ?? null,
  };
}

/**
 * Gives the first reason that applies, or null when the voucher may be edited. The setting
 * outranks the voucher's status, and the status outranks the time limit.
 */
function editBlock(call: Call, voucher: Voucher): VoucherEditBlock | null {
  const { allowEdit, window } = documentEditRuleFor(call.settings.billing.documentEditing, "voucher");
  if (!allowEdit) return "disabled";
  if (voucher.status === "void") return "void";
  // Counted from the day the voucher was made, not from its `voucherDate`. The last day itself
  // still allows an edit; the day after does not.
  return businessDate(call.now) > lastEditDay(window, businessDate(voucher.createdAt))
    ? "outside-window"
    : null;
}

/**
 * The order matters: `lines` with their names replace nothing from `row`, which leaves them out,
 * and the edit fields are added for the single view.
 */
const whole = (call: Call, voucher: Voucher): VoucherResponse => ({
  ...row(call, voucher),
  lines: linesOf(call, voucher),
  editCount: voucher.editCount,
  editBlockedReason: editBlock(call, voucher),
});

const find = (call: Call) => call.shop.vouchers.find(call.param("id"));

function matching(call: Call, { type, dateFrom, dateTo }: VoucherListQuery) {
  // Reversed so that the voucher stored last comes first. `filter` has made a new array, so the
  // store keeps its order.
  return call
    .inView(call.shop.vouchers.all())
    .filter((voucher) => (!type || voucher.type === type) && isWithin(voucher.voucherDate, dateFrom, dateTo))
    .reverse();
}

function vouchers(call: Call) {
  return pageOf(call, matching(call, call.filters(VoucherListQuerySchema)), (voucher) => row(call, voucher));
}

function entries(call: Call) {
  const query = call.filters(JournalEntryListQuerySchema);
  const { voucherType, origin, sourceType, accountId, search, dateFrom, dateTo, invoiceSeries } = query;
  const found = entriesOf(call).filter((entry) => {
    const { type, id, number } = entry.source;
    // The source id may be that of a voucher, a bill or something else, so both lookups can come
    // back with nothing.
    const voucher = call.shop.vouchers.get(id);
    const bill = call.shop.bills.get(id);
    // Amounts are searched without grouping commas: "1,500" is looked for as "1500". The text
    // search still uses the words as typed.
    const amount = search?.replaceAll(",", "");
    // Asking for an invoice series drops whatever does not come from a bill, and asking for a
    // voucher type drops whatever does not come from a voucher. Entries without lines are left out
    // in any case. Any origin other than `manual` selects the entries that are not manual.
    return (
      (!invoiceSeries || (bill !== undefined && isOfSeriesAsked(call, bill))) &&
      entry.lines.length > 0 &&
      (!origin || (origin === "manual") === isManualJournalSource(type)) &&
      (!sourceType || type === sourceType) &&
      (!accountId || entry.lines.some((line) => line.accountId === accountId)) &&
      (!voucherType || voucher?.type === voucherType) &&
      isWithin(entry.date, dateFrom, dateTo) &&
      (!search ||
        holds([entry.number, number, entry.narration], search) ||
        holds([entryAmount(entry)], amount ?? ""))
    );
  });
  return pageOf(call, found.reverse(), entrySummary);
}

/**
 * Takes the id of the entry itself, whereas `books.entryOf` takes the id of the document behind
 * it.
 */
function entryOf({ shop }: Call, id: string) {
  const found = shop.books.all().find((entry) => entry.id === id);
  if (!found) throw notFound("That journal entry");
  return entryResponse(shop, found);
}

export const voucherRoutes = [
  route("GET /accounting/vouchers", "accounting.view", vouchers),
  route("GET /accounting/vouchers/{id}", "accounting.view", (call) => whole(call, find(call))),
  route("POST /accounting/vouchers", "accounting.journal.create", (call) =>
    whole(call, make(call, call.read(VoucherCreateInputSchema))),
  ),
  route(
    "POST /accounting/vouchers/{id}/edit",
    "accounting.voucher.edit_issued",
    (call) => {
      const known = find(call);
      // The same reason that the voucher shows as `editBlockedReason` decides here, before the new
      // lines are read.
      refuseFixed("voucher", editBlock(call, known));
      const { narration = null, lines } = call.read(VoucherEditInputSchema);
      checkLines(call, lines);
      // Number, date, type and branch stay; narration and lines are replaced. A narration left out
      // becomes null and does not keep the old one.
      const voucher = { ...known, narration, lines, editCount: known.editCount + 1 };
      changeHeld(call, known.id, () => {
        // Must come before the new posting: `settlingInvoices` reads what the customer's invoices
        // owe at the moment it runs, and the old credit should no longer count by then.
        takeBack(call, known.id, `${known.number} before its edit`, true);
        postVoucher(call, call.shop.vouchers.put(voucher), "voucher_edit");
      });
      return whole(call, voucher);
    },
    { of: "vouchers" },
  ),
  route(
    "POST /accounting/vouchers/{id}/void",
    "accounting.journal.create",
    (call) => {
      const { reason: voidReason } = call.read(VoucherVoidInputSchema);
      const { id, number, status } = find(call);
      // A second void would take the same posting back twice.
      if (status === "void") throw conflict("This voucher is void already");
      // The posting is taken back before the status changes. The reason goes into the text of the
      // books as well as onto the voucher.
      changeHeld(call, id, () => takeBack(call, id, `${number} cancelled: ${voidReason}`));
      return whole(call, call.shop.vouchers.change(id, { status: "void", voidReason, voidedAt: call.time }));
    },
    { of: "vouchers" },
  ),

  route("GET /accounting/journal-entries", "accounting.view", entries),
  route("GET /accounting/journal-entries/{id}", "accounting.view", (call) => entryOf(call, call.param("id"))),
  route("POST /accounting/journal-entries", "accounting.journal.create", (call) => {
    const { entryDate, ...input } = call.read(ManualJournalEntryInputSchema);
    // The entry's date becomes the voucher's date, and the account checks, numbering and
    // idempotency of `make` apply. The voucher's id then leads to the entry that was posted for
    // it.
    const { id } = make(call, { ...input, type: "journal", voucherDate: entryDate });
    return entryOf(call, call.shop.books.entryOf(id)?.id ?? "");
  }),
];
