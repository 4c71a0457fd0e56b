/*
 * Checks the way of a foreign list into the rows of a grid: text is split into a table, headings
 * are matched with columns, cells become values or issues, and names of categories or brands
 * become ids of records. Some tests take one step alone, others chain them as an import does,
 * handing the headers of the read table to autoMapColumns and its mapping on to buildImportedRows.
 * Its last argument holds the ids that reconcileReferences, initialResolution and referenceIds
 * work out beforehand; an empty map stands for none. Row ids come from a function given by the
 * test, which keeps results predictable.
 */
import { expect, test } from "vitest";
import { csvField } from "#ui/export/csv.ts";
import { CUSTOMER_GRID_COLUMNS } from "../customers/columns.ts";
import { itemBulkDescriptor } from "../items/columns.ts";
import { SUPPLIER_GRID_COLUMNS } from "../suppliers/columns.ts";
import { buildImportedRows, importRows } from "./build-rows.ts";
import { detectDelimiter, parseCsv } from "./csv.ts";
import { cellText, readImportFile } from "./file.ts";
import { autoMapColumns, headersMatchLabels } from "./mapping.ts";
import { createRequests, initialResolution, reconcileReferences, referenceIds } from "./references.ts";

const { columns } = itemBulkDescriptor;

test("fields keep what stands in quotes, and lines of nothing are no rows", () => {
  // The byte order mark goes, and the blank line leaves no record, while a line with only a comma
  // is a record of two empty fields. Text after a closing quote joins its field, so "a;b"c becomes
  // a;bc. A quote inside an unquoted field, as in the inches of a pipe, is an ordinary character,
  // and a last quote that never closes is kept.
  expect(
    parseCsv(
      '\uFEFFName,Note\r\n\r\n"Salt, fine","say ""hi""\r\nthere"\n,\n"a;b"c,Pipe 1" PVC\nPipe 2" PVC,"',
    ),
  ).toEqual([
    ["Name", "Note"],
    ["Salt, fine", 'say "hi"\r\nthere'],
    ["", ""],
    ["a;bc", 'Pipe 1" PVC'],
    ['Pipe 2" PVC', '"'],
  ]);
});

// Separators inside quotes do not count. In the case with a title, commas and semicolons both
// occur three times, because of "Kirana, Pune" and the decimal commas, so a plain count would be a
// tie. A single column has no separator at all and falls back to the comma.
test.each([
  ["Name;Price;Stock\na,b", ";"],
  ["Name,Price", ","],
  ['"a;b;c",d', ","],
  ["Kirana, Pune\nName;Price\nRice;89,90\nDal;120,50", ";"],
  ["Name\tPrice", "\t"],
  ["Name", ","],
])("%j is split at %j", (text, delimiter) => {
  expect(detectDelimiter(text)).toBe(delimiter);
});

test("a text that a spreadsheet would run as a formula is marked in a file, and comes back without the mark", () => {
  // Not each text that begins with a sign is a formula: "-1+1" gets the mark, but an amount, a
  // phone number and a lone dash must stay as they are. "'=x" already looks marked and gets a
  // second mark, or it could not be told from "=x" on the way back.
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
  // Exactly one mark is taken off, so "''=x" returns as "'=x".
  expect(parseCsv(line)).toEqual([texts]);
});

const file = (name: string, text: BlobPart) => new File([text], name);
// The ending of the name decides first: .XLS is refused although its content is plain text, and a
// name without an ending is read as text. The byte 0xe9 at the end is not valid UTF-8, so that
// file has to be read in a single-byte encoding, where it is "é".
test.each([
  [file("stock.XLS", "a\nb"), { error: "unsupported" }],
  [file("stock", "a\nb"), { table: { fileName: "stock", headers: ["a"], rows: [["b"]] } }],
  [file("stock.csv", "a\n"), { error: "empty" }],
  [file("stock.csv", "a\n1\n2\n3"), { error: "too-many-rows" }],
  [file("stock.csv", "a\n1234567890123456789"), { error: "too-large" }],
  [file("stock.xlsx", "no archive"), { error: "unsupported" }],
  // As an older spreadsheet program saves "Nescafé".
  [
    file("stock.csv", new Uint8Array([...new TextEncoder().encode("a\nNescaf"), 0xe9])),
    { table: { fileName: "stock.csv", headers: ["a"], rows: [["Nescaf\u00e9"]] } },
  ],
])("reading %o", async (given, outcome) => {
  // Tiny limits keep the cases short: three rows break the limit of two, and "a", a line break and
  // 19 digits make 21 bytes, one more than allowed.
  expect(await readImportFile(given, columns, { maxBytes: 20, maxRows: 2 })).toEqual(outcome);
});

