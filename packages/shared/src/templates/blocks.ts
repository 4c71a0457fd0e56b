/*
 * Defines the blocks that a layout is built from and the checks on each. A shared set of fields
 * for place, style and flags is spread into every block's schema, and the literal type tells the
 * blocks apart in one union at the end. Where a block names a field to print, the key is checked
 * against the catalogue. Parsing fills in the defaults, so code that reads a parsed block finds
 * them set.
 */
import { z } from "zod";
import { THERMAL_SYMBOLOGIES } from "#shared/printing/payloads.ts";
import { BindingKeySchema } from "./catalog.ts";
import { ItemsTableSchema } from "./items-table.ts";
import {
  BlockStyleSchema,
  FieldTextStyleSchema,
  PointsSchema,
  TemplateColorSchema,
  TextAlignSchema,
} from "./styles.ts";

/** The printable width, of paper and roll alike, is divided into so many columns. */
export const TEMPLATE_GRID_COLUMNS = 12;

/**
 * Left and width are in columns but top and height in points, so a block keeps its share of the
 * width on any paper: x 6 with w 3 begins halfway across and takes a quarter.
 */
export const BlockGeometrySchema = z.object({
  /** In grid columns, fractions included. */
  x: z.number().min(0).max(TEMPLATE_GRID_COLUMNS),
  /** From the top of the printable area. */
  y: PointsSchema,
  w: z.number().min(0.25).max(TEMPLATE_GRID_COLUMNS),
  /** Null: as high as the content. On an items table the least height; a longer one moves what is below. */
  h: PointsSchema.nullable().default(null),
});

/**
 * The style uses prefault because the empty object must itself go through the style schema to pick
 * up the defaults inside it; default would hand it over unparsed.
 */
const commonFields = {
  id: z.string().trim().min(1).max(40),
  /** For layout editors; never printed. */
  name: z.string().max(60).default(""),
  geometry: BlockGeometrySchema,
  style: BlockStyleSchema.prefault({}),
  locked: z.boolean().default(false),
  hidden: z.boolean().default(false),
};
const heading = z.string().max(80).default("");
/**
 * Bounded here but without a default, as the blocks differ: 0.38 in a field list, 0.55 in totals.
 */
const labelWidth = z.number().min(0.1).max(0.9);
/**
 * The limit counts characters, not bytes. Base64 spends four characters on three bytes, so an
 * image of about 1.5 MB is the most that fits.
 */
const dataUrl = z.string().max(2_000_000).optional();

export const FieldRowSchema = z.object({
  label: z.string().max(60).default(""),
  binding: BindingKeySchema,
  hideWhenEmpty: z.boolean().default(true),
  emphasise: z.boolean().default(false),
  style: FieldTextStyleSchema.optional(),
  labelStyle: FieldTextStyleSchema.optional(),
});
export type FieldRow = z.infer<typeof FieldRowSchema>;

export const TotalRowSchema = z.object({
  ...FieldRowSchema.shape,
  ruleAbove: z.boolean().default(false),
});
export type TotalRow = z.infer<typeof TotalRowSchema>;

export const FIELD_LIST_LAYOUTS = ["stacked", "inline", "grid"] as const;
export const FieldListLayoutSchema = z.enum(FIELD_LIST_LAYOUTS);
export const QR_SOURCES = ["upi", "binding", "static"] as const;
export const QrSourceSchema = z.enum(QR_SOURCES);
/** Receipt printers draw the same ones. */
export const BARCODE_SYMBOLOGIES = THERMAL_SYMBOLOGIES;
export const BarcodeSymbologySchema = z.enum(BARCODE_SYMBOLOGIES);
export type BarcodeSymbology = z.infer<typeof BarcodeSymbologySchema>;
export const IMAGE_FITS = ["contain", "cover", "fill"] as const;
export const ImageFitSchema = z.enum(IMAGE_FITS);
export const SIGNATURE_LINE_STYLES = ["line", "box", "none"] as const;
export const SignatureLineStyleSchema = z.enum(SIGNATURE_LINE_STYLES);

/**
 * Keys inside the content are not checked against the catalogue, unlike the bindings of rows;
 * textTokens finds them later.
 */
export const TextBlockSchema = z.object({
  ...commonFields,
  type: z.literal("text"),
  heading,
  /** Free text; a key between double braces prints that field. */
  content: z.string().max(4000).default(""),
});

