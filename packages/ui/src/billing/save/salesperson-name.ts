import type { QueryClient } from "@tanstack/react-query";
import { z } from "zod";

const SalespersonPages = z.object({
  pages: z.array(z.object({ items: z.array(z.object({ id: z.string(), name: z.string() })) })),
});

/** The name of a salesperson from the lists that were read: an offline bill cannot ask the server for it. */
export function salespersonNameFromCache(cache: QueryClient, id: string): string | null {
  if (!id) return null;
  for (const [, data] of cache.getQueriesData({ queryKey: ["salespersons"] })) {
    const pages = SalespersonPages.safeParse(data).data?.pages ?? [];
    const found = pages.flatMap(({ items }) => items).find((salesperson) => salesperson.id === id);
    if (found) return found.name;
  }
  return null;
}
