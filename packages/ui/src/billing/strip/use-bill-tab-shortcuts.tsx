import { type ReactNode, useState } from "react";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { DiscardDialog } from "../sale/discard-confirm.tsx";
import { openBills } from "../sale/store.ts";
import type { BillStrip } from "./use-bill-strip.ts";

/** The keys that move between the open bills and close the one in front. Gives the question it may ask. */
export function useBillTabShortcuts({ tabs, activeId, activate, closeTab }: BillStrip): ReactNode {
  const [closing, setClosing] = useState<string | null>(null);
  const active = tabs.find((tab) => tab.id === activeId);

  function step(by: 1 | -1) {
    if (!active) return;
    const stops = tabs.filter((tab) => tab === active || !tab.isSaving);
    const next = stops[(stops.indexOf(active) + by + stops.length) % stops.length];
    if (next) activate(next.id);
  }
  useShortcut("nextTab", () => step(1));
  useShortcut("prevTab", () => step(-1));
  useShortcut("closeTab", () => (active?.dirty ? setClosing(activeId) : closeTab(activeId)));

  return (
    <DiscardDialog
      open={closing !== null}
      saved={closing ? openBills.find(closing)?.saved : null}
      onClose={() => setClosing(null)}
      onDiscard={() => closing && closeTab(closing)}
      guide="billing.tabs.close-confirm-btn"
    />
  );
}
