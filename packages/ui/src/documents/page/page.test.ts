/*
 * Checks the page layout by rendering small documents to HTML and looking for telling pieces of
 * the markup. Each test builds blocks and data with the helpers at the top, which run both through
 * the real schemas, so defaults are filled in as the schemas define them. Most assertions read
 * positions, heights or cell texts out of the returned string with splits and patterns; they
 * depend on class names, on the order of style properties and on the order of the blocks.
 */
import { expect, test } from "vitest";
import type { z } from "zod";
import { type DocumentData, DocumentDataSchema } from "#shared/documents/data.ts";
import { TemplateDefinitionSchema } from "#shared/templates/definition.ts";
import { renderDocumentHtml } from "./document.ts";

type Block = NonNullable<z.input<typeof TemplateDefinitionSchema>["blocks"]>[number];

/**
 * The amount is not 2 times 420.00: it is printed and summed as given, never worked out from
 * quantity and rate.
 */
const line = { serial: 1, name: "Rice 5 kg", qty: "2", rate: "420.00", amount: "1,840.00" };

/**
 * What is given replaces a whole top-level key: passing capabilities would drop the gst flag set
 * here, not add to it.
 */
function documentWith(given: Partial<z.input<typeof DocumentDataSchema>> = {}): DocumentData {
  return DocumentDataSchema.parse({ docType: "invoice", capabilities: { gst: true }, ...given });
}

/** The page's body, without its style sheet. */
function body(blocks: Block[], data = documentWith(), repeatTopPt: number | null = null) {
  const definition = TemplateDefinitionSchema.parse({
    medium: "page",
    docTypes: ["invoice"],
    blocks,
    repeatTopPt,
  });
  // The style sheet is cut off because its class names would otherwise satisfy or spoil the
  // searches in the tests.
  const { html, dropped } = renderDocumentHtml(definition, data);
  return { html: html.slice(html.indexOf("<body>")), dropped };
}

/**
 * Defaults to the full width of 12 columns and no height. Spread after another block, it overrides
 * that block's place, which is how the tests move a text.
 */
const at = (y: number, h: number | null = null, x = 0, w = 12) => ({ id: "a", geometry: { x, y, w, h } });
const text = (content: string): Block => ({ ...at(0), type: "text", content });
const table = (y: number, h: number, more: object = {}): Block => ({
  ...at(y, h),
  type: "items-table",
  table: {
    columns: [
      { id: "s", kind: "serial", label: "#" },
      { id: "n", binding: "line.name", label: "Item" },
      { id: "c", binding: "custom.crates", label: "Crates" },
      { id: "q", binding: "line.qty", label: "Qty" },
      { id: "a", binding: "line.amount", label: "Amount" },
    ],
    ...more,
  },
});

test("what stands below an items table moves with it; what stands beside it keeps its place", () => {
  const { html } = body([
    table(200, 300),
    { ...text("below"), ...at(520) },
    { ...text("beside"), ...at(450) },
  ]);
  // The table's bottom edge is 200 + 300 = 500, and the page is cut there. The block at 450 stays
  // in the first slab at its absolute place; the one at 520 opens the second with a margin of 520
  // - 500 = 20.
  const [before, after] = html.split('<div class="pg-slab"').slice(1);
  expect(before).toContain("min-height:500pt");
  expect(before).toContain("position:absolute;top:450pt");
  expect(after).toContain("margin-top:20pt");
  expect(after).toContain("below");
});

// The full-width rule at 100 cuts the space above the table into rows of 0 to 100 and 100 to 130.
// The watermark ends at 300, 200 below its row, and the negative margin of that size keeps it from
// stretching the row.
test("a text that grows moves the next block as wide as the page; one that is meant to lie behind it does not", () => {
  const { html } = body([
    { ...text("address"), ...at(0, null, 0, 6) },
    { ...text("watermark"), ...at(0, 300, 6, 6) },
    { ...text("rule"), ...at(100) },
    table(130, 10),
  ]);
  // The first piece is the outer slab, which ends at the table's bottom edge, 130 + 10 = 140; the
  // two rows and the table's own container are nested in it.
  const [all, first, second, items] = html.split('<div class="pg-slab"').slice(1);
  expect(first).toMatch(/min-height:100pt.*address.*margin-bottom:-200pt.*watermark/);
  expect(second).toMatch(/min-height:30pt.*rule/);
  expect(items).toMatch(/flex:1 0 auto.*pg-items/);
  expect(all).toContain("min-height:140pt");
});

test("a text box is as high as drawn, and higher where its text is; one that clips its text is not", () => {
  const boxed = (more: object) => body([{ ...text("address"), ...at(0, 50), ...more }]).html;
  expect(boxed({})).toContain("min-height:50pt");
  // The character before "height" must not be a hyphen, or "min-height:50pt" would pass as well.
  expect(boxed({ style: { overflow: "clip" } })).toMatch(/[^-]height:50pt/);
});

