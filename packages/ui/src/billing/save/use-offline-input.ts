import { useQueryClient } from "@tanstack/react-query";
import { useMe } from "#ui/session/me.ts";
import { useBillCustomFields } from "../cart/use-bill-details.ts";
import { useBillLineFields } from "../cart/use-line-fields.ts";
import type { EstimateRef } from "../tabs/bill-tab.ts";
import type { OfflineBillInput } from "./offline.ts";
import { seriesField } from "./requests.ts";
import { salespersonNameFromCache } from "./salesperson-name.ts";

interface SoldBill
  extends Pick<
    OfflineBillInput,
    "lines" | "party" | "salespersonId" | "totals" | "roundOff" | "notes" | "payments" | "document"
  > {
  estimate: EstimateRef | null;
  invoiceSeries: string;
}

/** Adds to a bill what the offline counter cannot look up: names, and the shop's own fields. */
export function useOfflineInput() {
  const queryClient = useQueryClient();
  const billedByName = useMe().data?.user.name ?? null;
  const { defs: lineFields } = useBillLineFields();
  const billFields = useBillCustomFields();
  return ({ estimate, invoiceSeries, ...bill }: SoldBill): OfflineBillInput => ({
    ...bill,
    lineFields,
    billFields,
    salespersonName: salespersonNameFromCache(queryClient, bill.salespersonId),
    billedByName,
    convertedFromEstimateId: convertedFrom(estimate),
    ...seriesField(invoiceSeries),
  });
}

/** The estimate that becomes this invoice. */
export const convertedFrom = (estimate: EstimateRef | null) =>
  estimate?.purpose === "convert" ? estimate.id : null;
