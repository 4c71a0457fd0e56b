import type { EstimateStatus } from "#shared/commerce/estimates.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import type { EstimateRow } from "../store.ts";

/** An open estimate runs out by itself. */
export const estimateStatus = ({ now }: Call, { status, validUntil }: EstimateRow): EstimateStatus =>
  status === "open" && validUntil && validUntil < businessDate(now) ? "expired" : status;
