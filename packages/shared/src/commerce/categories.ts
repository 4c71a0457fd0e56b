/*
 * Describes item categories as they are created, edited and returned, and works out the GST rate
 * that a category passes on to new goods. Categories form a tree through parentId, and the rate is
 * looked up by climbing that tree.
 */
import { z } from "zod";
import { findGstSlab, type GstRate, GstRateSchema, GstTypeSchema } from "#shared/money/gst.ts";
import { CategoryIconKeySchema } from "./category-icons.ts";
import { Uuid } from "./fields.ts";

/**
 * Shared by create and edit. Null is accepted beside a missing value for all but the name.
 */
const categoryFields = {
  name: z.string().min(1).max(120),
  parentId: Uuid.nullish(),
  defaultGstRate: GstRateSchema.nullish(),
  defaultGstType: GstTypeSchema.nullish(),
  saleAccountId: Uuid.nullish(),
  cogsAccountId: Uuid.nullish(),
};

export const CreateCategorySchema = z.object({
  ...categoryFields,
  isActive: z.boolean().nullish(),
  /** Left out, the server suggests one from the name. */
  icon: CategoryIconKeySchema.nullish(),
});

/**
 * The edit lets isActive and icon be left out but refuses null for them, unlike the create schema.
 */
export const UpdateCategorySchema = z
  .object({ ...categoryFields, isActive: z.boolean(), icon: CategoryIconKeySchema })
  .partial();

export const CategoryResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  parentId: Uuid.nullable(),
  defaultGstRate: z.string().nullable(),
  defaultGstType: z.string().nullable(),
  saleAccountId: Uuid.nullable(),
  cogsAccountId: Uuid.nullable(),
  isActive: z.boolean(),
  icon: CategoryIconKeySchema,
  /** Only older clients draw it. */
  color: z.string(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type CategoryResponse = z.infer<typeof CategoryResponseSchema>;

type RatedCategory = Pick<CategoryResponse, "id" | "parentId" | "defaultGstRate">;

/** What new goods in there are taxed at: a category without a rate of its own has that of the one above it. */
export function gstRateOfCategory(categories: readonly RatedCategory[], id: string): GstRate | null {
  // Guards against categories that are each other's parents, which would otherwise keep the loop
  // running forever.
  const seen = new Set<string>();
  let category = categories.find((other) => other.id === id);
  while (category && !seen.has(category.id)) {
    const { defaultGstRate, parentId } = category;
    // The rate is text, so "0" counts as a rate of its own and ends the climb; only null or empty
    // text moves on to the parent.
    if (defaultGstRate) return findGstSlab(defaultGstRate);
    seen.add(category.id);
    // A null parentId or one that is not in the list finds nothing, which ends the loop.
    category = categories.find((other) => other.id === parentId);
  }
  return null;
}

export const CategoryCountSchema = z.object({ categoryId: Uuid, itemCount: z.number().int().min(0) });
export type CategoryCount = z.infer<typeof CategoryCountSchema>;
