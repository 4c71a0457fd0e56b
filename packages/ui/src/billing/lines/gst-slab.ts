import { findGstSlab } from "#shared/money/gst.ts";

/** A rate as the rate lists name it. */
export const canonicalGstRate = (rate: string): string => findGstSlab(rate) ?? rate;
