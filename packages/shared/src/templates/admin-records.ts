/*
 * Describes the requests and answers by which layouts are listed, made, edited and pushed out to
 * shops. Rows of the list carry no definition; the detail adds it to the same fields. A push names
 * its target and options; its result counts what was assigned and lists the shops that were
 * skipped, each with a reason. A definition sent here goes through the full definition schema,
 * block by block.
 */
import { z } from "zod";
import { integerFromText, SortOrderSchema, Uuid } from "#shared/commerce/fields.ts";
import { BoolFlag } from "#shared/money/text-forms.ts";
import { CustomFieldDefResponseSchema } from "#shared/rules/custom-fields.ts";
import {
  TemplateDefinitionSchema,
  TemplateDocTypeSchema,
  TemplateMediumSchema,
  TemplateScopeSchema,
  TemplateStatusSchema,
} from "./definition.ts";

// What the maker's console for layouts exchanges with the shop servers. No screen of the counter uses it.

const count = z.int().min(0);
/**
 * Trimmed before it is measured, so a name made of spaces fails as empty.
 */
const name = z.string().trim().min(1).max(120);
/**
 * Has no least length: an empty text passes and stays distinct from a description that was left
 * out.
 */
const description = z.string().trim().max(500).optional();

export const OpsTemplateSummarySchema = z.object({
  id: Uuid,
  name: z.string(),
  docType: TemplateDocTypeSchema,
  medium: TemplateMediumSchema,
  scope: TemplateScopeSchema,
  /** Null on a preset for every shop. */
  tenantId: Uuid.nullable(),
  tenantName: z.string().nullable(),
  status: TemplateStatusSchema,
  revision: z.int().min(1),
  assignedCount: count,
  updatedAt: z.string(),
  updatedByName: z.string().nullable(),
});

export const OpsTemplateDetailSchema = z.object({
  ...OpsTemplateSummarySchema.shape,
  definition: TemplateDefinitionSchema,
  description: z.string().nullable(),
});

export const OpsTemplateCreateSchema = z.object({
  name,
  description,
  docType: TemplateDocTypeSchema,
  medium: TemplateMediumSchema,
  tenantId: Uuid.optional(),
  definition: TemplateDefinitionSchema,
});

/**
 * No field has a default, so a key left out stays out of the parsed result and can be told from
 * one that was sent. For tenantId this gives three cases: absent, null, or an id.
 */
export const OpsTemplateUpdateSchema = z.object({
  name: name.optional(),
  description,
  definition: TemplateDefinitionSchema.optional(),
  status: TemplateStatusSchema.optional(),
  tenantId: Uuid.nullable().optional(),
});

export const OpsTemplateFieldContextSchema = z.object({
  tenantId: Uuid,
  customFields: z.array(CustomFieldDefResponseSchema),
  lineFields: z.array(CustomFieldDefResponseSchema),
  hiddenFields: z.array(z.string()),
});

/**
 * An empty query parses to sort updated, direction desc, limit 25 and no total; the filters stay
 * undefined.
 */
export const OpsTemplateListQuerySchema = z.object({
  search: z.string().trim().max(120).optional(),
  docType: TemplateDocTypeSchema.optional(),
  medium: TemplateMediumSchema.optional(),
  scope: TemplateScopeSchema.optional(),
  status: TemplateStatusSchema.optional(),
  tenantId: Uuid.optional(),
  cursor: z.string().optional(),
  sort: z.enum(["updated", "name", "assigned"]).default("updated"),
  direction: SortOrderSchema.default("desc"),
  limit: integerFromText(1, 100).default(25),
  withTotal: BoolFlag.default(false),
});

const segment = z.string().trim().max(60).optional();

/**
 * The kind decides which other fields are read: tenants needs 1 to 2000 ids, while ids sent along
 * with all are stripped.
 */
export const PushTargetSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("all") }),
  z.object({ kind: z.literal("tenants"), tenantIds: z.array(Uuid).min(1).max(2000) }),
  z.object({ kind: z.literal("segment"), businessType: segment, plan: segment }),
]);

/**
 * With only a target sent, the push sets the default and does not force.
 */
export const TemplatePushRequestSchema = z.object({
  target: PushTargetSchema,
  setDefault: z.boolean().default(true),
  /** Also where the shop chose its layout itself. */
  force: z.boolean().default(false),
  note: z.string().trim().max(300).optional(),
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
  targeted: count,
  assigned: count,
  madeDefault: count,
  skipped: z.array(PushSkipSchema),
});

/**
 * Spreads the result's shape, so a field added there appears here as well.
 */
export const PushPreviewSchema = z.object({ ...PushResultSchema.shape, wouldOverridePinned: count });

export const TemplateAssignmentSchema = z.object({
  tenantId: Uuid,
  tenantName: z.string(),
  templateId: Uuid,
  templateName: z.string(),
  docType: TemplateDocTypeSchema,
  medium: TemplateMediumSchema,
  isDefault: z.boolean(),
  /** Set when the shop chose the layout itself. */
  pinnedAt: z.string().nullable(),
  assignedAt: z.string(),
});
