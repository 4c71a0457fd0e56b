import { randomUUID } from "node:crypto";
import { isManualJournalSource } from "#shared/accounting/journal-sources.ts";
import { JournalEntryListQuerySchema, ManualJournalEntryInputSchema } from "#shared/accounting/journals.ts";
import {
  type VoucherCreateInput,
  VoucherCreateInputSchema,
  type VoucherEditBlock,
  VoucherEditInputSchema,
  type VoucherLineResponse,
  type VoucherListQuery,
  VoucherListQuerySchema,
  type VoucherListRow,
  type VoucherResponse,
  VoucherVoidInputSchema,
} from "#shared/accounting/vouchers.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { documentEditRuleFor } from "#shared/settings/billing.ts";
import type { Call } from "../call.ts";
import { holds, pageOf } from "../engine.ts";
import { conflict, notFound } from "../refusal.ts";
import { route } from "../router.ts";
import type { Voucher } from "../store.ts";
import { entriesOf } from "../trade/account-sums.ts";
import { voucherAmount } from "../trade/books.ts";
import { lastEditDay } from "../trade/edit-window.ts";
import { fullJournal } from "../trade/full-journal.ts";
import { entryAmount, entryResponse, entrySummary, voidEntryId } from "../trade/journal.ts";
import { takeNumber } from "../trade/numbers.ts";
import { isOfSeriesAsked } from "../trade/sales-figures.ts";

function make(call: Call, input: VoucherCreateInput): Voucher {
  const known = call.shop.vouchers.get(call.shop.done.get(input.idempotencyKey ?? ""));
  if (known) return known;
  const { type, voucherDate, narration = null, lines } = input;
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
  if (input.idempotencyKey) call.shop.done.set(input.idempotencyKey, voucher.id);
  return voucher;
}

function linesOf({ shop }: Call, voucher: Voucher): VoucherLineResponse[] {
  return voucher.lines.map((line) => {
    const { code: accountCode, name: accountName } = shop.accounts.find(line.accountId);
    const partyName =
      (shop.customers.get(line.customerId) ?? shop.suppliers.get(line.supplierId))?.name ?? null;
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

function row(voucher: Voucher): VoucherListRow {
  const { lines: _, editCount: __, voidedAt, ...header } = voucher;
  return {
    ...header,
    amount: voucherAmount(voucher),
    journalEntryId: voucher.id,
    voidEntryId: voidedAt && voidEntryId(voucher.id),
  };
}

function editBlock(call: Call, voucher: Voucher): VoucherEditBlock | null {
  const { allowEdit, window } = documentEditRuleFor(call.settings.billing.documentEditing, "voucher");
  if (!allowEdit) return "disabled";
  if (voucher.status === "void") return "void";
  return businessDate(call.now) > lastEditDay(window, businessDate(voucher.createdAt))
    ? "outside-window"
    : null;
}

const whole = (call: Call, voucher: Voucher): VoucherResponse => ({
  ...row(voucher),
  lines: linesOf(call, voucher),
  editCount: voucher.editCount,
  editBlockedReason: editBlock(call, voucher),
});

const find = (call: Call) => call.shop.vouchers.find(call.param("id"));

function matching(call: Call, { type, dateFrom, dateTo }: VoucherListQuery) {
  return call.shop.vouchers
    .all()
    .filter(
      (voucher) =>
        call.viewedBranches.includes(voucher.branchId) &&
        (!type || voucher.type === type) &&
        (!dateFrom || voucher.voucherDate >= dateFrom) &&
        (!dateTo || voucher.voucherDate <= dateTo),
    )
    .reverse();
}

function vouchers(call: Call) {
  return pageOf(call, matching(call, call.filters(VoucherListQuerySchema)), row);
}

function entries(call: Call) {
  const query = call.filters(JournalEntryListQuerySchema);
  const { voucherType, origin, search, dateFrom, dateTo, invoiceSeries } = query;
  const found = entriesOf(call).filter((entry) => {
    const voucher = call.shop.vouchers.get(entry.sourceId);
    const bill = call.shop.bills.get(entry.sourceId);
    return (
      (!invoiceSeries || (bill !== undefined && isOfSeriesAsked(call, bill))) &&
      entry.lines.length > 0 &&
      (!origin || (origin === "manual") === isManualJournalSource(entry.sourceType)) &&
      (!voucherType || voucher?.type === voucherType) &&
      (!dateFrom || entry.date >= dateFrom) &&
      (!dateTo || entry.date <= dateTo) &&
      (!search || holds([entry.number, entry.narration, entryAmount(entry)], search))
    );
  });
  return pageOf(call, found.reverse(), entrySummary);
}

function entryOf(call: Call, id: string) {
  const found = fullJournal(call.shop).find((entry) => entry.id === id);
  if (!found) throw notFound("That journal entry");
  return entryResponse(call.shop, found);
}

export const voucherRoutes = [
  route("GET /accounting/vouchers", "accounting.view", vouchers),
  route("GET /accounting/vouchers/{id}", "accounting.view", (call) => whole(call, find(call))),
  route("POST /accounting/vouchers", "accounting.journal.create", (call) =>
    whole(call, make(call, call.read(VoucherCreateInputSchema))),
  ),
  route("POST /accounting/vouchers/{id}/edit", "accounting.voucher.edit_issued", (call) => {
    const known = find(call);
    const blocked = editBlock(call, known);
    if (blocked) throw conflict(`This voucher can't be edited (${blocked})`);
    const { narration = null, lines } = call.read(VoucherEditInputSchema);
    const changes = { narration, lines, editCount: known.editCount + 1 };
    return whole(call, call.shop.vouchers.change(known.id, changes));
  }),
  route("POST /accounting/vouchers/{id}/void", "accounting.journal.create", (call) => {
    const { reason: voidReason } = call.read(VoucherVoidInputSchema);
    const { id, status } = find(call);
    if (status === "void") throw conflict("This voucher is void already");
    return whole(call, call.shop.vouchers.change(id, { status: "void", voidReason, voidedAt: call.time }));
  }),

  route("GET /accounting/journal-entries", "accounting.view", entries),
  route("GET /accounting/journal-entries/{id}", "accounting.view", (call) => entryOf(call, call.param("id"))),
  route("POST /accounting/journal-entries", "accounting.journal.create", (call) => {
    const { entryDate, ...input } = call.read(ManualJournalEntryInputSchema);
    return entryOf(call, make(call, { ...input, type: "journal", voucherDate: entryDate }).id);
  }),
];
