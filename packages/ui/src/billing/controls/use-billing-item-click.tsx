import type { ReactNode } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { ItemFormDialog } from "#ui/items/form/item-form-dialog.tsx";
import { useItemOpener } from "../cart/use-item-opener.ts";

interface BillingItemClick {
  /** Null where items cannot be opened. */
  openItem: ((itemId: string | null) => void) | null;
  dialog: ReactNode;
}

/** Opens an item of the bill over the screen, as the shop's settings say. */
export function useBillingItemClick(onSaved: (item: ItemWithCostResponse) => void): BillingItemClick {
  const { openItem, opened, close } = useItemOpener(useBillingPolicy().itemClickAction);
  return {
    openItem,
    dialog: opened?.mode === "edit" && (
      <ItemFormDialog itemId={opened.itemId} onClose={close} onSaved={onSaved} />
    ),
  };
}
