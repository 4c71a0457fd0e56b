/*
 * Validates the steps of attaching a file to a purchase with zod: the request for an upload
 * address, the confirmation once the object is stored, and the record handed back. Request and
 * confirmation share the content types, the trimmed file name and the byte limit, so a change
 * there moves both.
 */
import { z } from "zod";
import { Uuid } from "./fields.ts";

export const PURCHASE_ATTACHMENT_CONTENT_TYPES = [
  "image/jpeg",
  "image/png",
  "image/webp",
  "image/heic",
  "application/pdf",
] as const;
export const PurchaseAttachmentContentTypeSchema = z.enum(PURCHASE_ATTACHMENT_CONTENT_TYPES);
export type PurchaseAttachmentContentType = z.infer<typeof PurchaseAttachmentContentTypeSchema>;

/**
 * 10 × 1024 × 1024 gives 10485760 bytes; a file of just that size passes, one byte more is
 * refused.
 */
export const PURCHASE_ATTACHMENT_MAX_BYTES = 10 * 1024 * 1024;
export const MAX_PURCHASE_ATTACHMENTS = 10;

const fileName = z.string().trim().min(1).max(200);

export const AttachmentUploadUrlRequestSchema = z.object({
  contentType: PurchaseAttachmentContentTypeSchema,
  fileName,
  sizeBytes: z.number().int().min(1).max(PURCHASE_ATTACHMENT_MAX_BYTES),
});

export const AttachmentUploadUrlSchema = z.object({
  uploadUrl: z.string(),
  objectKey: z.string(),
  expiresInSeconds: z.number().int(),
});
export type AttachmentUploadUrl = z.infer<typeof AttachmentUploadUrlSchema>;

/**
 * A size of 0 passes here, though the upload request starts at 1.
 */
export const ConfirmAttachmentSchema = z.object({
  objectKey: z.string().min(1).max(500),
  fileName,
  contentType: PurchaseAttachmentContentTypeSchema,
  sizeBytes: z.number().int().min(0).max(PURCHASE_ATTACHMENT_MAX_BYTES),
});

export const PurchaseAttachmentSchema = z.object({
  id: Uuid,
  fileName: z.string(),
  contentType: z.string(),
  sizeBytes: z.number().int(),
  /** Signed and short-lived; null where the server keeps no files, and the file then cannot be opened. */
  url: z.string().nullable(),
  createdAt: z.string(),
});
export type PurchaseAttachment = z.infer<typeof PurchaseAttachmentSchema>;
