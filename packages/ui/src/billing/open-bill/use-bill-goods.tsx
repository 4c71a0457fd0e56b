/*
 * Brings goods onto the open bill by pick, by code or from the form of a new item; all of them end
 * in addItem, which works on the bill's linesNow and setLines. When a batch has to be chosen,
 * pendingBatch holds the item until the picker answers through resolvePending. A screen must
 * render the returned dialogs, or neither the form nor the picker can appear.
 */
import { useCallback, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useAddByCode } from "#ui/goods/use-add-by-code.ts";
import { ItemFormDialog } from "#ui/items/form/item-form-dialog.tsx";
import { BatchPickerModal } from "../cart/batch-picker.tsx";
import { refreshLinesFromItem } from "../cart/refresh-lines.ts";
import { useAddItems } from "../controls/use-add-items.ts";
import { useBillingItemClick } from "../controls/use-billing-item-click.tsx";
import { useAfterSave } from "../save/in-flight.ts";
import type { OpenBillState } from "./use-open-bill.ts";

/** How goods come onto the open bill, with the dialogs that this may take. */
export function useBillGoods(bill: Pick<OpenBillState, "linesNow" | "setLines">, quantity = "1") {
  const { add: addItem, allowsStock, pendingBatch, resolvePending } = useAddItems(bill);
  // Memoised, so that what is handed to useAfterSave changes only with addItem or the quantity.
  const add = useAfterSave(
    useCallback((item: ItemWithCostResponse) => addItem(item, quantity), [addItem, quantity]),
  );
  const { addByCode, lookups } = useAddByCode(add);
  // The name sits in an object so that an empty one still opens the form; null closes it.
  const [newItem, setNewItem] = useState<{ name: string } | null>(null);
  const createItem = useCallback((name: string) => setNewItem({ name }), []);
  // Passes a function, so the refresh works on the lines of that moment and not on those last
  // drawn.
  const { openItem, dialog } = useBillingItemClick((item) =>
    bill.setLines((lines) => refreshLinesFromItem(lines, item)),
  );

  return {
    add,
    addByCode,
    lookups,
    allowsStock,
    /** Opens the form of a new item; once saved it is on the bill. */
    createItem,
    openItem,
    dialogs: (
      <>
        {dialog}
        {newItem && (
          <ItemFormDialog
            initialName={newItem.name}
            onClose={() => setNewItem(null)}
            onSaved={(item) => void addItem(item)}
          />
        )}
        {pendingBatch && (
          <BatchPickerModal
            itemName={pendingBatch.item.name}
            quantity={pendingBatch.quantity}
            batches={pendingBatch.batches}
            onPick={resolvePending}
          />
        )}
      </>
    ),
  };
}

export type BillGoods = ReturnType<typeof useBillGoods>;
