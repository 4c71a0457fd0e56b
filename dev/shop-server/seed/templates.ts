/*
 * Describes documents as plain data: blocks with a place, a type and bindings that a renderer
 * fills in later. Both layout functions take a document type, pass most of their optional rows
 * through fillable to drop what that type lacks, and remove priced blocks for a purchase order by
 * their ids. The roll places blocks one below the other, whereas the sheet places them on a width
 * of twelve columns, with heights in points that shrink with the type. Block ids therefore matter
 * beyond this module's own reading: renaming one can bring a price back onto an order.
 */
import type { z } from "zod";
import type { TotalRowSchema } from "#shared/templates/blocks.ts";
import { bindingByKey, CUSTOM_ROWS_BINDING, isCustomBinding } from "#shared/templates/catalog.ts";
import type { TemplateDefinitionSchema, TemplateDocType } from "#shared/templates/definition.ts";

// The standard layouts of every shop: a receipt for both roll widths, and a sheet in A4 and A5.

type LayoutDefinition = z.input<typeof TemplateDefinitionSchema>;
/**
 * The schema's input form, in which fields with defaults may be left out.
 */
type Block = NonNullable<LayoutDefinition["blocks"]>[number];

const BLACK = "#000000";
const GREY = "#4d4d4d";
const LINE = "#999999";
const RULE = { style: "solid", widthPt: 0.5, color: BLACK } as const;

const field = (label: string, binding: string): z.input<typeof TotalRowSchema> => ({ label, binding });

/**
 * The grand total is missing here because each layout sets it in its own larger type.
 */
const SUMS = [
  field("Subtotal", "totals.subtotal"),
  field("Discount", "totals.discount"),
  field("CGST", "totals.cgst"),
  field("SGST", "totals.sgst"),
  field("IGST", "totals.igst"),
  field("Round off", "totals.roundOff"),
];
/** How the goods travel, and what the shop itself asks for on its documents. */
const DISPATCH = [
  field("E-way bill", "shipping.ewayBill"),
  field("Transporter", "shipping.transport"),
  field("Vehicle", "shipping.vehicleNo"),
  field("LR no.", "shipping.lrNumber"),
  field("", CUSTOM_ROWS_BINDING),
];
const SETTLEMENT = [field("Paid", "totals.paid"), field("Balance due", "totals.balanceDue")];

/** Keeps what such a document can fill: the print dialog names every other field as left out. */
function fillable(docType: TemplateDocType) {
  // Rows without a binding and custom ones stay in any case. A key that the catalogue does not
  // know is dropped without an error, so a misspelt binding shows only as a missing row.
  return <Bound extends { binding?: string }>(...parts: Bound[]) =>
    parts.filter(
      ({ binding }) =>
        !binding || isCustomBinding(binding) || bindingByKey(binding)?.docTypes.includes(docType),
    );
}

/** An order says what the shop offers, and nothing of what goods cost elsewhere. */
const isUnpriced = ({ id }: Block) =>
  !["sums", "sums-end", "total", "totals", "settlement", "taxes", "words", "end"].includes(String(id));

/**
 * An order differs from the other types in three ways: its only price column is what the shop asks
 * for, it loses the blocks that isUnpriced names, and it thanks nobody.
 */
