/*
 * Asks for confirmation in a dialog and deletes one estimate through a mutation. The dialog's busy
 * state follows the request, and the outcome decides between `onDone` with a success toast and an
 * error toast. The dialog is rendered open throughout, so the parent shows and hides it by
 * mounting and unmounting this component.
 */
import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { errorText } from "#ui/api/errors.ts";
import { useDeleteEstimate } from "#ui/data/estimates.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

interface DeleteEstimateModalProps {
  estimate: EstimateResponse;
  onClose: () => void;
  /**
   * Called once the deletion has succeeded. `onClose` is not called from that handler, so taking
   * the dialog away falls to this callback.
   */
  onDone: () => void;
}

export function DeleteEstimateModal({ estimate, onClose, onDone }: DeleteEstimateModalProps) {
  const { id, estimateNumber, customerName, total } = estimate;
  const toast = useToast();
  const remove = useDeleteEstimate();
  const confirm = () =>
    remove.mutate(id, {
      onSuccess: () => {
        onDone();
        toast({ tone: "success", message: translate("estimates.list.deleted") });
      },
      // Neither callback of the parent runs on failure, so the dialog stays and the user can
      // confirm again.
      onError: (error) => toast({ tone: "error", message: errorText(error, "common.errorGeneric") }),
    });
  return (
    <ConfirmDialog
      open
      onClose={onClose}
      onConfirm={confirm}
      title={translate("estimates.list.deleteTitle")}
      confirmLabel={translate("estimates.list.delete")}
      loading={remove.isPending}
      guide="estimates.estimate-list.delete-confirm"
    >
      <div className="grid gap-3" {...guideId("estimates.estimate-list.delete-modal")}>
        <p>
          <b className="font-semibold">{estimateNumber}</b> ·{" "}
          {customerName || translate("estimates.list.walkin")} · {formatRupees(total)}
        </p>
        <p>{translate("estimates.list.deleteBody")}</p>
      </div>
    </ConfirmDialog>
  );
}
