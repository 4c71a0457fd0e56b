/*
 * Checks the roll layout from template to printed text. Blocks and data pass through the real
 * schemas, so defaults apply as they do elsewhere, and the result is compared either as printer
 * operations or as the lines of the preview. Most cases run on the 58 mm roll of 32 characters, on
 * which the expected spacing depends. Geometry is given in twelfths of the width and in points of
 * height.
 */
import { expect, test } from "vitest";
import type { z } from "zod";
import { DocumentDataSchema } from "#shared/documents/data.ts";
import { TemplateDefinitionSchema } from "#shared/templates/definition.ts";
import { thermalOpsToText } from "./picture.ts";
import { renderThermalOps } from "./render.ts";

type Block = NonNullable<z.input<typeof TemplateDefinitionSchema>["blocks"]>[number];

const base = { docType: "invoice", capabilities: {} } as const;

/**
 * The feed operation is taken out, so that a case lists just what its blocks and data produce.
 */
function render(blocks: Block[], given: object = {}, width: "58mm" | "80mm" = "58mm") {
  const thermal = { feedLines: 0, cutAfter: false };
  const definition = TemplateDefinitionSchema.parse({
    medium: "thermal",
    docTypes: ["invoice"],
    thermal,
    blocks,
  });
  const result = renderThermalOps(definition, DocumentDataSchema.parse({ ...base, ...given }), width);
  return { ...result, ops: result.ops.filter((op) => op.kind !== "feed") };
}
const printed = (...parameters: Parameters<typeof render>) =>
  thermalOpsToText(render(...parameters)).split("\n");

/**
 * The id is the same for all blocks; what sets them apart here is their place and type.
 */
const at = (x: number, y: number, w: number, h: number | null = 20) => ({
  id: "a",
  geometry: { x, y, w, h },
});
const list = (geometry: ReturnType<typeof at>, ...bindings: string[]): Block => ({
  ...geometry,
  type: "field-list",
  rows: bindings.map((binding) => ({ binding })),
});

test("a block across the roll keeps its style, and the printer aligns it", () => {
  const style = { fontWeight: 700, fontSizePt: 14, align: "center" } as const;
  const block = (w: number): Block => ({ ...at(0, 0, w), type: "text", content: "Sunday closed", style });
  expect(render([block(12)]).ops).toEqual([
    { kind: "line", text: "Sunday closed", bold: true, double: true, align: "center" },
  ]);
  // Eleven twelfths come to 29 characters, too few for a full line. The style is dropped and the
  // 13 letters are centred with blanks: (29 - 13) / 2 gives eight.
  expect(render([block(11)]).ops).toEqual([{ kind: "line", text: "        Sunday closed" }]);
});

test("blocks side by side share the lines, also where a short value has several", () => {
  const doc = { number: "42", date: "10 Sep 2026", notes: "Gate 2\nRing" };
  const blocks = [list(at(0, 0, 6), "doc.notes"), list(at(6, 0, 6), "doc.number", "doc.date", "doc.number")];
  // The second block starts at character 16. It has three lines against two, so the last row is
  // blank on the left.
  expect(printed(blocks, { doc })).toEqual([
    "Gate 2          42",
    "Ring            10 Sep 2026",
    "                42",
  ]);
});

test("whoever takes off what stands between total and balance comes to the balance", () => {
  const rows = [
    { label: "Total", binding: "totals.grandTotal" },
    { label: "Paid", binding: "totals.paid" },
    { label: "Balance due", binding: "totals.balanceDue" },
  ];
  const sums = { grandTotal: "1,000.00", paid: "300.00" };
  const later = { returnCleared: "200.00", creditApplied: "50.00", balanceDue: "450.00" };
  const lines = (totals: object) => printed([{ ...at(0, 0, 12), type: "totals", rows }], { totals });
  // 1,000 less 300, 200 and 50 is 450. The template has no rows for the last two deductions; they
  // are put in before the balance.
  expect(lines({ ...sums, ...later }).slice(0, 5)).toEqual([
    "Total                   1,000.00",
    "Paid                      300.00",
    "Less: returns             200.00",
    "Credit applied             50.00",
    "Balance due               450.00",
  ]);
  // A return that was paid out has not lowered the balance.
  expect(lines({ ...sums, returnCleared: "0.00", balanceDue: "700.00" })).toHaveLength(3);
});

