import { INVENTORY_SETTINGS_DEFAULTS } from "#shared/settings/inventory.ts";
import { useItemClick } from "#ui/billing/controls/use-billing-item-click.tsx";
import { useSettingsBundle } from "#ui/data/settings.ts";

/** Opens an item of an order or a delivery over the screen, as the shop's settings say. */
export function usePurchaseItemOpener() {
  const { data } = useSettingsBundle();
  return useItemClick(
    data?.inventory.purchaseItemClickAction ?? INVENTORY_SETTINGS_DEFAULTS.purchaseItemClickAction,
  );
}
