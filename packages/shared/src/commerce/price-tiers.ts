/*
 * Describes price tiers as they are created, changed and answered, and the short snapshot of a
 * tier that is kept with a document.
 */
import { z } from "zod";
import { requiredText, Uuid } from "./fields.ts";

export const PRICE_TIER_NAME_MAX = 40;

/**
 * Null is accepted in requests, but an answer must hold a whole number.
 */
const sortOrder = z.number().int().min(0).max(999).nullish();

export const CreatePriceTierSchema = z.object({
  name: requiredText("Name is required", 1, PRICE_TIER_NAME_MAX),
  isDefault: z.boolean().nullish(),
  sortOrder,
});

/**
 * The name is trimmed before its length is checked, so blanks alone are refused; leaving it out is
 * allowed, null is not. Only here can `isActive` be set.
 */
export const UpdatePriceTierSchema = z.object({
  name: z.string().trim().min(1).max(PRICE_TIER_NAME_MAX).optional(),
  isDefault: z.boolean().nullish(),
  sortOrder,
  isActive: z.boolean().optional(),
});
export type UpdatePriceTier = z.infer<typeof UpdatePriceTierSchema>;

export const PriceTierResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  isDefault: z.boolean(),
  isActive: z.boolean(),
  isBuiltin: z.boolean(),
  sortOrder: z.number().int(),
  itemPriceCount: z.number().int(),
});
export type PriceTierResponse = z.infer<typeof PriceTierResponseSchema>;

/** The tier a document was priced with, as it read at the time. */
export const BillPriceTierSnapshotSchema = z.object({
  priceTierId: Uuid.nullable(),
  priceTierName: z.string().nullable(),
});
