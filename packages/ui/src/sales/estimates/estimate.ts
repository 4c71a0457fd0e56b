import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";

/** An estimate is billed once; from then on it can neither change nor go. */
export const isBilled = ({ status, convertedBillId }: EstimateResponse) =>
  status === "converted" || convertedBillId !== null;

export const estimatePrintTarget = ({ id, estimateNumber }: EstimateResponse) => ({
  kind: "estimate" as const,
  id,
  number: estimateNumber,
});

/** "05 Sep 2026"; a text that is no date stays as it is. */
export const formatDateOrDash = (text: string | null) => (text ? formatDayMonthYear(text) || text : "-");
