import { randomUUID } from "node:crypto";
import {
  CreateGstSettlementSchema,
  GstSetoffInputSchema,
  type GstSettleHeads,
  type GstSettlementResponse,
  VoidGstSettlementSchema,
} from "#shared/accounting/gst-settlements.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import { pageOf } from "../engine.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import { receiveMoney } from "../trade/bills.ts";
import { gstPeriodAsked, registrationOf } from "../trade/gst-period.ts";
import { takeNumber } from "../trade/numbers.ts";
import { billsBetween, taxCells } from "../trade/sales-figures.ts";

const NO_TAX: GstSettleHeads = { igst: "0.00", cgst: "0.00", sgst: "0.00" };
const NO_SETOFF = GstSetoffInputSchema.parse({});

/** Input credit isn't kept here, so the whole tax of the month is to be paid in cash. */
function position(call: Call) {
  const { period, from, to } = gstPeriodAsked(call, "month");
  const { registration, registrations } = registrationOf(call);
  const own = call.shop.gstSettlements
    .all()
    .filter((row) => row.status === "posted" && row.registrationId === registration?.id);
  const { igst, cgst, sgst } = taxCells(billsBetween(call, from, to));
  const settlement = own.find((row) => row.period === period) ?? null;
  const owed = settlement ? NO_TAX : { igst, cgst, sgst };
  const isLate = own.some((row) => row.period > period);
  const scheme = registration?.scheme === "regular" ? null : registration?.scheme;
  return {
    period,
    from,
    to,
    registration,
    registrations,
    liability: owed,
    credit: NO_TAX,
    monthOutput: { igst, cgst, sgst },
    monthInput: NO_TAX,
    proposed: NO_SETOFF,
    proposedCash: owed,
    blocked: scheme ?? (isLate ? "laterSettled" : null),
    settlement,
  };
}

function settle(call: Call): GstSettlementResponse {
  const { idempotencyKey, ...input } = call.read(CreateGstSettlementSchema);
  const { shop } = call;
  const known = shop.gstSettlements.get(shop.done.get(idempotencyKey ?? ""));
  if (known) return known;
  call.query.period = input.period;
  call.query.registrationId = input.registrationId;
  const { liability, credit, registration, blocked, settlement } = position(call);
  if (blocked || settlement) throw conflict("This month can't be settled");
  if (Object.values(input.setoff).some((amount) => toPaise(amount) > 0n))
    throw invalid("There is no input credit to set off");
  const amounts = [liability.igst, liability.cgst, liability.sgst, input.interest, input.lateFee].map(
    toPaise,
  );
  const totalPaid = amounts.reduce((sum, amount) => sum + amount, 0n);
  const account = shop.moneyAccounts.get(input.paidFromAccountId);
  if (totalPaid > 0n && !account) throw invalid("Choose the account that the tax was paid from");
  receiveMoney(shop, account?.id ?? null, -totalPaid);
  const id = randomUUID();
  const made = shop.gstSettlements.put({
    ...input,
    id,
    number: takeNumber(call, "paymentVoucher").number,
    gstin: registration?.gstin ?? null,
    liability,
    credit,
    cash: liability,
    totalPaid: toRupees(totalPaid),
    paidFromAccountId: account?.id ?? null,
    paidFromName: account?.name ?? null,
    challanCpin: input.challanCpin ?? null,
    challanCin: input.challanCin ?? null,
    narration: input.narration ?? null,
    status: "posted",
    voidReason: null,
    branchId: call.branchId,
    journalEntryId: id,
    voidEntryId: null,
    createdByName: call.person.name,
    createdAt: call.time,
  });
  if (idempotencyKey) shop.done.set(idempotencyKey, made.id);
  return made;
}

function undo(call: Call): GstSettlementResponse {
  const { reason } = call.read(VoidGstSettlementSchema);
  const { id, status, paidFromAccountId, totalPaid } = call.shop.gstSettlements.find(call.param("id"));
  if (status === "void") throw conflict("This settlement is void already");
  receiveMoney(call.shop, paidFromAccountId, toPaise(totalPaid));
  return call.shop.gstSettlements.change(id, { status: "void", journalEntryId: null, voidReason: reason });
}

export const gstSettlementRoutes = [
  route("GET /accounting/gst-settlements/position", "accounting.view", position),
  route("GET /accounting/gst-settlements", "accounting.view", (call) =>
    pageOf(call, call.shop.gstSettlements.all().toReversed(), (row) => row),
  ),
  route("GET /accounting/gst-settlements/{id}", "accounting.view", (call) =>
    call.shop.gstSettlements.find(call.param("id")),
  ),
  route("POST /accounting/gst-settlements", "accounting.journal.create", settle),
  route("POST /accounting/gst-settlements/{id}/void", "accounting.journal.create", undo),
];
