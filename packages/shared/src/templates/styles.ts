/*
 * Holds the building blocks of a template's look: lengths, colours, fonts, borders and spacing,
 * each checked by a Zod schema. Small schemas are composed into larger ones, up to the style of a
 * block and the theme of a whole template. Field and block styles keep their settings optional, so
 * a missing one stays undefined and can be told from a chosen one, while the theme gives each
 * setting a default.
 */
import { z } from "zod";

export const DOCUMENT_FONTS = ["Noto Sans"] as const;
export type DocumentFont = (typeof DOCUMENT_FONTS)[number];
export const DEFAULT_DOCUMENT_FONT: DocumentFont = "Noto Sans";
export const DocumentFontSchema = z.enum(DOCUMENT_FONTS);

/**
 * The name is quoted because it may hold a space; the default gives 'Noto Sans', sans-serif.
 */
export function documentFontStack(font: DocumentFont = DEFAULT_DOCUMENT_FONT): string {
  return `'${font}', sans-serif`;
}

/** A length in typographic points, 72 to the inch. */
export const PointsSchema = z.number().min(0).max(2000);

/**
 * Takes three, six or eight hex digits in either case. Four digits, as in #1f29, are refused
 * although CSS knows them, and so are colour names.
 */
export const TemplateColorSchema = z
  .string()
  .regex(/^#(?:[0-9a-f]{3}|[0-9a-f]{6}|[0-9a-f]{8})$/i, "Expected a hex colour like #1f2937");

export const TEXT_ALIGNS = ["left", "center", "right", "justify"] as const;
export const TextAlignSchema = z.enum(TEXT_ALIGNS);
export type TextAlign = z.infer<typeof TextAlignSchema>;

export const VERTICAL_ALIGNS = ["top", "middle", "bottom"] as const;
export const VerticalAlignSchema = z.enum(VERTICAL_ALIGNS);

/**
 * These are numbers, not text: "600" is refused, and so is any weight between the steps.
 */
export const FontWeightSchema = z.literal([400, 500, 600, 700]);

export const BORDER_STYLES = ["none", "solid", "dashed", "dotted"] as const;
export const BorderStyleSchema = z.enum(BORDER_STYLES);

/**
 * An empty object parses to style "none", so giving a width or a colour alone does not turn a
 * border on.
 */
export const BorderSchema = z.object({
  style: BorderStyleSchema.default("none"),
  widthPt: z.number().min(0).max(12).default(0.75),
  color: TemplateColorSchema.default("#d4d4d8"),
});
export type Border = z.infer<typeof BorderSchema>;

/**
 * A side that is left out stays undefined here, unlike a side of SpacingSchema, which becomes 0.
 */
export const EdgeBordersSchema = z.object({
  top: BorderSchema.optional(),
  right: BorderSchema.optional(),
  bottom: BorderSchema.optional(),
  left: BorderSchema.optional(),
});
export type EdgeBorders = z.infer<typeof EdgeBordersSchema>;

/**
 * Naming one side sets the others to 0: { top: 4 } parses to 4, 0, 0, 0. To leave padding
 * undecided, the whole object has to be left out.
 */
export const SpacingSchema = z.object({
  top: PointsSchema.default(0),
  right: PointsSchema.default(0),
  bottom: PointsSchema.default(0),
  left: PointsSchema.default(0),
});
export type Spacing = z.infer<typeof SpacingSchema>;

export const OVERFLOW_RULES = ["wrap", "shrink", "clip"] as const;
export const OverflowRuleSchema = z.enum(OVERFLOW_RULES);

/** The style of one field's value or label. What is left out follows the block. */
export const FieldTextStyleSchema = z.object({
  fontFamily: DocumentFontSchema.optional(),
  fontSizePt: z.number().min(4).max(96).optional(),
  fontWeight: FontWeightSchema.optional(),
  italic: z.boolean().optional(),
  underline: z.boolean().optional(),
  uppercase: z.boolean().optional(),
  letterSpacingPt: z.number().min(-2).max(10).optional(),
  color: TemplateColorSchema.optional(),
  align: TextAlignSchema.optional(),
});
export type FieldTextStyle = z.infer<typeof FieldTextStyleSchema>;

/** What is left out follows the theme. */
export const BlockStyleSchema = z.object({
  ...FieldTextStyleSchema.shape,
  /** A multiple of the font size. */
  lineHeight: z.number().min(0.8).max(3).optional(),
  background: TemplateColorSchema.optional(),
  verticalAlign: VerticalAlignSchema.optional(),
  padding: SpacingSchema.optional(),
  borders: EdgeBordersSchema.optional(),
  radiusPt: z.number().min(0).max(40).optional(),
  overflow: OverflowRuleSchema.optional(),
});
export type BlockStyle = z.infer<typeof BlockStyleSchema>;

/**
 * Parsing {} gives a complete theme. lineHeight multiplies the font size, so the defaults make a
 * line of 9 × 1.35 = 12.15 points.
 */
export const TemplateThemeSchema = z.object({
  fontFamily: DocumentFontSchema.default(DEFAULT_DOCUMENT_FONT),
  baseFontSizePt: z.number().min(5).max(24).default(9),
  lineHeight: z.number().min(0.8).max(3).default(1.35),
  textColor: TemplateColorSchema.default("#111827"),
  mutedColor: TemplateColorSchema.default("#6b7280"),
  accentColor: TemplateColorSchema.default("#111827"),
  borderColor: TemplateColorSchema.default("#d4d4d8"),
  /** Fills the heads of the summary tables. */
  surfaceColor: TemplateColorSchema.default("#f4f4f5"),
});
export type TemplateTheme = z.infer<typeof TemplateThemeSchema>;
