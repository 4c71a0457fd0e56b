import type { z } from "zod";
import type { TemplateDefinitionSchema, TemplateDocType } from "#shared/templates/definition.ts";

// The standard layouts of every shop: a receipt for both roll widths and a sheet in A4 and A5.

export type LayoutDefinition = z.input<typeof TemplateDefinitionSchema>;
type Block = NonNullable<LayoutDefinition["blocks"]>[number];
type SheetDocType = "invoice" | "estimate" | "purchase_order";

const BLACK = "#000000";
const GREY = "#4d4d4d";
const LINE = "#999999";
const RULE = { style: "solid", widthPt: 0.5, color: BLACK } as const;

const field = (label: string, binding: string) => ({ label, binding });
const partyOf = (docType: TemplateDocType) => (docType === "purchase_order" ? "supplier" : "customer");

const SUMS = [
  field("Subtotal", "totals.subtotal"),
  field("Discount", "totals.discount"),
  field("CGST", "totals.cgst"),
  field("SGST", "totals.sgst"),
  field("IGST", "totals.igst"),
  field("Round off", "totals.roundOff"),
];
const SETTLEMENT = [field("Paid", "totals.paid"), field("Balance due", "totals.balanceDue")];

export function rollLayout(docType: "invoice" | "estimate"): LayoutDefinition {
  let top = 0;
  /** Blocks follow each other: on a roll only their order counts. */
  const next = (id: string) => {
    top += 20;
    return { id, geometry: { x: 0, y: top, w: 12 } };
  };
  const line = (id: string): Block => ({ ...next(id), type: "divider", dashed: true });
  const centred = { align: "center" } as const;
  const blocks: Block[] = [
    {
      ...next("shop"),
      type: "text",
      content: "{{shop.name}}",
      style: { ...centred, fontWeight: 700, fontSizePt: 16 },
    },
    {
      ...next("address"),
      type: "text",
      content: "{{shop.address}}\nPhone {{shop.phone}}\nGSTIN {{shop.gstin}}",
      style: centred,
    },
    {
      ...next("title"),
      type: "text",
      content: "{{doc.title}}",
      style: { ...centred, fontWeight: 700 },
    },
    { ...next("declaration"), type: "text", content: "{{doc.declaration}}", style: centred },
    line("head-end"),
    {
      ...next("facts"),
      type: "field-list",
      rows: [
        field("Number", "doc.number"),
        field("Date", "doc.date"),
        field("Valid until", "doc.validUntil"),
        field("Customer", "customer.name"),
        field("Phone", "customer.phone"),
        field("GSTIN", "customer.gstin"),
        field("Billed by", "doc.createdBy"),
      ],
    },
    line("facts-end"),
    {
      ...next("items"),
      type: "items-table",
      table: {
        columns: [
          { id: "name", binding: "line.name", label: "Item", width: 22 },
          // Printed by rate and by code below: beside the price there is no room for them.
          { id: "hsn", binding: "line.hsn", visible: false },
          { id: "gst", binding: "line.gstRate", visible: false },
          { id: "qty", binding: "line.qty", label: "Qty", width: 5, align: "right" },
          { id: "rate", binding: "line.rate", label: "Rate", width: 8.5, align: "right" },
          { id: "amount", binding: "line.amount", label: "Amount", width: 9.5, align: "right" },
        ],
      },
    },
    line("items-end"),
    { ...next("sums"), type: "totals", rows: SUMS },
    {
      ...next("total"),
      type: "totals",
      rows: [{ ...field("Total", "totals.grandTotal"), ruleAbove: true }],
      style: { fontWeight: 700, fontSizePt: 14 },
    },
    { ...next("settlement"), type: "totals", rows: SETTLEMENT },
    { ...next("taxes"), type: "tax-summary", heading: "GST by rate" },
    line("end"),
    { ...next("notes"), type: "text", content: "{{doc.notes}}" },
    { ...next("terms"), type: "text", content: "{{doc.terms}}" },
    { ...next("thanks"), type: "text", content: "Thank you. Please come again.", style: centred },
  ];
  return { medium: "thermal", docTypes: [docType], blocks };
}

const HEAD_END = 102;

interface SheetSize {
  size: "A4" | "A5";
  marginMm: number;
  fontPt: number;
}

const SHEETS: Record<"A4" | "A5", SheetSize> = {
  A4: { size: "A4", marginMm: 12, fontPt: 9 },
  A5: { size: "A5", marginMm: 8, fontPt: 7.5 },
};

