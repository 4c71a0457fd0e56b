import type { Platform } from "#ui/platform/platform.ts";
import { billTabsStore } from "./store.ts";

/**
 * Takes off the open bills what was sold on this counter already: a power cut may bring a bill back that was saved a
 * moment before. Gives the numbers under which it was sold.
 */
export async function dropSoldTabs({
  supported,
  soldLines,
}: Pick<Platform["offlineBilling"], "supported" | "soldLines">): Promise<string[]> {
  const { tabs } = billTabsStore.getState();
  const lineIds = tabs.flatMap(({ lines }) => lines.map(({ uid }) => uid));
  if (!supported || lineIds.length === 0) return [];
  const sold = new Map((await soldLines(lineIds)).map(({ lineId, billNumber }) => [lineId, billNumber]));
  for (const { id, lines } of tabs) {
    const left = lines.filter(({ uid }) => !sold.has(uid));
    if (left.length === 0 && lines.length > 0) billTabsStore.closeTab(id);
    else if (left.length < lines.length) billTabsStore.patchTab(id, { lines: left });
  }
  return [...new Set(sold.values())];
}
