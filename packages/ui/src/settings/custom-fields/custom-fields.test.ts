/*
 * Pins down how custom fields get their keys, what stops them from being saved, what is sent, and
 * how edits survive changes made elsewhere; the last test covers the formula helpers. All of it
 * runs on plain data, without a server or a screen. `saved` and `added` build a stored field and
 * an unsaved row from defaults, so a case spells out only what matters to it.
 */
import { expect, test } from "vitest";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import {
  type CustomFieldRow,
  checkCustomFields,
  customFieldToEditorRow,
  diffCustomFields,
  fieldKeyFromLabel,
  newCustomFieldRow,
  withGainedFields,
} from "./custom-field-rows.ts";
import { formulaColumns, readableFormula, withToken } from "./formula.ts";

/**
 * The key stays "size" when a case changes only the label, just as a renamed field keeps its key.
 * Cases with several fields must give each further one its own id.
 */
const saved = (changes: Partial<CustomFieldDefResponse>): CustomFieldDefResponse => ({
  id: "f1",
  entity: "item",
  key: "size",
  label: "Size",
  fieldType: "text",
  options: null,
  formula: null,
  isRequired: false,
  sortOrder: 0,
  isActive: true,
  ...changes,
});
/**
 * Cases with two new rows pass another rowId for the second, since problems and creates are told
 * apart by it.
 */
const added = (changes: Partial<CustomFieldRow>): CustomFieldRow => ({
  ...newCustomFieldRow("new-1"),
  ...changes,
});

// The long label would give 41 characters and loses its last letter, which holds the limit at 40,
// and " 2nd phone " shows that blanks go before the "f" is put in front.
test.each([
  ["Size (cm)", "size_cm"],
  [" 2nd phone ", "f2nd_phone"],
  ["Bag-Size", "bag_size"],
  ["Date of the last maintenance by the maker", "date_of_the_last_maintenance_by_the_make"],
  // (2352 × 31 + 2306) × 31 + 2327
  ["रंग", "f2334085"],
  ["", ""],
])("%j is known as %j", (label, key) => expect(fieldKeyFromLabel(label)).toBe(key));

// The same formula comes twice: alone it refers to a cost that no row has, and with a number row
// "Cost" beside it, it passes, although that row comes later and is switched off.
test.each([
  [[added({ label: "Bag size" }), added({ label: "bag-size", rowId: "new-2" })], "duplicate"],
  // The server knows what is taken among saved fields.
  [[customFieldToEditorRow(saved({})), added({ label: "Size" })], null],
  [[added({ label: " " })], "name"],
  [[added({ label: "Colour", fieldType: "select" })], "options"],
  [[added({ label: "Ship via", fieldType: "address" })], "parts"],
  [[added({ label: "Size", fieldType: "select", options: Array(51).fill("L") })], "tooManyOptions"],
  [[added({ label: "Margin", fieldType: "formula", formula: "{mrp} - {custom.cost}" })], "formula"],
  [
    [
      added({ label: "Margin", fieldType: "formula", formula: "{mrp} - {custom.cost}" }),
      added({ label: "Cost", fieldType: "number", state: "off", rowId: "new-2" }),
    ],
    null,
  ],
])("what keeps %o from being saved", (rows, reason) => {
  // A missing problem would read as undefined, which toBe does not take for null.
  expect(checkCustomFields(rows)?.reason ?? null).toBe(reason);
});

test("only what differs is sent, and a saved field keeps its key", () => {
  const fields = [
    saved({}),
    saved({ id: "f2", key: "colour", label: "Colour", fieldType: "select", options: ["Red", "Blue"] }),
    saved({ id: "f3", key: "old", label: "Old" }),
  ];
  const [size, colour] = fields.map(customFieldToEditorRow) as [CustomFieldRow, CustomFieldRow];
  // The third field has no row, so it is deleted. The blank after "Pack size" is trimmed, a new
  // state sends both flags although only one differs, the colours differ in order alone, and the
  // options left on the formula row must not turn up in what is created.
  const rows = [
    { ...size, label: "Pack size ", state: "required" as const },
    { ...colour, options: ["Blue", "Red"] },
    added({ label: "Margin", fieldType: "formula", formula: " {mrp} ", options: ["left over"] }),
  ];
  expect(diffCustomFields(fields, rows)).toEqual({
    deletes: ["f3"],
    updates: [
      { id: "f1", input: { label: "Pack size", isActive: true, isRequired: true } },
      { id: "f2", input: { options: ["Blue", "Red"] } },
    ],
    creates: [
      {
        rowId: "new-1",
        input: {
          key: "margin",
          label: "Margin",
          fieldType: "formula",
          formula: "{mrp}",
          isActive: true,
          isRequired: false,
        },
      },
    ],
  });
});

test("what came in or changed meanwhile is neither undone nor made twice", () => {
  // The fields as they were when editing began; `now` below is what the shop has since then.
  const size = saved({});
  const maker = saved({ id: "f4", key: "maker", label: "Maker" });
  const edited = [
    { ...customFieldToEditorRow(size), label: "Pack size" },
    customFieldToEditorRow(maker),
    added({ label: "Colour" }),
    added({ label: "Weight", fieldType: "number", rowId: "new-2" }),
  ];
  // The answer to making "Colour" was lost; "Brand" was added at another counter, where "Maker" has another name now.
  const now = [
    { ...size, isRequired: true },
    { ...maker, label: "Made by" },
    saved({ id: "f2", key: "colour", label: "Colour" }),
    saved({ id: "f3", key: "brand", label: "Brand" }),
  ];
  // Compared with `now`, not with the first two fields. "Colour" takes over the id f2 and is not
  // made again, "Brand" joins the rows and so is not deleted, and "Made by" is accepted because
  // that row was not touched. What remains is the new label of f1 and the create for "Weight".
  const { deletes, updates, creates } = diffCustomFields(now, withGainedFields(edited, [size, maker], now));
  expect({ deletes, updates, creates: creates.map(({ rowId }) => rowId) }).toEqual({
    deletes: [],
    updates: [{ id: "f1", input: { label: "Pack size" } }],
    creates: ["new-2"],
  });
});

test("choices that were put in another order stay so when the fields are read again", () => {
  // The label changes in the shop while the order changes here, so the outcome must take one from
  // each side.
  const grade = saved({ fieldType: "select", options: ["A", "B"] });
  const edited = [{ ...customFieldToEditorRow(grade), options: ["B", "A"] }];
  const now = [{ ...grade, label: "Grade" }];
  expect(withGainedFields(edited, [grade], now)).toMatchObject([{ label: "Grade", options: ["B", "A"] }]);
});

test("a formula is offered what the form shows, and reads by its labels", () => {
  const cost = added({ label: "Landed cost", fieldType: "number" });
  const off = added({ label: "Old cost", fieldType: "number", state: "off" });
  // "Old cost" is missing because it is off, and "mrp" because it is in the list of hidden fields.
  expect(formulaColumns("item", [cost, off], ["mrp"]).map(({ ref }) => ref)).toEqual([
    "sellingPrice",
    "minSellingPrice",
    "currentStock",
    "lowStockAlertQty",
    "gstRate",
    "custom.landed_cost",
  ]);
  // Starts from a blank, not an empty text, and the result still begins with the first token. A
  // reference without a label, such as {unknown}, is left as it stands.
  const formula = ["{mrp}", "-", "{custom.landed_cost}", "*", "{unknown}"].reduce(withToken, " ");
  expect(readableFormula(formula, "item", [cost])).toBe("[MRP] - [Landed cost] * {unknown}");
});
