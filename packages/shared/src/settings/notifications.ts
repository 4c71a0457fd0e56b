/*
 * Describes the notifications a shop gets, the feed that carries them, the request that marks them
 * as read and the settings for each type. The lists of allowed words feed the schemas, and the
 * types are inferred from those, so a new word is added in one place. A read request refers to
 * notifications by key alone.
 */
import { z } from "zod";
import type { WithDefaults } from "./defaults.ts";

export const NOTIFICATION_TYPES = ["stock_out", "stock_low", "stock_expiring", "payment_overdue"] as const;
export const NotificationTypeSchema = z.enum(NOTIFICATION_TYPES);
export type NotificationType = z.infer<typeof NotificationTypeSchema>;

export const NOTIFICATION_CATEGORIES = ["stock", "payments", "system"] as const;
export const NotificationCategorySchema = z.enum(NOTIFICATION_CATEGORIES);

export const NOTIFICATION_SEVERITIES = ["critical", "warning", "info"] as const;
export const NotificationSeveritySchema = z.enum(NOTIFICATION_SEVERITIES);
export type NotificationSeverity = z.infer<typeof NotificationSeveritySchema>;

/** What opening a notification shows: a list, or one record by its id. */
export const NOTIFICATION_TARGETS = ["items", "item", "customer", "receivables"] as const;
export const NotificationTargetSchema = z.object({
  entity: z.enum(NOTIFICATION_TARGETS),
  id: z.string().optional(),
});
export type NotificationTarget = z.infer<typeof NotificationTargetSchema>;

/**
 * Shared by the notification and the read request, so a key that can be delivered can also be
 * marked as read.
 */
const NotificationKey = z.string().min(1).max(200);

/**
 * The target may be null but not left out: a notification that opens nothing has to say so.
 */
export const NotificationSchema = z.object({
  /** Stays the same while its condition lasts: the read state is kept by it alone. */
  key: NotificationKey,
  type: NotificationTypeSchema,
  category: NotificationCategorySchema,
  severity: NotificationSeveritySchema,
  occurredAt: z.string(),
  read: z.boolean(),
  params: z.record(z.string(), z.string()),
  target: NotificationTargetSchema.nullable(),
});
export type Notification = z.infer<typeof NotificationSchema>;

export const NotificationFeedSchema = z.object({
  items: z.array(NotificationSchema),
  unreadCount: z.int().min(0),
});
export type NotificationFeed = z.infer<typeof NotificationFeedSchema>;

/**
 * Takes 1 to 200 keys: an empty list is refused, and a longer backlog needs several requests.
 */
export const NotificationsReadSchema = z.object({ keys: z.array(NotificationKey).min(1).max(200) });

/**
 * The window is a whole number of days from 1 to 365; 366 makes the whole section fail its check,
 * not just this field.
 */
export const NotificationSettingsSchema = z
  .object({
    stockOut: z.boolean(),
    stockLow: z.boolean(),
    stockExpiring: z.boolean(),
    paymentOverdue: z.boolean(),
    expiryWindowDays: z.int().min(1).max(365),
  })
  .partial();
export type NotificationSettings = z.infer<typeof NotificationSettingsSchema>;

export const NOTIFICATION_SETTINGS_DEFAULTS: WithDefaults<NotificationSettings> = {
  stockOut: true,
  stockLow: true,
  stockExpiring: true,
  paymentOverdue: true,
  expiryWindowDays: 7,
};
