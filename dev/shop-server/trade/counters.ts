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

const letter = (at: number) => String.fromCharCode(65 + (at % 26));
const seriesCodeAt = (index: number) =>
  index < 26 ? letter(index) : letter(Math.floor(index / 26) - 1) + letter(index);

/**
 * A, B … Z, then AA, AB …: a code is never given twice, not even after its counter is gone, and never that of a branch,
 * whose invoices would have the same numbers.
 */
export function nextSeriesCode(shop: Shop): string {
  const taken = new Set<string | null>([
    ...shop.devices.all().map(({ seriesCode }) => seriesCode),
    ...shop.branches.all().map(({ invoiceCode }) => invoiceCode),
  ]);
  let index = 0;
  while (taken.has(seriesCodeAt(index))) index += 1;
  return seriesCodeAt(index);
}
