import { type GuideRow, guide } from "./registry.ts";

/** The panel under a grid's column head that fills the column. */
export const columnFillGuideEntries = (module: string, screen: string): GuideRow[] => [
  guide(
    `${module}.${screen}.fill-btn`,
    "button",
    "Set this column for every row",
    "Opens a panel that writes one value down the whole column.",
  ),
  guide(
    `${module}.${screen}.fill-panel`,
    "menu",
    "Set column panel",
    "Pick a value, and whether it goes into all rows or only into empty cells. An empty value clears the column.",
  ),
  guide(
    `${module}.${screen}.fill-value`,
    "input",
    "Value to set",
    "The value that the rows get. Left empty, it clears the column.",
  ),
  guide(`${module}.${screen}.fill-all`, "button", "All rows", "Replaces what is already there."),
  guide(
    `${module}.${screen}.fill-empty`,
    "button",
    "Empty cells only",
    "Keeps the values that were already entered.",
  ),
  guide(
    `${module}.${screen}.fill-apply`,
    "button",
    "Apply to rows",
    "Writes the value into the chosen rows and says how many.",
  ),
];

/** The panel that adds all items of a category, brand or tag to a grid. */
export const groupAddGuideEntries = (module: string, screen: string): GuideRow[] => [
  guide(
    `${module}.${screen}.group-add-btn`,
    "button",
    "Add a group",
    "Opens a panel that adds every active item of one category, brand or tag.",
  ),
  guide(
    `${module}.${screen}.group-add-panel`,
    "menu",
    "Add a whole group",
    "Choose the kind of group and the group.",
  ),
  guide(
    `${module}.${screen}.group-add-kind`,
    "select",
    "Group by",
    "Whether to add a category, a brand or a tag.",
  ),
  guide(`${module}.${screen}.group-add-pick`, "select", "Which group", "The group whose items are added."),
  guide(
    `${module}.${screen}.group-add-apply`,
    "button",
    "Add its items",
    "Adds the group’s items that are not in the list yet and says how many.",
  ),
];
