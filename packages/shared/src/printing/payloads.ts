import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";
import type { TemplateDocType } from "#shared/templates/definition.ts";
import { THERMAL_WIDTHS, type ThermalWidth } from "./config.ts";

export const RENDER_FORMATS = ["html", "thermal-text", "thermal-ops"] as const;
export type RenderFormat = (typeof RENDER_FORMATS)[number];
export const MAX_PRINT_COPIES = 10;
/** Counted in characters. The embedded fonts alone take some 154,000. */
export const MAX_PDF_HTML_BYTES = 4_000_000;

export const THERMAL_SYMBOLOGIES = ["code128", "ean13", "ean8", "upca", "code39"] as const;
export type ThermalSymbology = (typeof THERMAL_SYMBOLOGIES)[number];

/** One step of a roll document, in the order of printing. */
export const ThermalOpSchema = z.discriminatedUnion("kind", [
  z.object({
    kind: z.literal("line"),
    /** Laid out already: it is never wrapped again. */
    text: z.string().max(200),
    bold: z.boolean().optional(),
    align: z.enum(["left", "center", "right"]).optional(),
    /** Double height. */
    double: z.boolean().optional(),
  }),
  z.object({ kind: z.literal("rule"), char: z.string().length(1) }),
  z.object({ kind: z.literal("feed"), count: z.int().min(0).max(20) }),
  z.object({
    kind: z.literal("qr"),
    value: z.string().max(500),
    /** Printer dots a module. */
    size: z.int().min(1).max(16),
  }),
  z.object({
    kind: z.literal("barcode"),
    value: z.string().max(100),
    symbology: z.enum(THERMAL_SYMBOLOGIES),
    /** In printer dots. */
    height: z.int().min(1).max(255),
  }),
  z.object({ kind: z.literal("cut") }),
]);
export type ThermalOp = z.infer<typeof ThermalOpSchema>;

export const ThermalRenderSchema = z.object({
  ops: z.array(ThermalOpSchema).max(2000),
  /** The characters a line it was laid out for. */
  columns: z.int().min(1).max(200),
  /** Bindings that the shop cannot supply. */
  dropped: z.array(z.string()),
  /** Block types that a roll cannot print. */
  skipped: z.array(z.string()),
});
export type ThermalRender = z.infer<typeof ThermalRenderSchema>;

export const RenderOptionsSchema = z.object({
  /** Left out: the shop's default layout. */
  templateId: Uuid.optional(),
  format: z.enum(RENDER_FORMATS).default("html"),
  /** The counter's roll; it holds over the layout's own width. */
  thermalWidth: z.enum(THERMAL_WIDTHS).optional(),
});
export type RenderOptions = z.input<typeof RenderOptionsSchema>;

export interface TemplatePreviewOptions {
  docType: TemplateDocType;
  format?: RenderFormat;
  thermalWidth?: ThermalWidth;
}

export interface RenderResult {
  format: RenderFormat;
  templateId: string;
  templateName: string;
  /** The HTML document or the plain-text picture of the roll; empty for "thermal-ops". */
  body: string;
  /** For "thermal-ops" only. */
  ops?: ThermalRender;
  /** Bindings that the shop cannot supply. */
  droppedBindings: string[];
}

const Copies = z.int().min(1).max(MAX_PRINT_COPIES).default(1);
const Html = z.string().min(1).max(MAX_PDF_HTML_BYTES);

export const PrintDocumentPayloadSchema = z.object({ render: ThermalRenderSchema, copies: Copies });
export type PrintDocumentPayload = z.input<typeof PrintDocumentPayloadSchema>;

export const PrintPagePayloadSchema = z.object({
  html: Html,
  copies: Copies,
  /** The print queue; left out, the counter's documents printer. */
  deviceName: z.string().trim().max(200).optional(),
});
export type PrintPagePayload = z.input<typeof PrintPagePayloadSchema>;

export const PrintPdfPayloadSchema = z.object({ html: Html, fileName: z.string().min(1).max(200) });
export type PrintPdfPayload = z.infer<typeof PrintPdfPayloadSchema>;

/** A plain receipt, which prints without any layout. Amounts are printed as they come. */
export const ReceiptDataSchema = z.object({
  shop: z.object({
    name: z.string(),
    addressLines: z.array(z.string()).optional(),
    phone: z.string().nullable(),
    gstin: z.string().nullable(),
  }),
  number: z.string(),
  dateLabel: z.string(),
  customerName: z.string().nullable(),
  customerPhone: z.string().nullable(),
  billedByName: z.string().nullable(),
  lines: z.array(
    z.object({
      itemName: z.string(),
      quantity: z.string(),
      uom: z.string(),
      unitPrice: z.string(),
      lineTotal: z.string(),
    }),
  ),
  subtotal: z.string(),
  discountAmount: z.string(),
  taxAmount: z.string(),
  roundOff: z.string(),
  total: z.string(),
  payments: z.array(z.object({ method: z.string(), amount: z.string() })),
  balanceDue: z.string().nullable(),
  footerLines: z.array(z.string()).optional(),
});
export type ReceiptData = z.infer<typeof ReceiptDataSchema>;
