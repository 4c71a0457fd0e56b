import { voucherLineTotals } from "#shared/accounting/voucher-grid.ts";
import type { VoucherEditInput, VoucherResponse, VoucherType } from "#shared/accounting/vouchers.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError } from "#ui/api/errors.ts";
import { usePayCommission } from "#ui/data/commission.ts";
import { furtherMoney } from "#ui/data/further.ts";
import { lookFirst } from "#ui/data/look-first.ts";
import { shows } from "#ui/data/once-write.ts";
import { useSaveOnce } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { askIfAdvance, refuseUnowed } from "#ui/kit/payment/owes-less.ts";
import { changedFields } from "#ui/kit/record/changes.ts";
import { gridLinesToSend, voucherToGridLines } from "./lines.ts";
import type { VoucherPlan } from "./plan.ts";

/** A posted voucher that is being changed, as long as its form is open. */
interface EditedVoucher {
  id: string;
  /** What stood in its fields when they were filled, or what an edit without an answer has made of it since. */
  measure: VoucherEditInput;
  /** What the last edit was to make of it. */
  sent?: VoucherEditInput;
}

interface VoucherPosting {
  plan: Exclude<VoucherPlan, { kind: "commission" }>;
  type: VoucherType;
  voucherDate: string;
  narration: string | null;
  edited: EditedVoucher | null;
  /** What was owed when the party was chosen, where that is known. */
  owed?: PartyOwed | undefined;
}

export interface PartyOwed {
  name: string;
  /** Below zero where the party holds an advance. */
  balance: string;
}

interface Posted {
  id: string;
  number: string;
  amount: string;
  plan?: object;
}

const amountOf = (plan: VoucherPosting["plan"]) =>
  plan.kind === "voucher" ? toRupees(voucherLineTotals(plan.lines).debit) : plan.input.amount;

const contentsOf = (voucher: VoucherResponse): VoucherEditInput => ({
  narration: voucher.narration,
  lines: gridLinesToSend(voucherToGridLines(voucher)),
});

export const openVoucher = (voucher: VoucherResponse): EditedVoucher => ({
  id: voucher.id,
  measure: contentsOf(voucher),
});

/** A voucher is edited whole: what was not changed here goes back as it stands by now, or a colleague's edit is undone. */
async function edit(
  edited: EditedVoucher,
  { idempotencyKey, ...now }: VoucherEditInput,
): Promise<VoucherResponse> {
  const latest = await api.accounting.voucher(edited.id);
  const stored = contentsOf(latest);
  const isStored = (contents: VoucherEditInput) => Object.keys(changedFields(stored, contents)).length === 0;
  if (edited.sent && isStored(edited.sent)) edited.measure = edited.sent;
  const changes = changedFields(edited.measure, now);
  const contents = { ...stored, ...changes };
  // An earlier try got through after all: the books need no second correction.
  if (isStored(contents)) return latest;
  const theirs = changedFields(edited.measure, stored);
  if (Object.keys(changes).some((field) => field in theirs))
    throw new ApiError("CONFLICT", translate("accounting.voucher.overtaken"), 409);
  edited.sent = contents;
  return api.accounting.editVoucher(edited.id, { ...contents, idempotencyKey });
}

async function post(posting: VoucherPosting, idempotencyKey: string): Promise<Posted> {
  const { plan, edited, owed, ...header } = posting;
  if (plan.kind === "receipt") {
    const receipt = { ...plan.input, idempotencyKey };
    const isOwed = owed && toPaiseSigned(owed.balance) > 0n;
    const { id, receiptNumber, amount } = await api.receipts
      .create({ ...receipt, ...(isOwed && { owedAsShown: owed.balance }) })
      .catch(async (refusal) => {
        if (!(await askIfAdvance(refusal, owed?.name ?? "", receipt.amount))) throw refusal;
        return api.receipts.create(receipt);
      });
    return { id, number: receiptNumber, amount };
  }
  if (plan.kind === "supplierPayment") {
    if (owed) {
      const { payable } = await api.suppliers.summary(plan.supplierId);
      const sums = { before: toPaiseSigned(owed.balance), now: toPaiseSigned(payable) };
      await refuseUnowed({ name: owed.name, amount: plan.input.amount, ...sums });
    }
    const payment = { ...plan.input, idempotencyKey };
    const made = await api.accounting.recordSupplierPayment(plan.supplierId, payment);
    return { id: made.paymentId, number: made.paymentNumber, amount: made.amount };
  }
  const { narration } = header;
  const { lines } = plan;
  const voucher = edited
    ? await edit(edited, { narration, lines, idempotencyKey })
    : await api.accounting.createVoucher({ ...header, lines, idempotencyKey });
  // Under the names of what was sent, so that an earlier edit can be told from this one.
  return { ...voucher, plan: { lines: voucher.lines } };
}

/** What was posted for this party or as this type of voucher, on the same day and over the same amount. */
async function findPosted({ plan, type, voucherDate: day, edited }: VoucherPosting): Promise<Posted[]> {
  if (edited) return [];
  const amount = amountOf(plan);
  if (plan.kind === "voucher") {
    const { items } = await api.accounting.vouchers({ type, dateFrom: day, dateTo: day, limit: 100 });
    return items.filter((row) => shows(row.amount, amount));
  }
  const partyId = plan.kind === "receipt" ? plan.input.customerId : plan.supplierId;
  const { items } = await api.payments.list({ from: day, to: day, limit: 100 });
  return items
    .filter((row) => row.partyId === partyId && shows(row.amount, amount))
    .map((row) => ({ id: row.id, number: row.number ?? "", amount: row.amount }));
}

const newPosting = lookFirst(post, findPosted);

export interface PostedVoucher {
  /** A commission payout has none. */
  number: string | null;
}

/** Writes whatever the voucher turned out to be. */
export function useVoucherWrite() {
  const payCommission = usePayCommission();
  const postVoucher = useSaveOnce({
    ...newPosting,
    about: ({ edited, plan }) => `voucher ${edited?.id ?? JSON.stringify(plan)}`,
    nameOf: ({ number }) => number,
    // An edit adds nothing.
    further: (saved, { edited, plan }) => (edited ? "" : furtherMoney([saved], [{ amount: amountOf(plan) }])),
    isOfBranch: true,
  });
  return async ({
    plan,
    ...header
  }: Omit<VoucherPosting, "plan"> & { plan: VoucherPlan }): Promise<PostedVoucher> => {
    if (plan.kind !== "commission") return postVoucher.mutateAsync({ ...header, plan });
    await payCommission.mutateAsync(plan.input);
    return { number: null };
  };
}