test("the table begins below a shop's name and title", async () => {
  // The shop's line has a comma and so two fields, like the real headings. Width alone cannot find
  // the table; the names in the line have to be compared with the columns.
  const text = "Suvidha Kirana, Pune\nItems\nExported on 12/06/2026\n\nItem Name,Sell Price\nRice,80";
  expect(await readImportFile(file("items.csv", text), columns)).toEqual({
    table: { fileName: "items.csv", headers: ["Item Name", "Sell Price"], rows: [["Rice", "80"]] },
  });
});

test("two rows of headings name a column together, and goods without a barcode do not share a name", async () => {
  // "Rate" spans three columns here, so its neighbours in the first row are empty and the second
  // row tells them apart.
  const text = "Item Name,Category,Rate,,\n,,MRP,Sale,Purchase\nRice,Grain,99,95,80\nrice,Grain,99,95,80";
  const read = await readImportFile(file("items.csv", text), columns);
  if ("error" in read) throw new Error(read.error);
  const mapping = autoMapColumns(read.table.headers, columns);
  expect(mapping).toEqual(["name", "categoryId", "mrp", "sellingPrice", "purchasePrice"]);
  const rows = buildImportedRows(read.table.rows, mapping, columns, () => "r", new Map());
  // "rice" differs from "Rice" only in its capital and still counts as the same name. The later
  // row carries the issue, the first stays clean of it.
  expect(rows.map(({ values, issues }) => [values.sellingPrice, issues])).toEqual([
    ["95", undefined],
    ["95", { name: "twice" }],
  ]);
});

// These codes have an even number of digits, so three digits show that a leading zero was lost, as
// happens when a spreadsheet holds the code as a number.
test.each([
  ["405", "0405"],
  ["0713 60 00", "07136000"],
  ["3401", "3401"],
])("the code %j of the GST tariff is %s", (text, code) => {
  const [row] = buildImportedRows([[text]], ["hsnCode"], columns, () => "r", new Map());
  expect(row?.values.hsnCode).toBe(code);
});

test("cells of a workbook are read as they are shown there", () => {
  // The first two are leftovers of floating-point arithmetic. Rounding to 15 significant digits
  // turns the first into 118 but would leave the second as it is, so a value that close to nothing
  // has to become "0" separately. The forms ="0123" and '0890 are ways to keep a leading zero in a
  // cell, and only the digits are wanted.
  const cells = [
    118.00000000000001,
    -1.13686837721616e-13,
    8901234567890,
    new Date("2026-06-12"),
    true,
    false,
    " Salt ",
    '="0123"',
    "'0890",
  ];
  expect(cells.map(cellText)).toEqual([
    "118",
    "0",
    "8901234567890",
    "2026-06-12",
    "true",
    "false",
    "Salt",
    "0123",
    "0890",
  ]);
  // An account number that no spreadsheet program can hold as a number.
  expect(cellText(Number("123456789012345678"))).toBe("1.23456789012346e+17");
});

// A key goes to one heading at most, and the rest are ignored. A full name beats a vague one:
// "Selling Price Incl GST" wins over "Rate" and "Price". "UnitPrice" has to be split at its
// capital, since "unitprice" is in no list of names.
test.each<[headings: string[], meanings: string[]]>([
  [
    ["Purchase Price (INR)", "Sale Price (INR)"],
    ["purchasePrice", "sellingPrice"],
  ],
  [
    ["Pur. Rate", "Sale Rate", "MRP Rate"],
    ["purchasePrice", "sellingPrice", "mrp"],
  ],
  [
    ["Rate", "Selling Price Incl GST", "Price", "", "Item"],
    ["ignore", "sellingPrice", "ignore", "ignore", "name"],
  ],
  [
    ["P.Rate", "S.Rate", "D. Rate", "M.R.P."],
    ["purchasePrice", "sellingPrice", "ignore", "mrp"],
  ],
  [
    ["Net Price", "Price (Rs.) per unit", "Stock Item", "Stock Group"],
    ["ignore", "sellingPrice", "name", "categoryId"],
  ],
  [
    ["Last Purchase Rate", "Net Purchase Rate"],
    ["purchasePrice", "ignore"],
  ],
  [
    ["CGST", "SGST Rate", "IGST Rate"],
    ["ignore", "ignore", "gstRate"],
  ],
  [
    ["Minimum Stock", "Reorder Qty", "Stock Value", "Qty in hand"],
    ["lowStockAlertQty", "ignore", "ignore", "openingStock"],
  ],
  [
    ["Supplier Name", "Particulars", "UnitPrice"],
    ["ignore", "name", "sellingPrice"],
  ],
])("the headings %j mean %j", (headings, meanings) => {
  expect(autoMapColumns(headings, columns)).toEqual(meanings);
});

