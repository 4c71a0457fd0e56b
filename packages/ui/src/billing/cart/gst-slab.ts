import { GST_SLABS, type GstRate } from "#shared/money/gst.ts";

/** The slab of the same value: "18.00" is "18". Null for a rate that is no slab, which the server refuses. */
export function gstSlab(rate: string): GstRate | null {
  return GST_SLABS.find((slab) => Number(slab) === Number(rate)) ?? null;
}

/** A rate as the rate lists name it. */
export const canonicalGstRate = (rate: string): string => gstSlab(rate) ?? rate;
