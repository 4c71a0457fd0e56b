import { z } from "zod";
import { EDIT_RECORD_MODES, INVOICE_EDIT_WINDOWS } from "#shared/settings/billing.ts";
import { reasonText, Uuid } from "./fields.ts";

export const DOCUMENT_EDIT_BLOCKS = [
  "disabled",
  "voided",
  "outside-window",
  "refunded",
  "credit-used",
  "has-return",
  "paid",
  "cross-branch",
] as const;
export const DocumentEditBlockSchema = z.enum(DOCUMENT_EDIT_BLOCKS);

/** Whether a sales return, a purchase return or a delivery may be changed now. */
export const DocumentEditabilitySchema = z.object({
  editBlockedReason: DocumentEditBlockSchema.nullable(),
  deleteBlockedReason: DocumentEditBlockSchema.nullable(),
  recordMode: z.enum(EDIT_RECORD_MODES),
  window: z.enum(INVOICE_EDIT_WINDOWS),
  editableUntil: z.string(),
  /** Lines of a delivery whose stock has started to sell. */
  lockedLineIds: z.array(Uuid),
});
export type DocumentEditability = z.infer<typeof DocumentEditabilitySchema>;

export const DeleteDocumentSchema = z.object({
  reason: reasonText("A reason is required to delete a document"),
});