test("other lists know their own columns, and a template needs no questions", () => {
  expect(autoMapColumns(["Name", "Mobile No."], CUSTOMER_GRID_COLUMNS)).toEqual(["name", "phone"]);
  expect(autoMapColumns(["IFSC Code", "Code"], SUPPLIER_GRID_COLUMNS)).toEqual(["ifscCode", "code"]);
  // Four labels out of the many of the grid are enough for a match, but one heading that is no
  // label, here "Price", undoes it.
  const same = ["Item Name *", "Category", "Sell Price *", "GST %"];
  expect([headersMatchLabels(same, columns), headersMatchLabels([...same, "Price"], columns)]).toEqual([
    true,
    false,
  ]);
});

test("values arrive in the form of their column, or with what is wrong with them", () => {
  // The goods columns are copied and extended, so that dates and phone numbers run through the
  // same rows without changing the shared list.
  const shop = [
    ...columns,
    { key: "phone", kind: "phone", width: 1, guide: "" } as const,
    { key: "until", kind: "date", width: 1, guide: "" } as const,
  ];
  const mapping = ["name", "gstType", "gstRate", "hsnCode", "phone", "until", "uom"];
  // The first row is one cell short, which raises no issue for uom, and the blank row yields
  // nothing. "8.90123E+12" has lost its last digits in the file, so they cannot be restored and
  // the cell is marked.
  const rows = [
    ["Salt", "INCLUSIVE", "18%", "2501", "+91 98765 43210", "2026-06-12"],
    ["", " ", "", "", "", "", ""],
    ["Rice", "As billed", "17", "1".repeat(17), "98765", "2026-02-30"],
    ["Dal", "", "", "8.90123E+12", "9876543210 / 9123456780", "12-Jun-26", "Kgs"],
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
  // A value that fails is kept beside its issue, as with the two phone numbers and "Kgs".
  expect(dal).toMatchObject({
    values: { phone: "9876543210 / 9123456780", until: "2026-06-12", uom: "Kgs" },
    issues: { phone: "too-long", hsnCode: "lost-in-file", uom: "not-an-option" },
  });
  expect(others).toEqual([]);
});

test("what was not taken from a list is asked for in each row, unless it was chosen for all", () => {
  // "GST as told" speaks of the tax, is ignored by the mapping and has a figure in one row. That
  // is enough to ask for gstRate in both rows, also in that of Salt, which has no such cell.
  const table = {
    headers: ["Item", "Rate incl. GST", "GST as told"],
    rows: [
      ["Dal", "145", "5"],
      ["Salt", "20"],
    ],
  };
  const take = (defaults: Record<string, string>) =>
    importRows({
      table,
      mapping: ["name", "sellingPrice", "ignore"],
      columns,
      defaults,
      ids: new Map(),
      nextId: () => "r",
    });
  expect(take({}).map(({ issues }) => issues)).toEqual(Array(2).fill({ gstRate: "left-out" }));
  // A default fills only what the file does not give: gstRate takes "5" and loses its issue, while
  // the name stays "Dal" and not "x". The tax type comes from "incl." in the heading of the price.
  expect(take({ gstRate: "5", name: "x" })[0]).toEqual({
    id: "r",
    values: { name: "Dal", sellingPrice: "145", gstType: "inclusive", gstRate: "5" },
  });
});

test("a list without headings keeps its first record", async () => {
  // No field of the first line names a column, so it is data. Empty headings, one for each field,
  // keep the positions that a mapping refers to.
  expect(await readImportFile(file("items.csv", "Sugar,46\nDal,145"), columns)).toEqual({
    table: {
      fileName: "items.csv",
      headers: ["", ""],
      rows: [
        ["Sugar", "46"],
        ["Dal", "145"],
      ],
    },
  });
});

test("a name on two lines of its cell is one, and a note keeps its lines", () => {
  const rows = [["Zimtora biscuit\n(250 g)", "Call first.\r\nThen send."]];
  const [row] = buildImportedRows(rows, ["name", "notes"], CUSTOMER_GRID_COLUMNS, () => "r", new Map());
  expect(row?.values).toEqual({ name: "Zimtora biscuit (250 g)", notes: "Call first.\r\nThen send." });
});

test("a party's state is read from its short name or its GSTIN, and what is none is marked", () => {
  // The first two digits of a GSTIN are the code of the state, and 27 is Maharashtra. It outweighs
  // the cell, even one that names another state, so the misspelt "Karnatka" is no issue in the
  // third row.
  const rows = [
    ["Asha", "KA", ""],
    ["Bala", "Karnatka", ""],
    ["Chetan", "Karnatka", "27AAPFU0939F1ZV"],
  ];
  const build = (shop: typeof CUSTOMER_GRID_COLUMNS) =>
    buildImportedRows(rows, ["name", "state", "gstin"], shop, () => "r", new Map()).map(
      ({ values, issues }) => [values.state, issues],
    );
  const read = [
    ["Karnataka", undefined],
    ["Karnatka", { state: "not-a-state" }],
    ["Maharashtra", undefined],
  ];
  expect([build(CUSTOMER_GRID_COLUMNS), build(SUPPLIER_GRID_COLUMNS)]).toEqual([read, read]);

  // Within India "GA" would be Goa; with another country beside it the text is left as it stands.
  const abroad = [["Peach Traders", "GA", "USA"]];
  const mapping = ["name", "state", "country"];
  expect(buildImportedRows(abroad, mapping, SUPPLIER_GRID_COLUMNS, () => "r", new Map())).toEqual([
    { id: "r", values: { name: "Peach Traders", state: "GA", country: "USA" } },
  ]);
});

test("a yes-or-no column understands the words of its heading, and names what is neither", () => {
  const rows = ["Inclusive", "yes", "Excl.", "No", "sometimes"].map((text) => [text]);
  const key = "purchasePriceIncludesGst";
  const built = buildImportedRows(rows, [key], SUPPLIER_GRID_COLUMNS, () => "r", new Map());
  // "No" is stored as an empty text and not as "false". The ?? operator passes an empty text on,
  // so it shows up here, and an issue takes precedence over the value.
  expect(built.map(({ values, issues }) => issues?.[key] ?? values[key])).toEqual([
    "true",
    "true",
    "",
    "",
    "not-an-option",
  ]);
});

test("names become the records that they mean, new ones, or a cell to look at", () => {
  const rows = ["Beverages", " BEVERAGES ", "Spices", "Bevrages", "Bev", "Sweets", "kg", "tea", "-"].map(
    (name) => [name],
  );
  const options = {
    categoryId: [
      { id: "c1", label: "Beverages" },
      { id: "c3", label: "Beverages - Tea", otherNames: ["Tea"] },
      { id: "c4", label: "Loose goods", otherNames: ["kg"] },
    ],
  };
  const groups = reconcileReferences(rows, ["categoryId"], columns, options);
  // "Bevrages" comes first because it resembles a record; the others follow by alphabet and not in
  // the order of the file.
  expect(groups[0]?.unmatched.map(({ value }) => value)).toEqual(["Bevrages", "Bev", "Spices", "Sweets"]);
  // The set names the columns in which new records may be made. "Bevrages" is joined to c1 and so
  // is missing from the requests below.
  const resolution = initialResolution(groups, new Set(["categoryId"]));
  expect(createRequests(resolution)).toEqual([
    { columnKey: "categoryId", names: ["Bev", "Spices", "Sweets"] },
  ]);

  // Only "Spices" was created, listed under its name in small letters. "Bev" and "Sweets"
  // therefore end with an empty value and the issue "not-created", whereas "-" counts as no entry
  // and has no value at all.
  const created = new Map([["categoryId", new Map([["spices", "c2"]])]]);
  const ids = referenceIds(groups, resolution, created);
  const imported = buildImportedRows(rows, ["categoryId"], columns, () => "r", ids);
  expect(imported.map(({ values }) => values.categoryId)).toEqual([
    "c1",
    "c1",
    "c2",
    "c1",
    "",
    "",
    "c4",
    "c3",
    undefined,
  ]);
  expect(imported[5]?.issues).toEqual({ categoryId: "not-created" });
});

test("of more new names than are shown, none joins a record that is merely like it", () => {
  // Gives 61 different names, since repeat drops the fraction: 37 becomes "Rasovi7xxx". Many are
  // only a letter or two away from the brand "Rasovi".
  const rows = Array.from({ length: 61 }, (_, number) => [`Rasovi${number % 10}${"x".repeat(number / 10)}`]);
  const groups = reconcileReferences(rows, ["brand"], columns, { brand: [{ id: "b1", label: "Rasovi" }] });
  // Such keys keep the order in which they were added, so this is the last name, beyond those
  // shown. Joined by likeness, it could land in the wrong brand without anyone seeing it.
  const [last] = Object.values(initialResolution(groups, new Set(["brand"])).brand ?? {}).slice(-1);
  expect(last).toEqual({ kind: "create" });
});
