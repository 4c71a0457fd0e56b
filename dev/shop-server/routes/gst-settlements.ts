/*
 * Settles a registration's GST month by month: works out what is owed, sets input credit against
 * it, books the payment and can void it again. Both the position route and settle go through
 * position, so a settlement is checked against the same figures that the user is shown. Months
 * close in order: a posted later month blocks settling or voiding an earlier one. Sums are
 * reckoned in paise as bigints and become rupee texts in replies and stored rows.
 */
import { randomUUID } from "node:crypto";
import {
  CreateGstSettlementSchema,
  type GstSetoffResponse,
  type GstSettlementResponse,
  VoidGstSettlementSchema,
} from "#shared/accounting/gst-settlements.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import {
  GST_HEADS,
  GST_SETOFF_PAIRS,
  type GstHead,
  type GstHeadAmounts,
  type GstSetoff,
  gstPayableAfterSetoff,
  setoffPaidByHead,
  setoffUsedByCredit,
  validateGstSetoff,
} from "#shared/documents/gst-setoff.ts";
import { allocateOutstanding } from "#shared/documents/settlement.ts";
import { lesser, type Paise, toPaise, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import { isWithin, pageOf } from "../engine.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import { headTexts, taxBooked, taxOpen } from "../trade/gst-books.ts";
import { gstPeriodAsked, registrationOf } from "../trade/gst-period.ts";
import { takeNumber } from "../trade/numbers.ts";
import { accountFor, post, takeBack } from "../trade/postings.ts";

/**
 * Builds a record with an entry for each set-off pair, so a pair that pays nothing still has its
 * value.
 */
const perPair = <Amount>(amountOf: (pair: (typeof GST_SETOFF_PAIRS)[number]) => Amount) =>
  // Every pair is there.
  Object.fromEntries(GST_SETOFF_PAIRS.map((pair) => [pair, amountOf(pair)])) as Record<
    (typeof GST_SETOFF_PAIRS)[number],
    Amount
  >;

/**
 * IGST credit is used up first, beyond IGST itself where the own credit of CGST and SGST does not reach: so the least is paid
 * in cash.
 */
export function proposedSetoff(liability: GstHeadAmounts, credit: GstHeadAmounts): GstSetoff {
  // Copies, because pay lowers both sides as it goes and the caller still needs the full amounts
  // afterwards.
  const [owed, held] = [{ ...liability }, { ...credit }];
  const setoff = perPair(() => 0n);
  function pay(from: GstHead, to: GstHead, most = owed[to]) {
    const pair = GST_SETOFF_PAIRS.find((one) => one === `${from}_${to}`);
    // The least of the credit left, the tax left and the limit. The limit is negative where a head
    // has more credit than tax, and then nothing is paid.
    const used = [held[from], owed[to], most].reduce(lesser);
    if (!pair || used <= 0n) return;
    setoff[pair] += used;
    held[from] -= used;
    owed[to] -= used;
  }
  pay("igst", "igst");
  // IGST credit first fills what CGST and SGST can't pay themselves. With 1000 owed on each and
  // credit of 1000 IGST and 900 CGST, CGST takes 100 and SGST 900, which leaves 100 in cash. If
  // CGST took the whole 1000, its own 900 would lie idle and SGST would cost 1000.
  for (const head of ["cgst", "sgst"] as const) pay("igst", head, owed[head] - held[head]);
  // IGST credit that is still left replaces the heads' own credit, which is then kept.
  for (const head of ["cgst", "sgst"] as const) pay("igst", head);
  // Own tax comes before IGST, and CGST's credit is offered to IGST before SGST's. Neither is put
  // to the other's tax.
  for (const head of ["cgst", "sgst"] as const) {
    pay(head, head);
    pay(head, "igst");
  }
  return setoff;
}

const setoffTexts = (setoff: GstSetoff): GstSetoffResponse => perPair((pair) => toRupees(setoff[pair]));

/** The whole registration's, whichever of its branches is in view. */
function position(call: Call) {
  const { shop } = call;
  const { period, from, to } = gstPeriodAsked(call, "month");
  const { registration, registrations } = registrationOf(call);
  const branchIds = shop.branches
    .all()
    .filter((branch) => branch.registrationId === registration?.id)
    .map(({ id }) => id);
  // Void settlements don't count, so a voided month can be settled anew.
  const own = shop.gstSettlements
    .all()
    .filter((row) => row.status === "posted" && row.registrationId === registration?.id);
  // What is open reaches back over earlier unsettled months, while the month's own bookings run
  // from its first day to its last.
  const { output: liability, input: credit } = taxOpen(shop, branchIds, period, to);
  const month = taxBooked(call, branchIds, from, to);
  const proposed = proposedSetoff(liability, credit);
  // Periods are written year first, so comparing them as text puts them in order of time.
  const isLate = own.some((row) => row.period > period);
  // Months before a change of scheme are still settled as they were filed.
  const wasRegular = shop.bills.all().some(
    ({ branchId, status, taxPolicy, invoiceDate }) =>
      branchIds.includes(branchId) &&
      // One that was cancelled since still owes the tax of its month.
      status !== "draft" &&
      taxPolicy === "regular" &&
      isWithin(invoiceDate ?? "", from, to),
  );
  // Null lets the month be settled; another scheme's name becomes the reason for the block.
  const scheme = registration?.scheme === "regular" || wasRegular ? null : registration?.scheme;
  const reply = {
    period,
    from,
    to,
    registration,
    registrations,
    liability: headTexts(liability),
    credit: headTexts(credit),
    monthOutput: headTexts(month.output),
    monthInput: headTexts(month.input),
    proposed: setoffTexts(proposed),
    proposedCash: headTexts(gstPayableAfterSetoff(liability, proposed)),
    blocked: scheme ?? (isLate ? "laterSettled" : null),
    settlement: own.find((row) => row.period === period) ?? null,
  };
  // The amounts go along in paise, so that settle can reckon with them and need not read the texts
  // back.
  return { reply, liability, credit, branchIds };
}

/** An amount over what several branches have open: the whole of it is each one's own, a part goes to the first ones. */
function sharedOut(open: { key: string; outstanding: Paise }[], paise: Paise): Map<string, Paise> {
  // With 300 and 200 open, 500 is split as it stands, and 400 becomes 300 and 100.
  const whole = open.reduce((sum, { outstanding }) => sum + outstanding, 0n);
  return paise === whole
    ? new Map(open.map(({ key, outstanding }) => [key, outstanding]))
    : allocateOutstanding(open, paise);
}

/**
 * Checks everything first, then takes a number, posts the entry and stores the settlement, in that
 * order.
 */
function settle(call: Call): GstSettlementResponse {
  const { idempotencyKey, ...input } = call.read(CreateGstSettlementSchema);
  const { shop } = call;
  shop.registrations.find(input.registrationId);
  // A repeated request gets the settlement that the first one made. This must come before the
  // checks below, which would refuse the month as settled already.
  const known = shop.gstSettlements.get(shop.done.get(idempotencyKey ?? ""));
  if (known) return known;
  // position reads the month and the registration from the query, so those of the body are put
  // there first.
  call.query.period = input.period;
  call.query.registrationId = input.registrationId;
  const { reply, liability, credit, branchIds } = position(call);
  if (reply.blocked || reply.settlement) throw conflict("This month can't be settled");
  const setoff = perPair((pair) => toPaise(input.setoff[pair]));
  // The set-off comes from the client, so it is held against the amounts as they are now.
  const broken = validateGstSetoff(liability, credit, setoff);
  if (broken) throw invalid(broken);
  const cash = gstPayableAfterSetoff(liability, setoff);
  const [interest, lateFee] = [toPaise(input.interest), toPaise(input.lateFee)];
  const totalPaid = cash.igst + cash.cgst + cash.sgst + interest + lateFee;
  const account = shop.moneyAccounts.get(input.paidFromAccountId);
  // Where credit covers all the tax and there is no interest or fee, no account is needed.
  if (totalPaid > 0n && !account) throw invalid("Choose the account that the tax was paid from");

  // The number is taken after the last refusal, so a refused request uses none up.
  const document = {
    id: randomUUID(),
    number: takeNumber(call, "gstSettlement").number,
    branchId: call.branchId,
    date: input.paymentDate,
    narration: input.narration ?? `GST of ${input.period}`,
  };
  const line = (role: PostingRole, paise: Paise) => ({ accountId: accountFor(shop, role), paise });
  // The same set-off seen from both sides: the tax it pays under each head, and the credit it uses
  // from each head.
  const [paid, used] = [setoffPaidByHead(setoff), setoffUsedByCredit(setoff)];
  const open = branchIds.map((branchId) => ({
    branchId,
    ...taxOpen(shop, [branchId], input.period, reply.to),
  }));
  /** Each branch settles what stands in its own books. */
  const settled = (side: "output" | "input", amounts: GstHeadAmounts) =>
    GST_HEADS.flatMap((head) => {
      const owed = open.map((own) => ({ key: own.branchId, outstanding: own[side][head] }));
      const shares = sharedOut(owed, amounts[head]);
      // Output tax is cleared with a plus and input credit with a minus.
      const sign = side === "output" ? 1n : -1n;
      return [...shares].map(([branchId, paise]) => ({ ...line(`${side}_${head}`, sign * paise), branchId }));
    });
  const due = { igst: paid.igst + cash.igst, cgst: paid.cgst + cash.cgst, sgst: paid.sgst + cash.sgst };
  // The lines come to zero. For 1000 of CGST with 900 set off and 100 paid, they are 1000, -900
  // and -100; interest and late fee add to both the plus lines and the payment.
  const entry = post(call, "gst_settlement", document, [
    ...settled("output", due),
    ...settled("input", used),
    line("gst_interest", interest),
    line("gst_late_fee", lateFee),
    { accountId: account?.id ?? "", paise: -totalPaid },
  ]);
  const made = shop.gstSettlements.put({
    ...input,
    id: document.id,
    number: document.number,
    gstin: reply.registration?.gstin ?? null,
    liability: reply.liability,
    credit: reply.credit,
    setoff: setoffTexts(setoff),
    cash: headTexts(cash),
    interest: toRupees(interest),
    lateFee: toRupees(lateFee),
    totalPaid: toRupees(totalPaid),
    paidFromAccountId: account?.id ?? null,
    paidFromName: account?.name ?? null,
    challanCpin: input.challanCpin ?? null,
    challanCin: input.challanCin ?? null,
    narration: input.narration ?? null,
    status: "posted",
    voidReason: null,
    branchId: call.branchId,
    journalEntryId: entry.id,
    voidEntryId: null,
    createdByName: call.person.name,
    createdAt: call.time,
  });
  // Remembered once the settlement is stored, so a request that failed can be sent again with its
  // key.
  if (idempotencyKey) shop.done.set(idempotencyKey, made.id);
  return made;
}

function undo(call: Call): GstSettlementResponse {
  const { reason } = call.read(VoidGstSettlementSchema);
  const { gstSettlements } = call.shop;
  const { id, status, number, period, registrationId, journalEntryId } = gstSettlements.find(
    call.param("id"),
  );
  if (status === "void") throw conflict("This settlement is void already");
  // A later settlement was reckoned with this month already cleared, so this one can't be taken
  // away beneath it.
  const isFollowed = gstSettlements
    .all()
    .some((row) => row.status === "posted" && row.registrationId === registrationId && row.period > period);
  if (isFollowed) throw conflict("A later month is settled. Void that one first.");
  // Of the entries that come back, the one that reverses the settlement's own entry is kept as its
  // link.
  const reversal = takeBack(call, id, `${number} cancelled`).find(
    ({ reverses }) => reverses === journalEntryId,
  );
  // The row stays on record as void, and position no longer counts it.
  return gstSettlements.change(id, {
    status: "void",
    voidEntryId: reversal?.id ?? null,
    voidReason: reason,
  });
}

export const gstSettlementRoutes = [
  route("GET /accounting/gst-settlements/position", "accounting.view", (call) => position(call).reply),
  route("GET /accounting/gst-settlements", "accounting.view", (call) => {
    const { registrationId } = call.query;
    const rows = call.shop.gstSettlements.all();
    const asked = rows.filter((row) => !registrationId || row.registrationId === registrationId);
    // Turned round in a copy, so the last one stored comes first and the store keeps its order.
    return pageOf(call, asked.toReversed(), (row) => row);
  }),
  route("GET /accounting/gst-settlements/{id}", "accounting.view", (call) =>
    call.shop.gstSettlements.find(call.param("id")),
  ),
  route("POST /accounting/gst-settlements", "accounting.journal.create", settle),
  route("POST /accounting/gst-settlements/{id}/void", "accounting.journal.create", undo),
];
