/*
 * Runs whole lists through the import just as it proposes to take them, with no choice changed by
 * a user, and compares a short text for each row with the fixture. One helper leads from the text
 * of a file to grid rows: it reads, maps the columns, matches the references, makes believe the
 * new ones were created, and builds the rows. The tests then judge each row and build the payload
 * that would create the record; the text shows the cells that wait if there are any, and the saved
 * values otherwise. Price lists and the last test share the same units and standard values. That
 * last test goes full circle, from an exported item back to a payload.
 */
import { expect, test } from "vitest";
import { CreateCustomerSchema } from "#shared/commerce/customers.ts";
import { CreateSupplierSchema } from "#shared/commerce/suppliers.ts";
import type { UnitResponse } from "#shared/commerce/units.ts";
import { INVENTORY_SETTINGS_DEFAULTS } from "#shared/settings/inventory.ts";
import { tableToCsv } from "#ui/export/csv.ts";
import { ownField, SUGAR } from "#ui/items/form/item.fixture.ts";
import { itemExportColumns } from "#ui/items/list/export-columns.ts";
import { buildExportTable } from "#ui/kit/list/list-export.ts";
import {
  type BulkGridDescriptor,
  bulkGridColumns,
  NO_FIELD_CONFIG,
  type ReferenceOptions,
} from "../columns.ts";
import { customerImportDescriptor } from "../customers/columns.ts";
import { customerCreatePayload } from "../customers/payloads.ts";
import { itemBulkDescriptor } from "../items/columns.ts";
import { itemCreatePayload, newItemStandard } from "../items/payloads.ts";
import { itemReferences } from "../items/references.ts";
import { type BulkGridRow, bulkRowState, judgedBy, withPriceJudged } from "../rows.ts";
import { supplierImportDescriptor } from "../suppliers/columns.ts";
import { supplierCreatePayload } from "../suppliers/payloads.ts";
import { importRows } from "./build-rows.ts";
import { readImportFile } from "./file.ts";
import { CUSTOMER_LISTS, PRICE_LISTS, SUPPLIER_LISTS } from "./lists.fixture.ts";
import { autoMapColumns } from "./mapping.ts";
import { createRequests, initialResolution, reconcileReferences, referenceIds } from "./references.ts";

/** A file taken as it is proposed, with all that can be created for it. */
async function takeAsProposed(list: string, descriptor: BulkGridDescriptor, references: ReferenceOptions) {
  const { columns, autoCreatableReferences } = descriptor;
  // Each list gets a .csv name, also those with semicolons or tabs, so the name is no help in
  // finding the separator.
  const read = await readImportFile(new File([list], "list.csv"), columns);
  // Fails with the reader's own message instead of a puzzling difference in rows, and lets the
  // code below count on a table.
  if ("error" in read) throw new Error(read.error);
  const { table } = read;
  // Holds a column key for each heading, at the same place as the heading. It is used untouched,
  // so a wrong guess here shows up as a wrong row.
  const mapping = autoMapColumns(table.headers, columns);
  const groups = reconcileReferences(table.rows, mapping, columns, references);
  // The choices a user would find made already: which unknown names are to be created is settled
  // by the descriptor's autoCreatableReferences.
  const resolution = initialResolution(groups, autoCreatableReferences);
  // Stands in for the server's answers. Each name to be created becomes its own id, filed under
  // its column and its lower-case form: "Ices" is found as "ices" and has the id "Ices". That is
  // why a payload below can be checked for a readable categoryId.
  const created = new Map(
    createRequests(resolution).map(({ columnKey, names }) => [
      columnKey,
      new Map(names.map((name) => [name.toLowerCase(), name])),
    ]),
  );
  // Needs the groups, the choices and the created ids together, so it can't come before the map
  // above is filled.
  const ids = referenceIds(groups, resolution, created);
  // No defaults are handed in, so a value that the list lacks can't come from a choice in the
  // dialog. All rows share the id "r", which does no harm as long as the tests go by place and
  // don't look a row up by its id.
  return importRows({ table, mapping, columns, defaults: {}, ids, nextId: () => "r" });
}

/** The cells that keep a row from being saved. */
function waitingCells(row: BulkGridRow, { identityKey, requiredKeys }: BulkGridDescriptor): string {
  // The empty text means that nothing waits. It is falsy, and listed relies on that to show the
  // saved values.
  if (bulkRowState(row, identityKey, requiredKeys) === "valid") return "";
  // A required key that has an issue is left out here, since it is named among the issues already
  // and would otherwise appear twice.
  const missing = requiredKeys.filter((key) => !row.values[key] && !row.issues?.[key]);
  // Issues come first in the order they were set, then missing keys in the order of requiredKeys;
  // the expected texts have to follow that. An issue with gstRate and a missing sellingPrice would
  // read "? gstRate sellingPrice".
  return `? ${[...Object.keys(row.issues ?? {}), ...missing].join(" ")}`;
}

/**
 * Waiting cells win over saved values, so a payload built from a row that can't be saved doesn't
 * show. Empty parts drop out with their comma, but the text "0.00" isn't empty: "owes 0.00" stays.
 */
const listed = (name: string, waiting: string, saved: readonly (string | null | undefined | false)[]) =>
  `${name}: ${waiting || saved.filter(Boolean).join(", ")}`;

/**
 * Id, code and name are the same word, so the unitId of a payload can be read straight from an
 * expected row, as "kg" or "litre". A unit that can't be matched to one of these eight has to
 * wait, as Tin does with "? uom".
 */