export function rollLayout(docType: TemplateDocType): LayoutDefinition {
  const rows = fillable(docType);
  const isOrder = docType === "purchase_order";
  // Name, quantity and prices add up to 45 either way: 22 + 5 + 8.5 + 9.5 with rate and amount,
  // 31.5 + 5 + 8.5 with the ask alone. Whoever widens one column has to take it from another.
  const ask = { id: "ask", binding: "line.askPrice", label: "Ask", width: 8.5, align: "right" } as const;
  const rate = { id: "rate", binding: "line.rate", label: "Rate", width: 8.5, align: "right" } as const;
  const amount = {
    id: "amount",
    binding: "line.amount",
    label: "Amount",
    width: 9.5,
    align: "right",
  } as const;
  let top = 0;
  /** Blocks follow each other: on a roll only their order counts. */
  const next = (id: string) => {
    // The counter is shared by all calls, so the order in which the list below is written becomes
    // the order on paper: the shop's name gets 20, its address 40. Calling next early for a later
    // block would move that block up.
    top += 20;
    return { id, geometry: { x: 0, y: top, w: 12 } };
  };
  // The id also decides whether a rule survives on an order: sums-end and end go with the sums,
  // while items-end stays.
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
    { ...next("title"), type: "text", content: "{{doc.title}}", style: { ...centred, fontWeight: 700 } },
    {
      ...next("declaration"),
      type: "field-list",
      rows: rows(field("", "doc.declaration")),
      style: centred,
    },
    line("head-end"),
    {
      ...next("facts"),
      type: "field-list",
      rows: rows(
        field("Number", "doc.number"),
        field("Date", "doc.date"),
        field("Due date", "doc.dueDate"),
        field("Valid until", "doc.validUntil"),
        field("Ref.", "doc.poNumber"),
        field("Supplier", "supplier.name"),
        field("Customer", "customer.name"),
        field("", "customer.address"),
        field("Phone", "customer.phone"),
        field("GSTIN", "customer.gstin"),
        field("Place of supply", "doc.placeOfSupply"),
        field("Billed by", "doc.createdBy"),
        field("Ship to", "shipping.address"),
        ...DISPATCH,
      ),
    },
    line("facts-end"),
    {
      ...next("items"),
      type: "items-table",
      table: {
        columns: [
          { id: "name", binding: "line.name", label: "Item", width: isOrder ? 31.5 : 22 },
          // Beside the price there is no room for them: they stand under the name where the buyer needs them.
          ...rows(
            { id: "hsn", binding: "line.hsn", visible: false },
            { id: "gst", binding: "line.gstRate", visible: false },
          ),
          { id: "qty", binding: "line.qty", label: "Qty", width: 5, align: "right" },
          ...(isOrder ? [ask] : [rate, amount]),
        ],
        showLineDescription: true,
      },
    },
    line("items-end"),
    { ...next("sums"), type: "totals", rows: rows(...SUMS) },
    line("sums-end"),
    {
      ...next("total"),
      type: "totals",
      rows: [field("Total", "totals.grandTotal")],
      style: { fontWeight: 700, fontSizePt: 14 },
    },
    { ...next("settlement"), type: "totals", rows: rows(...SETTLEMENT) },
    { ...next("taxes"), type: "tax-summary", heading: "GST by rate" },
    line("end"),
    { ...next("notes"), type: "text", content: "{{doc.notes}}" },
    { ...next("terms"), type: "text", content: "{{doc.terms}}" },
  ];
  // Added after the list is built, so it takes the last place, below the terms.
  if (!isOrder)
    blocks.push({
      ...next("thanks"),
      type: "text",
      content: "Thank you. Please come again.",
      style: centred,
    });
  // The cut itself feeds the last lines clear of the blade: more would be blank paper on every receipt.
  const shown = isOrder ? blocks.filter(isUnpriced) : blocks;
  // Blocks taken out of an order leave gaps in the y values, which do no harm as long as the rest
  // still ascend.
  return { medium: "thermal", docTypes: [docType], thermal: { feedLines: 0 }, blocks: shown };
}

// A text that needs more room than its place has moves the next block as wide as the page down, and all below it.
const HEAD_END = 102;
/** Large enough for a telephone's camera on either sheet. */
const QR_PT = 76;
/**
 * factsAt is the column where the right-hand part begins, so that part is 12 - 8.4 = 3.6 columns
 * wide on A4 and 12 - 7.9 = 4.1 on A5.
 */
const SHEETS = {
  A4: { marginMm: 12, fontPt: 9, qrColumns: 1.75, factsAt: 8.4 },
  // A number of sixteen characters, the longest that there may be, needs more of the smaller sheet.
  A5: { marginMm: 8, fontPt: 7.5, qrColumns: 2.45, factsAt: 7.9 },
};

