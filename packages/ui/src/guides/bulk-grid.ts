import { type GuideRow, guidesOf } from "./registry.ts";

/** The panel under a grid's column head that fills the column. */
export const columnFillGuideEntries = (module: string, screen: string): GuideRow[] =>
  guidesOf(`${module}.${screen}`, [
    ["fill-btn", "button", "Set this column for every row", "Opens a panel that writes one value down the whole column."],
    ["fill-panel", "menu", "Set column panel", "Pick a value, and whether it goes into all rows or only into empty cells. An empty value clears the column."],
    ["fill-value", "input", "Value to set", "The value that the rows get. Left empty, it clears the column."],
    ["fill-all", "button", "All rows", "Replaces what is already there."],
    ["fill-empty", "button", "Empty cells only", "Keeps the values that were already entered."],
    ["fill-apply", "button", "Apply to rows", "Writes the value into the chosen rows and says how many."],
  ]);

/** The panel that adds all items of a category, brand or tag to a grid. */
export const groupAddGuideEntries = (module: string, screen: string): GuideRow[] =>
  guidesOf(`${module}.${screen}`, [
    ["group-add-btn", "button", "Add a group", "Opens a panel that adds every active item of one category, brand or tag."],
    ["group-add-panel", "menu", "Add a whole group", "Choose the kind of group and the group."],
    ["group-add-kind", "select", "Group by", "Whether to add a category, a brand or a tag."],
    ["group-add-pick", "select", "Which group", "The group whose items are added."],
    ["group-add-apply", "button", "Add its items", "Adds the group’s items that are not in the list yet and says how many."],
  ]);
