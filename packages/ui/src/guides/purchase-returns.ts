/*
 * Describes returns to suppliers in two steps: the list, from which a delivery is chosen, and the
 * composer, where its lines are sent back. Each screen has its own group of tuples, and guidesOf
 * reads module and screen from the prefix. The exported list joins both groups, so the groups
 * themselves stay private to this module.
 */
import { columnControls, type GuideRow, guidesOf } from "./registry.ts";

/**
 * The column rows are spread in from columnControls and become "purchase-returns.list.columns-btn"
 * and so on, so their texts are changed in the registry module and change for the other lists that
 * use them too. Writing one of those three names here as well would make a duplicate id, which
 * throws when the registry is built. The modal and its confirm button serve both Void and Delete.
 */
const list = guidesOf("purchase-returns.list", [
  ["new-return", "button", "New Return", "Starts a debit note. Opens the list of deliveries first - a return is always raised against the delivery the goods arrived in, so the stock comes out of the right batch."],
  ["search", "input", "Search returns", "Finds returns by their number, delivery or supplier."],
  ["date-range", "button", "Period", "Shows only the returns of one period."],
  ["sort", "button", "Sort", "Says what the list is sorted by, and changes it."],
  ["sort-panel", "panel", "Sort by", "The fields by which returns can be sorted."],
  ["filters", "button", "Filter", "Opens the filters of the list."],
  ["filter-panel", "panel", "Filter returns", "Narrows the list; a choice can be saved as your own default."],
  ["filter-row-status", "input", "Status filter", "Opens the choice of status."],
  ["filter-chips-status", "input", "Status", "Shows only issued or only voided returns."],
  ["row", "button", "Return", "Opens the debit note beside the list."],
  ["receipt-picker", "modal", "Choose a delivery", "Asks in which delivery the goods came."],
  ["receipt-picker-search", "input", "Search deliveries", "Finds the delivery by its number, order or supplier."],
  ["receipt-picker-row", "button", "Delivery", "Starts a debit note for goods of this delivery."],
  ["detail-panel", "panel", "Return details", "The debit note with its goods and GST."],
  ["detail-close", "button", "Close", "Closes the debit note and goes back to the list."],
  ["void", "button", "Void", "Puts the goods back on the shelf and reverses the ledger entry. The note itself is kept."],
  ["edit", "button", "Edit", "Opens the debit note for editing while the shop allows it."],
  ["delete", "button", "Delete", "Reverse the debit note and remove it from every list. Its number is left as a gap."],
  ["void-modal", "modal", "Void or delete", "Asks why the debit note is taken back."],
  ["void-confirm", "button", "Confirm", "Takes the debit note back for the reason given."],
  ["export", "button", "Export", "Saves the loaded returns as CSV, XLSX or PDF."],
  ...columnControls,
  ["export-menu", "menu", "Export", "The kinds of file that the list can be saved as."],
]);

/**
 * A separate prefix lets this group reuse "search": the ids are "purchase-returns.list.search" and
 * "purchase-returns.composer.search". The texts for the quantity and the save button carry rules
 * that users rely on, so they must change along with the behaviour they describe.
 */
const composer = guidesOf("purchase-returns.composer", [
  ["select-all", "button", "Select all", "Sends everything back that can still go back, or nothing."],
  ["search", "input", "Search items", "Finds lines of the delivery by name."],
  ["item", "button", "Item", "Sends all of this line back, or none of it."],
  ["cancel", "button", "Cancel", "Leaves the return without issuing it."],
  ["date", "input", "Return date", "The date of the debit note."],
  ["reason", "input", "Reason", "Why the goods go back. It is required."],
  ["note", "input", "Note", "Anything that the supplier should know."],
  ["qty", "button", "Returning", "How many of this line are going back. Capped at what is left after any earlier returns from the same delivery."],
  ["save", "button", "Issue debit note", "Posts the return: stock comes out of the batch the goods arrived in, the input tax is reversed and the payable is reduced. There is no draft - use Void if it was a mistake."],
]);

/**
 * The list rows come before the composer rows, and each group keeps the order in which it is
 * written.
 */
export const purchaseReturnsGuides: GuideRow[] = [...list, ...composer];
