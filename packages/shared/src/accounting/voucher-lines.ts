/*
 * Turns the text fields of a simple voucher form into balanced debit and credit lines, and builds
 * rows that preview a posting. The amount is read first, then the voucher type picks the branch; a
 * contra goes on to a function of its own that splits off the gateway's fee and its GST. Amounts
 * stay bigint paise until a line is built, so sums are exact. Null means that nothing can be
 * posted yet, and the preview passes that null on. The party payment path stands apart: it works
 * with account names instead of ids.
 */
import { type Paise, paiseOrZero, toRupees } from "#shared/money/paise.ts";
import type { VoucherLineInput, VoucherType } from "./vouchers.ts";

export interface VoucherParty {
  kind: "customer" | "supplier";
  id: string;
}

export interface SimpleVoucher {
  /**
   * Text as typed, like the fee and its GST; text that is no amount counts as zero.
   */
  amount: string;
  /** The cash or bank account of a receipt or payment; the receiving one of a contra. */
  moneyAccountId: string;
  /**
   * The other side of a receipt or payment; contra and journal do not read it.
   */
  counterAccountId: string;
  /**
   * The account a contra takes money from. It is credited with the full amount, before fee and
   * GST.
   */
  fromAccountId: string;
  /** What a card machine or gateway kept when it paid the bank. */
  fee: string;
  /**
   * Comes off the amount in addition to the fee and is not included in it.
   */
  feeGst: string;
  /**
   * Decides whether the fee's GST goes to one account or is split over two.
   */
  feeGstHead: "igst" | "cgst_sgst";
  debitAccountId: string;
  creditAccountId: string;
  /**
   * Only a journal passes the two parties on to its lines.
   */
  debitParty: VoucherParty | null;
  creditParty: VoucherParty | null;
}

/**
 * Gives no lines as it stands, since an empty amount counts as zero.
 */
export const SIMPLE_VOUCHER_BLANK: SimpleVoucher = {
  amount: "",
  moneyAccountId: "",
  counterAccountId: "",
  fromAccountId: "",
  fee: "",
  feeGst: "",
  feeGstHead: "igst",
  debitAccountId: "",
  creditAccountId: "",
  debitParty: null,
  creditParty: null,
};

/** Account ids, null where the chart has no such account. */
export interface VoucherFeeAccounts {
  /**
   * A missing account blocks a contra only when there is money to book on it.
   */
  bankCharges: string | null;
  inputIgst: string | null;
  inputCgst: string | null;
  inputSgst: string | null;
}

/**
 * Returns an empty object without a party, so that spreading it adds no key to the line at all.
 */
function partyField(party: VoucherParty | null | undefined) {
  if (!party) return {};
  return party.kind === "customer" ? { customerId: party.id } : { supplierId: party.id };
}

/**
 * The unused side is the plain text "0", while the used one is formatted: 1000 rupees give debit
 * "1000.00" and credit "0".
 */
export function debitLine(accountId: string, amount: Paise, party?: VoucherParty | null): VoucherLineInput {
  return { accountId, debit: toRupees(amount), credit: "0", ...partyField(party) };
}

export function creditLine(accountId: string, amount: Paise, party?: VoucherParty | null): VoucherLineInput {
  return { accountId, debit: "0", credit: toRupees(amount), ...partyField(party) };
}

/** What the simple form posts, or null while it is incomplete. */
export function voucherJournalLines(
  type: VoucherType,
  form: SimpleVoucher,
  fees: VoucherFeeAccounts,
): VoucherLineInput[] | null {
  const amount = paiseOrZero(form.amount);
  // Covers unreadable text as well as zero and negative amounts, so the branches below can rely on
  // a positive amount.
  if (amount <= 0n) return null;
  if (type === "contra") return contraLines(amount, form, fees);
  if (type === "journal") {
    const { debitAccountId, creditAccountId, debitParty, creditParty } = form;
    // One account on both sides would cancel itself out, so it counts as incomplete.
    if (!debitAccountId || !creditAccountId || debitAccountId === creditAccountId) return null;
    return [debitLine(debitAccountId, amount, debitParty), creditLine(creditAccountId, amount, creditParty)];
  }
  const { moneyAccountId, counterAccountId } = form;
  if (!moneyAccountId || !counterAccountId) return null;
  // Whatever is not a receipt is posted as a payment here, so a new voucher type needs its own
  // branch above.
  return type === "receipt"
    ? [debitLine(moneyAccountId, amount), creditLine(counterAccountId, amount)]
    : [debitLine(counterAccountId, amount), creditLine(moneyAccountId, amount)];
}

