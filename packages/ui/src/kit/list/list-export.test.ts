/*
 * Checks which columns `buildExportTable` keeps for given records, and how `exportCellValue` turns
 * loose values into cells.
 */
import { expect, test } from "vitest";
import { buildExportTable, type ExportColumnDef, exportCellValue, yesNoColumn } from "./list-export.ts";

interface Item {
  name: string;
  price: string;
  rack: string | null;
  isLoose: boolean;
}

const COLUMNS: ExportColumnDef<Item>[] = [
  { header: "Name", value: (item) => item.name, required: true },
  { header: "Price", value: (item) => item.price, type: "money" },
  { header: "Rack", value: (item) => item.rack, field: "rack" },
  yesNoColumn("Loose", (item) => item.isLoose),
];
/**
 * Two zeros with different fates: as money, the price "0.00" counts as empty, while the rack "0"
 * is text and counts as something.
 */
const dal: Item = { name: "Dal", price: "0.00", rack: "0", isLoose: false };
const headers = (records: Item[], hiddenFields?: string[]) =>
  buildExportTable(COLUMNS, records, { hiddenFields }).columns.map((column) => column.header);

test("an export has the columns that hold something", () => {
  expect(headers([])).toEqual(["Name"]);
  expect(headers([dal, { ...dal, rack: null }])).toEqual(["Name", "Rack"]);
  expect(headers([dal], ["rack"])).toEqual(["Name"]);
  // One loose item is enough to keep the column, and then the other record says "No" instead of
  // staying blank.
  expect(buildExportTable(COLUMNS, [dal, { ...dal, isLoose: true }]).rows).toEqual([
    ["Dal", "0", "No"],
    ["Dal", "0", "Yes"],
  ]);
});

test("a custom value is exported as people write it", () => {
  // Only the number 0 survives among the falsy values.
  expect([null, "", false, true, 0, "XL"].map(exportCellValue)).toEqual([null, null, null, "Yes", 0, "XL"]);
});
