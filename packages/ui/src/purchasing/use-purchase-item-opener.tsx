/*
 * Gives a purchasing screen a function to open an item and the dialog to draw for it. The state of
 * what is open lives in useItemOpener; this hook turns its mode into the item form or the view
 * drawer. The caller has to render modal, or opening an item shows nothing.
 */
import { lazy, type ReactNode, Suspense } from "react";
import { INVENTORY_SETTINGS_DEFAULTS } from "#shared/settings/inventory.ts";
import { useItemOpener } from "#ui/billing/cart/use-item-opener.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { ItemFormDialog } from "#ui/items/form/item-form-dialog.tsx";

/**
 * React's lazy expects a default export, so the named one is wrapped as such.
 */
const ItemViewDrawer = lazy(async () => ({
  default: (await import("#ui/items/view/item-view-drawer.tsx")).ItemViewDrawer,
}));

interface PurchaseItemOpener {
  /** Null where items cannot be opened. */
  openItem: ((itemId: string) => void) | null;
  modal: ReactNode;
}

/** Opens an item of an order or a delivery over the screen, as the shop's settings say. */
export function usePurchaseItemOpener(): PurchaseItemOpener {
  // Undefined until the settings are there; the default click action stands in meanwhile.
  const { data } = useSettingsBundle();
  const { openItem, opened, edit, close, canSeeCost } = useItemOpener(
    data?.inventory.purchaseItemClickAction ?? INVENTORY_SETTINGS_DEFAULTS.purchaseItemClickAction,
  );
  if (!opened) return { openItem, modal: null };
  const { itemId, mode } = opened;
  // The Suspense has no fallback, so nothing is drawn while the drawer's code loads.
  return {
    openItem,
    modal:
      mode === "edit" ? (
        <ItemFormDialog itemId={itemId} onClose={close} />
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
