import { type GuideRow, type GuideType, guide } from "../registry.ts";

const row = (control: string, type: GuideType, label: string, description: string) =>
  guide(`settings.inventory.${control}`, type, label, description);

export const inventorySettingsGuides: GuideRow[] = [
  row(
    "warn-below-cost",
    "input",
    "Warn when selling below purchase price",
    "Shows a warning while billing. It never stops the bill.",
  ),
  row(
    "allow-duplicate-names",
    "input",
    "Allow duplicate item names",
    "Items that share a name each need their own barcode. Off by default.",
  ),
  row(
    "allow-loose-sale",
    "input",
    "Allow loose sales",
    "A pack can be opened and sold in parts, by weight or by piece. On by default.",
  ),
  row(
    "batch-pricing",
    "input",
    "Price stock by batch",
    "Stock keeps the price that it came in with. Off by default.",
  ),
  row(
    "keep-old-price-on-receive",
    "input",
    "Stock on the shelf keeps its old price",
    "The new price holds for the goods that arrive. Needs prices to be set while receiving.",
  ),
  row(
    "warn-over-receipt",
    "input",
    "Flag lines received over the order",
    "Only shows or hides the flag: receiving more than ordered is always allowed.",
  ),
  row(
    "show-purchase-tax-type",
    "input",
    "Show purchase type",
    "Asks on each purchase whether its GST is claimed back.",
  ),
  row(
    "default-purchase-tax-type",
    "select",
    "Default purchase type",
    "Holds for purchases that do not say whether their GST is claimed back.",
  ),
  row(
    "purchase-item-click-action",
    "select",
    "Clicking an item on a purchase",
    "Opens nothing, the item's view or its editor.",
  ),
  row(
    "item-code-digits",
    "select",
    "Number of digits",
    "Automatic item codes are padded to this length. Codes that exist never change.",
  ),
  row(
    "barcode-format",
    "select",
    "Generated barcode format",
    "For items without a barcode of their own. Barcodes that exist never change.",
  ),
  row(
    "update-prices-on-receive",
    "input",
    "Set selling prices when goods arrive",
    "Selling prices can be set while stock is received.",
  ),
  row(
    "record-payment-on-receive",
    "input",
    "Record payment when goods arrive",
    "The purchase form also asks what was paid.",
  ),
  row("capture-batch-no", "input", "Batch numbers", "The purchase form asks for the batch of each item."),
  row("capture-expiry", "input", "Expiry dates", "The purchase form asks until when each item keeps."),
];
