import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { askDiscard } from "../sale/discard-confirm.ts";
import type { BillStrip } from "./use-bill-strip.ts";

/** The keys that move between the open bills and close the one in front, which asks first. */
export function useBillTabShortcuts({ tabs, activeId, activate, closeTab }: BillStrip): void {
  const active = tabs.find((tab) => tab.id === activeId);

  function step(by: 1 | -1) {
    if (!active) return;
    const stops = tabs.filter((tab) => tab === active || !tab.isSaving);
    const next = stops[(stops.indexOf(active) + by + stops.length) % stops.length];
    if (next) activate(next.id);
  }
  useShortcut("nextTab", () => step(1));
  useShortcut("prevTab", () => step(-1));
  useShortcut("closeTab", () => {
    const close = () => closeTab(activeId);
    if (!active?.dirty) return close();
    askDiscard(activeId, close, "billing.tabs.close-confirm-btn");
  });
}
