/*
 * Holds the schema of a whole layout and of the records by which a shop lists its layouts, picks a
 * default and learns of their revisions. A definition carries the page, thermal and label setups
 * together whatever its medium is, each filled from defaults when left out. Two functions read a
 * parsed definition: one works out the size of the page, the other leaves out the hidden blocks.
 */
import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";
import { THERMAL_WIDTHS } from "#shared/printing/config.ts";
import { type TemplateBlock, TemplateBlockSchema } from "./blocks.ts";
import { PointsSchema, TemplateThemeSchema } from "./styles.ts";

/**
 * The catalogue names these types in lists of its own, so a new one must be entered there too
 * before any field counts as available for it.
 */
export const TEMPLATE_DOC_TYPES = [
  "invoice",
  "estimate",
  "purchase_order",
  "delivery_note",
  "payment_receipt",
  "barcode_label",
] as const;
export const TemplateDocTypeSchema = z.enum(TEMPLATE_DOC_TYPES);
export type TemplateDocType = z.infer<typeof TemplateDocTypeSchema>;

export const TEMPLATE_MEDIA = ["page", "thermal", "label"] as const;
export const TemplateMediumSchema = z.enum(TEMPLATE_MEDIA);
export type TemplateMedium = z.infer<typeof TemplateMediumSchema>;

export const PAGE_SIZES = ["A4", "A5", "B5", "Letter", "Legal", "custom"] as const;
export const PageSizeSchema = z.enum(PAGE_SIZES);
export type PageSize = z.infer<typeof PageSizeSchema>;

interface Size {
  width: number;
  height: number;
}

/**
 * Upright sizes, which pageDimensionsMm turns when needed. As the type demands every size but
 * "custom", a page size added without its measures does not compile.
 */
export const PAGE_DIMENSIONS_MM: Readonly<Record<Exclude<PageSize, "custom">, Size>> = {
  A4: { width: 210, height: 297 },
  A5: { width: 148, height: 210 },
  B5: { width: 176, height: 250 },
  Letter: { width: 215.9, height: 279.4 },
  Legal: { width: 215.9, height: 355.6 },
};

/**
 * The default sits on each side by itself: margins with only top 20 parse to 20 at the top and 10
 * on the others.
 */
const marginMm = z.number().min(0).max(100).default(10);
const sheetMm = z.number().min(20).max(1000);

/**
 * An empty object parses to A4 upright. The margins use prefault so that their own empty object is
 * parsed and gets its four sides.
 */
export const PageSetupSchema = z.object({
  size: PageSizeSchema.default("A4"),
  /** Width and height count for the size "custom" only. */
  widthMm: sheetMm.default(210),
  heightMm: sheetMm.default(297),
  orientation: z.enum(["portrait", "landscape"]).default("portrait"),
  marginsMm: z.object({ top: marginMm, right: marginMm, bottom: marginMm, left: marginMm }).prefault({}),
});
export type PageSetup = z.infer<typeof PageSetupSchema>;

export const ThermalSetupSchema = z.object({
  width: z.enum(THERMAL_WIDTHS).default("80mm"),
  feedLines: z.int().min(0).max(12).default(4),
  cutAfter: z.boolean().default(true),
  copies: z.int().min(1).max(3).default(1),
});

export const LabelSetupSchema = z.object({
  widthMm: z.number().min(10).max(300).default(50),
  heightMm: z.number().min(5).max(300).default(25),
  columns: z.int().min(1).max(12).default(4),
  rows: z.int().min(1).max(30).default(10),
  gapXMm: z.number().min(0).max(50).default(2),
  gapYMm: z.number().min(0).max(50).default(2),
  sheetMarginMm: z.number().min(0).max(50).default(6),
  sheet: PageSizeSchema.default("A4"),
});

/**
 * Eleven column guides at most, enough to part the width into twelve.
 */
export const TemplateEditorPrefsSchema = z.object({
  snapToGrid: z.boolean().default(true),
  gridStepPt: z.number().min(1).max(36).default(4),
  snapToObjects: z.boolean().default(true),
  showGuides: z.boolean().default(true),
  showGrid: z.boolean().default(false),
  /** Fractions of the printable width. */
  columnGuides: z.array(z.number().min(0.02).max(0.98)).max(11).default([]),
});

