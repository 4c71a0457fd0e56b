import type { GstSettlementPosition, GstSettlementResponse } from "#shared/accounting/gst-settlements.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError } from "#ui/api/errors.ts";
import { ACCOUNTING_STALE_MS } from "#ui/data/accounting.ts";
import { shows } from "#ui/data/once-write.ts";
import { usePages } from "#ui/data/reads.ts";
import { useSaveOnce } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";

export const gstSettlementQueryKeys = {
  position: (registrationId: string | null, period: string | null) => [
    "accounting",
    "gst-settlement",
    "position",
    registrationId ?? "",
    period ?? "",
  ],
  list: (registrationId: string | null) => ["accounting", "gst-settlement", "list", registrationId ?? ""],
} as const;

/** Without a registration or a month, the server answers for those that are next to settle. */
export const gstSettlementPositionQuery = (registrationId: string | null, period: string | null) => ({
  queryKey: gstSettlementQueryKeys.position(registrationId, period),
  staleTime: ACCOUNTING_STALE_MS,
  queryFn: () => api.accounting.gstSettlementPosition({ registrationId, period }),
});

export const useGstSettlements = (registrationId: string | null) =>
  usePages(
    gstSettlementQueryKeys.list(registrationId),
    (cursor) => api.accounting.gstSettlements({ registrationId, cursor }),
    { enabled: Boolean(registrationId), staleTime: ACCOUNTING_STALE_MS },
  );

type GstSettlement = Omit<Parameters<typeof api.accounting.createGstSettlement>[0], "idempotencyKey">;

const owedBy = ({ liability, credit, blocked, settlement }: GstSettlementPosition) =>
  JSON.stringify([liability, credit, blocked, settlement?.id]);

/** The challan is paid with the sum on the screen: another one than that is not posted. */
export const useCreateGstSettlement = (
  shown: GstSettlementPosition,
  readAgain: () => Promise<GstSettlementPosition>,
) =>
  useSaveOnce<GstSettlement, GstSettlementResponse>({
    about: ({ registrationId, period }) => `GST settlement of ${registrationId} for ${period}`,
    nameOf: ({ number }) => number,
    async send(settlement, idempotencyKey) {
      const now = await readAgain();
      // An earlier try had been posted after all.
      if (now.settlement && shows(now.settlement, settlement)) return now.settlement;
      if (owedBy(now) !== owedBy(shown)) {
        throw new ApiError("FIGURES_CHANGED", translate("accounting.gstSettle.changed"), 409);
      }
      return api.accounting.createGstSettlement({ ...settlement, idempotencyKey });
    },
  });