export const FieldListBlockSchema = z.object({
  ...commonFields,
  type: z.literal("field-list"),
  heading,
  layout: FieldListLayoutSchema.default("stacked"),
  labelWidth: labelWidth.default(0.38),
  rows: z.array(FieldRowSchema).max(30).default([]),
  /** Pairs of label and value side by side, in a grid. */
  columns: z.int().min(1).max(4).default(2),
});

export const ItemsTableBlockSchema = z.object({
  ...commonFields,
  type: z.literal("items-table"),
  table: ItemsTableSchema,
});

export const TaxSummaryBlockSchema = z.object({
  ...commonFields,
  type: z.literal("tax-summary"),
  heading,
  showCess: z.boolean().default(false),
  showTaxableValue: z.boolean().default(true),
});

export const HsnSummaryBlockSchema = z.object({
  ...commonFields,
  type: z.literal("hsn-summary"),
  heading,
  showCess: z.boolean().default(false),
});

export const TotalsBlockSchema = z.object({
  ...commonFields,
  type: z.literal("totals"),
  heading,
  labelWidth: labelWidth.default(0.55),
  rows: z.array(TotalRowSchema).max(20).default([]),
});

/**
 * blockBindings counts this key as placed, so with its default the block alone meets the demand
 * for totals.grandTotal.
 */
export const AmountInWordsBlockSchema = z.object({
  ...commonFields,
  type: z.literal("amount-in-words"),
  heading,
  prefix: z.string().max(40).default("Amount in words:"),
  binding: BindingKeySchema.default("totals.grandTotal"),
});

/**
 * Binding and value are optional whatever the source is. With upi and no binding, blockBindings
 * takes the block as reading bank.upiQr; with static and no binding it reports no field.
 */
export const QrBlockSchema = z.object({
  ...commonFields,
  type: z.literal("qr"),
  heading,
  source: QrSourceSchema.default("upi"),
  binding: BindingKeySchema.optional(),
  value: z.string().max(600).optional(),
  sizePt: PointsSchema.default(72),
  caption: z.string().max(80).default(""),
});

/**
 * Its binding counts as placed too: left at the default, it meets the demand for doc.number.
 */
export const BarcodeBlockSchema = z.object({
  ...commonFields,
  type: z.literal("barcode"),
  symbology: BarcodeSymbologySchema.default("code128"),
  binding: BindingKeySchema.default("doc.number"),
  heightPt: PointsSchema.default(36),
  /** Of the narrowest bar. */
  moduleWidthPt: z.number().min(0.2).max(4).default(0.6),
  showValue: z.boolean().default(true),
});

export const ImageBlockSchema = z.object({
  ...commonFields,
  type: z.literal("image"),
  binding: BindingKeySchema.optional(),
  /** Goes before the binding. */
  dataUrl,
  fit: ImageFitSchema.default("contain"),
  align: TextAlignSchema.default("left"),
});

export const SignatureBlockSchema = z.object({
  ...commonFields,
  type: z.literal("signature"),
  caption: z.string().max(80).default("Authorised Signatory"),
  binding: BindingKeySchema.optional(),
  dataUrl,
  lineStyle: SignatureLineStyleSchema.default("line"),
  spaceHeightPt: PointsSchema.default(36),
});

export const DividerBlockSchema = z.object({
  ...commonFields,
  type: z.literal("divider"),
  thicknessPt: z.number().min(0.25).max(12).default(0.75),
  color: TemplateColorSchema.optional(),
  dashed: z.boolean().default(false),
  /** Clockwise, about the line's centre. */
  rotationDeg: z.number().min(-180).max(180).default(0),
});

export const SpacerBlockSchema = z.object({ ...commonFields, type: z.literal("spacer") });

/**
 * Zod picks the schema by type, and an unknown type fails. A new block must be added here to be
 * accepted, and in blockBindings if it reads fields, since the default case there returns none.
 */
export const TemplateBlockSchema = z.discriminatedUnion("type", [
  TextBlockSchema,
  FieldListBlockSchema,
  ItemsTableBlockSchema,
  TaxSummaryBlockSchema,
  HsnSummaryBlockSchema,
  TotalsBlockSchema,
  AmountInWordsBlockSchema,
  QrBlockSchema,
  BarcodeBlockSchema,
  ImageBlockSchema,
  SignatureBlockSchema,
  DividerBlockSchema,
  SpacerBlockSchema,
]);
export type TemplateBlock = z.infer<typeof TemplateBlockSchema>;
export type TemplateBlockType = TemplateBlock["type"];
/**
 * Narrows the union to one kind: with "qr" the result has source and sizePt.
 */
export type BlockOf<Type extends TemplateBlockType> = Extract<TemplateBlock, { type: Type }>;