function contraLines(
  amount: Paise,
  { moneyAccountId, fromAccountId, ...form }: SimpleVoucher,
  fees: VoucherFeeAccounts,
): VoucherLineInput[] | null {
  if (!moneyAccountId || !fromAccountId || moneyAccountId === fromAccountId) return null;
  const fee = paiseOrZero(form.fee);
  const gst = paiseOrZero(form.feeGst);
  // With 1000.00, a fee of 20.00 and GST of 3.61 this is 97639 paise. The debits below add up to
  // the amount again because they are exactly these parts.
  const arrived = amount - fee - gst;
  if (arrived <= 0n) return null;

  const isIgst = form.feeGstHead === "igst";
  // Bigint division drops the remainder: 361 / 2 gives 180. SGST is then worked out as 361 - 180 =
  // 181 and not as a second half, so no paisa is lost.
  const cgst = isIgst ? 0n : gst / 2n;
  const debits = [
    { accountId: moneyAccountId, debit: arrived },
    { accountId: fees.bankCharges, debit: fee },
    { accountId: fees.inputIgst, debit: isIgst ? gst : 0n },
    { accountId: fees.inputCgst, debit: cgst },
    { accountId: fees.inputSgst, debit: isIgst ? 0n : gst - cgst },
  ].filter(({ debit }) => debit > 0n);
  // Zero debits are already gone here, so a line can only drop out because a positive amount has
  // no account. The counts then differ and the whole voucher is refused; posting the rest would
  // leave debits short of the credit.
  const lines = debits.flatMap(({ accountId, debit }) => (accountId ? [debitLine(accountId, debit)] : []));
  return lines.length === debits.length ? [...lines, creditLine(fromAccountId, amount)] : null;
}

export interface PostingPreviewRow {
  accountName: string;
  /**
   * Left out on rows that have no party, and null where the party has no name.
   */
  partyName?: string | null;
  debit: string;
  credit: string;
}

/** How a receipt from a customer or a payment to a supplier will post. */
export function partyPaymentLines(
  type: "receipt" | "payment",
  form: { amount: string; partyId: string; partyName: string },
  names: { money: string | null; receivable: string; payable: string },
): PostingPreviewRow[] | null {
  const amount = paiseOrZero(form.amount);
  // A chosen party is required even though only its name is shown; an empty name does not stop the
  // preview.
  if (amount <= 0n || !form.partyId || !names.money) return null;
  const rupees = toRupees(amount);
  const partyName = form.partyName || null;
  return type === "receipt"
    ? [
        { accountName: names.money, debit: rupees, credit: "0" },
        { accountName: names.receivable, partyName, debit: "0", credit: rupees },
      ]
    : [
        { accountName: names.payable, partyName, debit: rupees, credit: "0" },
        { accountName: names.money, debit: "0", credit: rupees },
      ];
}

/**
 * Matches account ids with the chart for display. An id that the chart lacks shows as "-" and its
 * amounts stay, so the rows still add up.
 */
export function postingPreviewRows(
  lines: readonly VoucherLineInput[] | null,
  chart: readonly { id: string; name: string }[],
): PostingPreviewRow[] | null {
  if (!lines) return null;
  return lines.map(({ accountId, debit, credit }) => ({
    accountName: chart.find((account) => account.id === accountId)?.name ?? "-",
    debit,
    credit,
  }));
}

export function pickedPartyName(
  records: readonly { id: string; name: string }[],
  id: string | null | undefined,
  fallback: { name: string } | null | undefined,
): string | null {
  // The fallback is used both when no id is given and when the id is not among the records. A
  // record that is found wins over it.
  const picked = id ? records.find((record) => record.id === id) : undefined;
  return (picked ?? fallback)?.name ?? null;
}
