import type { BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { ReturnableLine, ReturnLineInput, ReturnLineResponse } from "#shared/commerce/sales-returns.ts";
import { prorateReturnLine } from "#shared/documents/prorate.ts";
import { returnRoundOffShare, returnsWholeBill } from "#shared/documents/settlement.ts";
import { toMilli, toPaise, toRupees } from "#shared/money/paise.ts";
import { invalid, notFound } from "../refusal.ts";
import type { BillRow, Shop } from "../store.ts";
import { quantityText } from "./quantities.ts";

const UNDONE = ["voided", "deleted"];

/** The returns against a bill that stand; one that is being edited can be left out. */
export const returnsOf = (shop: Shop, billId: string, exceptId?: string) =>
  shop.returns
    .all()
    .filter((made) => made.billId === billId && made.id !== exceptId && !UNDONE.includes(made.status));

export function returnableLines(shop: Shop, bill: BillRow, exceptId?: string): ReturnableLine[] {
  const back = returnsOf(shop, bill.id, exceptId).flatMap((made) => made.lines);
  return bill.items.map((line) => {
    const returned = back
      .filter((made) => made.billItemId === line.id)
      .reduce((sum, made) => sum + Number(toMilli(made.quantity)), 0);
    return {
      billItemId: line.id,
      itemId: line.itemId,
      itemName: line.itemName,
      uom: line.uom,
      description: line.description,
      unitPrice: line.unitPrice,
      discountAmount: line.discountAmount,
      billDiscountShare: line.billDiscountShare,
      pointsShare: line.pointsShare,
      gstRate: line.gstRate,
      gstType: line.gstType,
      quantitySold: line.quantity,
      quantityReturned: quantityText(returned),
      quantityReturnable: quantityText(Number(toMilli(line.quantity)) - returned),
    };
  });
}

interface ReturnedGoods {
  lines: ReturnLineResponse[];
  subtotal: string;
  taxAmount: string;
  afterTaxDiscount: string;
  roundOff: string;
  total: string;
  unitCount: string;
}

/** Each line takes back its part of what it was sold for. */
export function valueReturn(
  bill: BillRow,
  returnable: ReturnableLine[],
  asked: ReturnLineInput[],
): ReturnedGoods {
  const lines = asked.map(({ billItemId, quantity }): ReturnLineResponse => {
    const sold = bill.items.find((line) => line.id === billItemId);
    const open = returnable.find((line) => line.billItemId === billItemId);
    if (!sold || !open) throw notFound("That line of the invoice");
    if (toMilli(quantity) > toMilli(open.quantityReturnable)) {
      throw invalid(`Only ${open.quantityReturnable} of ${sold.itemName} can be returned`);
    }
    return {
      id: crypto.randomUUID(),
      billItemId,
      quantity,
      ...partOf(sold, quantity, bill.discountAfterTax),
    };
  });
  const sum = (field: "taxableValue" | "taxAmount" | "lineTotal") =>
    lines.reduce((total, line) => total + toPaise(line[field]), 0n);
  const wholeBill = returnsWholeBill(
    returnable.map((line) => ({
      returnable: line.quantityReturnable,
      quantity: lines.find((back) => back.billItemId === line.billItemId)?.quantity ?? "0",
    })),
  );
  const roundOff = returnRoundOffShare(bill.roundOff, wholeBill);
  return {
    lines,
    subtotal: toRupees(sum("taxableValue")),
    taxAmount: toRupees(sum("taxAmount")),
    afterTaxDiscount: toRupees(sum("taxableValue") + sum("taxAmount") - sum("lineTotal")),
    roundOff: toRupees(roundOff),
    total: toRupees(sum("lineTotal") + roundOff),
    unitCount: quantityText(lines.reduce((count, line) => count + Number(toMilli(line.quantity)), 0)),
  };
}

function partOf(sold: BillItemResponse, quantity: string, discountAfterTax: boolean) {
  const gstType = sold.gstType === "exclusive" ? "exclusive" : "inclusive";
  const { taxableValue, taxAmount, lineTotal } = prorateReturnLine(
    { ...sold, gstType },
    quantity,
    discountAfterTax,
  );
  return {
    itemId: sold.itemId,
    itemName: sold.itemName,
    uom: sold.uom,
    unitPrice: sold.unitPrice,
    gstRate: sold.gstRate,
    taxableValue,
    taxAmount,
    lineTotal,
  };
}
