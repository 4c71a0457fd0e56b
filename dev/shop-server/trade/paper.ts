/*
 * Turns a stored invoice, estimate or purchase order into the data that its printed document is
 * laid out from. Each path first builds a render context from the shop's settings and the company
 * profile of the record's own branch. Invoices and estimates then go through the converters that
 * the UI uses, an estimate being dressed up as a bill first. A purchase order has no such
 * converter here and is put together field by field.
 */
import { BillItemResponseSchema } from "#shared/commerce/bill-lines.ts";
import { BillDetailResponseSchema } from "#shared/commerce/bills.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { type DocumentData, DocumentDataSchema } from "#shared/documents/data.ts";
import { type Place, placeOfBuyer } from "#shared/documents/gst-states.ts";
import { amountInWords } from "#shared/documents/words.ts";
import { computeLine } from "#shared/rules/computation.ts";
import { COMPANY_PROFILE_DEFAULTS } from "#shared/settings/company.ts";
import {
  capabilitiesFromContext,
  type RenderContext,
  renderContextFromSettings,
} from "#ui/documents/context.ts";
import { amountOrNull, joinAddressLines, moneyText, onOneLine } from "#ui/documents/display-texts.ts";
import { estimateToDocument, invoiceToDocument, shopSection } from "#ui/documents/invoice.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { settingsOf } from "../call.ts";
import { newRecord } from "../engine.ts";
import type { BillRow, EstimateRow, Shop } from "../store.ts";
import { billView } from "./bill-money.ts";
import { companyAt } from "./document.ts";

/**
 * The merged company is spread last, so it replaces any that the settings carry, and within it
 * what the branch has set wins over the defaults. A branch that is not found gives a null name
 * instead of an error.
 */
export function contextAt(shop: Shop, branchId: string, buyer?: Place): RenderContext {
  const company = { ...COMPANY_PROFILE_DEFAULTS, ...companyAt(shop, branchId) };
  const bundle = { ...settingsOf(shop), company };
  return renderContextFromSettings(bundle, {
    ...(buyer && { buyer }),
    branchId,
    branchName: shop.branches.get(branchId)?.name ?? null,
  });
}

export function invoicePaper(shop: Shop, bill: BillRow): DocumentData {
  // Returns are picked by their bill alone, whatever their status or date; what to show of them is
  // left to invoiceToDocument.
  const returns = shop.returns.all().filter((goods) => goods.billId === bill.id);
  return invoiceToDocument(billView(shop, bill), contextAt(shop, bill.branchId, placeOfBuyer(bill)), returns);
}

export function estimatePaper(shop: Shop, estimate: EstimateRow): DocumentData {
  const context = contextAt(shop, estimate.branchId, placeOfBuyer(estimate));
  const { createdAt } = estimate;
  // The fields after the spread must stay after it: they put the estimate's number, date and
  // author under the names a bill has, and override its own status and items.
  const known = {
    ...estimate,
    billNumber: estimate.estimateNumber,
    invoiceDate: estimate.estimateDate,
    billedByName: estimate.createdByName,
    status: "finalized",
    amountPaid: "0.00",
    items: estimate.items.map((line) => newRecord(BillItemResponseSchema, line, createdAt)),
  };
  return estimateToDocument(
    newRecord(BillDetailResponseSchema, known, createdAt),
    context,
    estimate.validUntil,
  );
}

export function orderPaper(shop: Shop, order: PurchaseOrderResponse & { branchId: string }): DocumentData {
  const context = contextAt(shop, order.branchId);
  const supplier = shop.suppliers.get(order.supplierId);
  const lines = order.lines.map((line, index) => {
    const cost = line.estimatedUnitCost ?? "0";
    // A line without an estimated cost is reckoned at 0, so it still prints, with a zero amount.
    const { lineTotal, taxAmount } = computeLine({
      quantity: line.quantity,
      unitPrice: cost,
      discountAmount: "0",
      // None is added for a supplier who may not charge it.
      gstRate: Number(order.gstTotal) > 0 ? line.gstRate : "0",
      gstType: line.gstType,
    });
    return {
      serial: index + 1,
      name: line.name,
      description: line.description,
      qty: formatQty(line.quantity),
      uom: line.unit,
      rate: moneyText(cost),
      taxOnTop: line.gstType === "exclusive" ? amountOrNull(taxAmount) : null,
      askPrice: line.requestedUnitCost && moneyText(line.requestedUnitCost),
      amount: moneyText(lineTotal),
    };
  });
  // The grand total is the one stored on the order, not a sum of the lines above. The supplier's
  // name also comes from the order, so it prints even where the supplier's record is not found;
  // GSTIN and phone are then null.
  return DocumentDataSchema.parse({
    docType: "purchase_order",
    capabilities: capabilitiesFromContext(context),
    shop: shopSection(context),
    doc: {
      title: "Purchase Order",
      number: order.poNumber,
      date: context.formatDate(order.poDate),
      createdBy: order.createdByName,
      // Layouts have a place for it on sales only.
      notes: [order.shipTo && `Ship to: ${order.shipTo}`, order.notesToSupplier].filter(Boolean).join("\n"),
    },
    supplier: {
      name: order.supplierName,
      gstin: supplier?.gstin ?? null,
      phone: supplier?.phone ?? null,
      address: joinAddressLines([
        supplier?.addressLine1,
        supplier?.addressLine2,
        supplier?.area,
        onOneLine(supplier?.city, supplier?.state),
        supplier?.pincode,
      ]),
    },
    totals: { grandTotal: moneyText(order.total), amountInWords: amountInWords(order.total) },
    lines,
  });
}
