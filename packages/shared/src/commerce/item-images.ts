import { z } from "zod";

export const IMAGE_CONTENT_TYPES = ["image/jpeg", "image/png", "image/webp"] as const;
export type ImageContentType = (typeof IMAGE_CONTENT_TYPES)[number];

/** The largest photo the server takes. */
export const MAX_IMAGE_BYTES = 5 * 1024 * 1024;
/** The largest file a person may pick; the form shrinks it before the upload. */
export const IMAGE_PICK_MAX_BYTES = 40 * 1024 * 1024;

export const ItemImageUploadRequestSchema = z.object({
  contentType: z.enum(IMAGE_CONTENT_TYPES),
  sizeBytes: z.number().int().positive().max(MAX_IMAGE_BYTES),
});

export const ItemImageUploadUrlSchema = z.object({
  uploadUrl: z.url(),
  key: z.string(),
  expiresInSeconds: z.number().int().positive(),
});
export type ItemImageUploadUrl = z.infer<typeof ItemImageUploadUrlSchema>;