// Both blocks start above the repeated height of 120, so only its type keeps the table out of the
// head.
test("the letterhead goes into the head that every page repeats, an items table never does", () => {
  const { html } = body([{ ...text("letterhead"), ...at(10) }, table(20, 10)], documentWith(), 120);
  const [head = "", rest] = html.split("</thead>");
  expect(head).toContain("letterhead");
  expect(head).not.toContain("pg-items");
  expect(rest).toContain("pg-items");
});

test("the totals row adds up what counts something, not digits in names", () => {
  const lines = [
    { ...line, custom: { crates: "3" } },
    { ...line, serial: 2, custom: { crates: "1.125" } },
  ];
  // Collects the text of each foot cell up to the next tag; without a foot the list is empty.
  const foot = (data: DocumentData) => {
    const { html } = body([table(0, 0, { totalsRow: "label" })], data);
    return [...(html.split("<tfoot>")[1] ?? "").matchAll(/<td[^>]*>([^<]*)/g)].map(([, cell]) => cell);
  };
  // Crates add up to 3 + 1.125 = 4.125 and quantities to 2 + 2 = 4. The name column stays empty
  // although "Rice 5 kg" holds a digit.
  expect(foot(documentWith({ lines }))).toEqual(["Total", "", "4.125", "4.00", "3680.00"]);
  const codes = lines.map((row) => ({ ...row, custom: { crates: "C-3" } }));
  expect(foot(documentWith({ lines: codes }))[2]).toBe("");
});

test("a value that is too long for its code costs the code, not the page", () => {
  const code: Block = { ...at(0), type: "qr", source: "binding", binding: "doc.notes", caption: "Scan" };
  const page = (notes: string) =>
    body([code, { ...text("Thank you"), ...at(200) }], documentWith({ doc: { notes } })).html;
  expect(page("Ask for Meena")).toMatch(/<svg.*Scan.*Thank you/s);
  // A QR code holds at most 2953 bytes, so 3000 characters cannot fit. The lookahead searches the
  // whole body, so the caption has to go along with its code.
  expect(page("x".repeat(3000))).toMatch(/^(?!.*Scan).*Thank you/s);
});

test("a value prints as it is written: no markup, no further fields, no replacement patterns", () => {
  // "$&" would insert the matched text if the name were passed to a string replace as its pattern,
  // and the braces would be filled in if the result were expanded a second time.
  const shop = { name: "A $& <b>{{doc.number}}</b> 'Z'" };
  const { html } = body(
    [text("{{ shop.name }}{{shop.constructor}}{{doc.toString}}")],
    documentWith({ shop }),
  );
  // The box closes right after the name, so the two inherited property names in the template
  // printed nothing.
  expect(html).toContain("<div>A $&amp; &lt;b&gt;{{doc.number}}&lt;/b&gt; &#39;Z&#39;</div>");
});

test("fields that the document cannot supply leave no trace on paper and are named in the result", () => {
  // Each label repeats its binding, so a search for the binding shows whether the row was printed.
  const rows = ["supplier.name", "doc.number", "custom.beat"].map((binding) => ({ label: binding, binding }));
  const { html, dropped } = body(
    [
      { ...at(0), type: "field-list", rows },
      { ...at(20), type: "totals", rows: [{ label: "Salesman", binding: "doc.salesperson" }], hidden: true },
    ],
    documentWith({ doc: { number: "42" } }),
  );
  expect(html).toContain("doc.number");
  expect(html).not.toMatch(/supplier|custom\.beat/);
  // The salesman is reported although his block is hidden, and the names come in alphabetical
  // order, not in that of the layout.
  expect(dropped).toEqual(["custom.beat", "doc.salesperson", "supplier.name"]);
});

test("among the totals, only money is written as money", () => {
  const rows = ["itemCount", "grandTotal"].map((field) => ({ label: field, binding: `totals.${field}` }));
  const totals = { itemCount: "6", grandTotal: "1,840.00" };
  const { html } = body([{ ...at(0), type: "totals", rows }], documentWith({ totals }));
  expect([...html.matchAll(/class="val"[^>]*>([^<]*)/g)].map(([, value]) => value)).toEqual([
    "6",
    "₹1,840.00",
  ]);
});

// The layout holds a single text, so all the cells found here come from the section that is added
// after it.
test("credit notes and what became of the money follow every layout", () => {
  const { html } = body(
    [text("Invoice")],
    documentWith({
      totals: { returned: "420.00", netAfterReturns: "1,420.00", paid: "1,840.00", refunded: "420.00" },
      returns: [{ number: "CN-1", date: "12 Sep 2026", amount: "420.00", lines: [{ ...line, qty: "1" }] }],
    }),
  );
  // The pattern asks for at least one character, which leaves out the empty cell of the gap row.
  // The returned line shows 1,840.00 because it takes its amount from the shared line.
  const cells = [...html.matchAll(/<td[^>]*>([^<]+)/g)].map(([, cell]) => cell);
  expect(cells).toEqual([
    ...["Credit note CN-1 · 12 Sep 2026", "-₹420.00", "Rice 5 kg", "1", "-₹1,840.00"],
    ...["Less: returns", "-₹420.00", "Net after returns", "₹1,420.00"],
    ...["Paid", "₹1,840.00", "Refunded to customer", "-₹420.00", "Balance due", "₹0.00"],
  ]);
});
