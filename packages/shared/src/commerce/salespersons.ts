/*
 * Defines what a salesperson record accepts and returns, how the list is queried and which sales
 * figures go with it. Creating, updating and reading use the shared address fields, so an address
 * has the same parts throughout. The update is derived from the create schema and keeps its
 * limits.
 */
import { z } from "zod";
import { fieldsSettingSchema } from "#shared/rules/custom-fields.ts";
import {
  ADDRESS_FIELDS,
  addressFields,
  addressResponseFields,
  EmailAddress,
  listQueryFields,
  Phone,
  requiredText,
  Uuid,
} from "./fields.ts";

export const SALESPERSON_STATUSES = ["active", "inactive"] as const;
export const SalespersonStatusSchema = z.enum(SALESPERSON_STATUSES);
export type SalespersonStatus = z.infer<typeof SalespersonStatusSchema>;

export const SALESPERSON_SORT_FIELDS = ["recent", "name", "code"] as const;
export const SalespersonSortSchema = z.enum(SALESPERSON_SORT_FIELDS);

/**
 * Spreads the shared address keys, so a new address field can be made required here without
 * touching this list.
 */
export const REQUIRABLE_SALESPERSON_FIELDS = ["email", "joiningDate", ...ADDRESS_FIELDS, "notes"] as const;
export const SalespersonFieldsSettingSchema = fieldsSettingSchema(REQUIRABLE_SALESPERSON_FIELDS);

/**
 * `code` is trimmed before its length is checked: "  " is refused, while null or no code at all
 * passes.
 */
export const CreateSalespersonSchema = z.object({
  name: requiredText("Name is required", 1, 120),
  code: z.string().trim().min(1).max(40).nullish(),
  phone: Phone,
  email: EmailAddress.nullish(),
  joiningDate: z.iso.date().nullish(),
  ...addressFields,
  notes: z.string().max(1000).nullish(),
  status: SalespersonStatusSchema.nullish(),
  commissionPlanId: Uuid.nullish(),
});
export type CreateSalesperson = z.infer<typeof CreateSalespersonSchema>;

/**
 * Makes the fields optional without loosening their checks: a code of 41 characters is still
 * refused.
 */
export const UpdateSalespersonSchema = CreateSalespersonSchema.partial();

/**
 * `code` is never null here although a create may omit it, so one has to be assigned before the
 * record is returned.
 */
export const SalespersonResponseSchema = z.object({
  id: Uuid,
  code: z.string(),
  name: z.string(),
  phone: z.string(),
  email: z.string().nullable(),
  joiningDate: z.string().nullable(),
  ...addressResponseFields,
  notes: z.string().nullable(),
  status: SalespersonStatusSchema,
  commissionPlanId: Uuid.nullable(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type SalespersonResponse = z.infer<typeof SalespersonResponseSchema>;

export const ListSalespersonsQuerySchema = z.object({
  ...listQueryFields,
  status: SalespersonStatusSchema.nullish(),
  commissionPlanId: Uuid.nullish(),
  sort: SalespersonSortSchema.nullish(),
});
export type ListSalespersonsQuery = z.infer<typeof ListSalespersonsQuerySchema>;

/**
 * Sales are a string and bill counts are whole numbers, so the former must be parsed before any
 * arithmetic.
 */
export const SalespersonStatsResponseSchema = z.object({
  thisMonthSales: z.string(),
  thisMonthBills: z.number().int(),
  totalBills: z.number().int(),
});
export type SalespersonStatsResponse = z.infer<typeof SalespersonStatsResponseSchema>;
