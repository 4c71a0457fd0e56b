import type { PurchaseReceiptResponse } from "#shared/commerce/deliveries.ts";
import type { PurchaseOrderLineResponse, PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { ReturnableReceipt, ReturnableReceiptLine } from "#shared/commerce/purchase-returns.ts";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";

export const orderLine = (
  id: string,
  quantity: string,
  receivedQuantity: string,
): PurchaseOrderLineResponse => ({
  id,
  itemId: id,
  name: id,
  description: null,
  unit: "kg",
  quantity,
  gstRate: "5",
  gstType: "exclusive",
  estimatedUnitCost: "40.00",
  receivedUnitCost: null,
  receivedQuantity,
  requestedUnitCost: null,
  lineOrder: 0,
});

export const ORDER: PurchaseOrderResponse = {
  id: "o1",
  poNumber: "PO-7",
  supplierId: MILL.id,
  supplierName: MILL.name,
  supplierGstin: "29BBBBB0001B1Z1",
  status: "partial",
  editCount: 0,
  poDate: "2026-06-10",
  shipTo: null,
  internalNotes: null,
  notesToSupplier: null,
  subtotal: "600.00",
  gstTotal: "30.00",
  total: "630.00",
  currentSubtotal: null,
  currentGstTotal: null,
  currentTotal: null,
  paidAmount: "0.00",
  balance: "630.00",
  paymentStatus: null,
  lines: [orderLine("sugar", "10", "4"), orderLine("flour", "5", "5")],
  createdByName: "Asha Rao",
  createdAt: "2026-06-10T10:00:00Z",
  updatedAt: "2026-06-10T10:00:00Z",
};

export const DELIVERY: PurchaseReceiptResponse = {
  id: "g1",
  receiptNumber: "GRN-3",
  purchaseOrderId: ORDER.id,
  poNumber: ORDER.poNumber,
  supplierId: MILL.id,
  supplierGstin: ORDER.supplierGstin,
  receivedAt: "2026-06-12",
  notes: null,
  supplierInvoiceNumber: null,
  supplierInvoiceDate: null,
  lrNumber: null,
  shippingAddress: null,
  journalEntryId: null,
  editCount: 0,
  taxType: "gst_itc",
  lines: [],
  order: ORDER,
  createdAt: "2026-06-12T10:00:00Z",
};

/** A line of it of which so much can still go back. */
export const returnableLine = (id: string, quantityReturnable: string): ReturnableReceiptLine => ({
  purchaseReceiptLineId: id,
  itemId: null,
  name: id,
  gstRate: "5",
  gstType: "exclusive",
  unitCost: "40.00",
  quantityReceived: "10",
  quantityReturned: "0",
  quantityReturnable,
});

export const RETURNABLE: ReturnableReceipt = {
  purchaseReceiptId: DELIVERY.id,
  receiptNumber: DELIVERY.receiptNumber,
  supplierId: MILL.id,
  supplierName: MILL.name,
  receivedAt: DELIVERY.receivedAt,
  lines: [returnableLine("sugar", "2.5"), returnableLine("flour", "0"), returnableLine("salt", "4")],
};

/** The shop's settings, with money handed over on delivery. */
export const SETTINGS = {
  ...SETTINGS_DEFAULTS,
  inventory: { ...SETTINGS_DEFAULTS.inventory, recordPaymentOnReceive: true },
  moneyAccounts: [],
};
