/*
 * Puts a question before the deletion of an estimate, showing its number, customer and total. The
 * request sits inside `run`, which is handed to `askDeed` and not started here.
 */
import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

export function deleteEstimate(estimate: EstimateResponse, onDeleted: () => void) {
  const { id, estimateNumber, customerName, total } = estimate;
  return askDeed({
    title: translate("estimates.list.deleteTitle"),
    text: (
      <>
        <p>
          <b className="font-semibold">{estimateNumber}</b> ·{" "}
          {customerName || translate("estimates.list.walkin")} · {formatRupees(total)}
        </p>
        <p>{translate("estimates.list.deleteBody")}</p>
      </>
    ),
    confirmLabel: translate("estimates.list.delete"),
    // `onDeleted` is chained to the request, so it runs only after success; a rejection skips it
    // and travels on in the returned promise.
    run: () => api.estimates.delete(id).then(onDeleted),
    done: translate("estimates.list.deleted"),
    guide: "estimates.estimate-list.delete-confirm",
    dialogGuide: "estimates.estimate-list.delete-modal",
  });
}