/**
 * A definition without a version is read as 2, while any other number fails the literal. Once this
 * is raised, definitions that carry the old number no longer parse.
 */
export const TEMPLATE_SCHEMA_VERSION = 2;

/** How a document is laid out. Blocks are placed freely; later ones lie on top. */
export const TemplateDefinitionSchema = z.object({
  schemaVersion: z.literal(TEMPLATE_SCHEMA_VERSION).default(TEMPLATE_SCHEMA_VERSION),
  medium: TemplateMediumSchema,
  docTypes: z.array(TemplateDocTypeSchema).min(1).max(5),
  page: PageSetupSchema.prefault({}),
  thermal: ThermalSetupSchema.prefault({}),
  label: LabelSetupSchema.prefault({}),
  theme: TemplateThemeSchema.prefault({}),
  blocks: z.array(TemplateBlockSchema).max(200).default([]),
  /** What begins above this line is printed on every page; items tables are not. */
  repeatTopPt: PointsSchema.nullable().default(null),
  editor: TemplateEditorPrefsSchema.prefault({}),
});
/**
 * The type after parsing: fields with a default are present, so readers need no fallback for them.
 */
export type TemplateDefinition = z.infer<typeof TemplateDefinitionSchema>;

/**
 * Landscape swaps the two sides without asking which is longer. A4 gives 297 by 210, and a custom
 * page of 100 by 150 gives 150 by 100.
 */
export function pageDimensionsMm(page: PageSetup): Size {
  const { width, height } =
    page.size === "custom" ? { width: page.widthMm, height: page.heightMm } : PAGE_DIMENSIONS_MM[page.size];
  return page.orientation === "landscape" ? { width: height, height: width } : { width, height };
}

/**
 * Keeps the order of the blocks, which decides what lies on top. templateBindings goes through all
 * blocks instead, since hidden ones count there.
 */
export function visibleBlocks(definition: TemplateDefinition): TemplateBlock[] {
  return definition.blocks.filter((block) => !block.hidden);
}

export const TEMPLATE_STATUSES = ["draft", "published", "archived"] as const;
export const TemplateStatusSchema = z.enum(TEMPLATE_STATUSES);
/** "global" is a preset for every shop, "custom" the layout of one. */
export const TEMPLATE_SCOPES = ["global", "custom"] as const;
export const TemplateScopeSchema = z.enum(TEMPLATE_SCOPES);

/**
 * Counts from 1 for a single layout, whereas the manifest's version covers the shop's whole set
 * and may be 0.
 */
const revision = z.int().min(1);

export const ShopTemplateSchema = z.object({
  id: Uuid,
  name: z.string(),
  description: z.string().nullable(),
  docType: TemplateDocTypeSchema,
  medium: TemplateMediumSchema,
  scope: TemplateScopeSchema,
  isDefault: z.boolean(),
  /** The shop chose it itself. */
  pinned: z.boolean(),
  revision,
  updatedAt: z.string(),
});
export type ShopTemplate = z.infer<typeof ShopTemplateSchema>;

export const SetDefaultTemplateSchema = z.object({
  docType: TemplateDocTypeSchema,
  medium: TemplateMediumSchema,
  templateId: Uuid,
});

/**
 * An empty filter passes, as does either field alone.
 */
export const TemplateListFilterSchema = z.object({
  docType: TemplateDocTypeSchema.optional(),
  medium: TemplateMediumSchema.optional(),
});
export type TemplateListFilter = z.infer<typeof TemplateListFilterSchema>;

/**
 * Names a layout and its revision without the definition, so a reader can compare revisions before
 * it needs the contents.
 */
export const TemplateManifestEntrySchema = z.object({
  templateId: Uuid,
  docType: TemplateDocTypeSchema,
  medium: TemplateMediumSchema,
  revision,
  isDefault: z.boolean(),
});

export const TemplateManifestSchema = z.object({
  entries: z.array(TemplateManifestEntrySchema),
  /** Raised whenever the shop's layouts are assigned anew. */
  version: z.int().min(0),
});
export type TemplateManifest = z.infer<typeof TemplateManifestSchema>;
