import { z } from "zod";
import { GstRateSchema, GstTypeSchema } from "#shared/money/gst.ts";
import { CategoryIconKeySchema } from "./category-icons.ts";
import { Uuid } from "./fields.ts";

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

export const CategoryCountSchema = z.object({ categoryId: Uuid, itemCount: z.number().int().min(0) });
export type CategoryCount = z.infer<typeof CategoryCountSchema>;
