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
const codeAt = (index: number) =>
  index < 26 ? letter(index) : letter(Math.floor(index / 26) - 1) + letter(index);

/**
 * A, B … Z, then AA, AB …: a code is never given twice, not even after its counter is gone, and never that of a branch, whose
 * invoices would have the same numbers. Restored books may hold numbers of a counter that they don't know, or be offered them:
 * that code is kept for this one.
 */
export function nextSeriesCode(shop: Shop, formerDeviceId: string | undefined): string {
  const given = new Set<string | null>([
    ...shop.devices.all().map(({ seriesCode }) => seriesCode),
    ...shop.branches.all().map(({ invoiceCode }) => invoiceCode),
  ]);
  const own = shop.strangeCodes.get(formerDeviceId ?? "");
  if (own && !given.has(own)) return own;
  const marks = shop.seriesMarks.all().map(({ seriesCode }) => seriesCode);
  const used = new Set([...given, ...marks, ...shop.strangeCodes.values()]);
  let index = 0;
  while (used.has(codeAt(index))) index += 1;
  return codeAt(index);
}