test("what a roll has no place for is named, and the rest prints", () => {
  const { ops, skipped } = render([
    { ...at(0, 0, 4), type: "image", dataUrl: "data:image/png;base64," },
    { ...at(11.9, 30, 1), type: "text", content: "Off the edge" },
    { ...at(0, 60, 12), type: "signature" },
    { ...at(0, 90, 12), type: "text", content: "Thank you" },
  ]);
  // The text block is named by its type although a second text block prints: "Off the edge" starts
  // at character 32 and has no room.
  expect(skipped).toEqual(["image", "text", "signature"]);
  expect(ops).toHaveLength(1);
});

test("a caption goes when its field is empty; a line without fields stays", () => {
  const content = "PO {{doc.poNumber}}\nNo. {{doc.number}}\n\nKeep this bill";
  // The line for the PO number goes as its one field is empty. The blank line has no fields at all
  // and stays.
  expect(printed([{ ...at(0, 0, 12), type: "text", content }], { doc: { number: "42" } })).toEqual([
    "No. 42",
    "",
    "Keep this bill",
  ]);
});

test("text beside an items table goes before it, codes after their band's text", () => {
  const table = { columns: [{ id: "n", binding: "line.name", label: "Item" }], header: { show: false } };
  const lines = [{ serial: 1, name: "Rice", qty: "1", rate: "1.00", amount: "1.00" }];
  const { ops } = render(
    [
      { ...at(0, 0, 12, 200), type: "items-table", table },
      { ...at(0, 50, 12), type: "barcode", heightPt: 400 },
      { ...at(0, 60, 12), type: "text", content: "beside" },
    ],
    { lines, doc: { number: "42" } },
  );
  // The table reaches from 0 to 200, so all three blocks form one band. The band is split into
  // what stands beside the table and the table itself, which puts the barcode after the text but
  // before "Rice". The barcode names neither binding nor symbology and gets both from the schema's
  // defaults.
  expect(ops.map((op) => ("text" in op ? op.text.trim() : op))).toEqual([
    "beside",
    { kind: "barcode", value: "42", symbology: "code128", height: 255 },
    "Rice",
  ]);
});

test("a figure is never cut: it takes the room of the name, or a line of its own", () => {
  const table = (...names: string[]): Block => ({
    ...at(0, 0, 12),
    type: "items-table",
    table: {
      columns: names.map((name) => ({
        id: name,
        binding: `line.${name}`,
        width: name === "name" ? 2 : 1,
        align: name === "name" ? "left" : "right",
      })),
      header: { show: false },
    },
  });
  const lines = [
    { serial: 1, name: "Copper wire coil, blue", qty: "1", rate: "4,850.75", amount: "12,34,567.00" },
  ];
  expect(printed([table("name", "amount")], { lines })).toEqual([
    "Copper wire coil,   12,34,567.00",
    "  blue",
  ]);
  // The name starts with 14 characters. Rate and amount need 8 and 12 where they had 5 each, which
  // takes 10 and leaves 4, too few to stay in the row. The figures fill 27 characters and are
  // pushed to the right edge.
  expect(printed([table("name", "qty", "rate", "amount")], { lines })).toEqual([
    "Copper wire coil, blue",
    "         1 4,850.75 12,34,567.00",
  ]);
  // Without a name no column can give way: 12, 8 and 12 with two blanks make 34, so the row wraps
  // between figures.
  expect(printed([table("amount", "rate", "amount")], { lines })).toEqual([
    "12,34,567.00 4,850.75",
    "12,34,567.00",
  ]);
});

test("of too many columns, how many and how much stay", () => {
  const widths = { name: 40, hsn: 5, qty: 4, rate: 6, gstRate: 4, discount: 4, amount: 7 };
  const columns = Object.entries(widths).map(([name, width]) => ({
    id: name,
    binding: `line.${name}`,
    label: name,
    width,
  }));
  const line = {
    serial: 1,
    name: "Tea",
    hsn: "0902",
    qty: "12",
    rate: "40.00",
    gstRate: "5%",
    amount: "480.00",
  };
  const lines = printed([{ ...at(0, 0, 12), type: "items-table", table: { columns } }], { lines: [line] });
  // The code, rate, tax and discount columns would get under three characters and go. Quantity and
  // amount keep three, the name takes the rest, 24, and then gives three back to "480.00".
  expect(lines.at(-1)).toBe("Tea                   12  480.00");
});

test("a code that the printer would refuse costs the code, not the receipt; a wide one gets smaller", () => {
  const bank = { upiId: "shop@bank" };
  const pay = (name: string) =>
    render([{ ...at(0, 0, 12), type: "qr" }], { capabilities: { upi: true }, bank, shop: { name } });
  expect(pay("Asha Stores").ops).toMatchObject([{ kind: "qr", size: 6 }]);
  // Devanagari letters take several bytes each, so the code grows wider and its modules shrink
  // from 6 dots to 4. Five times the text ends in a size that the schema refuses.
  expect(pay("सुविधा किराना स्टोर्स").ops).toMatchObject([{ kind: "qr", size: 4 }]);
  expect(pay("सुविधा किराना ".repeat(5))).toMatchObject({ ops: [], skipped: ["qr"] });
});

