/*
 * Supplies the help text for the inventory settings: warnings, loose sales, prices at receipt,
 * item codes, barcodes, and what the purchase form asks. It is a single flat list under
 * settings.inventory, with no helpers.
 */
import { guidesOf } from "../registry.ts";

/**
 * The sentences are plain text and read no setting, so a default such as "Off by default" must be
 * edited here whenever the real default changes. Some rows lean on others:
 * keep-old-price-on-receive needs prices to be set while receiving, which update-prices-on-receive
 * turns on, and default-purchase-tax-type holds only for purchases that do not say. Switches are
 * typed input, like the typed fields elsewhere, while a choice from several values is typed
 * select.
 */
export const inventorySettingsGuides = guidesOf("settings.inventory", [
  ["warn-below-cost", "input", "Warn when selling below purchase price", "Shows a warning while billing. It never stops the bill."],
  ["allow-duplicate-names", "input", "Allow duplicate item names", "Items that share a name each need their own barcode. Off by default."],
  ["allow-loose-sale", "input", "Allow loose sales", "A pack can be opened and sold in parts, by weight or by piece. On by default."],
  ["batch-pricing", "input", "Price stock by batch", "Stock keeps the price that it came in with. Off by default."],
  ["keep-old-price-on-receive", "input", "Stock on the shelf keeps its old price", "The new price holds for the goods that arrive. Needs prices to be set while receiving."],
  ["warn-over-receipt", "input", "Flag lines received over the order", "Only shows or hides the flag: receiving more than ordered is always allowed."],
  ["show-purchase-tax-type", "input", "Show purchase type", "Asks on each purchase whether its GST is claimed back."],
  ["default-purchase-tax-type", "select", "Default purchase type", "Holds for purchases that do not say whether their GST is claimed back."],
  ["purchase-item-click-action", "select", "Clicking an item on a purchase", "Opens nothing, the item's view or its editor."],
  ["item-code-digits", "select", "Number of digits", "Automatic item codes are padded to this length. Codes that exist never change."],
  ["barcode-format", "select", "Generated barcode format", "For items without a barcode of their own. Barcodes that exist never change."],
  ["update-prices-on-receive", "input", "Set selling prices when goods arrive", "Selling prices can be set while stock is received."],
  ["record-payment-on-receive", "input", "Record payment when goods arrive", "The purchase form also asks what was paid."],
  ["capture-batch-no", "input", "Batch numbers", "The purchase form asks for the batch of each item."],
  ["capture-expiry", "input", "Expiry dates", "The purchase form asks until when each item keeps."],
]);
