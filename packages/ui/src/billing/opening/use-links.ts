import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { useSearchParams } from "react-router";
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import { api } from "#ui/api/endpoints.ts";
import { isApiUnreachable } from "#ui/api/errors.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useBill } from "#ui/data/bills.ts";
import { mayBillCopy } from "#ui/data/estimate-copy.ts";
import { isBilled, readEstimate } from "#ui/data/estimates.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import type { OfflineRead } from "#ui/data/offline-read.ts";
import { ESTIMATE_QUERY_KEYS } from "#ui/data/sales-keys.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { POS_CONVERT_PARAM, POS_DUPLICATE_PARAM, POS_EDIT_ESTIMATE_PARAM } from "#ui/paths/billing.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { cartLinesFromEstimate } from "../lines/saved-lines.ts";
import { markOf } from "../sale/document-mark.ts";
import type { BillContent, BillingScreen } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";
import { useOpenBillsReady } from "../sale/use-open-bill.ts";
import { usePriceTierOf } from "../sale/use-price-tier.ts";
import { contentOfConverted, contentOfCopy, contentOfEstimate } from "./loaded-bill.ts";
import { useKnownOf } from "./use-saved-document.ts";

type Outcome = readonly [tone: "success" | "error", text: TextKey, values?: Record<string, string>];

/**
 * Does what a link to the counter asks for, says how it went and takes the parameters out of the address. The
 * work runs again until it has an outcome, and then no more: a second run would open the bill twice.
 * Answers whether the link is still at work.
 */
function useLink(
  id: string | null,
  parameters: readonly string[],
  work: () => Outcome | "done" | null,
): boolean {
  const toast = useToast();
  const [, setParams] = useSearchParams();
  const done = useRef<string | null>(null);

  useEffect(() => {
    if (id === null) done.current = null;
    if (id === done.current) return;
    const outcome = work();
    if (!outcome) return;
    done.current = id;
    if (outcome !== "done") {
      const [tone, text, values = {}] = outcome;
      toast({ tone, message: translate(text, values) });
    }
    setParams(
      (params) => {
        for (const name of parameters) params.delete(name);
        return params;
      },
      { replace: true },
    );
  });
  return id !== null;
}

const openedAs = (content: Partial<BillContent>, text: TextKey): Outcome =>
  openBills.open(content) ? ["success", text] : ["error", "billing.tabs.tabLimit"];

const unreadBecause = (error: unknown): Outcome => [
  "error",
  isApiUnreachable(error) ? "common.networkError" : "common.errorGeneric",
];

/** `?duplicate=ID`: the goods of an old bill on a new one. */
function useDuplicateIntoCounter(): boolean {
  const [params] = useSearchParams();
  const id = params.get(POS_DUPLICATE_PARAM);
  const { data: bill, error } = useBill(id);
  const { known, error: unread } = useKnownOf(bill);
  const isReady = useOpenBillsReady();
  const policy = useBillingPolicy();
  const tier = usePriceTierOf()({ priceTierId: "", customer: null });

  return useLink(id, [POS_DUPLICATE_PARAM], () => {
    if (error || unread) return unreadBecause(error ?? unread);
    if (!bill || !known || !isReady) return null;
    if (!bill.items.length) return ["error", "billing.bills.duplicateEmpty"];
    const { catalogue } = known;
    return openedAs(contentOfCopy(bill, { catalogue, tier }, policy), "billing.bills.duplicatedToCounter");
  });
}

/** `?convert=ID` and `?editEstimate=ID`: an estimate on the counter, to bill it or to change it. */
function useEstimateIntoCounter(): boolean {
  const { db } = usePlatform();
  const [params] = useSearchParams();
  const edited = params.get(POS_EDIT_ESTIMATE_PARAM);
  const id = params.get(POS_CONVERT_PARAM) ?? edited;
  const queryClient = useQueryClient();
  const queryKey = ESTIMATE_QUERY_KEYS.detail(id);
  /** In an outage it is billed as it stood on the screen: the customer waits. */
  const asSeen = (error: unknown) => {
    const seen = queryClient.getQueryData<OfflineRead<EstimateDetailResponse>>(queryKey);
    if (seen && isApiUnreachable(error)) return seen;
    throw error;
  };
  const { row: read, error } = useFresh({
    queryKey,
    enabled: id !== null,
    // Only the server's own may be changed; the counter's copy knows no later change.
    queryFn: async () => {
      if (edited) return { data: await api.estimates.get(edited), stale: false };
      const found = await readEstimate(db, id ?? "").catch(asSeen);
      return found.stale && !(await mayBillCopy(db, found.data.id)) ? null : found;
    },
  });
  const estimate = read?.data;
  const { known, error: unread } = useKnownOf(estimate);
  const isReady = useOpenBillsReady();

  return useLink(id, [POS_CONVERT_PARAM, POS_EDIT_ESTIMATE_PARAM, "type"], () => {
    if (error || unread) return unreadBecause(error ?? unread);
    // It was left where it is.
    if (read === null) return "done";
    if (estimate && isBilled(estimate)) return ["error", "estimates.list.alreadyConverted"];
    if (!estimate || !known || !isReady) return null;
    // The counter's own copy says less than the server will.
    const estimateMark = read?.stale ? undefined : markOf(estimate);
    const { lines, unsold } = cartLinesFromEstimate(estimate.items, known.catalogue, known.tier);
    if (unsold) {
      const values = { item: unsold.itemName, unit: unitShortLabel(unsold.uom) };
      const isListed = known.catalogue.has(unsold.itemId ?? "");
      return ["error", isListed ? "billing.pos.unitGone" : "billing.pos.notListedHere", values];
    }
    if (!lines.length) return ["error", "estimates.list.convertEmpty"];
    return edited
      ? openedAs(contentOfEstimate(estimate, known, lines), "estimates.list.editingAtCounter")
      : openedAs(
          { ...contentOfConverted(estimate, known, lines), estimateMark },
          "estimates.list.convertingAtCounter",
        );
  });
}

/** What a link brings to the counter, as long as it is being read. */
export function useDocumentIntoCounter(): TextKey | null {
  const isDuplicate = useDuplicateIntoCounter();
  const isEstimate = useEstimateIntoCounter();
  return isDuplicate ? "billing.draft.opening" : isEstimate ? "billing.pos.openingEstimate" : null;
}

/** `?type=estimate`: a new estimate on this screen. */
export function useNewEstimateLink(screen: BillingScreen): void {
  const [params] = useSearchParams();
  const isOfSaved = params.has(POS_CONVERT_PARAM) || params.has(POS_EDIT_ESTIMATE_PARAM);
  const type = isOfSaved ? null : params.get("type");
  const isReady = useOpenBillsReady();
  useLink(type, ["type"], () => {
    if (!isReady) return null;
    if (type !== "estimate") return "done";
    return openBills.begin(screen, "estimate") ? "done" : ["error", "billing.tabs.tabLimit"];
  });
}