// Null means the code is skipped. Twelve digits of EAN-13 get their check digit, while thirteen
// with a wrong one are refused. Code 39 is put in capitals; its twelve letters and the Code 128
// text of fifteen characters are too wide for the roll.
test.each([
  ["ean13", "890123456789", "8901234567890"],
  ["ean13", "8901234567891", null],
  ["ean13", "INV-42", null],
  ["ean8", "12345", null],
  ["upca", "03600029145", "036000291452"],
  ["code39", "abc-12", "ABC-12"],
  ["code39", "ABCDEFGHIJKL", null],
  ["code128", "INV/2627/00042", "INV/2627/00042"],
  ["code128", "INV/2627/000042", null],
  ["code128", "चावल", null],
] as const)("a 58 mm roll gets the %s of %s as %s", (symbology, notes, value) => {
  const barcode: Block = { ...at(0, 0, 12), type: "barcode", symbology, binding: "doc.notes" };
  expect(render([barcode], { doc: { notes } })).toMatchObject(
    value ? { ops: [{ kind: "barcode", symbology, value }], skipped: [] } : { ops: [], skipped: ["barcode"] },
  );
});

test("in a union territory the roll names the tax as the page does", () => {
  const blocks: Block[] = [
    {
      ...at(0, 0, 12),
      type: "items-table",
      table: { columns: [{ id: "s", binding: "line.sgst", label: "SGST" }] },
    },
    { ...at(0, 30, 12), type: "totals", rows: [{ label: "SGST", binding: "totals.sgst" }] },
  ];
  const given = { capabilities: { gst: true }, shop: { gstin: "04AAAAA0000A1ZX" }, totals: { sgst: "9.00" } };
  // The table has no lines, so its header and rule are all it prints. The header label and the
  // totals label are changed in different places and must agree.
  expect(printed(blocks, given).map((line) => line.split(" ")[0])).toEqual([
    "UTGST",
    "-".repeat(32),
    "UTGST",
  ]);
});

test("a long value among the totals is wrapped, not refused", () => {
  const rows = [{ label: "Terms", binding: "doc.terms" }];
  const doc = { terms: "Goods once sold are exchanged. ".repeat(8).trim() };
  const lines = printed([{ ...at(0, 0, 12), type: "totals", rows }], { doc, currencySymbol: "" });
  // The sentence has 30 characters, so no second one fits beside it: eight lines and one for the
  // label make nine.
  expect([lines.length, ...lines.slice(0, 2)]).toEqual([9, "Terms", "Goods once sold are exchanged."]);
});

test("after returns the roll ends with what became of the money", () => {
  const totals = { returned: "420.00", netAfterReturns: "1,420.00", paid: "1,840.00", refunded: "420.00" };
  const lines = [{ name: "Sona masoori rice, old stock", qty: "1", uom: "bag", amount: "420.00" }];
  // The block list is empty, so all of these lines come from the closing section.
  expect(printed([], { totals, returns: [{ number: "CN-1", amount: "420.00", lines }] })).toEqual([
    "--------------------------------",
    "RETURNS",
    "Credit note CN-1         -420.00",
    " Sona masoori rice, x1   -420.00",
    "Less: returns            -420.00",
    "Net after returns       1,420.00",
    "--------------------------------",
    "Paid                    1,840.00",
    "Refunded to customer     -420.00",
    "Balance due                 0.00",
  ]);
});

test("the number of a credit note stays whole, and so does what became of its money", () => {
  const totals = { returned: "1,000.00", netAfterReturns: "0.00", creditedToAccount: "1,000.00" };
  const text = printed([], { totals, returns: [{ number: "R-26-000012", amount: "1,000.00" }] });
  // "Credit note R-26-000012" has 23 characters, and with the amount no blank would be left on 32.
  // The break falls before the number, not inside it.
  expect(text.slice(2, 4)).toEqual(["Credit note", "R-26-000012            -1,000.00"]);
  expect(text.slice(-3, -1)).toEqual(["Kept as customer's", "credit                 -1,000.00"]);
});

test("the preview shows the letters that the printer has", () => {
  const shown = printed([list(at(0, 0, 12), "doc.notes")], { doc: { notes: "चावल Café ₹5" } });
  // Each letter that the printer lacks becomes one character, a question mark or, for the rupee
  // sign, a blank, so columns keep their width.
  expect(shown).toEqual(["???? Café  5"]);
});
