import { useQueryClient } from "@tanstack/react-query";
import { billSeriesFields } from "#shared/commerce/invoice-series.ts";
import { useMe } from "#ui/session/me.ts";
import { partyOf } from "../cart/party.ts";
import { useBillCustomFields } from "../cart/use-bill-details.ts";
import { useBillLineFields } from "../cart/use-line-fields.ts";
import type { BillContent } from "../open-bill/open-bill.ts";
import { type OfflineBillInput, offlineNote } from "./offline.ts";
import { salespersonNameFromCache } from "./salesperson-name.ts";

/** Makes of a bill what the offline counter takes, with what it cannot look up: names, and the shop's own fields. */
export function useOfflineInput() {
  const queryClient = useQueryClient();
  const billedByName = useMe().data?.user.name ?? null;
  const { defs: lineFields } = useBillLineFields();
  const billFields = useBillCustomFields();
  return (
    content: BillContent,
    sold: Pick<OfflineBillInput, "totals" | "payments" | "document">,
  ): OfflineBillInput => ({
    ...sold,
    lines: content.lines,
    party: partyOf(content.buyer),
    roundOff: content.roundOff,
    notes: offlineNote(content),
    lineFields,
    billFields,
    salespersonId: content.salespersonId,
    salespersonName: salespersonNameFromCache(queryClient, content.salespersonId),
    billedByName,
    convertedFromEstimateId: content.estimateId,
    ...billSeriesFields(content.invoiceSeries),
  });
}
