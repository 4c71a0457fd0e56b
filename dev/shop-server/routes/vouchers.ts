import { randomUUID } from "node:crypto";
import { z } from "zod";
import { reasonText, Uuid } from "#shared/commerce/fields.ts";
import { toPaise } from "#shared/money/paise.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { documentEditRuleFor } from "#shared/settings/billing.ts";
import type { Call } from "../call.ts";
import { holds, pageOf } from "../engine.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { Voucher, VoucherLine } from "../store.ts";
import { voucherAmount } from "../trade/books.ts";
import { lastEditDay } from "../trade/edit-window.ts";
import { takeNumber } from "../trade/numbers.ts";

const LineSchema = z.object({
  accountId: Uuid,
  debit: MoneyString.default("0"),
  credit: MoneyString.default("0"),
  memo: z.string().nullish(),
  customerId: Uuid.nullish(),
  supplierId: Uuid.nullish(),
  gstRate: z.string().nullish(),
  supplyKind: z.string().nullish(),
});
const EditSchema = z.object({
  narration: z.string().trim().max(1000).nullish(),
  lines: z.array(LineSchema).min(2, "a voucher needs at least two lines").max(50),
  idempotencyKey: Uuid.nullish(),
});
const TYPES = ["receipt", "payment", "contra", "journal"] as const;
const CreateSchema = EditSchema.extend({ type: z.enum(TYPES), voucherDate: z.iso.date() });
const ManualEntrySchema = EditSchema.extend({ entryDate: z.iso.date() });
const VoidSchema = z.object({ reason: reasonText("A reason is required to void a voucher") });

function balanced(lines: VoucherLine[]): VoucherLine[] {
  const difference = lines.reduce((sum, line) => sum + toPaise(line.debit) - toPaise(line.credit), 0n);
  if (difference !== 0n) throw invalid("debits and credits must balance (C5)");
  return lines;
}

function make(call: Call, input: z.output<typeof CreateSchema>): Voucher {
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
    lines: balanced(lines),
    createdByName: call.person.name,
    createdAt: call.time,
    editCount: 0,
  });
  if (input.idempotencyKey) call.shop.done.set(input.idempotencyKey, voucher.id);
  return voucher;
}

function linesOf({ shop }: Call, voucher: Voucher) {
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

function row(voucher: Voucher) {
  const { lines: _, editCount: __, ...header } = voucher;
  const voidEntryId = voucher.status === "void" ? voucher.id : null;
  return { ...header, amount: voucherAmount(voucher), journalEntryId: voucher.id, voidEntryId };
}

function editBlock(call: Call, voucher: Voucher): string | null {
  const { allowEdit, window } = documentEditRuleFor(call.settings.billing.documentEditing, "voucher");
  if (!allowEdit) return "disabled";
  if (voucher.status === "void") return "void";
  return businessDate(call.now) > lastEditDay(window, businessDate(voucher.createdAt))
    ? "outside-window"
    : null;
}

const whole = (call: Call, voucher: Voucher) => ({
  ...row(voucher),
  lines: linesOf(call, voucher),
  editCount: voucher.editCount,
  editBlockedReason: editBlock(call, voucher),
});

const find = (call: Call) => call.shop.vouchers.find(call.param("id"));

/** Only vouchers are journalled here; the entries behind bills and purchases are the real server's. */
function entry(call: Call, voucher: Voucher) {
  const amount = voucherAmount(voucher);
  return {
    id: voucher.id,
    entryNumber: voucher.number,
    entryDate: voucher.voucherDate,
    sourceType: "voucher",
    sourceId: voucher.id,
    sourceLabel: voucher.number,
    narration: voucher.narration,
    reversesEntryId: null,
    totalDebit: amount,
    totalCredit: amount,
    lines: linesOf(call, voucher).map((line, position) => ({
      ...line,
      id: `${voucher.id}:${position}`,
      position,
    })),
    createdAt: voucher.createdAt,
  };
}

function matching(call: Call): Voucher[] {
  const { type, voucherType, dateFrom, dateTo, search } = call.query;
  const wanted = type ?? voucherType;
  return call.shop.vouchers
    .all()
    .filter(
      (voucher) =>
        call.viewedBranches.includes(voucher.branchId) &&
        (!wanted || voucher.type === wanted) &&
        (!dateFrom || voucher.voucherDate >= dateFrom) &&
        (!dateTo || voucher.voucherDate <= dateTo) &&
        (!search || holds([voucher.number, voucher.narration], search)),
    )
    .reverse();
}

export const voucherRoutes = [
  route("GET /accounting/vouchers", "accounting.view", (call) => pageOf(call, matching(call), row)),
  route("GET /accounting/vouchers/{id}", "accounting.view", (call) => whole(call, find(call))),
  route("POST /accounting/vouchers", "accounting.journal.create", (call) =>
    whole(call, make(call, call.read(CreateSchema))),
  ),
  route("POST /accounting/vouchers/{id}/edit", "accounting.voucher.edit_issued", (call) => {
    const known = find(call);
    const blocked = editBlock(call, known);
    if (blocked) throw conflict(`This voucher can't be edited (${blocked})`);
    const { narration = null, lines } = call.read(EditSchema);
    const changes = { narration, lines: balanced(lines), editCount: known.editCount + 1 };
    return whole(call, call.shop.vouchers.change(known.id, changes));
  }),
  route("POST /accounting/vouchers/{id}/void", "accounting.journal.create", (call) => {
    const { reason } = call.read(VoidSchema);
    return whole(call, call.shop.vouchers.change(find(call).id, { status: "void", voidReason: reason }));
  }),

  route("GET /accounting/journal-entries", "accounting.view", (call) =>
    pageOf(call, matching(call), (voucher) => entry(call, voucher)),
  ),
  route("GET /accounting/journal-entries/{id}", "accounting.view", (call) => entry(call, find(call))),
  route("POST /accounting/journal-entries", "accounting.journal.create", (call) => {
    const { entryDate, ...input } = call.read(ManualEntrySchema);
    return entry(call, make(call, { ...input, type: "journal", voucherDate: entryDate }));
  }),
];
