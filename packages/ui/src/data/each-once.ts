import type { InfiniteData } from "@tanstack/react-query";

const idOf = (row: unknown): unknown => Object(row).id ?? Object(row).customerId;

/** A list that changes between two pages may bring a record again: it stays where it stands already. */
export function eachOnce<Page extends object, Cursor>(data: InfiniteData<Page, Cursor>) {
  const seen = new Set<unknown>();
  const pages = data.pages.map((page) => {
    const items: unknown = Reflect.get(page, "items");
    if (!Array.isArray(items)) return page;
    const fresh = items.filter((row) => !seen.has(idOf(row)));
    for (const row of fresh) if (idOf(row) !== undefined) seen.add(idOf(row));
    return fresh.length === items.length ? page : { ...page, items: fresh };
  });
  return pages.every((page, at) => page === data.pages[at]) ? data : { ...data, pages };
}
