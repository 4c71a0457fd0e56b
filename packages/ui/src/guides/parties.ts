/*
 * Builds guide rows for customers and suppliers from one set of texts, so that the wording of both
 * sides stays the same. The caller passes the words that differ, they are filled into ids, labels
 * and descriptions, and guidesOf turns the tuples into rows. The list rows and the rows of the
 * linking card are built apart, since their ids begin differently. Nothing is stored between
 * calls: equal arguments give rows with equal ids.
 */
import { columnControls, type GuideRow, guidesOf } from "./registry.ts";

/**
 * Two sets of rows can stand in one registry only if their list differs, because most control
 * names, such as "export-btn" or "row", are the same for both parties.
 */
interface PartyWords {
  /** "customers.customer-list" */
  list: string;
  /** "customer" */
  one: "customer" | "supplier";
  /** What the ids of the filter panel's buttons begin with. */
  filterButtons: string;
}

/** The controls that the lists of customers and suppliers have in common. */
export function partyListGuides({ list, one, filterButtons }: PartyWords): GuideRow[] {
  // A plain "s" is enough because one can only be "customer" or "supplier"; another word in that
  // union would need a plural that fits this rule.
  const many = `${one}s`;
  // With list "customers.customer-list" and one "customer", the first row becomes
  // "customers.customer-list.new-customer-btn", with module "customers" and screen "customer-list"
  // read from the id. The filter buttons take their own prefix, as their ids do not follow from
  // the party's name.
  return guidesOf(list, [
    [`new-${one}-btn`, "button", `New ${one}`, `Opens an empty ${one} form.`],
    [`new-${one}-caret`, "button", "More options", `Further ways to add ${many}.`],
    [`new-${one}-menu`, "menu", `Ways to add ${many}`, "One by one, or many at once."],
    ["bulk-add-btn", "button", `Bulk add ${many}`, `Opens a grid that takes many ${many} at once.`],
    ["import-btn", "button", "Import", `Adds ${many} from a spreadsheet.`],
    ["export-btn", "button", "Export", "Saves the rows that are loaded as a file."],
    ["export-btn-menu", "menu", "Export formats", "CSV, XLSX or PDF."],
    ["filter-btn", "button", "Filter", "Opens the filters. A dot says that some are set."],
    ["filter-panel", "panel", "Filter panel", "Choose your filters, then press Apply Filters - nothing changes until you do, and Cancel discards the edits."],
    [`${filterButtons}-clear-all`, "button", "Clear all", "Takes all filters off the panel; the list follows when they are applied."],
    [`${filterButtons}-cancel`, "button", "Cancel", "Closes the panel without a change."],
    [`${filterButtons}-apply`, "button", "Apply filters", "Narrows the list to the chosen filters."],
    [`${filterButtons}-save`, "button", "Save filters", "Opens the list with these filters every time, for you alone."],
    ["sort-btn", "button", "Sort", "Switches between sorting by name and by most recently added."],
    ["sort-panel", "menu", "Sort by", "What the list is sorted by, and in which direction."],
    ...columnControls,
    ["table", "table", `Table of ${many}`, "The arrow keys walk its rows; Enter opens one."],
    ["row", "button", `A ${one}`, `Opens the ${one}'s profile.`],
    ["row-edit-btn", "button", "Edit", `Opens the ${one}'s form.`],
    ["row-more-btn", "button", "More actions", `What else can be done with the ${one}.`],
    ["row-more-btn-menu", "menu", "More actions", `What else can be done with the ${one}.`],
    ["load-more", "button", "Load more", "Adds the next rows below the last one."],
    ["empty-add-btn", "button", `Add your first ${one}`, `Opens an empty ${one} form.`],
    ["bulk-pill", "panel", "Selection", `How many ${many} are ticked, and what can be done.`],
    ["bulk-edit", "button", "Bulk edit", `Opens the ticked ${many} in a grid.`],
    ["bulk-clear", "button", "Clear", "Takes all ticks away."],
    ["archive-modal", "modal", `Archive this ${one}?`, `Confirms archiving. The ${one} is hidden from the pickers you choose one from, keeps all their history, and can be unarchived at any time.`],
    ["delete-modal", "modal", `Delete this ${one}?`, `Confirms deletion. The ${one} leaves the list and this cannot be undone.`],
    ["confirm-archive-btn", "button", "Archive", `Hides the ${one} from the pickers. The history stays, and archiving can be undone at any time.`],
    ["confirm-delete-btn", "button", "Delete", `Takes the ${one} off the list. This cannot be undone.`],
  ]);
}

/** The card that links the customer and the supplier record of one business. */
export function counterpartyGuides(side: "customer" | "supplier"): GuideRow[] {
  // The side is the record being looked at and other is the one it can be linked to, so the side
  // "customer" yields the label "Also a supplier".
  const other = side === "customer" ? "supplier" : "customer";
  // Only the screen is overridden: for "customer" the ids begin with "counterparty.customer" and
  // the module stays "counterparty", but the screen is "customer-view" instead of "customer".
  return guidesOf({ id: `counterparty.${side}`, screen: `${side}-view` }, [
    ["card", "panel", `Also a ${other}`, `Links this ${side} to the ${other} record of the same business and shows both balances and the net. The two ledgers stay separate.`],
    ["link-suggested", "button", "Link a suggested match", `A ${other} with the same GSTIN or phone. Linking says that they are the same business, and posts nothing.`],
    ["search", "input", `Find a ${other} to link`, `Search the ${other}s by name or phone to link one that was not suggested.`],
    ["link-searched", "button", "Link", `Links this ${side} to the ${other} that was found.`],
    ["unlink", "button", "Unlink", "Removes the link. Both records and their ledgers are untouched."],
  ]);
}
