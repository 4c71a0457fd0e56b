import { useCallback, useState } from "react";
import type { ItemClickAction } from "#shared/settings/billing.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { usePermission } from "#ui/session/permissions.ts";

/** Which item is open over a document, and how. `openItem` is null where none can be. The screen draws its dialog. */
export function useItemOpener(action: ItemClickAction) {
  const canView = usePermission("inventory.view");
  const canManage = usePermission("inventory.item.manage");
  const canSeeCost = usePermission("billing.margin.view");
  // The form of an item needs the server; looking at the item does not.
  const isOffline = useOfflineMode();
  const mode = action === "edit" && canManage && !isOffline ? "edit" : "view";
  const [opened, setOpened] = useState<{ itemId: string; mode: "view" | "edit" } | null>(null);

  const open = useCallback(
    (itemId: string | null) => {
      if (itemId) setOpened({ itemId, mode });
    },
    [mode],
  );
  const edit = () => setOpened((current) => current && { ...current, mode: "edit" });
  const close = () => setOpened(null);
  const openItem = canView && action !== "off" ? open : null;
  return { openItem, opened, edit: canManage ? edit : null, close, canSeeCost };
}
