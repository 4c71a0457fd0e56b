import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type {
  CreatePurchaseOrder,
  PurchaseOrderLineInput,
  PurchaseOrderLineResponse,
  PurchaseOrderResponse,
} from "#shared/commerce/purchase-orders.ts";
import { costWithoutGst } from "#shared/commerce/supplier-prices.ts";
import { UOMS } from "#shared/commerce/units.ts";
import { findGstSlab } from "#shared/money/gst.ts";
import { MoneyString, QtyString } from "#shared/money/text-forms.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { formatQty, tidyAmountText } from "#ui/lib/money-format.ts";
import { isAboveZero } from "#ui/purchasing/lines.ts";
import type { ChosenSupplier } from "#ui/purchasing/supplier-card.tsx";

/** One line of an order as it is typed. */
export interface PoFormLine {
  uid: string;
  /** Null for goods that the catalogue does not have. */
  itemId: string | null;
  name: string;
  /** Orders don't keep it. */
  model?: string | null;
  description: string;
  unit: string;
  gstRate: string;
  quantity: string;
  /** What the item cost last, as the supplier writes it: the estimate is made of it, and nobody types it. */
  unitCost: string;
  proposedCost?: string | null;
  /** What the shop offers to pay. */
  requestedUnitCost: string;
}

export interface OrderDraft {
  supplier: ChosenSupplier | null;
  poDate: string;
  shipTo: string;
  notesToSupplier: string;
  internalNotes: string;
  lines: readonly PoFormLine[];
}

export const newOrderDraft = (supplier: ChosenSupplier | null): OrderDraft => ({
  supplier,
  poDate: businessToday(),
  shipTo: "",
  notesToSupplier: "",
  internalNotes: "",
  lines: [],
});

export const draftOfOrder = (
  order: PurchaseOrderResponse,
  supplier: ChosenSupplier | undefined,
): OrderDraft => ({
  supplier: supplier ?? {
    id: order.supplierId,
    name: order.supplierName,
    gstin: order.supplierGstin,
    companyName: null,
    phone: "",
    purchasePriceIncludesGst: false,
  },
  poDate: order.poDate.slice(0, 10),
  shipTo: order.shipTo ?? "",
  notesToSupplier: order.notesToSupplier ?? "",
  internalNotes: order.internalNotes ?? "",
  lines: order.lines.map(lineOfOrder),
});

const lineOfOrder = (line: PurchaseOrderLineResponse): PoFormLine => ({
  uid: line.id,
  itemId: line.itemId,
  name: line.name,
  description: line.description ?? "",
  unit: line.unit,
  gstRate: findGstSlab(line.gstRate) ?? line.gstRate,
  quantity: formatQty(line.quantity),
  unitCost: tidyAmountText(line.estimatedUnitCost),
  // Of goods without an item it is what somebody asked for.
  proposedCost: line.itemId && line.estimatedUnitCost && costWithoutGst(line.estimatedUnitCost, line),
  requestedUnitCost: tidyAmountText(line.requestedUnitCost),
});

export const lineOfItem = (item: ItemWithCostResponse): PoFormLine => ({
  uid: crypto.randomUUID(),
  itemId: item.id,
  name: item.displayName || item.name,
  model: item.model,
  description: "",
  unit: item.uom,
  gstRate: item.gstRate,
  quantity: "1",
  unitCost: tidyAmountText(item.lastPurchasePrice),
  proposedCost: item.lastPurchasePrice ?? null,
  requestedUnitCost: "",
});

/** Lines without a name or a quantity stay on the screen and are not ordered. */
export const orderedLines = (lines: readonly PoFormLine[]) =>
  lines.filter(({ name, quantity }) => name.trim() !== "" && quantity.trim() !== "");

/** What of a line cannot be sent as it is typed. */
export function wrongMember(line: PoFormLine): "quantity" | "requestedUnitCost" | null {
  if (!QtyString.safeParse(line.quantity).success || !isAboveZero(line.quantity)) return "quantity";
  const ask = line.requestedUnitCost;
  return ask === "" || MoneyString.safeParse(ask).success ? null : "requestedUnitCost";
}

export function orderInput(draft: OrderDraft, supplierId: string): CreatePurchaseOrder {
  return {
    supplierId,
    poDate: draft.poDate,
    shipTo: draft.shipTo || null,
    internalNotes: draft.internalNotes.trim() || null,
    notesToSupplier: draft.notesToSupplier.trim() || null,
    lines: orderedLines(draft.lines).map(lineInput),
  };
}

/** An item's name, unit and GST come from the catalogue, never from here. */
function lineInput(line: PoFormLine): PurchaseOrderLineInput & { unitCost?: string } {
  const ask = line.requestedUnitCost;
  const terms = {
    quantity: line.quantity,
    ...(ask && { requestedUnitCost: ask }),
    ...(line.description.trim() && { description: line.description }),
  };
  if (line.itemId)
    return { itemId: line.itemId, ...terms, ...(line.unitCost && { unitCost: line.unitCost }) };
  return {
    ...terms,
    name: line.name.trim(),
    unit: UOMS.find((code) => code === line.unit),
    gstRate: findGstSlab(line.gstRate),
    unitCost: line.unitCost || "0",
  };
}
