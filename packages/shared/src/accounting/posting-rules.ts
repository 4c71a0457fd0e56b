/*
 * Names the roles that automatic entries post to and checks which account a role's rule may be
 * moved to. A rule as read carries the account's code and name, while a rule as written keeps only
 * the role and the account id. The check ties roles to tax heads by their shared spelling.
 */
import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";
import type { AccountResponse } from "./accounts.ts";
import { TAX_HEADS, type TaxHead } from "./tax-heads.ts";

/** What automatic entries post to; the shop's posting rules map each role to one account. */
export const POSTING_ROLES = [
  "sales_revenue",
  "cogs",
  "inventory",
  "accounts_receivable",
  "accounts_payable",
  "cash",
  "bank",
  "output_cgst",
  "output_sgst",
  "output_igst",
  "input_cgst",
  "input_sgst",
  "input_igst",
  "rounding_off",
  "discount_allowed",
  "opening_balance_equity",
  "commission_expense",
  "commission_payable",
  "loyalty_expense",
  "loyalty_liability",
  "goods_in_transit",
  "branch_clearing",
  "stock_loss",
  "output_utgst",
  "input_utgst",
  "gst_interest",
  "gst_late_fee",
] as const;
export const PostingRoleSchema = z.enum(POSTING_ROLES);
export type PostingRole = z.infer<typeof PostingRoleSchema>;

export const PostingRuleResponseSchema = z.object({
  role: PostingRoleSchema,
  accountId: Uuid,
  accountCode: z.string(),
  accountName: z.string(),
});
export type PostingRuleResponse = z.infer<typeof PostingRuleResponseSchema>;

export const PostingRuleInputSchema = PostingRuleResponseSchema.pick({ role: true, accountId: true });
export type PostingRuleInput = z.infer<typeof PostingRuleInputSchema>;

/**
 * Works because GST roles are spelled exactly like tax heads: "output_cgst" returns itself, "cash"
 * returns null. Renaming either one alone would turn a GST role into an ordinary one here.
 */
export function taxHeadOfRole(role: PostingRole): TaxHead | null {
  return TAX_HEADS.find((head) => head === role) ?? null;
}

type Candidate = Pick<AccountResponse, "type" | "isGroup" | "isActive" | "taxHead">;

/** A rule moves only to an account of the same type, and a GST rule only within its own head. */
export function postingRuleAccountFits(
  role: PostingRole,
  current: Pick<AccountResponse, "type">,
  candidate: Candidate,
): boolean {
  const takesPostings = !candidate.isGroup && candidate.isActive;
  // The head must match in both directions. For "sales_revenue" the expected head is null, so an
  // account that carries a tax head is refused even when its type fits.
  return takesPostings && candidate.type === current.type && candidate.taxHead === taxHeadOfRole(role);
}
