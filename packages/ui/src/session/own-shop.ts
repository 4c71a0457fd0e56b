import { useDeviceState } from "#ui/data/device-state.ts";
import { useMe } from "./me.ts";

/** Whether the person signed in works in another shop than this counter. */
export function useIsElsewhere(): boolean {
  const counterShop = useDeviceState().data?.tenantId;
  const ownShop = useMe().data?.tenantId;
  return Boolean(counterShop && ownShop && counterShop !== ownShop);
}
