import { useCallback, useState } from "react";
import { isBarcode, itemCodeText } from "#shared/commerce/item-codes.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { useBillingItemClick } from "#ui/goods/use-item-click.tsx";
import { ItemFormDialog } from "#ui/items/form/item-form-dialog.tsx";
import { priceUnitNote } from "#ui/lib/unit-label.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { refreshLinesFromItem } from "../lines/refresh-lines.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import { BatchPickerModal } from "./batch-picker.tsx";
import { useCartEdits } from "./use-cart-edits.ts";
import { useItemEntry } from "./use-item-entry.ts";

/** How goods come onto the open bill, with the dialogs that this may take. */
export function useBillGoods(
  bill: Pick<OpenBillState, "id" | "screen" | "linesNow" | "tierNow" | "setLines" | "setCharges">,
) {
  const entry = useItemEntry(bill);
  const [newItem, setNewItem] = useState<{ name: string; barcode: string } | null>(null);
  const canManage = usePermission("inventory.item.manage");
  const canCreate = !useOfflineMode() && canManage;
  const { lookups } = entry;
  const createItem = useCallback(
    (typed = "") => {
      const { unknownCode } = lookups.getState();
      const code = itemCodeText(typed);
      // Mostly it is the item that was just scanned in vain.
      setNewItem(isBarcode(code) ? { name: "", barcode: code } : { name: typed, barcode: unknownCode ?? "" });
    },
    [lookups],
  );
  const { openItem, dialog } = useBillingItemClick((item) =>
    bill.setLines((lines) => refreshLinesFromItem(lines, item, bill.tierNow())),
  );
  const { pendingBatch } = entry;

  return {
    entry,
    edits: useCartEdits(bill),
    /** Opens the form of a new item; once saved it is on the bill. Null for who may not make items, and while the server is away. */
    createItem: canCreate ? createItem : null,
    openItem,
    dialogs: (
      <>
        {dialog}
        {newItem && (
          <ItemFormDialog
            initialName={newItem.name}
            initialBarcode={newItem.barcode}
            onClose={() => setNewItem(null)}
            onSaved={(item) => void entry.add(item)}
          />
        )}
        {pendingBatch && (
          <BatchPickerModal
            itemName={pendingBatch.item.name}
            quantity={pendingBatch.quantity}
            priceUnit={priceUnitNote(pendingBatch.item)}
            batches={pendingBatch.batches}
            onPick={entry.pickBatch}
          />
        )}
      </>
    ),
  };
}

export type BillGoods = ReturnType<typeof useBillGoods>;
