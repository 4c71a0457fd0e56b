import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";

export const estimatePrintTarget = ({ id, estimateNumber }: EstimateResponse) => ({
  kind: "estimate" as const,
  id,
  number: estimateNumber,
});

/** "05 Sep 2026"; a text that is no date stays as it is. */
export const formatDateOrDash = (text: string | null) => (text ? formatDayMonthYear(text) || text : "-");
