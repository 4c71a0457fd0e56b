import { z } from "zod";
import { Uuid } from "./fields.ts";

export const CreateBrandSchema = z.object({ name: z.string().min(1).max(120) });

export const UpdateBrandSchema = CreateBrandSchema.partial();

export const BrandResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  itemCount: z.number().int().min(0),
});
export type BrandResponse = z.infer<typeof BrandResponseSchema>;

/** Where the items of a deleted brand go; without it they stay and have no brand. */
export const DeleteBrandQuerySchema = z.object({ reassignToId: Uuid.nullish() });
