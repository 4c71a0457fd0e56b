import { z } from "zod";
import { trimmed, Uuid } from "#shared/commerce/fields.ts";
import { CustomFieldDefResponseSchema } from "#shared/rules/custom-fields.ts";
import {
  TemplateDefinitionSchema,
  TemplateDocTypeSchema,
  TemplateMediumSchema,
  TemplateScopeSchema,
  TemplateStatusSchema,
} from "#shared/templates/definition.ts";
import { Count, filled, pagedQueryFields } from "./fields.ts";

export const OpsTemplateSummarySchema = z.object({
  id: Uuid,
  name: z.string(),
  docType: TemplateDocTypeSchema,
  medium: TemplateMediumSchema,
  scope: TemplateScopeSchema,
  /** The shop that a custom template belongs to. */
  tenantId: Uuid.nullable(),
  tenantName: z.string().nullable(),
  status: TemplateStatusSchema,
  /** Raised with each publishing: by it a device knows that its copy is old. */
  revision: z.int().min(1),
  assignedCount: Count,
  updatedAt: z.string(),
  updatedByName: z.string().nullable(),
});

export const OpsTemplateDetailSchema = z.object({
  ...OpsTemplateSummarySchema.shape,
  definition: TemplateDefinitionSchema,
  description: z.string().nullable(),
});

const templateFields = {
  name: filled(120),
  description: trimmed(500).optional(),
  definition: TemplateDefinitionSchema,
};
export const CreateOpsTemplateSchema = z.object({
  ...templateFields,
  docType: TemplateDocTypeSchema,
  medium: TemplateMediumSchema,
  tenantId: Uuid.optional(),
});
export const UpdateOpsTemplateSchema = z
  .object({
    ...templateFields,
    status: TemplateStatusSchema,
    /** Null makes it a layout for every shop. */
    tenantId: Uuid.nullable(),
  })
  .partial();

/** What a template for one shop can show besides the usual fields. */
export const OpsTemplateFieldsSchema = z.object({
  tenantId: Uuid,
  customFields: z.array(CustomFieldDefResponseSchema),
  hiddenFields: z.array(z.string()),
  lineFields: z.array(CustomFieldDefResponseSchema),
});

export const OpsTemplateListQuerySchema = z.object({
  search: trimmed(120).optional(),
  docType: TemplateDocTypeSchema.optional(),
  medium: TemplateMediumSchema.optional(),
  scope: TemplateScopeSchema.optional(),
  status: TemplateStatusSchema.optional(),
  tenantId: Uuid.optional(),
  sort: z.enum(["updated", "name", "assigned"]).default("updated"),
  ...pagedQueryFields,
});

/** The shops that a template goes to. */
export const PushTargetSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("all") }),
  z.object({ kind: z.literal("tenants"), tenantIds: z.array(Uuid).min(1).max(2000) }),
  z.object({ kind: z.literal("segment"), businessType: trimmed(60).optional() }),
]);

export const OpsTemplatePushSchema = z.object({
  target: PushTargetSchema,
  /** Also prints with it from now on. */
  setDefault: z.boolean().default(true),
  /** Overrules a template that the shop chose itself. */
  force: z.boolean().default(false),
  note: trimmed(300).optional(),
});

export const PUSH_SKIP_REASONS = [
  "pinned",
  "missing-required-binding",
  "schema-too-new",
  "tenant-inactive",
] as const;
export const PushSkipReasonSchema = z.enum(PUSH_SKIP_REASONS);

export const PushSkipSchema = z.object({
  tenantId: Uuid,
  tenantName: z.string(),
  reason: PushSkipReasonSchema,
  /** The field that is missing. */
  detail: z.string().nullable(),
});

export const PushResultSchema = z.object({
  targeted: Count,
  assigned: Count,
  madeDefault: Count,
  skipped: z.array(PushSkipSchema),
});

/** What a push would do. */
export const OpsTemplatePushPreviewSchema = z.object({
  ...PushResultSchema.shape,
  wouldOverridePinned: Count,
});

/** A shop that prints with a template. */
export const OpsTemplateAssignmentSchema = z.object({
  tenantId: Uuid,
  tenantName: z.string(),
  templateId: Uuid,
  templateName: z.string(),
  docType: TemplateDocTypeSchema,
  medium: TemplateMediumSchema,
  isDefault: z.boolean(),
  /** Null while the shop never chose it itself. */
  pinnedAt: z.string().nullable(),
  assignedAt: z.string(),
});

/** Other names by which the same records are known. */
export {
  CreateOpsTemplateSchema as OpsTemplateCreateSchema,
  OpsTemplateAssignmentSchema as TemplateAssignmentSchema,
  OpsTemplateFieldsSchema as OpsTemplateFieldContextSchema,
  OpsTemplatePushPreviewSchema as PushPreviewSchema,
  OpsTemplatePushSchema as TemplatePushRequestSchema,
  UpdateOpsTemplateSchema as OpsTemplateUpdateSchema,
};
