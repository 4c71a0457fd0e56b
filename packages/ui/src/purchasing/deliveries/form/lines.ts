import type { ReceiptLineInput } from "#shared/commerce/deliveries.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PurchaseOrderLineResponse } from "#shared/commerce/purchase-orders.ts";
import { costWithoutGst } from "#shared/commerce/supplier-prices.ts";
import { isAboveMrp, lineGrossPaise, type Paise } from "#shared/money/paise.ts";
import { MoneyString, QtyString } from "#shared/money/text-forms.ts";
import type { Goods } from "#ui/goods/with-goods.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { isAboveZero, milliOrZero } from "#ui/purchasing/lines.ts";

/** One line of a delivery as it is typed; an empty text says nothing. */
export interface ReceiptLineDraft {
  uid: string;
  /** Null for goods that were not ordered. */
  purchaseOrderLineId: string | null;
  itemId: string | null;
  name: string;
  /** Orders don't keep it. */
  model?: string | null;
  unit: string;
  gstRate: string;
  ordered: string;
  /** Came with earlier deliveries. */
  already: string;
  quantity: string;
  /** The quantity is what is outstanding on the order: nobody has counted yet. */
  isProposed?: boolean;
  /** The goods were scanned, and so counted one by one. */
  isScanned?: boolean;
  /** By a single scan so far: there may be more of them than one. */
  isTicked?: boolean;
  /** The order says what it should cost. */
  hasOrderPrice?: boolean;
  /** What was charged in the end; list price and discount only say how it came about. */
  unitCost: string;
  proposedCost?: string | null;
  /** The counter's own copy of the items holds no costs. */
  isCostUnread?: boolean;
  listUnitCost: string;
  discountPercent: string;
  mrp: string;
  sellingPrice: string;
  /** Null follows the shop's habit. */
  keepExistingPrice: boolean | null;
  expiryDate: string;
  supplierBatchNo: string;
}

/** What a line says only when somebody has typed it. */
export const UNTOLD = {
  listUnitCost: "",
  discountPercent: "",
  mrp: "",
  sellingPrice: "",
  keepExistingPrice: null,
  expiryDate: "",
  supplierBatchNo: "",
};

/** Opens at what is still outstanding. */
export function receiptLineFromOrderLine(line: PurchaseOrderLineResponse): ReceiptLineDraft {
  const terms = { ordered: line.quantity, already: line.receivedQuantity };
  const outstanding = outstandingOf(terms);
  // What the first part cost says more than the old estimate.
  const cost = line.receivedUnitCost ?? line.estimatedUnitCost;
  return {
    ...UNTOLD,
    uid: line.id,
    purchaseOrderLineId: line.id,
    itemId: line.itemId,
    name: line.name,
    unit: line.unit,
    gstRate: line.gstRate,
    ...terms,
    quantity: outstanding > 0n ? quantityText(outstanding) : "0",
    isProposed: true,
    unitCost: tidyAmountText(cost),
    proposedCost: cost && costWithoutGst(cost, line),
    hasOrderPrice: line.estimatedUnitCost !== null,
  };
}

export const receiptLineFromItem = (item: ItemWithCostResponse, added?: Goods): ReceiptLineDraft => ({
  ...UNTOLD,
  uid: crypto.randomUUID(),
  purchaseOrderLineId: null,
  itemId: item.id,
  name: item.displayName || item.name,
  model: item.model,
  unit: item.uom,
  gstRate: item.gstRate,
  ordered: "0",
  already: "0",
  quantity: "1",
  isScanned: true,
  isTicked: added?.quantity === "1",
  unitCost: tidyAmountText(item.lastPurchasePrice),
  proposedCost: item.lastPurchasePrice ?? null,
  isCostUnread: item.lastPurchasePrice === undefined,
});

/** The goods on the list when they turn out to have come without the order. What it only proposed goes with it. */
export const withoutOrder = (
  lines: readonly ReceiptLineDraft[],
  hasAllArrived: boolean,
): ReceiptLineDraft[] =>
  lines
    .filter(({ itemId, quantity }) => itemId !== null && isAboveZero(quantity))
    .filter(({ isProposed }) => hasAllArrived || !isProposed)
    .map(({ hasOrderPrice: _, ...line }) => ({
      ...line,
      purchaseOrderLineId: null,
      ordered: "0",
      already: "0",
    }));

/** The lines of an order, with the goods that were counted while it was still being read: they are not on top of it. */
export function countedOn(
  order: readonly ReceiptLineDraft[],
  counted: readonly ReceiptLineDraft[],
): ReceiptLineDraft[] {
  const lineOf = ({ itemId }: ReceiptLineDraft) => order.find((line) => line.itemId === itemId);
  const lines = order.map((line) => {
    const goods = counted.find((one) => lineOf(one) === line);
    if (!goods) return line;
    // Its uid stays: somebody may be typing how many there are.
    const { uid, quantity, isTicked } = goods;
    return { ...line, uid, quantity, isTicked, isProposed: false, isScanned: true };
  });
  return [...lines, ...counted.filter((goods) => !lineOf(goods))];
}

/** What was typed in the meantime stays. */
export function withLastCost(
  line: ReceiptLineDraft,
  { lastPurchasePrice }: Pick<ItemWithCostResponse, "lastPurchasePrice">,
): ReceiptLineDraft {
  if (!line.isCostUnread || lastPurchasePrice === undefined) return line;
  if (line.unitCost) return { ...line, isCostUnread: false };
  const unitCost = tidyAmountText(lastPurchasePrice);
  return { ...line, unitCost, proposedCost: lastPurchasePrice, isCostUnread: false };
}