const UNITS = ["pcs", "kg", "gram", "litre", "ml", "box", "packet", "bag"].map(
  (code): UnitResponse => ({
    id: code,
    code,
    name: code,
    family: null,
    baseFactor: null,
    isSystem: true,
    isActive: true,
    itemCount: 0,
  }),
);
/**
 * What an item gets where its list is silent, made from the default settings and the units above.
 * The 18% and pcs of "Zimtora sugar: 46 inclusive 18% pcs" hang on it, so a change of those
 * defaults changes many expected rows.
 */
const standardOf = newItemStandard(INVENTORY_SETTINGS_DEFAULTS, UNITS, []);

test.each(PRICE_LISTS)("a price list from $from", async ({ list, rows }) => {
  // Units are the only references known beforehand; the other two lists are empty.
  const imported = await takeAsProposed(list, itemBulkDescriptor, itemReferences([], [], UNITS));
  const found = imported.map((row) => {
    // The judged row serves only to find the waiting cells. The payload below is made from the row
    // as it was imported.
    const waiting = waitingCells(withPriceJudged(row, standardOf), itemBulkDescriptor);
    const item = itemCreatePayload(row, standardOf, []);
    // The first part is shown for every saved item, the others only where there is something to
    // show. The tax type of the cost appears just when it is set: "cost 100 inclusive" beside a
    // plain "cost 120".
    return listed(item.name, waiting, [
      `${item.sellingPrice} ${item.gstType} ${item.gstRate}% ${item.unitId}`,
      item.purchasePrice && ["cost", item.purchasePrice, item.costPriceType].filter(Boolean).join(" "),
      item.openingStock && `stock ${item.openingStock}`,
      item.model,
    ]);
  });
  expect(found).toEqual(rows);
});

test.each(CUSTOMER_LISTS)("customers from $from", async ({ list, rows }) => {
  // The schema for creating a customer is paired with the same function that makes the payload
  // read below, so what is judged and what is shown come from one source.
  const judge = judgedBy(CreateCustomerSchema, customerCreatePayload);
  const found = (await takeAsProposed(list, customerImportDescriptor, {})).map((row) => {
    const { name, phone, gstin, addressLine1, openingBalance } = customerCreatePayload(row);
    // The balance is text, so "0.00" gives "owes 0.00", while a customer without a balance, as
    // Zoya with her blank cells, gets no such part.
    const owes = openingBalance && `owes ${openingBalance}`;
    return listed(name, waitingCells(judge(row), customerImportDescriptor), [
      phone,
      gstin,
      addressLine1,
      owes,
    ]);
  });
  expect(found).toEqual(rows);
});

test.each(SUPPLIER_LISTS)("suppliers from $from", async ({ list, rows }) => {
  // Judged in the same way as customers, by the supplier's own schema and payload.
  const judge = judgedBy(CreateSupplierSchema, supplierCreatePayload);
  const found = (await takeAsProposed(list, supplierImportDescriptor, {})).map((row) => {
    const { name, phone, gstin, addressLine1, accountNumber } = supplierCreatePayload(row);
    // Only these four values are shown when a supplier is saved, and the account number keeps its
    // leading zeros, as in 00123456789. Other cells come to light only when they wait, as in "?
    // creditDays category".
    return listed(name, waitingCells(judge(row), supplierImportDescriptor), [
      phone,
      gstin,
      addressLine1,
      accountNumber,
    ]);
  });
  expect(found).toEqual(rows);
});

// Export and import have to agree on headings, units and quoting, or a shop's own file would come
// back changed.
test("the items that one shop gives out are the same in the next", async () => {
  // The label ends in a measure in brackets, as headings like "Rate (per kg)" do, and still has to
  // find its way back to this field.
  const customFields = [ownField("stored_at", { label: "Stored at (°C)", fieldType: "number" })];
  // Values that are easily spoilt on the way: a name with quotes, a comma and what looks like a
  // quantity, a barcode that would lose its leading 0 as a number, and a negative figure with four
  // decimals.
  const kulfi = {
    ...SUGAR,
    name: 'Kulfi, "Malai" 5 pcs',
    barcode: "0890123",
    customFields: { stored_at: "-18.0625" },
  };
  // Whoever may not see costs would get no purchase price in the file, and the check of
  // purchasePrice below needs one.
  const given = itemExportColumns({ categoryName: () => "Ices", customFields, seesCost: true });
  const list = await tableToCsv(buildExportTable(given, [kulfi]));

  const { columns, identityKey } = itemBulkDescriptor;
  // The plain descriptor doesn't know stored_at. Its columns are made anew with the custom field,
  // so that the heading has something to be mapped to.
  const own = bulkGridColumns(columns, identityKey, { ...NO_FIELD_CONFIG, customFields }, "");
  const descriptor = { ...itemBulkDescriptor, columns: [...columns.slice(0, 1), ...own] };
  const rows = await takeAsProposed(list, descriptor, itemReferences([], [], UNITS));
  // One empty text says two things: exactly one row came back, so the comma in the name didn't
  // break it, and nothing in it waits.
  expect(rows.map((row) => waitingCells(withPriceJudged(row, standardOf), descriptor))).toEqual([""]);
  // Compares only the keys named here; others in the payload may hold anything. The figures are
  // texts with their decimals, so "12.500" must not turn into "12.5". The category is "Ices"
  // because a created name serves as its own id.
  expect(rows.map((row) => itemCreatePayload(row, standardOf, customFields))).toMatchObject([
    {
      name: kulfi.name,
      aliasCode: "SU",
      barcode: "0890123",
      hsnCode: "1701",
      categoryId: "Ices",
      sellingPrice: "45.00",
      mrp: "50.00",
      purchasePrice: "40.00",
      costPriceType: "exclusive",
      gstRate: "5",
      gstType: "inclusive",
      unitId: "kg",
      openingStock: "12.500",
      lowStockAlertQty: "5.000",
      customFields: { stored_at: "-18.0625" },
    },
  ]);
});
