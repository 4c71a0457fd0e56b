import type { Database } from "better-sqlite3";
import { z } from "zod";
import type { ServerApi } from "#main/server/api.ts";

const LinkedSchema = z.looseObject({
  customerId: z.string().nullish(),
  convertedFromEstimateId: z.string().nullish(),
  lines: z.array(z.looseObject({ itemId: z.string().nullable() })),
});

/**
 * The document without its links to what the shop has deleted since, or null when nothing is missing. Names, prices and
 * taxes stand in the document itself: what was sold reaches the books as it was sold.
 */
export async function withoutLostLinks(
  db: Database,
  api: Pick<ServerApi, "callApiReporting">,
  body: string | null,
): Promise<string | null> {
  const document = LinkedSchema.safeParse(JSON.parse(body ?? "null")).data;
  if (!document) return null;

  const lost = new Set<string>();
  async function look(path: string, id: string | null | undefined, nameThere = id) {
    if (!id || lost.has(id)) return;
    const { status, code } = await api.callApiReporting("GET", `/api/v1/${path}/${nameThere}`, null);
    if (status === 404 && code !== null) lost.add(id);
  }
  const { customerId, convertedFromEstimateId: estimateId } = document;
  await look("estimates", estimateId);
  await look("customers", customerId, customerId && serverIdOf(db, customerId));
  for (const itemId of new Set(document.lines.map((line) => line.itemId))) {
    await look("inventory/items", itemId);
  }
  if (lost.size === 0) return null;

  const kept = (id: string | null | undefined) => (id && !lost.has(id) ? id : null);
  return JSON.stringify({
    ...document,
    customerId: kept(customerId),
    convertedFromEstimateId: kept(estimateId),
    lines: document.lines.map((line) => ({ ...line, itemId: kept(line.itemId) })),
  });
}

/** Where the phone number already belonged to somebody, the server keeps the customer made here under that one's id. */
const serverIdOf = (db: Database, id: string) =>
  db.prepare<[string], string | null>("SELECT server_id FROM customers WHERE id = ?").pluck().get(id) ?? id;