/** A cost that somebody has typed stays, whoever turns out to have delivered. */
export const withOwnCost = (before: ReceiptLineDraft, line: ReceiptLineDraft): ReceiptLineDraft =>
  line.unitCost === before.unitCost ? line : { ...line, proposedCost: null };

/** A list price or a discount that is typed sets the cost, as far as both make sense. */
export function patchReceiptLine(line: ReceiptLineDraft, patch: Partial<ReceiptLineDraft>): ReceiptLineDraft {
  const next = { ...line, ...patch };
  const list = next.listUnitCost.trim() === "" ? Number.NaN : Number(next.listUnitCost);
  const discount = Number(next.discountPercent);
  if (!(list >= 0 && discount >= 0 && discount <= 100)) return next;
  return { ...next, unitCost: (list * (1 - discount / 100)).toFixed(2) };
}

/** What is known of a line's item. */
export type ItemFacts = Pick<ItemWithCostResponse, "mrp" | "gstRate" | "gstType"> &
  Partial<Pick<ItemWithCostResponse, "currentStock">>;

/** Nobody said what these goods cost: the shop would take an older price. */
export const isCostOpen = ({ quantity, unitCost }: ReceiptLineDraft) =>
  unitCost.trim() === "" && isAboveZero(quantity);

/** Where an order is counted with the scanner: what of it nobody has scanned, and may not have come. */
export const unscannedLines = (lines: readonly ReceiptLineDraft[]): readonly ReceiptLineDraft[] =>
  lines.some(({ isScanned }) => isScanned)
    ? lines.filter(({ isProposed, quantity }) => isProposed && isAboveZero(quantity))
    : [];

export const outstandingOf = ({ ordered, already }: Pick<ReceiptLineDraft, "ordered" | "already">) =>
  milliOrZero(ordered) - milliOrZero(already);

/** Of what was scanned once to tick it off, and ordered more than once. */
export const tickedLines = (lines: readonly ReceiptLineDraft[]): readonly ReceiptLineDraft[] =>
  lines.filter((line) => line.isTicked && milliOrZero(line.quantity) < outstandingOf(line));

export interface ReceiptLineCheck {
  line: ReceiptLineDraft;
  /** How much more came than was ordered, if any. It is a warning: the goods are here. */
  excess: string | null;
  /** The MRP that the new selling price breaks. */
  mrpCeiling: string | null;
  /** The lower MRP on the packs that are in stock, which the new selling price is above. */
  oldMrp: string | null;
  /** What holds no number that can be posted. */
  wrong: readonly NumberField[];
  /** The delivery cannot be posted with it. */
  isInvalid: boolean;
  value: Paise;
}

const isPercentage = (typed: string) => Number(typed) >= 0 && Number(typed) <= 100;
const isAmount = (typed: string) => MoneyString.safeParse(typed).success;
const FORMS = {
  quantity: (typed: string) => QtyString.safeParse(typed).success,
  unitCost: isAmount,
  listUnitCost: isAmount,
  discountPercent: isPercentage,
  mrp: isAmount,
  sellingPrice: isAmount,
};
export type NumberField = keyof typeof FORMS;
const NUMBER_FIELDS = Object.keys(FORMS) as NumberField[];

export function checkReceiptLine(line: ReceiptLineDraft, facts?: ItemFacts): ReceiptLineCheck {
  const { quantity, sellingPrice, mrp } = line;
  const wrong = NUMBER_FIELDS.filter((field) => line[field].trim() !== "" && !FORMS[field](line[field]));
  const excess = milliOrZero(quantity) - outstandingOf(line);
  const ceiling = mrp.trim() || facts?.mrp || null;
  const isPriceAbove = (most: string | null) =>
    !wrong.includes("sellingPrice") &&
    !wrong.includes("mrp") &&
    isAboveMrp(sellingPrice, most, facts?.gstRate, facts?.gstType);
  const isAbove = isPriceAbove(ceiling);
  const oldMrp = facts?.mrp && isAboveZero(facts.currentStock ?? "") ? facts.mrp : null;
  return {
    line,
    excess: line.purchaseOrderLineId && excess > 0n ? quantityText(excess) : null,
    mrpCeiling: isAbove ? ceiling : null,
    oldMrp: !isAbove && isPriceAbove(oldMrp) ? oldMrp : null,
    wrong,
    isInvalid: isAbove || wrong.length > 0,
    value: lineValue(line),
  };
}

/** While something is typed that is no number, the line is worth nothing. */
function lineValue({ quantity, unitCost }: ReceiptLineDraft): Paise {
  try {
    return lineGrossPaise(quantity || "0", unitCost || "0");
  } catch {
    return 0n;
  }
}

/** The lines of which something arrived. Names and GST come from the order or the item, never from here. */
export function receiptLinesPayload(
  lines: readonly ReceiptLineDraft[],
  keepOldPrice: boolean,
): ReceiptLineInput[] {
  return lines
    .filter(({ quantity }) => isAboveZero(quantity))
    .map((line) => {
      const told = (field: "unitCost" | "listUnitCost" | "mrp" | "sellingPrice") =>
        line[field].trim() ? { [field]: line[field] } : {};
      const batch = line.supplierBatchNo.trim();
      return {
        ...(line.purchaseOrderLineId
          ? { purchaseOrderLineId: line.purchaseOrderLineId }
          : { itemId: line.itemId }),
        quantityReceived: line.quantity,
        ...told("unitCost"),
        ...told("listUnitCost"),
        ...(line.discountPercent.trim() && { discountPercent: Number(line.discountPercent) }),
        ...told("mrp"),
        ...told("sellingPrice"),
        ...(line.sellingPrice.trim() && { keepExistingPrice: line.keepExistingPrice ?? keepOldPrice }),
        ...(line.expiryDate && { expiryDate: line.expiryDate }),
        ...(batch && { supplierBatchNo: batch }),
      };
    });
}
