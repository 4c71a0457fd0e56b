import { z } from "zod";
import { integerFromText, optionalText, Uuid } from "#shared/commerce/fields.ts";
import { BoolFlag } from "#shared/money/text-forms.ts";
import { AccountCodeSchema } from "./account-code.ts";
import { TaxHeadSchema } from "./tax-heads.ts";

export const ACCOUNT_TYPES = [
  "asset",
  "liability",
  "equity",
  "income",
  "cogs",
  "direct_expense",
  "indirect_expense",
] as const;
export const AccountTypeSchema = z.enum(ACCOUNT_TYPES);
export type AccountType = z.infer<typeof AccountTypeSchema>;

export const BALANCE_DIRECTIONS = ["debit", "credit"] as const;
export const BalanceDirectionSchema = z.enum(BALANCE_DIRECTIONS);
export type BalanceDirection = z.infer<typeof BalanceDirectionSchema>;

/** A group holds accounts and takes no postings. */
export const AccountResponseSchema = z.object({
  id: Uuid,
  code: z.string(),
  name: z.string(),
  type: AccountTypeSchema,
  parentId: Uuid.nullable(),
  description: z.string().nullable(),
  isGroup: z.boolean(),
  taxHead: TaxHeadSchema.nullable(),
  /** Set on a tax account of one rate: "9" for output CGST at 9 %. */
  gstRate: z.string().nullable(),
  isSystem: z.boolean(),
  isActive: z.boolean(),
  createdAt: z.string(),
});
export type AccountResponse = z.infer<typeof AccountResponseSchema>;

const name = z.string().trim().min(1).max(120);

export const AccountCreateInputSchema = z.object({
  /** Left out, the server gives the next free code of the group. */
  code: AccountCodeSchema.optional(),
  name,
  parentId: Uuid,
  isGroup: z.boolean().optional(),
  description: optionalText(500),
});
export type AccountCreateInput = z.infer<typeof AccountCreateInputSchema>;

export const AccountUpdateInputSchema = z.object({
  code: AccountCodeSchema.optional(),
  name: name.optional(),
  parentId: Uuid.optional(),
  description: optionalText(500),
  isActive: z.boolean().optional(),
});
export type AccountUpdateInput = z.infer<typeof AccountUpdateInputSchema>;

export const AccountListQuerySchema = z.object({
  type: AccountTypeSchema.nullish(),
  // True or left out: some servers take any text here for a yes, "false" included.
  includeInactive: BoolFlag.transform((flag) => flag || undefined).nullish(),
  includeGroups: BoolFlag.nullish(),
  search: optionalText(120),
  cursor: z.string().max(512).nullish(),
  limit: integerFromText(1, 200).nullish(),
});
export type AccountListQuery = z.infer<typeof AccountListQuerySchema>;
