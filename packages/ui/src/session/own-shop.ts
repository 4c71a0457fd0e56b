import { useDevice } from "#ui/data/device-state.ts";
import { useMe } from "./me.ts";

/** A shop's counter opens no second one; only a server that has none yet may get it there. */
export function useMayOpenShop(): boolean {
  return useDevice(({ enrolled, stranger }) => !enrolled || stranger === "not-set-up") ?? true;
}

/** Whether the person signed in works in another shop than this counter. */
export function useIsElsewhere(): boolean {
  const counterShop = useDevice(({ tenantId }) => tenantId);
  const ownShop = useMe().data?.tenantId;
  return Boolean(counterShop && ownShop && counterShop !== ownShop);
}
