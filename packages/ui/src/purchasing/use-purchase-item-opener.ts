import { useItemClick } from "#ui/billing/controls/use-billing-item-click.tsx";
import { useSettings } from "#ui/data/settings.ts";

/** Opens an item of an order or a delivery over the screen, as the shop's settings say. */
export const usePurchaseItemOpener = () => useItemClick(useSettings().inventory.purchaseItemClickAction);
