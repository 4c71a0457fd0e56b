/*
 * Builds a complete bill response and a rendering context out of fixed sample data, with the money
 * worked out by the shared rules instead of typed in. Extra charges go through computeLine first,
 * then lines and charges go together through computeDocument, whose per-line amounts are matched
 * back to the lines by index. The caller's `given` fields are laid over the finished bill without
 * recomputing it; its tax policy is the one field that also steers the sums. No state is kept
 * between calls.
 */
import type { BillChargeResponse, BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { computeDocument, computeLine } from "#shared/rules/computation.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { NOT_HELD } from "#ui/data/bills-from-mirror.ts";
import { type RenderContext, renderContextFromSettings } from "./context.ts";

// A shop and its bills, computed by the shop's own rules: for tests and the gallery.

const ID = "00000000-0000-4000-8000-000000000000";

/**
 * Quantities and money are decimal strings. A missing `gstRate` counts as 18 and a missing `uom`
 * as pcs; prices include their tax.
 */
export interface SampleLine {
  name: string;
  quantity: string;
  price: string;
  gstRate?: string;
  hsn?: string | null;
  discount?: string;
  uom?: string;
  note?: string;
}

/**
 * Mixes rates of 0, 5 and 18, a fractional quantity and one discount, so a change here shifts the
 * sums of every sample that names no lines.
 */
const BASKET: SampleLine[] = [
  { name: "Sona masoori rice 5 kg", quantity: "2", price: "420", gstRate: "5", hsn: "1006", uom: "bag" },
  { name: "Groundnut oil 1 L", quantity: "3", price: "189", gstRate: "5", hsn: "1508", discount: "17" },
  { name: "Detergent powder 1 kg", quantity: "1", price: "136.50", gstRate: "18", hsn: "3402" },
  { name: "Toor dal", quantity: "1.250", price: "164", gstRate: "0", hsn: "0713", uom: "kg" },
];

export interface Sample {
  lines?: readonly SampleLine[];
  /**
   * Missing means paid in full; "0" leaves the whole total due and the payment list empty.
   */
  paid?: string;
  billDiscount?: string;
  /** With 18 % on top. */
  charges?: Readonly<Record<string, string>>;
}

export function sampleBill(
  given: Partial<BillDetailResponse> = {},
  { lines = BASKET, paid, billDiscount = "0", charges: wanted = {} }: Sample = {},
): BillDetailResponse {
  // A bill without a policy counts as regular. Under another policy the rate of lines and charges
  // alike is forced to 0, whatever the sample line says.
  const isTaxed = (given.taxPolicy ?? "regular") === "regular";
  const priced = lines.map((line) => ({
    quantity: line.quantity,
    unitPrice: line.price,
    discountAmount: line.discount ?? "0.00",
    gstRate: isTaxed ? (line.gstRate ?? "18") : "0",
    gstType: "inclusive" as const,
  }));
  // A charge is priced as a line of quantity 1 with tax on top: "100" under the regular policy
  // gives 18 tax and a total of 118.
  const charges = Object.entries(wanted).map(([label, amount], index): BillChargeResponse => {
    const [gstRate, gstType] = [isTaxed ? "18" : "0", "exclusive"] as const;
    const sums = computeLine({ quantity: "1", unitPrice: amount, discountAmount: "0", gstRate, gstType });
    return { id: ID, label, amount, gstRate, gstType, ...sums, total: sums.lineTotal, position: index + 1 };
  });
  const { lines: amounts, totals } = computeDocument({
    lines: priced,
    billDiscount,
    charges,
    mode: "beforeTax",
  });
  const items = lines.map((line, index): BillItemResponse => {
    const {
      taxableValue = "0.00",
      taxAmount = "0.00",
      lineTotal = "0.00",
      billDiscountShare = "0.00",
    } = amounts[index] ?? {};
    // Order matters in this literal: the rate and type written first are fallbacks that the spread
    // of `priced[index]` replaces, while the fields after the spread win over it.
    return {
      id: ID,
      itemId: ID,
      batchId: null,
      itemName: line.name,
      itemCode: null,
      description: line.note ?? null,
      hsnCode: line.hsn ?? null,
      uom: line.uom ?? "pcs",
      unitId: null,
      unitFactor: "1",
      baseQuantity: line.quantity,
      priceTierId: null,
      isPriceOverridden: false,
      billDiscountShare,
      gstRate: "0",
      gstType: "inclusive",
      ...priced[index],
      quantity: line.quantity,
      unitPrice: line.price,
      discountAmount: line.discount ?? "0.00",
      taxableValue,
      taxAmount,
      lineTotal,
      position: index + 1,
      customFields: [],
    };
  });
  const amountPaid = paid ?? totals.total;
  const payment = { id: ID, reference: null, createdByName: null, moneyAccountId: null };
  const createdAt = "2026-09-10T05:12:00.000Z";
  // NOT_HELD comes first so that the fields below replace its values, and `given` comes last so
  // that it wins over all. Pass `paid` to change what was paid: it also moves the balance and the
  // payment, as 300 of 1000 leaves "700.00".
  return {
    ...NOT_HELD,
    id: ID,
    billNumber: "INV/2627/0042",
    invoiceSeriesId: null,
    status: "finalized",
    customerId: null,
    customerName: "Kavisha Nerurkar",
    customerPhone: "6000200001",
    ...totals,
    taxPolicy: "regular",
    supplyKind: "intra",
    amountPaid,
    balanceDue: (Number(totals.total) - Number(amountPaid)).toFixed(2),
    invoiceDate: "2026-09-10",
    showBankDetails: true,
    billedByName: "Rishabh Tolani",
    finalizedAt: createdAt,
    voidedAt: null,
    voidReason: null,
    restoredAt: null,
    createdAt,
    items,
    charges,
    payments: Number(amountPaid) > 0 ? [{ ...payment, method: "upi", amount: amountPaid, createdAt }] : [],
    ...given,
  };
}

/**
 * `company` is merged field by field into the sample profile, but an override replaces a whole
 * context entry: a given `bankAccount` must bring all of its own fields.
 */
export function sampleContext(
  company: Partial<CompanyProfile> = {},
  overrides: Partial<RenderContext> = {},
): RenderContext {
  const profile = {
    businessName: "Suvidha Kirana Corner",
    primaryPhone: "6000000000",
    gstin: "29AAAAA0000A1Z5",
    addressLine1: "12, Market Road",
    city: "Chandpur",
    state: "Karnataka",
    pin: "560010",
    ...company,
  };
  const bankAccount = {
    bankName: "Practice Bank",
    accountName: "Suvidha Kirana Corner",
    accountNumber: "000012345678",
    ifsc: "PRAC0000001",
  };
  return renderContextFromSettings(settingsBundleFrom({ company: profile }, "suvidha"), {
    bankAccount,
    upiId: "suvidha@practicebank",
    ...overrides,
  });
}