export function sheetLayout(docType: SheetDocType, size: "A4" | "A5" = "A4"): LayoutDefinition {
  const { marginMm, fontPt } = SHEETS[size];
  const isWide = size === "A4";
  const party = partyOf(docType);
  /** Places are given for the large sheet and shrink with the type. */
  const at = (id: string, x: number, y: number, w: number, h: number | null = null) => {
    const scaled = (points: number) => Math.round((points * fontPt) / 9);
    return { id, geometry: { x, y: scaled(y), w, h: h === null ? null : scaled(h) } };
  };
  const number = (id: string, label: string, width: number) =>
    ({ id, binding: `line.${id}`, label, width, align: "right" }) as const;

  const title = { fontSizePt: fontPt + 6, fontWeight: 700 } as const;
  const total = { fontSizePt: fontPt + 3, color: BLACK };
  const blocks: Block[] = [
    {
      ...at("shop", 0, 0, 4.6),
      type: "field-list",
      rows: [{ binding: "shop.name", style: title }, { binding: "shop.address" }],
    },
    {
      ...at("contact", 4.8, 23, 3.2),
      type: "field-list",
      layout: "inline",
      labelWidth: 0.25,
      rows: [
        field("GSTIN", "shop.gstin"),
        field("Phone", "shop.phone"),
        field("Email", "shop.email"),
        field("Web", "shop.website"),
      ],
    },
    { ...at("title", 8.2, 1, 3.8), type: "text", content: "{{doc.title}}", style: title },
    {
      ...at("facts", 8.2, 23, 3.8),
      type: "field-list",
      layout: "inline",
      labelWidth: 0.42,
      rows: [
        { ...field("Number", "doc.number"), emphasise: true },
        field("Date", "doc.date"),
        field("Due date", "doc.dueDate"),
        field("Valid until", "doc.validUntil"),
        field("Place of supply", "doc.placeOfSupply"),
        field("Reverse charge", "doc.reverseCharge"),
      ],
    },
    { ...at("declaration", 0, 88, 12), type: "text", content: "{{doc.declaration}}" },
    { ...at("head-end", 0, HEAD_END, 12), type: "divider", thicknessPt: 0.5, color: BLACK },
    {
      ...at("party", 0, 112, 4.6),
      type: "field-list",
      heading: party === "supplier" ? "Supplier" : "Bill to",
      rows: [{ binding: `${party}.name`, emphasise: true }, { binding: `${party}.address` }],
    },
    {
      ...at("party-facts", 4.8, 125, 3.2),
      type: "field-list",
      layout: "inline",
      labelWidth: 0.25,
      rows: [
        field("GSTIN", `${party}.gstin`),
        field("Phone", `${party}.phone`),
        field("Ref.", "doc.poNumber"),
        field("E-way bill", "shipping.ewayBill"),
        field("Vehicle", "shipping.vehicleNo"),
      ],
    },
    {
      ...at("ship-to", 8.2, 112, 3.8),
      type: "field-list",
      heading: "Ship to",
      rows: [{ binding: "shipping.address" }],
    },
    {
      ...at("items", 0, 206, 12, 20),
      type: "items-table",
      style: { borders: { top: RULE, bottom: RULE } },
      table: {
        columns: [
          { id: "serial", kind: "serial", label: "#", width: 1.8 },
          { id: "name", binding: "line.name", label: "Item", width: isWide ? 16 : 13 },
          { id: "hsn", binding: "line.hsn", label: "HSN/SAC", width: 5.2 },
          number("qty", "Qty", 4),
          ...(isWide ? [{ id: "uom", binding: "line.uom", label: "Unit", width: 3.2 }] : []),
          number("rate", "Rate", 6),
          ...(isWide ? [number("discount", "Discount", 5.4)] : []),
          ...(isWide ? [number("taxableValue", "Taxable", 6.2)] : []),
          number("gstRate", "GST", 3.2),
          number("amount", "Amount", 6.4),
        ],
        header: { fontWeight: 700 },
        borders: { header: RULE, row: { ...RULE, color: LINE } },
        rowPaddingPt: 3,
        cellPaddingXPt: 3,
        showLineDescription: true,
      },
    },
    { ...at("words", 0, 234, 7.2), type: "amount-in-words" },
    { ...at("taxes", 0, 266, 7.2), type: "tax-summary" },
    {
      ...at("totals", 7.9, 232, 4.1),
      type: "totals",
      rows: [
        ...SUMS,
        {
          ...field("Total", "totals.grandTotal"),
          emphasise: true,
          ruleAbove: true,
          style: total,
          labelStyle: total,
        },
        ...SETTLEMENT,
      ],
    },
    {
      ...at("bank", 0, 376, 4.6),
      type: "field-list",
      layout: "inline",
      heading: "Pay to",
      labelWidth: 0.25,
      rows: [
        field("Name", "bank.accountName"),
        field("Bank", "bank.name"),
        field("Account", "bank.accountNumber"),
        field("IFSC", "bank.ifsc"),
        field("UPI", "bank.upiId"),
      ],
    },
    { ...at("pay", 4.8, 372, 3), type: "qr", sizePt: 76, caption: "Scan to pay by UPI" },
    { ...at("signature", 8.2, 376, 3.8, 76), type: "signature" },
    { ...at("terms", 0, 464, 12), type: "text", content: "{{doc.notes}}\n{{doc.terms}}" },
  ];
  return {
    medium: "page",
    docTypes: [docType],
    page: { size, marginsMm: { top: marginMm, right: marginMm, bottom: marginMm, left: marginMm } },
    theme: {
      baseFontSizePt: fontPt,
      textColor: BLACK,
      mutedColor: GREY,
      borderColor: LINE,
      surfaceColor: "#ffffff",
    },
    blocks,
    // The letterhead stands on every page.
    repeatTopPt: at("items", 0, HEAD_END + 2, 12).geometry.y,
  };
}
