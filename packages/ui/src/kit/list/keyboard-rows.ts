import type { FocusEvent as ReactFocusEvent, KeyboardEvent as ReactKeyboardEvent } from "react";

/** What the arrow keys walk through below a search box. */
export const KEYBOARD_ROW_SELECTOR = "[data-kb-row], tbody > tr";
const HIDDEN = '[aria-hidden="true"]';
const ACTIVE_ROW = "data-kb-row-active";
/** Controls inside a row that need the arrow keys themselves. */
const USES_ARROWS = "select, textarea, input:not([type=checkbox])";

/** The elements whose rows are walked already, each with the search box that Escape leads back to. */
const wiredRowHosts = new WeakMap<Element, HTMLElement>();

/** The search box that has led to the rows around an element; none for a field, which takes what is typed itself. */
export function searchOfRow(element: Element | null): HTMLElement | undefined {
  if (!element || element.matches(USES_ARROWS)) return undefined;
  for (let host = element.parentElement; host; host = host.parentElement) {
    const search = wiredRowHosts.get(host);
    if (search) return search;
  }
  return undefined;
}

/** The row that had the focus last, until it goes, and the search that has led there. */
let current: { row: HTMLElement; search: HTMLElement } | null = null;

/** The rows that belong to a search box: those of the nearest element around it that has any. */
export function findKeyboardRows(search: Element): { host: HTMLElement | null; rows: HTMLElement[] } {
  for (let host = search.parentElement; host && host !== document.body; host = host.parentElement) {
    const rows = [...host.querySelectorAll<HTMLElement>(KEYBOARD_ROW_SELECTOR)].filter(isWalkable);
    if (rows.length > 0) return { host, rows };
  }
  return { host: null, rows: [] };
}

function isWalkable(row: HTMLElement): boolean {
  // One cell across the table is a message, no row.
  const isMessage = row instanceof HTMLTableRowElement && row.cells.length <= 1;
  return !isMessage && !row.closest(`${HIDDEN}, [inert]`) && row.checkVisibility();
}

export function focusKeyboardRow(row: HTMLElement): void {
  if (row instanceof HTMLTableRowElement && !row.hasAttribute("tabindex")) row.tabIndex = -1;
  row.setAttribute(ACTIVE_ROW, "");
  row.addEventListener("blur", () => row.removeAttribute(ACTIVE_ROW), { once: true });
  row.focus({ preventScroll: true });
  row.scrollIntoView({ block: "nearest" });
  const search = searchOfRow(row);
  current = search ? { row, search } : null;
  // Of the whole page: a list that finds nothing may take its table along.
  if (search) goneWatch.observe(document.body, { childList: true, subtree: true });
}

/** Back to the row that stands open. False when it has left the list. */
export function focusCurrentRow(list: Element | null): boolean {
  const row = list?.querySelector<HTMLElement>("tr[aria-current]");
  if (row) focusKeyboardRow(row);
  return Boolean(row);
}

/** By the keys: a dialog that closes gives a row the focus too, and leads nobody on. */
export const isWalkedTo = (row: HTMLElement): boolean => row.hasAttribute(ACTIVE_ROW);

/** For as long as a row has the focus: whoever reads on through the table hears its cells. */
export function nameFocusedRow({ target, currentTarget: row }: ReactFocusEvent<HTMLTableRowElement>): void {
  if (target !== row) return;
  row.ariaLabel = firstWordsOf(row);
  row.addEventListener("blur", () => row.removeAttribute("aria-label"), { once: true });
}

const ROW_WORDS = 4;

/** What a screen reader calls the row: it would say nothing but "row". */
function firstWordsOf(row: HTMLElement): string {
  const words: string[] = [];
  const texts = document.createTreeWalker(row, NodeFilter.SHOW_TEXT);
  while (words.length < ROW_WORDS && texts.nextNode()) {
    const { parentElement, textContent } = texts.currentNode;
    if (textContent?.trim() && !parentElement?.closest(HIDDEN)) words.push(textContent.trim());
  }
  return words.join(", ");
}

