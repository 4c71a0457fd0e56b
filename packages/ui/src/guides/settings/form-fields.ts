/*
 * Supplies the help text for the settings that decide which fields each form asks for. Two helpers
 * build the rows that repeat from form to form, the tab and the save button, and the rest are
 * written out for the panel they belong to. The exported array puts the tabs first and then goes
 * panel by panel, spreading each group so that the result stays one flat list.
 */
import { type GuideRow, guide, guidesOf } from "../registry.ts";

/**
 * The panel name ends the id here: tab("item-fields", "Items") gives
 * settings.form-fields.tab-item-fields, labelled "Items form fields". The form name opens the
 * label, so callers pass it with a capital.
 */
const tab = (panel: string, form: string) => guide(`settings.form-fields.tab-${panel}`, "button", `${form} form fields`, "Chooses which fields the form asks for, offers or leaves out.");

/**
 * Here the panel name is the middle of the id, not its end: save("item-fields", "item") gives
 * settings.item-fields.save-btn, labelled "Save item fields". The form name stands inside the
 * label, so callers pass it in lower case. The panel string has to match the prefix of that
 * panel's other rows, or its save button lands under a different id.
 */
const save = (panel: string, form: string) => guide(`settings.${panel}.save-btn`, "button", `Save ${form} fields`, "Every form shows the change at once.");

/** Form Fields: built-in fields, form sections and the shop's own fields. */
export const formFieldsSettingsGuides: GuideRow[] = [
  tab("item-fields", "Items"),
  tab("supplier-fields", "Suppliers"),
  tab("customer-fields", "Customers"),
  tab("purchase-order-fields", "Purchase order"),
  tab("purchase-receipt-fields", "Goods receipt"),
  tab("expense-fields", "Expense"),
  tab("salesperson-fields", "Salesperson"),
  tab("bill-fields", "Bill & estimate"),
  save("item-fields", "item"),
  ...guidesOf("settings.item-fields", [
    ["add-field-btn", "button", "Add custom field", "Adds a field of your own to every item."],
    ["formula", "input", "Formula", "How a computed field is worked out."],
    ["formula-column", "button", "Formula column", "Adds a field to the formula."],
    ["formula-operator", "button", "Formula operator", "Adds a sign or a bracket to the formula."],
    ["formula-input", "input", "Formula text", "The formula can also be typed."],
    ["delete-field-btn", "button", "Delete custom field", "Goes when the fields are saved."],
  ]),
  save("supplier-fields", "supplier"),
  ...guidesOf("settings.supplier-fields", [
    ["section-banking", "select", "Banking", "Hides or shows the whole payment tab."],
    ["section-terms", "select", "Terms", "Hides or shows the supplier’s terms."],
  ]),
  save("customer-fields", "customer"),
  save("purchase-order-fields", "purchase order"),
  save("purchase-receipt-fields", "goods receipt"),
  ...guidesOf("settings.bill-fields", [
    ["add-field-btn", "button", "Add bill field", "Adds a field of your own to bills and estimates."],
    ["address-parts", "panel", "Address parts", "Which parts an address of your own has."],
    ["address-part", "button", "Address part", "Adds a part to the address, or takes it away."],
    ["address-own-parts", "input", "Your own parts", "Parts that you name yourself."],
    ["address-own-part-remove", "button", "Remove part", "Takes a part of your own away."],
  ]),
  save("bill-fields", "bill"),
  guide("settings.bill-line-fields.add-field-btn", "button", "Add line field", "Adds a column of your own to the lines of a bill.", { screen: "bill-fields" }),
];
