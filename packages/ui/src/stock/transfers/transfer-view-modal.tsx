import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useStockTransfer } from "./queries.ts";
import { TransferDetail } from "./transfer-detail.tsx";

/** One transfer, with what can still be done about it. Draw it while it is open. */
export function TransferViewModal({ id, onClose }: { id: string; onClose: () => void }) {
  const { data: transfer, isPending } = useStockTransfer(id);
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
      ) : isPending ? (
        <Spinner size="lg" className="mx-auto my-8 block" />
      ) : (
        <p className="text-danger-ink">{translate("transfers.loadError")}</p>
      )}
    </Modal>
  );
}
