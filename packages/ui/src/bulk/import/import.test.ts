import { expect, test } from "vitest";
import { csvField } from "#ui/export/csv.ts";
import { NO_FIELD_CONFIG } from "../columns.ts";
import { CUSTOMER_GRID_COLUMNS } from "../customers/columns.ts";
import { itemBulkDescriptor } from "../items/columns.ts";
import { buildImportedRows, withDefaults } from "./build-rows.ts";
import { detectDelimiter, parseCsv } from "./csv.ts";
import { cellText, readImportFile } from "./file.ts";
import { autoMapColumns, headersMatchLabels } from "./mapping.ts";
import { createRequests, initialResolution, reconcileReferences, referenceIds } from "./references.ts";

const { columns } = itemBulkDescriptor(NO_FIELD_CONFIG);

test("fields keep what stands in quotes, and lines of nothing are no rows", () => {
  expect(parseCsv('\uFEFFName,Note\r\n\r\n"Salt, fine","say ""hi""\r\nthere"\n,\nab"c,d"e')).toEqual([
    ["Name", "Note"],
    ["Salt, fine", 'say "hi"\r\nthere'],
    ["", ""],
    ["abc,de"],
  ]);
});

test.each([
  ["Name;Price;Stock\na,b", ";"],
  ["Name,Price", ","],
  ['"a;b;c",d', ","],
  ["Name", ","],
])("%j is split at %j", (text, delimiter) => {
  expect(detectDelimiter(text)).toBe(delimiter);
});

test("a text that a spreadsheet would run as a formula is marked in a file, and comes back without the mark", () => {
  const texts = [
    '=HYPERLINK("http://x.example")',
    "@home, fresh",
    "-1+1",
    "'=x",
    "-50.00",
    "+91 98765 43210",
    "-",
  ];
  const line = texts.map(csvField).join(",");
  expect(line).toBe(
    `"'=HYPERLINK(""http://x.example"")","'@home, fresh",'-1+1,''=x,-50.00,+91 98765 43210,-`,
  );
  expect(parseCsv(line)).toEqual([texts]);
});

const file = (name: string, text: string) => new File([text], name);
test.each([
  [file("stock.XLS", "a\nb"), { error: "unsupported" }],
  [file("stock", "a\nb"), { table: { fileName: "stock", headers: ["a"], rows: [["b"]] } }],
  [file("stock.csv", "a\n"), { error: "empty" }],
  [file("stock.csv", "a\n1\n2\n3"), { error: "too-many-rows" }],
  [file("stock.csv", "a\n1234567890123456789"), { error: "too-large" }],
  [file("stock.xlsx", "no archive"), { error: "unsupported" }],
])("reading %o", async (given, outcome) => {
  expect(await readImportFile(given, { maxBytes: 20, maxRows: 2 })).toEqual(outcome);
});

test("cells of a workbook are read as they are shown there", () => {
  const cells = [118.00000000000001, 8901234567890, new Date("2026-06-12"), true, false, " Salt "];
  expect(cells.map(cellText)).toEqual(["118", "8901234567890", "2026-06-12", "true", "", "Salt"]);
});

test("headings find their column by name first, then by what they contain", () => {
  expect(autoMapColumns(["Rate", "Selling Price Incl GST", "Price", "", "Item"], columns)).toEqual([
    "sellingPrice",
    "gstRate",
    "ignore",
    "ignore",
    "name",
  ]);
  expect(autoMapColumns(["Name", "Mobile No."], CUSTOMER_GRID_COLUMNS)).toEqual(["name", "phone"]);
  const same = ["Item Name *", "Category", "Sell Price *", "GST %"];
  expect([headersMatchLabels(same, columns), headersMatchLabels([...same, "Price"], columns)]).toEqual([
    true,
    false,
  ]);
});

test("values arrive in the form of their column, or with what is wrong with them", () => {
  const shop = [
    ...columns,
    { key: "phone", kind: "phone", width: 1, guide: "" } as const,
    { key: "until", kind: "date", width: 1, guide: "" } as const,
  ];
  const mapping = ["name", "gstType", "gstRate", "hsnCode", "phone", "until", "ignore"];
  const rows = [
    ["Salt", "INCLUSIVE", "18%", "2501", "+91 98765 43210", "2026-06-12"],
    ["", " ", "", "", "", "", ""],
    ["Rice", "Incl.", "17", "1".repeat(17), "98765", "2026-02-30"],
    ["Dal", "", "", "", "9876543210 / 9123456780", ""],
  ];
  let next = 0;
  const [salt, rice, dal, ...others] = buildImportedRows(rows, mapping, shop, () => `r${next++}`, new Map());
  expect(salt).toEqual({
    id: "r0",
    values: {
      name: "Salt",
      gstType: "inclusive",
      gstRate: "18",
      hsnCode: "2501",
      phone: "9876543210",
      until: "2026-06-12",
    },
  });
  expect(rice?.issues).toEqual({
    gstType: "not-an-option",
    gstRate: "gst-not-a-slab",
    hsnCode: "too-long",
    phone: "too-short",
    until: "not-a-date",
  });
  expect([dal?.values.phone, dal?.issues]).toEqual(["9876543210 / 9123456780", { phone: "too-long" }]);
  expect(others).toEqual([]);
  if (dal)
    expect(withDefaults(dal, { name: "x", brand: "b1", uom: "" }).values).toMatchObject({
      name: "Dal",
      brand: "b1",
    });
});

test("names become the records that they mean, new ones, or a cell to look at", () => {
  const rows = ["Beverages", " BEVERAGES ", "Bevrages", "Spices", "Sweets"].map((name) => [name]);
  const options = { categoryId: [{ id: "c1", label: "Beverages" }] };
  const groups = reconcileReferences(rows, ["categoryId"], columns, options);
  const resolution = initialResolution(groups, new Set(["categoryId"]));
  expect(createRequests(resolution)).toEqual([{ columnKey: "categoryId", names: ["Spices", "Sweets"] }]);

  const created = new Map([["categoryId", new Map([["spices", "c2"]])]]);
  const ids = referenceIds(groups, resolution, created);
  const imported = buildImportedRows(rows, ["categoryId"], columns, () => "r", ids);
  expect(imported.map(({ values }) => values.categoryId)).toEqual(["c1", "c1", "c1", "c2", ""]);
  expect(imported.at(-1)?.issues).toEqual({ categoryId: "not-created" });
});
