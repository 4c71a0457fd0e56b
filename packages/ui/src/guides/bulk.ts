import { columnFillGuideEntries } from "./bulk-grid.ts";
import { guidesOf } from "./purchasing.ts";
import type { GuideRow } from "./registry.ts";

const gridGuides = (screen: string, many: string): GuideRow[] => [
  ...guidesOf(screen, [
    ["back-btn", "button", "Back", `Goes back to the ${many}; asks first when something would be lost.`],
    ["columns-btn", "button", "Columns", "Opens the choice of columns."],
    ["columns-panel", "menu", "Columns", "Shows, hides and moves the columns of the grid."],
    ["grid", "table", `Grid of ${many}`, "One row for each record. Tab goes from cell to cell."],
    ["discard-btn", "button", "Discard", "Leaves without saving."],
    [
      "save-btn",
      "button",
      "Save",
      "Saves the rows that the button counts, and marks those that are refused.",
    ],
    ["confirm-leave-btn", "button", "Discard and leave", "Leaves and gives up what was typed."],
  ]),
  ...columnFillGuideEntries(...splitScreen(screen)),
];

function splitScreen(screen: string): [module: string, screen: string] {
  const [module = "", name = ""] = screen.split(".");
  return [module, name];
}

const addGuides = (screen: string, many: string): GuideRow[] => [
  ...gridGuides(screen, many),
  ...guidesOf(screen, [
    ["ready-pill", "panel", "Ready", "How many rows can be saved."],
    [
      "errors-pill",
      "button",
      "Need attention",
      "Leads to the first row in which something is missing or wrong.",
    ],
    [
      "problems-filter",
      "button",
      "Only these rows",
      "Shows only the rows that need attention, or all again.",
    ],
    ["add-row-btn", "button", "Add row", "Adds an empty row. Enter in the last row does the same."],
    ["name-input", "input", "Name", "Enter goes on to the next row."],
    ["field-cell", "input", "Cell", "One field of the record in this row."],
  ]),
];

const editGuides = (screen: string, many: string): GuideRow[] => [
  ...gridGuides(screen, many),
  ...guidesOf(screen, [
    ["changed-pill", "panel", "Changed", "How many rows differ from what is saved."],
    ["field-cell", "input", "Cell", "One field of the record in this row."],
  ]),
];

const importGuides = (screen: string): GuideRow[] =>
  guidesOf(screen, [
    ["template", "button", "Download template", "Saves a workbook that has the grid’s own columns."],
    ["drop-zone", "panel", "File", "Takes a CSV or XLSX file that is dropped here."],
    ["choose-file", "button", "Choose a file", "Opens a CSV or XLSX file."],
    ["column-map", "select", "Import as", "Says which field this column of the file fills."],
    ["default-value", "input", "Value for every row", "For a field that the file does not have."],
    ["add-rows", "button", "Add rows", "Puts the rows into the grid. Nothing is saved yet."],
    ["reconcile-group", "panel", "Names in the file", "Which of them the shop knows, and which are new."],
    ["reconcile-create", "button", "Create", "Makes a new record of this name."],
    ["reconcile-existing", "select", "Use existing", "Takes a record that the shop has already."],
    ["reconcile-continue", "button", "Create and add rows", "Creates the chosen names and fills the grid."],
  ]);

export const bulkGuides: GuideRow[] = [
  ...addGuides("inventory.bulk-add", "items"),
  ...guidesOf("inventory.bulk-add", [
    ["row", "panel", "Row", "One record. The colour of its left edge tells whether it is complete."],
    ["remove-row-btn", "button", "Remove row", "Takes the row out of the grid."],
    ["category-select", "select", "Category", "The item’s category."],
    ["sell-price-input", "input", "Sell price", "What a customer pays. Every item needs one."],
    ["cost-price-input", "input", "Cost price", "What the shop pays."],
    ["gst-select", "select", "GST rate", "18 % when it is left empty."],
    ["opening-stock-input", "input", "Opening stock", "How much is there now."],
  ]),
  ...importGuides("inventory.csv-import"),
  ...guidesOf("inventory.csv-import", [
    ["photos-zone", "panel", "Product photos", "Takes photos, or an archive of them, that are dropped here."],
    ["photos-folder", "button", "Choose folder", "Takes the photos of a folder."],
    ["photos-zip", "button", "Choose zip", "Takes the photos of an archive."],
    ["photos-clear", "button", "Remove photos", "Imports without photos."],
    ["photos-report", "panel", "Photos found", "Which photos belong to a row, and which names found none."],
  ]),
  ...editGuides("inventory.bulk-edit", "items"),
  ...guidesOf("inventory.bulk-edit", [
    ["add-item", "input", "Add another item", "Finds an item and adds it to this edit."],
    ["add-item-results", "menu", "Items found", "Enter adds the marked item."],
  ]),
  ...addGuides("customers.import", "customers"),
  ...importGuides("customers.import"),
  ...editGuides("customers.bulk-edit", "customers"),
  ...addGuides("suppliers.import", "suppliers"),
  ...importGuides("suppliers.import"),
  ...editGuides("suppliers.bulk-edit", "suppliers"),
];
