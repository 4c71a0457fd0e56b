import { z } from "zod";
import { integerFromText } from "#shared/commerce/fields.ts";
import { BoolFlag } from "#shared/money/text-forms.ts";

/** A text in which something has to stand besides blanks. */
export const filled = (max: number, missing?: string) => z.string().trim().min(1, missing).max(max);

export const Count = z.int().min(0);

/** A page of a list that is asked for by an address: numbers and flags arrive as text there. */
export const pagedQueryFields = {
  direction: z.enum(["asc", "desc"]).default("desc"),
  cursor: z.string().optional(),
  limit: integerFromText(1, 100).default(25),
  withTotal: BoolFlag.default(false),
};
