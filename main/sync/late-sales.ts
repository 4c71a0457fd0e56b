import type { Database } from "better-sqlite3";
import { z } from "zod";
import { readEnrolment } from "#main/device/enrolment.ts";
import type { Notices } from "#main/device/notices.ts";
import { META_KEYS, readMeta, writeMeta } from "#main/mirror/meta.ts";
import { ApiCallError, parseJson } from "#main/server/api.ts";
import { StockMovementResponseSchema } from "#shared/commerce/stock.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import type { CountAgain } from "#shared/sync/counter-notices.ts";
import type { Inquiry } from "./inquiry.ts";

// Who counts a shelf takes the books' stock for granted, and what another counter has sold without the server is still missing
// there: when it arrives, it leaves the books a second time.

const LateSaleSchema = z.object({
  billId: z.string(),
  itemId: z.string(),
  name: z.string(),
  quantity: z.number(),
  soldAt: z.string(),
});
type LateSale = z.output<typeof LateSaleSchema>;
const LateSalesSchema = z.array(LateSaleSchema).catch([]);

const BillSchema = z.object({
  id: z.string(),
  createdAtClient: z.string(),
  lines: z.array(z.object({ itemId: z.string().nullable(), itemName: z.string(), baseQuantity: z.string() })),
});

const readLateSales = (db: Database): LateSale[] =>
  LateSalesSchema.parse(parseJson(Buffer.from(readMeta(db, META_KEYS.lateSales) ?? "[]")));
const writeLateSales = (db: Database, sales: readonly LateSale[]) =>
  writeMeta(db, META_KEYS.lateSales, JSON.stringify(sales));

/** Runs in the transaction that marks the bill delivered. */
export function noteArrival(db: Database, body: string | null): void {
  const { data: bill } = BillSchema.safeParse(JSON.parse(body ?? "null"));
  if (!bill) return;
  const sales = bill.lines.flatMap(({ itemId, itemName: name, baseQuantity }) =>
    itemId
      ? [{ billId: bill.id, itemId, name, quantity: Number(baseQuantity), soldAt: bill.createdAtClient }]
      : [],
  );
  writeLateSales(db, [...readLateSales(db), ...sales]);
}

const MovementsSchema = z.object({
  items: z.array(
    StockMovementResponseSchema.pick({ reason: true, sourceId: true, createdAt: true, balanceAfter: true }),
  ),
});
const MOST_READ = 100;

/** What was sold before the last change of the item's stock and booked after it; null when there is nothing of that kind. */
function overtaken(
  sales: readonly LateSale[],
  movements: z.output<typeof MovementsSchema>["items"],
): Pick<CountAgain, "sold" | "changedAt" | "books"> | null {
  let sold = 0;
  let changedAt = "";
  for (const { billId, quantity, soldAt } of sales) {
    // The newest stands first.
    const arrival = movements.findIndex(({ sourceId }) => sourceId === billId);
    const change = movements.slice(arrival + 1).find(({ reason }) => reason === "adjustment");
    if (arrival < 0 || !change || Date.parse(change.createdAt) < Date.parse(soldAt)) continue;
    sold += quantity;
    if (change.createdAt > changedAt) changedAt = change.createdAt;
  }
  return sold > 0 ? { sold, changedAt, books: movements[0]?.balanceAfter } : null;
}

/** Asks whether the stock of what has arrived late was changed before, and says so until somebody has counted it again. */
export async function checkLateSales({ db, api, notices }: Inquiry): Promise<void> {
  const waiting = readLateSales(db);
  const branchId = readEnrolment(db)?.branchId;
  for (const itemId of new Set(waiting.map((sale) => sale.itemId))) {
    const sales = waiting.filter((sale) => sale.itemId === itemId);
    const path = `/api/v1/inventory/items/${itemId}/stock-movements?limit=${MOST_READ}`;
    let answer: unknown;
    try {
      answer = await api.callApi("GET", path, undefined, branchId ? { [BRANCH_HEADER]: branchId } : {});
    } catch (error) {
      // Whoever signs in next may see it, or the server is there again.
      if (!(error instanceof ApiCallError) || error.status !== 404) return;
    }
    const { data } = MovementsSchema.safeParse(answer);
    const found = data && overtaken(sales, data.items);
    if (found) sayCountAgain(notices, { itemId, name: sales[0]?.name ?? "", ...found });
    const asked = new Set(sales.map(({ billId }) => billId));
    writeLateSales(
      db,
      readLateSales(db).filter((sale) => sale.itemId !== itemId || !asked.has(sale.billId)),
    );
  }
}

function sayCountAgain(notices: Notices, goods: CountAgain): void {
  const known = notices.find("count again")?.goods ?? [];
  const before = known.find(({ itemId }) => itemId === goods.itemId);
  const others = known.filter((other) => other !== before);
  const sold = goods.sold + (before?.sold ?? 0);
  notices.say({ kind: "count again", goods: [...others, { ...goods, sold }] });
}
