import { tabStopsOf } from "#ui/kit/overlay/dialog-focus.ts";
import { SETTINGS_ROW_SELECTOR } from "../kit/row.tsx";

const GLOW_MS = 1800;
/** A panel that reads its settings first draws its rows a moment later. */
const PATIENCE_MS = 1000;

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

/** Brings a setting into view, ready to be changed, and lets it glow, behind whichever tab of the panel it lies. */
export async function revealSettingsRow(area: Element, label: string): Promise<void> {
  // Those above the form fields lead to other panels.
  const tabs = [
    ...area.querySelectorAll<HTMLElement>(
      '[data-guide-id*=".tab-"]:not([data-guide-id^="settings.form-fields"])',
    ),
  ];
  const end = performance.now() + PATIENCE_MS;
  await nextFrame();
  while (area.isConnected) {
    const row = findSettingsRow(area, label);
    if (row) return glow(row);
    const tab = tabs.shift();
    if (!tab && performance.now() > end) return;
    tab?.click();
    await nextFrame();
    await nextFrame();
  }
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
