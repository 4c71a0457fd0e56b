import type { z } from "zod";
import { type SyncTemplateDocType, type SyncTemplateMedium, templateSlotId } from "#shared/sync/tables.ts";
import type { TemplateDefinitionSchema, TemplateDocType } from "#shared/templates/definition.ts";
import type { Layout, Shop } from "../store.ts";
import { seededId } from "./ids.ts";

type Definition = z.input<typeof TemplateDefinitionSchema>;
type Block = NonNullable<Definition["blocks"]>[number];

const field = (label: string, binding: string) => ({ label, binding });
const money = (label: string, binding: string, emphasise = false) => ({
  label,
  binding,
  emphasise,
  ruleAbove: emphasise,
});
const column = (id: string, label: string, width: number, isNumber = true) => ({
  id,
  binding: `line.${id}`,
  label,
  width,
  align: isNumber ? ("right" as const) : ("left" as const),
});

const TOTALS = [
  money("Subtotal", "totals.subtotal"),
  money("Discount", "totals.discount"),
  money("CGST", "totals.cgst"),
  money("SGST", "totals.sgst"),
  money("IGST", "totals.igst"),
  money("Round off", "totals.roundOff"),
  money("Total", "totals.grandTotal", true),
];
const SETTLEMENT = [money("Paid", "totals.paid"), money("Balance due", "totals.balanceDue")];
const SHOP_LINES = "{{shop.address}}\n{{shop.phone}}\nGSTIN {{shop.gstin}}";

const totalsFor = (docType: TemplateDocType) => (docType === "invoice" ? [...TOTALS, ...SETTLEMENT] : TOTALS);
const partyOf = (docType: TemplateDocType) => (docType === "purchase_order" ? "supplier" : "customer");

function rollLayout(docType: SyncTemplateDocType): Definition {
  const whole = (id: string, y: number) => ({ id, geometry: { x: 0, y, w: 12 } });
  const blocks: Block[] = [
    {
      ...whole("shop", 0),
      type: "text",
      content: "{{shop.name}}",
      style: { fontWeight: 700, fontSizePt: 16, align: "center" },
    },
    { ...whole("address", 20), type: "text", content: SHOP_LINES, style: { align: "center" } },
    {
      ...whole("title", 60),
      type: "text",
      content: "{{doc.title}}",
      style: { fontWeight: 700, align: "center" },
    },
    {
      ...whole("number", 80),
      type: "field-list",
      rows: [
        field("No.", "doc.number"),
        field("Date", "doc.date"),
        field("Customer", "customer.name"),
        field("Phone", "customer.phone"),
        field("Billed by", "doc.createdBy"),
      ],
    },
    {
      ...whole("items", 140),
      type: "items-table",
      table: {
        columns: [
          column("name", "Item", 15, false),
          column("hsn", "HSN", 5, false),
          column("gstRate", "GST", 4),
          column("qty", "Qty", 5),
          column("rate", "Rate", 8),
          column("amount", "Amount", 8.5),
        ],
      },
    },
    { ...whole("line", 200), type: "divider", dashed: true },
    { ...whole("totals", 210), type: "totals", rows: totalsFor(docType) },
    {
      ...whole("thanks", 320),
      type: "text",
      content: "Thank you. Please come again.",
      style: { align: "center" },
    },
  ];
  return { medium: "thermal", docTypes: [docType], blocks };
}

