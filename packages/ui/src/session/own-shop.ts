import { useDeviceState } from "#ui/data/device-state.ts";
import { useMe } from "./me.ts";

/** A shop's counter opens no second one; only a server that has none yet may get it there. */
export function useMayOpenShop(): boolean {
  const { enrolled = false, stranger } = useDeviceState().data ?? {};
  return !enrolled || stranger === "not-set-up";
}

/** Whether the person signed in works in another shop than this counter. */
export function useIsElsewhere(): boolean {
  const counterShop = useDeviceState().data?.tenantId;
  const ownShop = useMe().data?.tenantId;
  return Boolean(counterShop && ownShop && counterShop !== ownShop);
}
