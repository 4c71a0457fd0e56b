import { useCallback, useState } from "react";
import type { ItemClickAction } from "#shared/settings/billing.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { usePermission } from "#ui/session/permissions.ts";

export type ItemOpenMode = "view" | "edit";

/** What a click on an item of a document opens, or null where items cannot be opened. */
export function itemOpenMode(
  action: ItemClickAction,
  rights: { canView: boolean; canManage: boolean },
): ItemOpenMode | null {
  if (action === "off" || !rights.canView) return null;
  return action === "edit" && rights.canManage ? "edit" : "view";
}

/** Which item is open over a document, and how. The screen draws its dialog. */
export function useItemOpener(action: ItemClickAction) {
  const canView = usePermission("inventory.view");
  const canManage = usePermission("inventory.item.manage");
  const canSeeCost = usePermission("billing.margin.view");
  // The form of an item needs the server; looking at the item does not.
  const isOffline = useOfflineMode();
  const mode = itemOpenMode(action, { canView, canManage: canManage && !isOffline });
  const [opened, setOpened] = useState<{ itemId: string; mode: ItemOpenMode } | null>(null);

  const open = useCallback(
    (itemId: string | null) => {
      if (itemId && mode) setOpened({ itemId, mode });
    },
    [mode],
  );
  const edit = useCallback(() => setOpened((current) => current && { ...current, mode: "edit" }), []);
  const close = useCallback(() => setOpened(null), []);
  return { openItem: mode ? open : null, opened, edit: canManage ? edit : null, close, canSeeCost };
}
