import type { QueryClient } from "@tanstack/react-query";
import { tabStopsOf } from "#ui/kit/overlay/dialog-focus.ts";
import { hearPerson } from "#ui/kit/shortcuts/acting.ts";
import { SETTINGS_ROW_SELECTOR } from "../kit/row.tsx";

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
 * Brings a setting into view, ready to be changed, and lets it glow, behind whichever tab of the panel it lies. It is looked
 * for until the answer is called, or the person does something else.
 */
export function revealSettingsRow(area: Element, label: string, queryClient: QueryClient): () => void {
  const search = new AbortController();
  const giveUp = () => search.abort();
  hearPerson(giveUp, search.signal);
  // Those above the form fields lead to other panels.
  const tabsOf = () =>
    area.querySelectorAll<HTMLElement>(
      '[data-guide-id*=".tab-"]:not([data-guide-id^="settings.form-fields"])',
    );
  /** Of the panel itself, whose code may still be on its way. */
  const isPending = () => area.querySelector(".bone") !== null;
  const isReading = () => queryClient.isFetching({ predicate: ({ state }) => state.data === undefined }) > 0;

  async function look(): Promise<void> {
    while (isPending() && !search.signal.aborted) await nextFrame();
    const isAllThere = !isReading();
    for (const tab of [null, ...tabsOf()]) {
      tab?.click();
      await nextFrame();
      await nextFrame();
      if (search.signal.aborted) return;
      const row = findSettingsRow(area, label);
      if (row) return glow(row);
    }
    if (isAllThere) return;
    while (isReading()) await nextFrame();
    // The row may have come behind a tab that was passed by.
    return look();
  }
  void look().finally(giveUp);
  return giveUp;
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
