/*
 * Turns the item that `useItemOpener` holds as opened into the dialog to render: the edit form in
 * "edit" mode, the view drawer in any other. The caller places `dialog` in its tree and calls
 * `openItem` from a row. `onSaved` reaches the form only; the drawer leads there through `edit`.
 */
import { lazy, type ReactNode, Suspense } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { ItemFormDialog } from "#ui/items/form/item-form-dialog.tsx";
import { useItemOpener } from "../cart/use-item-opener.ts";

/**
 * `lazy` needs a module with a default export, so the named one is wrapped. Its code is loaded
 * when the drawer is first rendered.
 */
const ItemViewDrawer = lazy(async () => ({
  default: (await import("#ui/items/view/item-view-drawer.tsx")).ItemViewDrawer,
}));

interface BillingItemClick {
  /** Null where items cannot be opened. */
  openItem: ((itemId: string | null) => void) | null;
  dialog: ReactNode;
}

/** Opens an item of the bill over the screen, as the shop's settings say. */
export function useBillingItemClick(onSaved: (item: ItemWithCostResponse) => void): BillingItemClick {
  const { openItem, opened, edit, close, canSeeCost } = useItemOpener(useBillingPolicy().itemClickAction);
  if (!opened) return { openItem, dialog: null };
  const { itemId, mode } = opened;
  return {
    openItem,
    dialog:
      mode === "edit" ? (
        <ItemFormDialog itemId={itemId} onClose={close} onSaved={onSaved} />
      ) : (
        <Suspense>
          <ItemViewDrawer
            itemId={itemId}
            onClose={close}
            canManage={false}
            canSeeCost={canSeeCost}
            onEdit={edit ?? undefined}
          />
        </Suspense>
      ),
  };
}
