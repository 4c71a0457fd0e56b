import { useRef } from "react";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useAskToLeave } from "#ui/kit/record/departure.ts";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { TransferDetail } from "./transfer-detail.tsx";

/** One transfer, with what can still be done about it. Draw it while it is open. */
export function TransferViewModal({ id, onClose }: { id: string; onClose: () => void }) {
  const { data: transfer, error, refetch } = useRead(api.stockTransfers.get, id);
  const hasCounted = useRef(false);
  const askToLeave = useAskToLeave();
  const close = async () => {
    // An arrival whose answer was lost is booked all the same: nothing is left to lose.
    const isOpen = transfer?.status === "in_transit";
    if (!isOpen || !hasCounted.current || (await askToLeave())) onClose();
  };
  return (
    <Modal
      open
      size="lg"
      title={transfer?.transferNumber ?? translate("transfers.title")}
      onClose={() => void close()}
      guide="transfers.view-modal.dialog"
    >
      {transfer ? (
        <div
          onInput={() => {
            hasCounted.current = true;
          }}
        >
          <TransferDetail transfer={transfer} onClose={onClose} />
        </div>
      ) : (
        <DetailPending error={error} refetch={refetch} />
      )}
    </Modal>
  );
}
