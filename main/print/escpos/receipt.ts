/*
 * Lays out a bill from top to bottom on one `EscPosBuilder`: shop, bill details, items, totals,
 * payments and footer, then the drawer and the cut if asked for. Amounts arrive as formatted
 * strings and are printed without any arithmetic. Style and alignment hold until changed, so each
 * emphasised part switches its own off again.
 */
import type { ThermalWidth } from "#shared/printing/config.ts";
import type { ReceiptData } from "#shared/printing/payloads.ts";
import { isZero } from "#shared/printing/roll-text.ts";
import { EscPosBuilder } from "./builder.ts";

interface ReceiptOptions {
  width?: ThermalWidth;
  openDrawer?: boolean;
  cut?: boolean;
}

/** The fixed layout of a receipt, for a counter that has no layouts yet. */
export function renderReceipt(data: ReceiptData, options: ReceiptOptions = {}): Uint8Array {
  // An omitted `width` stays undefined, and the builder's own default of 80mm applies.
  const { width, openDrawer = false, cut = true } = options;
  const { shop, payments, balanceDue } = data;
  const roll = new EscPosBuilder(width);

  roll.align("center").bold(true).size("double-height").text(shop.name).size("normal").bold(false);
  for (const line of shop.addressLines ?? []) roll.text(line);
  if (shop.phone) roll.text(shop.phone);
  if (shop.gstin) roll.text(`GSTIN: ${shop.gstin}`);
  roll.align("left").rule();

  roll.row("Bill", data.number).row("Date", data.dateLabel);
  if (data.customerName) roll.row("Customer", data.customerName);
  if (data.customerPhone) roll.row("Phone", data.customerPhone);
  if (data.billedByName) roll.row("Billed by", data.billedByName);
  roll.rule();

  for (const { itemName, quantity, uom, unitPrice, lineTotal } of data.lines) {
    // An empty unit adds no space of its own: "2 bag x 540.00", but "1 x 540.00".
    roll.text(itemName).row(`${quantity}${uom && ` ${uom}`} x ${unitPrice}`, lineTotal);
  }
  roll.rule();

  roll.row("Subtotal", data.subtotal);
  // The discount arrives without a sign: "80.00" prints as "-80.00".
  if (!isZero(data.discountAmount)) roll.row("Discount", `-${data.discountAmount}`);
  if (!isZero(data.taxAmount)) roll.row("Tax", data.taxAmount);
  if (!isZero(data.roundOff)) roll.row("Round off", data.roundOff);
  roll.bold(true).size("double-height").row("TOTAL", data.total).size("normal").bold(false);

  // Without payments this rule would stand directly on top of the closing one.
  if (payments.length) roll.rule();
  for (const { method, amount } of payments) roll.row(method, amount);
  if (balanceDue && !isZero(balanceDue)) roll.bold(true).row("BALANCE DUE", balanceDue).bold(false);

  roll.rule().align("center");
  for (const line of data.footerLines ?? []) roll.text(line);
  // Sent even when there is no footer, to undo the centring above.
  roll.align("left");
  if (openDrawer) roll.openDrawer();
  if (cut) roll.cut();
  return roll.build();
}
