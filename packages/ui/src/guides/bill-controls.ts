import type { Control } from "./registry.ts";

/** What every billing screen has. */
export const billControls: readonly Control[] = [
  ["series-select", "select", "Series", "In which series the invoice is numbered."],
  ["salesperson-select", "select", "Salesperson", "Who sold the goods."],
  ["disc-unit", "select", "Discount unit", "Whether line discounts are in percent or rupees."],
  ["open-item", "button", "Item name", "Opens the item."],
  ["line-desc-input", "input", "Line description", "A remark that is printed with the line."],
  ["qty-input", "input", "Quantity", "How many are sold."],
  ["cart-discount-type", "select", "Discount unit", "Whether it is in percent or rupees."],
  ["redeem-points-toggle", "button", "Redeem points", "Opens the points of the customer."],
  ["gst-toggle", "button", "GST", "Shows how the tax is made up."],
  ["gst-breakdown", "panel", "GST breakdown", "The taxable amount and each part of the tax."],
  ["received-into", "select", "Received into", "Where the money goes."],
];

/** How the goods travel, and what the shop added. */
export const transportControls: readonly Control[] = [
  ["eway-bill", "input", "E-way bill no.", "The e-way bill that the goods travel with."],
  ["transporter", "input", "Transporter", "Who carries the goods."],
  ["vehicle-no", "input", "Vehicle no.", "The vehicle that carries the goods."],
  ["lr-no", "input", "LR no.", "The transporter's receipt."],
  ["custom-field", "input", "Bill field", "A field that the shop added to its bills."],
];

/** Of the bill with all its columns. */
export const billLineControls: readonly Control[] = [
  ["disc-input", "input", "Line discount", "The discount on this line."],
  ["line-field-input", "input", "Line field", "A field that the shop added to its lines."],
  ["charge-name", "input", "Charge name", "What the charge is for."],
  ["charge-amount", "input", "Charge amount", "What it comes to before GST."],
  ["charge-gst", "select", "GST rate", "The tax rate of the charge."],
  ["add-custom-line", "button", "Add custom item", "Adds a line that is not in the catalogue."],
  ["add-charge", "button", "Add charge", "Adds delivery, packing and the like."],
  ["add-charge-menu", "menu", "Add charge", "The shop's usual charges."],
];

/** Of the bill at the counter. */
export const counterControls: readonly Control[] = [
  ["add-qty", "input", "Qty", "How many the next item brings, or the line added last holds."],
  ["remove-line", "button", "Delete", "Takes the line off the bill."],
  ["valid-till", "input", "Valid till", "Until when the estimate stands."],
  ["total-value", "panel", "Total", "What the bill comes to."],
  ["redeem-points", "panel", "Redeem points", "Spends the customer's points on the bill."],
  ["redeem-points-input", "input", "Points to redeem", "How many points the bill takes."],
  ["redeem-points-max", "button", "Max", "Takes as many points as the bill allows."],
];
