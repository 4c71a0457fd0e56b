import type { MirrorEstimate } from "#bridge/types.ts";
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import type { Platform } from "#ui/platform/platform.ts";
import { NOT_HELD } from "./bills-from-mirror.ts";
import { OFFLINE_LIST_LIMIT } from "./offline-read.ts";

/** Undefined for an estimate that was not made on this counter. */
export const findCounterEstimate = async (db: Pick<Platform["db"], "estimates">, id: string) =>
  (await db.estimates({ limit: OFFLINE_LIST_LIMIT })).find((made) => made.id === id);

/** An estimate made on this counter, as the server would answer it. */
export function estimateFromCounter(estimate: MirrorEstimate): EstimateDetailResponse {
  const { number, totals, lines, convertedBillId, createdAtClient, changed } = estimate;
  const status = convertedBillId ? "converted" : "open";
  if (changed) return { ...changed, convertedBillId, ...(convertedBillId && { status }) };
  const { salespersonName: _, priceTierId: __, ...notHeld } = NOT_HELD;
  return {
    ...notHeld,
    ...totals,
    id: estimate.id,
    estimateNumber: number.number,
    status,
    convertedBillId,
    convertedBillNumber: null,
    customerId: estimate.customerId ?? null,
    customerName: estimate.customerName ?? null,
    customerPhone: estimate.customerPhone ?? null,
    salespersonId: estimate.salespersonId ?? null,
    notes: estimate.notes ?? null,
    estimateDate: estimate.estimateDate,
    validUntil: estimate.validTill ?? null,
    afterTaxDiscount: totals.afterTaxDiscount ?? totals.discountAmount,
    discountAfterTax: estimate.discountAfterTax ?? false,
    taxPolicy: estimate.taxPolicy ?? "regular",
    supplyKind: estimate.supplyKind ?? "intra",
    chargesTotal: "0.00",
    createdAt: createdAtClient,
    updatedAt: createdAtClient,
    createdByName: null,
    charges: [],
    items: lines.map((line) => ({
      ...line,
      itemCode: line.itemCode ?? null,
      description: line.description ?? null,
      hsnCode: line.hsnCode ?? null,
      billDiscountShare: line.billDiscountShare ?? "0.00",
      customFields: line.customFields ?? [],
    })),
  };
}
