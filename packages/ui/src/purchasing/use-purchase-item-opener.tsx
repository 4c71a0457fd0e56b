import type { ReactNode } from "react";
import { INVENTORY_SETTINGS_DEFAULTS } from "#shared/settings/inventory.ts";
import { useItemOpener } from "#ui/billing/cart/use-item-opener.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { ItemFormDialog } from "#ui/items/form/item-form-dialog.tsx";
import { ItemViewDrawer } from "#ui/items/view/item-view-drawer.tsx";

interface PurchaseItemOpener {
  /** Null where items cannot be opened. */
  openItem: ((itemId: string) => void) | null;
  modal: ReactNode;
}

/** Opens an item of an order or a delivery over the screen, as the shop's settings say. */
export function usePurchaseItemOpener(): PurchaseItemOpener {
  const { data } = useSettingsBundle();
  const { openItem, opened, edit, close, canSeeCost } = useItemOpener(
    data?.inventory.purchaseItemClickAction ?? INVENTORY_SETTINGS_DEFAULTS.purchaseItemClickAction,
  );
  if (!opened) return { openItem, modal: null };
  const { itemId, mode } = opened;
  return {
    openItem,
    modal:
      mode === "edit" ? (
        <ItemFormDialog itemId={itemId} onClose={close} />
      ) : (
        <ItemViewDrawer
          itemId={itemId}
          onClose={close}
          canManage={false}
          canSeeCost={canSeeCost}
          onEdit={edit ?? undefined}
        />
      ),
  };
}
