import { useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { useAskedDeparture, useAskToLeave } from "#ui/kit/record/departure.ts";

const HostedItemForm = onDemand(async () => (await import("./item-form-screen.tsx")).HostedItemForm);

interface ItemFormDialogProps {
  /** Edits this item; without it the dialog adds one. */
  itemId?: string;
  /** What a new item is called at first. */
  initialName?: string;
  initialBarcode?: string;
  /** Also called after a save. */
  onClose: () => void;
  onSaved?: (item: ItemWithCostResponse) => void;
}

/** The item form over another screen, which keeps what stands in it. Draw it while it is open. */
export function ItemFormDialog({
  itemId,
  initialName,
  initialBarcode,
  onClose,
  onSaved,
}: ItemFormDialogProps) {
  const [hasTyped, setTyped] = useState(false);
  // The window may be closed over it, too.
  useAskedDeparture(hasTyped);
  const askToLeave = useAskToLeave();
  const close = async (isSaved: boolean) => {
    if (isSaved || !hasTyped || (await askToLeave())) onClose();
  };
  return (
    <Modal
      bare
      onClose={() => void close(false)}
      ariaLabel={translate(itemId ? "inventory.form.editTitle" : "inventory.form.addTitle")}
      panelClassName="flex h-[min(45rem,calc(100vh-3rem))] w-[min(61.25rem,calc(100vw-2rem))] flex-col overflow-hidden"
    >
      <HostedItemForm
        itemId={itemId}
        name={initialName}
        barcode={initialBarcode}
        onDone={(isSaved) => void close(isSaved)}
        onTyped={setTyped}
        onSaved={onSaved}
      />
    </Modal>
  );
}
