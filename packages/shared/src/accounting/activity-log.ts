/*
 * Defines the trail of changes and money events kept for a record, as zod schemas with the
 * TypeScript types inferred from them. A response holds entries; an entry names its action and
 * carries a list of field changes and at most one event. The schemas check shapes only and do not
 * tie the action to the changes or the event, so whoever builds an entry has to keep to that rule.
 */
import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";

/** The records that keep a trail. */
export const ACTIVITY_ENTITY_TYPES = [
  "item",
  "customer",
  "supplier",
  "bill",
  "estimate",
  "purchase_order",
  "sales_return",
  "purchase_return",
  "purchase_receipt",
] as const;
export const ActivityEntityTypeSchema = z.enum(ACTIVITY_ENTITY_TYPES);
export type ActivityEntityType = z.infer<typeof ActivityEntityTypeSchema>;

export const ACTIVITY_ACTIONS = ["created", "updated", "recorded"] as const;
export const ActivityActionSchema = z.enum(ACTIVITY_ACTIONS);
export type ActivityAction = z.infer<typeof ActivityActionSchema>;

/**
 * Both values are text, whatever the field holds, so numbers have to be written out first; null is
 * allowed on either side.
 */
export const ActivityChangeSchema = z.object({
  /** The record's own field key; the screen has its label. */
  field: z.string(),
  from: z.string().nullable(),
  to: z.string().nullable(),
});
export type ActivityChange = z.infer<typeof ActivityChangeSchema>;

/**
 * A new kind is added to this list alone: the schema and the type below follow from it.
 */
export const ACTIVITY_EVENT_KINDS = [
  "payment",
  "receipt",
  "receipt_void",
  "return",
  "return_void",
  "invoice_void",
  "supplier_payment",
  "supplier_payment_void",
  "purchase_return",
  "purchase_return_void",
] as const;
export const ActivityEventKindSchema = z.enum(ACTIVITY_EVENT_KINDS);
export type ActivityEventKind = z.infer<typeof ActivityEventKindSchema>;

/** Money that moved against the record. */
export const ActivityEventSchema = z.object({
  kind: ActivityEventKindSchema,
  /** The document to open. */
  sourceId: Uuid,
  billId: Uuid.nullable(),
  reference: z.string().nullable(),
  amount: z.string(),
  method: z.string().nullable(),
  detail: z.string().nullable(),
});
export type ActivityEvent = z.infer<typeof ActivityEventSchema>;

/** Only "updated" has changes, and only "recorded" an event. */
export const ActivityEntrySchema = z.object({
  id: z.string(),
  action: ActivityActionSchema,
  changes: z.array(ActivityChangeSchema),
  event: ActivityEventSchema.nullable(),
  actorName: z.string().nullable(),
  createdAt: z.string(),
});
export type ActivityEntry = z.infer<typeof ActivityEntrySchema>;

export const ActivityLogResponseSchema = z.object({
  entries: z.array(ActivityEntrySchema),
  truncated: z.boolean(),
});
export type ActivityLogResponse = z.infer<typeof ActivityLogResponseSchema>;
