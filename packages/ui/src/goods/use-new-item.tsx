import { type ReactNode, useCallback, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { ItemFormDialog } from "#ui/items/form/item-form-dialog.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { type Lookups, newItemFrom } from "./lookups.ts";

interface GoodsAdded {
  lookups: Lookups;
  addMade: (item: ItemWithCostResponse) => unknown;
}

/** Goods that the shop does not know yet: their form opens over the list, and once saved they are on it. */
export function useNewItem({ lookups, addMade }: GoodsAdded): {
  /** Null for who may not make items, and while the server is away. */
  createItem: ((typed?: string) => void) | null;
  /** To draw once, where the hook is used. */
  dialog: ReactNode;
} {
  const [newItem, setNewItem] = useState<{ name: string; barcode: string } | null>(null);
  const canManage = usePermission("inventory.item.manage");
  const canCreate = !useOfflineMode() && canManage;
  const createItem = useCallback((typed = "") => setNewItem(newItemFrom(lookups, typed)), [lookups]);
  return {
    createItem: canCreate ? createItem : null,
    dialog: newItem && (
      <ItemFormDialog
        initialName={newItem.name}
        initialBarcode={newItem.barcode}
        onClose={() => setNewItem(null)}
        onSaved={(item) => void addMade(item)}
      />
    ),
  };
}
