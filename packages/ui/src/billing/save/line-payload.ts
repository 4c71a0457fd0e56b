import type { BillLineInput } from "#shared/commerce/bill-lines.ts";
import { findGstSlab, isTaxableCategory } from "#shared/money/gst.ts";
import { toRupees } from "#shared/money/paise.ts";
import { lineDiscount } from "../lines/amounts.ts";
import type { CartLine, LineFieldValue } from "../lines/line.ts";

export function lineCustomFieldsPayload(
  line: Pick<CartLine, "customFields">,
): Record<string, LineFieldValue> | null {
  const filled = Object.entries(line.customFields ?? {}).filter(
    ([, value]) => typeof value === "boolean" || value.trim() !== "",
  );
  return filled.length ? Object.fromEntries(filled) : null;
}

/**
 * The line as the server takes it. A catalogue line that names its item's text, unit or GST is refused, so the
 * two kinds of lines stay apart.
 */
export function toBillLinePayload(line: CartLine): BillLineInput {
  const description = line.description.trim();
  const customFields = lineCustomFieldsPayload(line);
  const common = {
    quantity: line.quantity,
    unitPrice: line.unitPrice,
    discountAmount: toRupees(lineDiscount(line)),
    ...(description && { description }),
    ...(line.sourceLineId && { sourceLineId: line.sourceLineId }),
    ...(customFields && { customFields }),
  };
  if (line.itemId !== null) {
    return {
      ...common,
      itemId: line.itemId,
      ...(line.unitId && { unitId: line.unitId }),
      ...(line.packId && { packId: line.packId }),
      ...(line.batchId && { batchId: line.batchId }),
    };
  }
  return {
    ...common,
    itemId: null,
    itemName: line.name.trim(),
    uom: line.uom,
    gstRate: findGstSlab(line.gstRate),
    gstType: line.gstType,
    ...(line.hsnCode && { hsnCode: line.hsnCode }),
    ...(!isTaxableCategory(line.taxCategory) && { taxCategory: line.taxCategory }),
  };
}

export const cartLinesPayload = (lines: readonly CartLine[]) => lines.map(toBillLinePayload);
