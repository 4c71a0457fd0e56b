import type { QueryClient } from "@tanstack/react-query";
import { tabStopsOf } from "#ui/kit/overlay/dialog-focus.ts";
import { topDialog } from "#ui/kit/overlay/top-dialog.ts";
import { SETTINGS_ROW_SELECTOR } from "../kit/row.tsx";
import type { SettingsSearchEntry } from "./search.ts";

const GLOW_MS = 1800;

const ownText = (element: Element) =>
  [...element.childNodes].filter((node) => node.nodeType === Node.TEXT_NODE).map((node) => node.textContent);

/** The row that shows this label. */
function findSettingsRow(area: Element, label: string): HTMLElement | null {
  const match = [...area.querySelectorAll<HTMLElement>("div, p, span, label")].find((element) =>
    ownText(element).some((text) => text?.trim() === label),
  );
  return match?.closest<HTMLElement>(SETTINGS_ROW_SELECTOR) ?? match ?? null;
}

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

/**
 * Brings a setting into view, ready to be changed, and lets it glow, behind whichever tab of its panel it lies. It is looked
 * for, also before the panel is drawn, until the person does something else.
 */
export function revealSettingsRow(
  area: HTMLElement,
  { panel, label }: SettingsSearchEntry,
  queryClient: QueryClient,
): void {
  const search = new AbortController();
  const giveUp = () => {
    // On the way there they may be asked whether to leave what they have changed.
    if (!topDialog()) search.abort();
  };
  for (const way of ["keydown", "pointerdown"])
    window.addEventListener(way, giveUp, { capture: true, signal: search.signal });
  const isOver = () => search.signal.aborted || !area.isConnected;
  const isReading = () => queryClient.isFetching({ predicate: ({ state }) => state.data === undefined }) > 0;

  async function look(): Promise<void> {
    while (area.dataset.panel !== panel) {
      await nextFrame();
      if (isOver()) return;
    }
    // Those above the form fields lead to other panels.
    const tabs = area.querySelectorAll<HTMLElement>(
      '[data-guide-id*=".tab-"]:not([data-guide-id^="settings.form-fields"])',
    );
    const isAllThere = !isReading();
    for (const tab of [null, ...tabs]) {
      tab?.click();
      await nextFrame();
      await nextFrame();
      if (isOver()) return;
      const row = findSettingsRow(area, label);
      if (row) return glow(row);
    }
    if (isAllThere) return;
    while (isReading()) await nextFrame();
    // The row may have come behind a tab that was passed by.
    return look();
  }
  void look().finally(() => search.abort());
}

function glow(row: HTMLElement): void {
  row.scrollIntoView({ block: "center", behavior: "smooth" });
  tabStopsOf(row)[0]?.focus({ preventScroll: true });
  row.style.transition = "background 0.4s";
  row.style.background = "var(--accent-soft)";
  setTimeout(() => {
    row.style.background = "";
  }, GLOW_MS);
}
