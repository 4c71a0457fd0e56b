/*
 * Checks template definitions from parsing to the messages built on them. The first group covers
 * what the schema fills in, accepts and refuses, along with page sizes and column shares. The
 * later tests cover which required fields an invoice lacks and how dropped fields are summed up in
 * words. Small builders wrap one block, row or table in the least definition that parses, so each
 * case shows just what it is about.
 */
import { describe, expect, test } from "vitest";
import { CapabilitiesSchema } from "#shared/documents/data.ts";
import { droppedFieldsSummary, missingRequiredBindings } from "./bindings.ts";
import { pageDimensionsMm, TemplateDefinitionSchema } from "./definition.ts";
import { columnShares } from "./items-table.ts";

const minimal = { medium: "page", docTypes: ["invoice"] };
const geometry = { x: 0, y: 0, w: 12 };
/**
 * The block is spread last, so a case can replace the geometry, as the one beyond the right edge
 * does with x 10 and w 4.
 */
const withBlock = (block: object) => ({ ...minimal, blocks: [{ id: "a", geometry, ...block }] });
const withRow = (binding: string) => withBlock({ type: "field-list", rows: [{ binding }] });
/**
 * Called without arguments it builds a table with an empty columns array, which is the refused
 * case below.
 */
const withTable = (...columns: object[]) => withBlock({ type: "items-table", table: { columns } });

describe("a definition", () => {
  test("that names only its medium and document reads as a complete layout", () => {
    // The unknown key "later" stands for data from a newer version: it must be dropped, not make
    // the parse fail.
    const definition = TemplateDefinitionSchema.parse({ ...minimal, later: "field of a newer version" });
    // toMatchObject compares just the named properties, so new defaults elsewhere in the
    // definition do not break this test.
    expect(definition).toMatchObject({
      schemaVersion: 2,
      page: { size: "A4", orientation: "portrait", marginsMm: { top: 10, left: 10 } },
      thermal: { width: "80mm", feedLines: 4, cutAfter: true, copies: 1 },
      label: { widthMm: 50, heightMm: 25, sheet: "A4" },
      theme: { fontFamily: "Noto Sans", baseFontSizePt: 9 },
      blocks: [],
      repeatTopPt: null,
      editor: { snapToGrid: true, columnGuides: [] },
    });
    expect(definition).not.toHaveProperty("later");
  });

  test.each([
    ["a blank around a field's key", withRow(" shop.name ")],
    ["any field of the shop's own", withRow("custom.beat no. 4")],
    ["a block beyond the right edge", withBlock({ type: "spacer", geometry: { x: 10, y: 0, w: 4 } })],
    ["a column that binds nothing", withTable({ id: "a" })],
  ])("may have %s", (_, definition) => {
    expect(TemplateDefinitionSchema.safeParse(definition).success).toBe(true);
  });

  test.each([
    ["another version", { ...minimal, schemaVersion: 3 }, /./],
    ["no document", { ...minimal, docTypes: [] }, /./],
    ["an unknown field", withRow("customer.shoeSize"), /^Unknown field\. Pick one from the field palette/],
    ["a colour's name", withBlock({ type: "spacer", style: { color: "red" } }), /^Expected a hex colour/],
    ["a colour of four digits", withBlock({ type: "spacer", style: { color: "#1f29" } }), /^Expected a hex/],
    ["a weight as text", withBlock({ type: "spacer", style: { fontWeight: "600" } }), /./],
    ["a table without columns", withTable(), /./],
    ["a block of an unknown type", withBlock({ type: "video" }), /./],
  ])("is refused for %s", (_, definition, message) => {
    // If a definition were accepted after all, error would be undefined and toMatch would fail on
    // it. The pattern /./ asks for any message that is not empty, where the wording is Zod's own.
    expect(TemplateDefinitionSchema.safeParse(definition).error?.issues[0]?.message).toMatch(message);
  });

  test("knows its sheet and its columns' shares", () => {
    const sheet = (page: object) =>
      pageDimensionsMm(TemplateDefinitionSchema.parse({ ...minimal, page }).page);
    // A5 is 148 by 210 mm upright, so landscape swaps the two. A custom size is taken as given.
    expect(sheet({ size: "A5", orientation: "landscape" })).toEqual({ width: 210, height: 148 });
    expect(sheet({ size: "custom", widthMm: 100, heightMm: 150 })).toEqual({ width: 100, height: 150 });
    expect(columnShares([{ width: 1 }, { width: 1 }, { width: 2 }])).toEqual([0.25, 0.25, 0.5]);
  });
});

test("an invoice must carry what the shop can fill; a hidden field was left out on purpose", () => {
  // Builds an invoice with one hidden block per key and returns the required keys it still lacks.
  // The blocks are hidden so that the test proves a hidden field counts as carried.
  const missing = (gst: boolean, ...keys: string[]) =>
    missingRequiredBindings(
      TemplateDefinitionSchema.parse({
        ...minimal,
        blocks: keys.map((binding) => ({
          id: "a",
          geometry,
          type: "field-list",
          rows: [{ binding }],
          hidden: true,
        })),
      }),
      "invoice",
      CapabilitiesSchema.parse({ gst }),
    ).map(({ key }) => key);
  const always = ["shop.name", "doc.number", "doc.date", "line.name", "line.qty", "line.rate", "line.amount"];
  // With no keys the definition has no blocks, so the whole list of a shop without GST comes back,
  // in its fixed order.
  expect(missing(false)).toEqual([...always, "totals.grandTotal"]);
  // The keys in always are now carried, which leaves the grand total and the fields that the gst
  // capability adds.
  expect(missing(true, ...always)).toEqual([
    "shop.gstin",
    "line.hsn",
    "line.gstRate",
    "totals.cgst",
    "totals.sgst",
    "totals.grandTotal",
  ]);
});

test("fields that were left out are named once, with whose they are", () => {
  // Four keys give three names: line.cgst and totals.cgst share the label CGST and are merged,
  // while the two GSTINs stay apart because their owners differ.
  expect(droppedFieldsSummary(["shop.gstin", "customer.gstin", "line.cgst", "totals.cgst"])).toEqual({
    fields: "Your GSTIN, Customer GSTIN, CGST",
    more: 0,
  });
  // Three phones are told apart by owner. The shop's own field has no label in the result and
  // appears under its key.
  expect(droppedFieldsSummary(["customer.phone", "shop.phone", "shipping.phone", "custom.beat"])).toEqual({
    fields: "Customer Phone, Your Phone, Ship to phone, custom.beat",
    more: 0,
  });
  const many = [
    "doc.qr",
    "doc.irn",
    "doc.notes",
    "doc.terms",
    "doc.branch",
    "doc.title",
    "doc.date",
    "bank.ifsc",
  ];
  // Eight keys go in and two are counted as more, which leaves six for the text.
  expect(droppedFieldsSummary(many).more).toBe(2);
});
