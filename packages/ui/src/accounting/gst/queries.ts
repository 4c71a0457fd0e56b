/*
 * Posts a settlement only if the month still stands as shown. It reads the month again, returns a
 * matching settlement that already exists, and refuses if the figures have moved.
 */
import type { GstSettlementPosition, GstSettlementResponse } from "#shared/accounting/gst-settlements.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError } from "#ui/api/errors.ts";
import { shows } from "#ui/data/once-write.ts";
import { useSaveOnce } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";

/**
 * The key is added by the save hook when sending, so callers cannot pass one.
 */
type GstSettlement = Omit<Parameters<typeof api.accounting.createGstSettlement>[0], "idempotencyKey">;

/**
 * Just the fields that decide what is owed; a changed proposal alone does not stop a post.
 */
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
      // Has to come before both checks, which need the server's present state.
      const now = await readAgain();
      // An earlier try had been posted after all.
      if (now.settlement && shows(now.settlement, settlement)) return now.settlement;
      // A liability of 900.00 where 1000.00 was shown ends here, with nothing posted.
      if (owedBy(now) !== owedBy(shown)) {
        throw new ApiError("FIGURES_CHANGED", translate("accounting.gstSettle.changed"), 409);
      }
      return api.accounting.createGstSettlement({ ...settlement, idempotencyKey });
    },
  });