export function sheetLayout(docType: TemplateDocType, size: keyof typeof SHEETS): LayoutDefinition {
  const { marginMm, fontPt, qrColumns, factsAt } = SHEETS[size];
  const factsWidth = 12 - factsAt;
  // The middle part starts 0.2 columns after the left one, which is 4.4 wide, and ends 0.2 before
  // the facts: it runs from 4.6 to 8.2 on A4 and to 7.7 on A5.
  const middle = { at: 4.6, width: factsAt - 4.8 };
  const rows = fillable(docType);
  const isOrder = docType === "purchase_order";
  // Serves as the first half of the binding keys below, as in supplier.gstin.
  const party = isOrder ? "supplier" : "customer";
  /** Places are given for the large sheet and shrink with the type. */
  const scaled = (points: number) => Math.round((points * fontPt) / 9);
  // Takes x and w in columns, y and h in points of the large sheet. At 7.5 pt type, 102 becomes 85
  // and 112 becomes 93. A height of 0 means none is given and is passed on as null.
  const at = (id: string, x: number, y: number, w: number, h = 0) => ({
    id,
    geometry: { x, y: scaled(y), w, h: h === 0 ? null : scaled(h) },
  });
  // The name is both the column's id and the second half of its binding, so it has to be a line
  // field of the catalogue; otherwise fillable drops the column.
  const text = (name: string, label: string, width: number) => ({
    id: name,
    binding: `line.${name}`,
    label,
    width,
  });
  const number = (name: string, label: string, width: number) => ({
    ...text(name, label, width),
    align: "right" as const,
  });
  const title = { fontSizePt: fontPt + 6, fontWeight: 700 } as const;
  const total = { fontSizePt: fontPt + 3, color: BLACK };
  /** E-mail addresses and account names know no blanks. */
  const style = { overflow: "wrap" } as const;

  // Contact and facts both start at 23 and stand side by side. The dividing rule spans all twelve
  // columns, so it is the block that gives way when an address above it grows.
  const head: Block[] = [
    {
      ...at("shop", 0, 0, 4.4),
      type: "field-list",
      rows: [{ binding: "shop.name", style: title }, { binding: "shop.address" }],
    },
    {
      ...at("contact", middle.at, 23, middle.width),
      type: "field-list",
      style,
      layout: "inline",
      labelWidth: 0.25,
      rows: [
        field("GSTIN", "shop.gstin"),
        field("Phone", "shop.phone"),
        field("Email", "shop.email"),
        field("Web", "shop.website"),
      ],
    },
    { ...at("title", factsAt, 1, factsWidth), type: "text", content: "{{doc.title}}", style: title },
    {
      ...at("facts", factsAt, 23, factsWidth),
      type: "field-list",
      style,
      layout: "inline",
      labelWidth: 0.42,
      rows: rows(
        { ...field("Number", "doc.number"), emphasise: true },
        field("Date", "doc.date"),
        field("Due date", "doc.dueDate"),
        field("Valid until", "doc.validUntil"),
        field("Place of supply", "doc.placeOfSupply"),
        field("Reverse charge", "doc.reverseCharge"),
      ),
    },
    {
      ...at("declaration", 0, 88, 12),
      type: "field-list",
      rows: rows(field("", "doc.declaration")),
    },
    { ...at("head-end", 0, HEAD_END, 12), type: "divider", thicknessPt: 0.5, color: BLACK },
  ];

  // The party's facts start 13 points lower than its name because they have no heading of their
  // own. Dispatch takes the full width and so moves down, with the goods below it, when an address
  // runs long.
  const parties: Block[] = [
    {
      ...at("party", 0, 112, 4.4),
      type: "field-list",
      style,
      heading: isOrder ? "Supplier" : "Bill to",
      rows: [{ binding: `${party}.name`, emphasise: true }, { binding: `${party}.address` }],
    },
    {
      ...at("party-facts", middle.at, 125, middle.width),
      type: "field-list",
      style,
      layout: "inline",
      labelWidth: 0.25,
      rows: rows(
        field("GSTIN", `${party}.gstin`),
        field("Phone", `${party}.phone`),
        field("Ref.", "doc.poNumber"),
      ),
    },
    {
      ...at("ship-to", factsAt, 112, factsWidth),
      type: "field-list",
      style,
      heading: "Ship to",
      rows: rows(field("", "shipping.address")),
    },
    {
      ...at("dispatch", 0, 180, 12),
      type: "field-list",
      style: { ...style, padding: { bottom: 6 } },
      layout: "grid",
      labelWidth: 0.1,
      columns: 3,
      rows: rows(...DISPATCH),
    },
  ];

  // The smaller sheet does without discount and taxable value, and without the unit further down.
  // Its priced columns then add up to 1.8 + 13 + 5.2 + 4 + 3.6 + 6.4 = 34, against 51.8 on A4.
  const priced = [
    number("rate", "Rate", 6),
    ...(size === "A4" ? [number("discount", "Discount", 5.4), number("taxableValue", "Taxable", 6.2)] : []),
    number("gstRate", "GST", 3.6),
    number("amount", "Amount", 6.4),
  ];
  // The serial number stands outside the filter because it is counted and has no binding. The ask
  // price is offered for every type and left to the filter, while the priced columns are withheld
  // from an order here.
  const items: Block = {
    ...at("items", 0, 186, 12, 20),
    type: "items-table",
    style: { borders: { top: RULE, bottom: RULE } },
    table: {
      columns: [
        { id: "serial", kind: "serial", label: "#", width: 1.8 },
        ...rows(
          text("name", "Item", size === "A4" ? 16 : 13),
          text("hsn", "HSN/SAC", 5.2),
          number("qty", "Qty", 4),
          ...(size === "A4" ? [text("uom", "Unit", 3.2)] : []),
          number("askPrice", "Ask price", 6),
          ...(isOrder ? [] : priced),
        ),
      ],
      header: { fontWeight: 700 },
      borders: { header: RULE, row: { ...RULE, color: LINE } },
      rowPaddingPt: 3,
      cellPaddingXPt: 3,
      showLineDescription: true,
    },
  };

  // Words and taxes end at 7.2 and the totals begin at 7.9, so they share the same height. The
  // spacer at the end spans the page: without it, nothing of full width would stand between long
  // totals and the payment blocks. An order loses all four blocks.
  const sums: Block[] = [
    { ...at("words", 0, 214, 7.2), type: "amount-in-words" },
    { ...at("taxes", 0, 246, 7.2), type: "tax-summary" },
    {
      ...at("totals", 7.9, 212, 4.1),
      type: "totals",
      rows: rows(
        ...SUMS,
        {
          ...field("Total", "totals.grandTotal"),
          emphasise: true,
          ruleAbove: true,
          style: total,
          labelStyle: total,
        },
        ...SETTLEMENT,
      ),
    },
    { ...at("sums-end", 0, 326, 12, 6), type: "spacer" },
  ];

  // The code keeps its 76 points on both sheets, so its column has to be a larger share of the
  // smaller one. With 15.5 mm to a column on A4, 1.75 of them give 76.9 points; with 11 mm on A5,
  // 2.45 give 76.4. Either is just enough.
  const payment: Block[] = [
    {
      ...at("bank", 0, 334, 4.6),
      type: "field-list",
      style,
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
    { ...at("pay", 4.8, 334, qrColumns), type: "qr", sizePt: QR_PT, caption: "Scan to pay" },
  ];

  // The signature ends at 334 + 76 = 410, above the terms at 440. Both are kept on an order as
  // well.
  const foot: Block[] = [
    { ...at("signature", factsAt, 334, factsWidth, 76), type: "signature" },
    { ...at("terms", 0, 440, 12), type: "text", content: "{{doc.notes}}\n{{doc.terms}}" },
  ];

  // The repeated part ends two points below the rule under the head, at 104 on A4 and 87 on A5.
  // The parties begin at 112 and 93, so they stay on the first page. Moving the head or the
  // parties means checking this distance again.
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
    blocks: [
      ...head,
      ...parties,
      items,
      ...(isOrder ? sums.filter(isUnpriced) : [...sums, ...payment]),
      ...foot,
    ],
    // The letterhead stands on every page.
    repeatTopPt: scaled(HEAD_END + 2),
  };
}
