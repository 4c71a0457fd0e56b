import { translate } from "#ui/i18n/translate.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { useStockTransfer } from "./queries.ts";
import { TransferDetail } from "./transfer-detail.tsx";

/** One transfer, with what can still be done about it. Draw it while it is open. */
export function TransferViewModal({ id, onClose }: { id: string; onClose: () => void }) {
  const { data: transfer, error, refetch } = useStockTransfer(id);
  return (
    <Modal
      open
      size="lg"
      title={transfer?.transferNumber ?? translate("transfers.title")}
      onClose={onClose}
      guide="transfers.view-modal.dialog"
    >
      {transfer ? (
        <TransferDetail transfer={transfer} onClose={onClose} />
      ) : (
        <DetailPending error={error} refetch={refetch} />
      )}
    </Modal>
  );
}
