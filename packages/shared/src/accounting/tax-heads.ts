import { z } from "zod";

/** Output heads carry the tax on sales, input heads the credit on purchases. */
export const TAX_HEADS = [
  "output_cgst",
  "output_sgst",
  "output_utgst",
  "output_igst",
  "input_cgst",
  "input_sgst",
  "input_utgst",
  "input_igst",
] as const;
export const TaxHeadSchema = z.enum(TAX_HEADS);
export type TaxHead = z.infer<typeof TaxHeadSchema>;
