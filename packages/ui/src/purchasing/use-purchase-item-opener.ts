import { useSettings } from "#ui/data/settings.ts";
import { useItemClick } from "#ui/goods/use-item-click.tsx";

/** Opens an item of an order or a delivery over the screen, as the shop's settings say. */
export const usePurchaseItemOpener = () => useItemClick(useSettings().inventory.purchaseItemClickAction);