function pageLayout(docType: TemplateDocType, size: "A4" | "A5"): Definition {
  const party = partyOf(docType);
  const at = (id: string, x: number, y: number, w: number) => ({ id, geometry: { x, y, w } });
  const blocks: Block[] = [
    {
      ...at("shop", 0, 0, 7),
      type: "text",
      content: "{{shop.name}}",
      style: { fontWeight: 700, fontSizePt: 18 },
    },
    { ...at("address", 0, 28, 7), type: "text", content: SHOP_LINES },
    {
      ...at("title", 7, 0, 5),
      type: "text",
      content: "{{doc.title}}",
      style: { fontWeight: 700, fontSizePt: 14, align: "right" },
    },
    {
      ...at("number", 7.5, 28, 4.5),
      type: "field-list",
      rows: [
        field("Number", "doc.number"),
        field("Date", "doc.date"),
        field("Valid until", "doc.validUntil"),
        field("Due date", "doc.dueDate"),
        field("Place of supply", "doc.placeOfSupply"),
      ],
    },
    { ...at("rule", 0, 108, 12), type: "divider" },
    {
      ...at("party", 0, 116, 12),
      type: "field-list",
      heading: party === "supplier" ? "Supplier" : "Bill to",
      rows: [
        field("", `${party}.name`),
        field("", `${party}.address`),
        field("Phone", `${party}.phone`),
        field("GSTIN", `${party}.gstin`),
      ],
    },
    {
      ...at("items", 0, 196, 12),
      type: "items-table",
      table: {
        columns: [
          { id: "serial", kind: "serial", label: "#", width: 0.6 },
          column("name", "Item", 5, false),
          column("hsn", "HSN", 1.2, false),
          column("qty", "Qty", 1),
          column("uom", "Unit", 0.9, false),
          column("rate", "Rate", 1.4),
          column("discount", "Discount", 1.2),
          column("gstRate", "GST", 0.9),
          column("amount", "Amount", 1.6),
        ],
        borders: { header: { widthPt: 0.75, style: "solid" }, row: { widthPt: 0.25, style: "solid" } },
        showLineDescription: true,
      },
    },
    { ...at("words", 0, 260, 6.5), type: "amount-in-words" },
    { ...at("totals", 7.5, 260, 4.5), type: "totals", rows: totalsFor(docType) },
    {
      ...at("bank", 0, 300, 6.5),
      type: "field-list",
      heading: "Bank",
      rows: [field("Account", "bank.accountNumber"), field("IFSC", "bank.ifsc"), field("UPI", "bank.upiId")],
    },
    { ...at("terms", 0, 380, 6.5), type: "text", content: "{{doc.notes}}\n{{doc.terms}}" },
    { ...at("signature", 8, 420, 4), type: "signature" },
  ];
  return { medium: "page", docTypes: [docType], page: { size }, blocks };
}

/** One layout for each kind of paper, and a second page layout of the invoice to choose from. */
export function seedLayouts(shop: Shop, updatedAt: string, makeId: typeof seededId = seededId): void {
  const all: Pick<Layout, "name" | "docType" | "medium" | "definition">[] = [
    { name: "Standard invoice", docType: "invoice", medium: "page", definition: pageLayout("invoice", "A4") },
    { name: "Standard receipt", docType: "invoice", medium: "thermal", definition: rollLayout("invoice") },
    {
      name: "Standard estimate",
      docType: "estimate",
      medium: "page",
      definition: pageLayout("estimate", "A4"),
    },
    {
      name: "Estimate on the roll",
      docType: "estimate",
      medium: "thermal",
      definition: rollLayout("estimate"),
    },
    {
      name: "Standard order",
      docType: "purchase_order",
      medium: "page",
      definition: pageLayout("purchase_order", "A4"),
    },
    {
      name: "Half-page invoice",
      docType: "invoice",
      medium: "page",
      definition: pageLayout("invoice", "A5"),
    },
  ];
  for (const [index, layout] of all.entries()) {
    const isDefault = index < all.length - 1;
    const id = makeId("layout", index);
    shop.layouts.put({
      id,
      description: null,
      scope: "global",
      isDefault,
      pinned: false,
      revision: 1,
      updatedAt,
      ...layout,
    });
  }
  for (const layout of shop.layouts.all()) if (layout.isDefault) assignLayout(shop, layout);
}

/** Makes a layout the default of its paper, and the one that counters hold for it. */
export function assignLayout(shop: Shop, layout: Layout): void {
  const { docType, medium } = layout;
  for (const other of shop.layouts.all()) {
    const isSlot = other.docType === docType && other.medium === medium;
    if (isSlot) shop.layouts.put({ ...other, isDefault: other.id === layout.id });
  }
  if (!isPulled(docType) || !isRollOrPage(medium)) return;
  const preset =
    shop.layouts.all().find((other) => other.docType === docType && other.medium === medium) ?? layout;
  const held = ({ id, name, definition }: Layout) => ({ templateId: id, name, definition });
  const id = templateSlotId(docType, medium);
  shop.templates.put({
    id,
    docType,
    medium,
    layout: held(layout),
    preset: held(preset),
    fallbackReason: null,
  });
}

const isPulled = (docType: string): docType is SyncTemplateDocType =>
  docType === "invoice" || docType === "estimate";
const isRollOrPage = (medium: string): medium is SyncTemplateMedium =>
  medium === "page" || medium === "thermal";
