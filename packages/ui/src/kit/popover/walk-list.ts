/** Where ↑ and ↓ lead in a list, which ends where it ends; null for any other key. */
export function placeByArrow(key: string, place: number, count: number): number | null {
  if (key === "ArrowDown") return Math.min(place + 1, count - 1);
  return key === "ArrowUp" ? Math.max(place - 1, 0) : null;
}

/** The same for lists without a text field, where Home and End are free. */
export function placeByKey(key: string, place: number, count: number): number | null {
  if (key === "Home") return 0;
  return key === "End" ? Math.max(count - 1, 0) : placeByArrow(key, place, count);
}

const ENTRIES = '[role="menuitem"]:enabled, [data-kb-row]:enabled';

/** For the keys of an open menu: they go through its entries, beginning at the control that opened it. */
export function walkMenu(menu: Element | null, { key }: KeyboardEvent): boolean {
  const entries = [...(menu?.querySelectorAll<HTMLElement>(ENTRIES) ?? [])];
  const place = placeByKey(
    key,
    entries.findIndex((entry) => entry.matches(":focus")),
    entries.length,
  );
  if (place !== null) entries[place]?.focus();
  return place !== null;
}
