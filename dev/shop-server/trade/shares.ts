import { allocateOutstanding } from "#shared/documents/settlement.ts";
import { lesser, type Paise, sumPaise } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Line } from "../books.ts";
import type { Call } from "../call.ts";
import { sortedBy } from "../engine.ts";
import type { BillRow, Shop } from "../store.ts";
import { accountFor, post } from "./postings.ts";

/**
 * What a receipt, a return or a supplier's payment settled: how much of which invoice or delivery, the oldest first. What
 * was cancelled reads as it stood before.
 */
export function sharesOf(shop: Shop, sourceId: string, isCancelled = false): Map<string, Paise> {
  const shares = new Map<string, Paise>();
  const entries = shop.books.about(sourceId).filter(({ source }) => source.id === sourceId);
  const end = isCancelled ? entries.findLastIndex(({ reverses }) => !reverses) + 1 : entries.length;
  for (const { lines } of entries.slice(0, end)) {
    for (const { documentId, supplierId, paise } of lines) {
      if (documentId) shares.set(documentId, (shares.get(documentId) ?? 0n) + (supplierId ? paise : -paise));
    }
  }
  const settled = [...shares].filter(([, paise]) => paise !== 0n);
  return new Map(sortedBy(settled, ([id]) => dayOf(shop, id)));
}

/** By which a party's documents are in order. */
function dayOf(shop: Shop, documentId: string): string {
  const bill = shop.bills.get(documentId);
  const { receivedAt = "", createdAt = "" } = shop.goodsReceipts.get(documentId) ?? {};
  return bill ? `${bill.invoiceDate} ${bill.createdAt}` : `${receivedAt.slice(0, 10)} ${createdAt}`;
}

/** Money of a party, below zero a credit, with its shares in documents; the rest stays on account. */
export function settling(
  party: Omit<Line, "paise">,
  paise: Paise,
  shares: ReadonlyMap<string, Paise>,
): Line[] {
  const sign = paise < 0n ? -1n : 1n;
  const given = sumPaise([...shares.values()]);
  return [
    ...[...shares].map(([documentId, share]) => ({ ...party, documentId, paise: sign * share })),
    { ...party, paise: paise - sign * given },
  ];
}

/**
 * What a payment settles after its amount was changed: a lower one gives up what is on account first, then its
 * newest shares; the extra of a higher one settles what is open, unless it stays as an advance.
 */
export function sharesAfter(
  known: ReadonlyMap<string, Paise>,
  { before, after }: { before: Paise; after: Paise },
  open: readonly { key: string; outstanding: Paise }[],
): Map<string, Paise> {
  const owed = [...known].map(([key, outstanding]) => ({ key, outstanding }));
  const shares = allocateOutstanding(owed, after);
  for (const [key, paise] of allocateOutstanding(open, after - before))
    shares.set(key, (shares.get(key) ?? 0n) + paise);
  return shares;
}

/** An invoice that came to less leaves what receipts and store credit put on it to the customer's account. */
export function release(call: Call, bill: BillRow, over: Paise): void {
  const { id, customerId, branchId, billNumber, payments } = bill;
  const { shop } = call;
  const accountId = accountFor(shop, "accounts_receivable");
  const sources = new Map(shop.books.about(id).map(({ source }) => [source.id, source]));
  let left = over;
  for (const source of [...sources.values()].reverse()) {
    const share = sharesOf(shop, source.id).get(id) ?? 0n;
    if (left <= 0n || share <= 0n || payments.some((own) => own.id === source.id)) continue;
    const part = lesser(share, left);
    left -= part;
    const narration = `Released from ${billNumber}`;
    const document = {
      id: source.id,
      number: source.number,
      branchId,
      date: businessDate(call.now),
      narration,
    };
    post(call, "bill_edit_release", document, [
      { accountId, paise: part, customerId, documentId: id },
      { accountId, paise: -part, customerId },
    ]);
  }
}
