/*
 * Matches document numbers against what the server returns and turns the rows that fit into
 * holders. Drafts and estimates are searched with one request per number, sent together; invoices
 * are read page by page, one after another. Both ways share one schema and one filter, and a
 * failed call or an answer of another shape rejects the whole lookup.
 */
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { META_KEYS, readMeta } from "#main/mirror/meta.ts";
import type { ServerApi } from "#main/server/api.ts";
import type { NamedDocument, NumberedPaper } from "#shared/sync/counter-notices.ts";

export interface Holder extends NamedDocument {
  id: string;
  number: string;
}

const Text = z.string().nullish();
const RowSchema = z.object({
  id: z.string(),
  number: Text,
  billNumber: Text,
  draftNumber: Text,
  estimateNumber: Text,
  customerName: Text,
  total: Text,
  createdAt: Text,
});
/**
 * Fits both answers: invoice pages are read from `rows`, searches from `items`, and an absent list
 * counts as empty.
 */
const PageSchema = z.object({
  rows: z.array(RowSchema).optional(),
  items: z.array(RowSchema).optional(),
  cursor: Text,
  hasMore: z.boolean().optional(),
});

const PAGE_SIZE = 1_000;
const MOST_PAGES = 200;

/**
 * The documents in the server's books with these numbers. Invoices are looked for where every counter may look, also one
 * without a copy of the shop. Rejects when the server does not say.
 */
export async function findHolders(
  db: Database,
  api: Pick<ServerApi, "callApi">,
  kind: NumberedPaper["kind"],
  numbers: readonly string[],
): Promise<Holder[]> {
  const ask = async (path: string) => PageSchema.parse(await api.callApi("GET", path));
  const held = (rows: readonly z.output<typeof RowSchema>[] = []) =>
    rows.flatMap((row) => {
      const number = { invoice: row.number, draft: row.draftNumber, estimate: row.estimateNumber }[kind];
      // Compared whole: a row numbered A-10 that a search for A-1 brings along is dropped.
      return number && numbers.includes(number) ? [{ ...row, number, at: row.createdAt }] : [];
    });
  if (kind !== "invoice") {
    const list = kind === "draft" ? "bills" : "estimates";
    const found = await Promise.all(
      numbers.map((number) => ask(`/api/v1/${list}?search=${encodeURIComponent(number)}`)),
    );
    return found.flatMap(({ items }) => held(items));
  }

  const deviceId = readMeta(db, META_KEYS.deviceId) ?? "";
  const holders: Holder[] = [];
  let cursor = "";
  // Bounds the loop at 200 requests, even if the server goes on reporting more.
  for (let pages = 0; pages < MOST_PAGES; pages += 1) {
    const query = new URLSearchParams({ deviceId, limit: String(PAGE_SIZE), ...(cursor && { cursor }) });
    const page = await ask(`/api/v1/sync/bills?${query}`);
    holders.push(...held(page.rows));
    if (!page.hasMore || !page.cursor || holders.length >= numbers.length) break;
    cursor = page.cursor;
  }
  return holders;
}
