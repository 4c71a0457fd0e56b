import type { BillChargeInput } from "#shared/commerce/bill-lines.ts";
import { findGstSlab, type GstType, type TaxPolicy } from "#shared/money/gst.ts";
import { sumPaise, toPaise, toRupees } from "#shared/money/paise.ts";
import { computeLine, type LineResult } from "#shared/rules/computation.ts";
import { chargedRate, UNTAXED_RATE } from "#shared/rules/tax-policy.ts";
import type { ChargePreset } from "#shared/settings/billing.ts";
import { gstRateTextOrZero, parsePaise } from "./decimals.ts";
import { newUid } from "./uid.ts";

/** Delivery, packing and the like, as typed. */
export interface Charge {
  uid: string;
  label: string;
  amount: string;
  gstRate: string;
  /** Absent where GST comes on top of the amount, as on every charge that is made here. */
  gstType?: GstType;
}

export interface ChargesTotals {
  taxable: string;
  tax: string;
  /** The tax of each charge. */
  taxes: readonly string[];
}

export const NO_CHARGES: ChargesTotals = { taxable: "0.00", tax: "0.00", taxes: [] };
export const DEFAULT_CHARGE_GST_RATE = "0";

export const blankCharge = (): Charge => ({
  uid: newUid("c"),
  label: "",
  amount: "",
  gstRate: DEFAULT_CHARGE_GST_RATE,
});

/** The bill keeps a copy: later changes of the preset do not reach it. */
export const chargeFromPreset = ({ label, amount, gstRate }: ChargePreset): Charge => ({
  uid: newUid("c"),
  label,
  amount,
  gstRate,
});

/** What stands of it in the cart would not be billed. */
export function chargeLacks({ label, amount }: Charge): "name" | "amount" | null {
  const [isNamed, isPriced] = [label.trim() !== "", parsePaise(amount) > 0n];
  if (isNamed === isPriced) return null;
  return isNamed ? "amount" : "name";
}

/** The charges that count: those with a name and an amount. */
export function chargesPayload(charges: readonly Charge[]): BillChargeInput[] {
  return charges
    .filter((charge) => charge.label.trim() !== "" && parsePaise(charge.amount) > 0n)
    .map((charge) => ({
      label: charge.label.trim(),
      amount: toRupees(parsePaise(charge.amount)),
      gstRate: findGstSlab(charge.gstRate),
      gstType: charge.gstType ?? "exclusive",
    }));
}

type PricedCharge = Pick<Charge, "amount" | "gstRate" | "gstType">;

function priceUnder(policy: TaxPolicy, charge: PricedCharge): LineResult | null {
  const paise = parsePaise(charge.amount);
  if (paise === 0n) return null;
  return computeLine({
    quantity: "1",
    unitPrice: toRupees(paise),
    discountAmount: "0",
    gstRate: gstRateTextOrZero(chargedRate(policy, charge)),
    gstType: charge.gstType ?? "exclusive",
  });
}

export const chargeLineTotal = (charge: Charge, policy: TaxPolicy = "regular") =>
  priceUnder(policy, charge)?.lineTotal ?? "0.00";

export const chargeTax = (charge: Charge, policy: TaxPolicy = "regular") =>
  priceUnder(policy, charge)?.taxAmount ?? "0.00";

export function chargesTotals(charges: readonly Charge[], policy: TaxPolicy): ChargesTotals {
  const priced = chargesPayload(charges).flatMap(({ amount, gstRate, gstType }) => {
    return (
      priceUnder(policy, { amount, gstRate: gstRate ?? UNTAXED_RATE, gstType: gstType ?? "exclusive" }) ?? []
    );
  });
  const sum = (amounts: readonly string[]) => toRupees(sumPaise(amounts.map(toPaise)));
  const taxes = priced.map((charge) => charge.taxAmount);
  return { taxable: sum(priced.map((charge) => charge.taxableValue)), tax: sum(taxes), taxes };
}
