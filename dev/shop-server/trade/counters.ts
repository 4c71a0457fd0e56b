import { Refusal } from "../refusal.ts";
import type { Device, Shop } from "../store.ts";

/** What a counter sold before it was switched off belongs in the books, so it may still deliver. */
export function enrolledDevice(shop: Shop, id: string): Device {
  const device = shop.devices.get(id);
  if (!device) throw new Refusal(403, "DEVICE_NOT_ENROLLED", "This counter is not enrolled in this shop");
  return device;
}

export function activeDevice(shop: Shop, id: string): Device {
  const device = enrolledDevice(shop, id);
  if (device.status === "revoked")
    throw new Refusal(403, "DEVICE_REVOKED", "This counter has been switched off");
  return device;
}

/** A, B … Z, then AA, AB …: a code is never given twice, not even after its counter is gone. */
export function nextSeriesCode(shop: Shop): string {
  const index = shop.devices.all().filter((device) => device.seriesCode).length;
  const letter = (at: number) => String.fromCharCode(65 + (at % 26));
  return index < 26 ? letter(index) : letter(Math.floor(index / 26) - 1) + letter(index);
}
