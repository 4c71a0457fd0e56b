/**
 * Help lines for batches, item codes, barcodes and loose sale. A near-expiry value of 0 means no
 * warning, not a warning on the day itself. The barcodeFormat_ keys end in the format that they
 * name.
 */
export const inventorySettings = {
  batchPolicyDesc: "Cheapest and dearest go by selling price.",
  itemCodeModeDesc: "Automatic uses the next number. Manual lets users type one.",
  itemCodeDigitsDesc: "Numbers are padded to this length.",
  barcodeFormatDesc: "For items without a barcode. Existing ones never change.",
  nearExpiryDesc: "Days before expiry to warn. 0 turns it off.",
  allowLooseSaleDesc: "Sell part of a pack, like 3.5 kg from a 50 kg bag.",
  barcodeFormat_ean13: "EAN-13",
  barcodeFormat_code128: "Code 128",
};