/** Enter and ↓ in a list's search box lead to its first row. */
export function enterRowsFromSearch(event: ReactKeyboardEvent<HTMLElement>): void {
  if (event.key !== "Enter" && event.key !== "ArrowDown") return;
  const search = event.currentTarget;
  const { host, rows } = findKeyboardRows(search);
  if (!host || !rows[0]) return;
  event.preventDefault();
  walkRows(host, search);
  focusKeyboardRow(rows[0]);
}

/** For rows of which Tab stops at the first alone: from there, too, the arrow keys lead on. */
export function enterRowsByTab({ currentTarget: row }: ReactFocusEvent<HTMLElement>): void {
  const search = row.closest("section")?.querySelector<HTMLElement>("[data-page-search]");
  const { host } = search ? findKeyboardRows(search) : { host: null };
  if (search && host) walkRows(host, search);
}

/** From then on the arrow keys walk through the rows, and Escape leads back to the search box. */
function walkRows(host: HTMLElement, search: HTMLElement): void {
  const isWired = wiredRowHosts.has(host);
  wiredRowHosts.set(host, search);
  if (isWired) return;
  const searchOfHost = () => wiredRowHosts.get(host) ?? search;
  host.addEventListener("keydown", (event) => walkRow(event, searchOfHost()));
}

const goneWatch = new MutationObserver(keepPlace);

/**
 * The row with the focus has gone. A scanner's Enter comes before the list has answered: then what was found
 * takes its place. Otherwise its neighbour does, as when it was archived.
 */
function keepPlace(changes: readonly MutationRecord[]): void {
  if (!current || current.row.isConnected) return;
  const { row: gone, search } = current;
  current = null;
  goneWatch.disconnect();
  if (document.activeElement !== document.body || !search.isConnected) return;
  const { rows } = findKeyboardRows(search);
  const isSearching = search instanceof HTMLInputElement && search.value !== "";
  const change = changes.find(({ removedNodes }) => [...removedNodes].includes(gone));
  const beside = isSearching ? [] : [change?.previousSibling, change?.nextSibling];
  const next = rows.findLast((row) => beside.includes(row)) ?? rows[0];
  if (next) focusKeyboardRow(next);
  else search.focus();
}

/** Pressed alone, and not used by anyone yet. */
const isFreeKey = (event: KeyboardEvent) =>
  !(event.defaultPrevented || event.ctrlKey || event.metaKey || event.altKey || event.shiftKey);

function walkRow(event: KeyboardEvent, search: HTMLElement): void {
  const { target, key } = event;
  if (!(target instanceof Element) || !isFreeKey(event)) return;
  const row = target.closest<HTMLElement>(KEYBOARD_ROW_SELECTOR);
  if (!row) return;

  if (key === "Enter") {
    // A control inside the row keeps its own Enter.
    if (target !== row || !(row instanceof HTMLTableRowElement)) return;
    event.preventDefault();
    row.click();
  } else if (key === "Escape") {
    event.preventDefault();
    search.focus();
  } else if ((key === "ArrowDown" || key === "ArrowUp") && !target.matches(USES_ARROWS)) {
    event.preventDefault();
    const { rows } = findKeyboardRows(search);
    const next = rows.indexOf(row) + (key === "ArrowDown" ? 1 : -1);
    if (next < 0) search.focus();
    else if (rows[next]) focusKeyboardRow(rows[next]);
  }
}

/** For a table's rows: the arrow keys and Enter also go on from one that was clicked, not reached from the search. */
export function walkFromRow(event: ReactKeyboardEvent<HTMLTableRowElement>): void {
  const { currentTarget: row, key } = event;
  if (event.target !== row || !isFreeKey(event.nativeEvent)) return;
  if (key === "Enter") {
    event.preventDefault();
    row.click();
  } else if (key === "ArrowDown" || key === "ArrowUp") {
    const rows = [...(row.closest("tbody")?.rows ?? [])].filter(isWalkable);
    const next = rows[rows.indexOf(row) + (key === "ArrowDown" ? 1 : -1)];
    if (!next) return;
    event.preventDefault();
    focusKeyboardRow(next);
  }
}
