import { columnFillGuideEntries } from "./bulk-grid.ts";
import { type GuidePlace, type GuideRow, guidesOf } from "./registry.ts";

interface Grid {
  screen: string;
  /** What stands in one row: "Item", "Items". */
  one: string;
  many: string;
}

const gridGuides = ({ screen, many }: Grid, label: string, save: string): GuideRow[] => [
  ...guidesOf(screen, [
    ["back-btn", "button", `Back to ${many}`, "Goes back to the list; asks first when something would be lost."],
    ["columns-btn", "button", "Columns", "Opens the choice of columns."],
    ["columns-panel", "panel", "Columns", "Shows, hides and moves the columns of the grid."],
    ["grid", "table", label, "One row for each record. Tab goes from cell to cell."],
    ["discard-btn", "button", "Discard", "Leaves without saving."],
    ["save-btn", "button", save, "Saves the rows that the button counts, and marks those that are refused."],
    ["confirm-leave-btn", "button", "Discard & leave", "Leaves and gives up what was typed."],
  ]),
  ...columnFillGuideEntries(...splitScreen(screen)),
];

function splitScreen(screen: string): [module: string, screen: string] {
  const [module = "", name = ""] = screen.split(".");
  return [module, name];
}

const addGuides = (grid: Grid): GuideRow[] => [
  ...gridGuides(grid, "Bulk add grid", `Save ${grid.many.toLowerCase()}`),
  ...guidesOf(grid.screen, [
    ["ready-pill", "panel", "Rows ready to save", "How many rows can be saved."],
    ["errors-pill", "button", "Rows that need attention", "Leads to the first row in which something is missing or wrong."],
    ["edit-known-btn", "button", "Change them there", "Opens what the shop has already, with what the list has otherwise."],
    ["problems-filter", "button", "Rows that need attention", "Shows only the rows that need attention, or all again."],
    ["add-row-btn", "button", "Add Row", "Adds an empty row. Enter in the last row does the same."],
    ["name-input", "input", `${grid.one} name (row)`, "Enter goes on to the next row."],
    ["field-cell", "input", `${grid.one} field (row)`, "One field of the record in this row."],
  ]),
];

const editGuides = (grid: Grid): GuideRow[] => [...gridGuides(grid, "Bulk edit grid", "Save changes"), ...guidesOf(grid.screen, [["changed-pill", "panel", "Rows changed", "How many rows differ from what is saved."]])];

const importGuides = (place: GuidePlace): GuideRow[] =>
  guidesOf(place, [
    ["template", "button", "Download a CSV template", "Saves a workbook that has the grid’s own columns."],
    ["drop-zone", "panel", "CSV drop zone", "Takes a CSV or XLSX file that is dropped here."],
    ["choose-file", "button", "Choose a CSV file", "Opens a CSV or XLSX file."],
    ["column-map", "select", "Import column as", "Says which field this column of the file fills."],
    ["default-value", "select", "Value for every row", "For a field that the file does not have."],
    ["add-rows", "button", "Add rows to grid", "Puts the rows into the grid. Nothing is saved yet."],
    ["reconcile-group", "panel", "New values in your file", "Which of them the shop knows, and which are new."],
    ["reconcile-create", "button", "Create this value", "Makes a new record of this name."],
    ["reconcile-existing", "select", "Use an existing value", "Takes a record that the shop has already."],
    ["reconcile-continue", "button", "Create & add rows", "Creates the chosen names and fills the grid."],
  ]);

/** The dialog opens over the grid. */
const ITEM_IMPORT = { id: "inventory.csv-import", screen: "bulk-add" };

export const bulkGuides: GuideRow[] = [
  ...addGuides({ screen: "inventory.bulk-add", one: "Item", many: "Items" }),
  ...guidesOf("inventory.bulk-add", [
    ["row", "table", "Bulk add row", "One record. The colour of its left edge tells whether it is complete."],
    ["remove-row-btn", "button", "Remove row", "Takes the row out of the grid."],
    ["category-select", "input", "Category (row)", "The item’s category."],
    ["sell-price-input", "input", "Sell price (row)", "What a customer pays. Every item needs one."],
    ["cost-price-input", "input", "Cost price (row)", "What the shop pays."],
    ["gst-select", "input", "GST % (row)", "18 % when it is left empty."],
    ["opening-stock-input", "input", "Opening stock (row)", "How much is there now."],
  ]),
  ...importGuides(ITEM_IMPORT),
  ...guidesOf(ITEM_IMPORT, [
    ["photos-zone", "panel", "Product photos", "Takes photos, or an archive of them, that are dropped here."],
    ["photos-folder", "button", "Choose a photo folder", "Takes the photos of a folder."],
    ["photos-zip", "button", "Choose a photo zip", "Takes the photos of an archive."],
    ["photos-clear", "button", "Remove the chosen photos", "Imports without photos."],
    ["photos-report", "panel", "What the photos matched", "Which photos belong to a row, and which names found none."],
  ]),
  ...editGuides({ screen: "inventory.bulk-edit", one: "Item", many: "Items" }),
  ...guidesOf("inventory.bulk-edit", [
    ["add-item", "input", "Add another item", "Finds an item and adds it to this edit."],
    ["add-item-results", "menu", "Item results", "Enter adds the marked item."],
  ]),
  ...addGuides({ screen: "customers.import", one: "Customer", many: "Customers" }),
  ...importGuides("customers.import"),
  ...editGuides({ screen: "customers.bulk-edit", one: "Customer", many: "Customers" }),
  ...addGuides({ screen: "suppliers.import", one: "Supplier", many: "Suppliers" }),
  ...importGuides("suppliers.import"),
  ...editGuides({ screen: "suppliers.bulk-edit", one: "Supplier", many: "Suppliers" }),
];
