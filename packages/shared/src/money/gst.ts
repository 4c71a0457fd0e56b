/*
 * Holds the fixed vocabulary of GST: slabs, price types, tax categories, policies, supply kinds
 * and purchase types, each as a list, a schema and a type. Rates travel as strings, and
 * `findGstSlab` maps other spellings of a rate to the one string in `GST_SLABS`.
 */
import { z } from "zod";

export const COMMON_GST_SLABS = ["0", "5", "18", "40"] as const;
export const MORE_GST_SLABS = ["0.1", "0.25", "1", "1.5", "3", "6", "7.5", "12", "28"] as const;
/**
 * Both lists above, merged in ascending order by hand. A slab added to one of them must be added
 * here too, or `GstRateSchema` refuses it.
 */
export const GST_SLABS = [
  "0",
  "0.1",
  "0.25",
  "1",
  "1.5",
  "3",
  "5",
  "6",
  "7.5",
  "12",
  "18",
  "28",
  "40",
] as const;
export const GstRateSchema = z.enum(GST_SLABS);
export type GstRate = z.infer<typeof GstRateSchema>;
/** Stands in the form of a new item until somebody chooses another one. */
export const FIRST_GST_RATE: GstRate = "18";

export const GST_TYPES = ["inclusive", "exclusive"] as const;
export const GstTypeSchema = z.enum(GST_TYPES);
export type GstType = z.infer<typeof GstTypeSchema>;

export const TAX_CATEGORIES = ["taxable", "nil", "exempt", "non_gst"] as const;
export const TaxCategorySchema = z.enum(TAX_CATEGORIES);
export type TaxCategory = z.infer<typeof TaxCategorySchema>;

export const TAX_POLICIES = ["regular", "composition", "none"] as const;
export const TaxPolicySchema = z.enum(TAX_POLICIES);
export type TaxPolicy = z.infer<typeof TaxPolicySchema>;

export const SUPPLY_KINDS = ["intra", "inter"] as const;
export const SupplyKindSchema = z.enum(SUPPLY_KINDS);
export type SupplyKind = z.infer<typeof SupplyKindSchema>;

/** Of a purchase: with input tax credit, without it, or no GST at all. */
export const PURCHASE_TAX_TYPES = ["gst_itc", "gst_no_itc", "no_gst"] as const;
export const PurchaseTaxTypeSchema = z.enum(PURCHASE_TAX_TYPES);
export type PurchaseTaxType = z.infer<typeof PurchaseTaxTypeSchema>;
/**
 * A default can only choose between credit and no credit; "no_gst" has to be picked for the
 * purchase itself.
 */
export const DefaultPurchaseTaxTypeSchema = PurchaseTaxTypeSchema.exclude(["no_gst"]);
export const DEFAULT_PURCHASE_TAX_TYPES = DefaultPurchaseTaxTypeSchema.options;

export const COMPOSITION_RATE_PLACEHOLDER = "1";
/**
 * The pattern alone would let 0 and 99.99 pass, so the range is checked after it. The result stays
 * a string.
 */
export const CompositionRateSchema = z
  .string()
  .trim()
  .regex(/^\d{1,2}(\.\d{1,2})?$/, "Enter a rate like 1 or 0.5")
  .refine((rate) => Number(rate) > 0 && Number(rate) <= 10, {
    error: "Enter a rate between 0 and 10",
    // Runs the range check only on text that passed the pattern; otherwise "abc" would get both
    // messages.
    when: ({ issues }) => issues.length === 0,
  });

/**
 * Keyed by number, so "5.0" and "5" meet at the same entry.
 */
const SLABS_BY_RATE: ReadonlyMap<number, GstRate> = new Map(GST_SLABS.map((slab) => [Number(slab), slab]));

/** "18.00" and 18 are the slab "18". Null for a rate that is no slab. */
export function findGstSlab(rate: string | number): GstRate | null {
  return SLABS_BY_RATE.get(Number(rate)) ?? null;
}

/**
 * For callers that cannot go on without a slab: 17 throws here, where `findGstSlab` gives null.
 */
export function gstSlabOf(rate: string | number): GstRate {
  const slab = findGstSlab(rate);
  if (slab === null) throw new Error(`${rate} is not one of this country's GST slabs`);
  return slab;
}

/**
 * A missing category counts as taxable; "nil", "exempt" and "non_gst" do not.
 */
export function isTaxableCategory(category: TaxCategory | null | undefined): boolean {
  return (category ?? "taxable") === "taxable";
}
