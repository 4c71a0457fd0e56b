/*
 * Opens the dialog that fits the action chosen on a row: one for archiving and deleting, which can
 * report the item gone, and one for adjusting stock.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { PutAwayDialog } from "../put-away-dialog.tsx";
import { StockAdjustDialog } from "../stock-adjust-dialog.tsx";
import type { ItemActionKind } from "./item-list-row.tsx";

interface ItemActionProps {
  action: ItemActionKind;
  item: ItemWithCostResponse;
  onClose: () => void;
  /** The item has left the list. */
  onGone: () => void;
}

/** The dialog for what was chosen on a row. */
export function ItemAction({ action, item, onClose, onGone }: ItemActionProps) {
  if (action === "archive" || action === "delete") {
    return (
      <PutAwayDialog
        way={action}
        itemId={item.id}
        onClose={onClose}
        onGone={onGone}
        guide="inventory.item-list.row-confirm-btn"
      />
    );
  }
  // The key joins item and action, so a change of either mounts a fresh dialog without the old
  // input.
  return (
    <StockAdjustDialog key={`${item.id} ${action}`} item={item} initialMode={action} onClose={onClose} />
  );
}
