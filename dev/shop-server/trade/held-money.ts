import { lesser, type Paise } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Entry } from "../books.ts";
import type { Call } from "../call.ts";
import { sortedBy } from "../engine.ts";
import type { BillRow, Shop } from "../store.ts";
import { billsOwedBy, dueOn } from "./bill-money.ts";
import { groupedBy } from "./outward-supplies.ts";
import { accountFor, post } from "./postings.ts";

/** What the shop holds for a customer: an advance, store credit, the money of a cancelled invoice. */
export function heldFor(shop: Shop, customerId: string): Paise {
  const balance = shop.books.balance({ customer: customerId });
  const owed = billsOwedBy(shop, customerId).reduce((sum, bill) => sum + dueOn(shop, bill), 0n);
  return owed > balance ? owed - balance : 0n;
}

/** What a payment, a return or an invoice left on the customer's account at a branch, or put on another invoice. */
interface Part {
  source: Entry["source"];
  branchId: string;
  documentId: string | null;
  /** Above zero the customer's money. */
  paise: Paise;
}

const ownDebts = (parts: readonly Part[]) =>
  parts.reduce((sum, { paise }) => (paise < 0n ? sum - paise : sum), 0n);

/** What is left of some money after debts, which use up the oldest first. */
function afterDebts(parts: readonly Part[], debts: Paise): Part[] {
  let owed = debts;
  return parts.flatMap((part) => {
    if (part.paise <= 0n) return [];
    const used = lesser(owed, part.paise);
    owed -= used;
    return part.paise > used ? { ...part, paise: part.paise - used } : [];
  });
}

/** The money that the shop holds for a customer by where it came from, the oldest first. */
function heldParts(shop: Shop, customerId: string): Part[] {
  const found = new Map<string, Part>();
  const ages = new Map<string, number>();
  const entries = sortedBy([...shop.books.about(customerId)], ({ date }) => date);
  for (const { source, branchId, lines } of entries) {
    if (!ages.has(source.id)) ages.set(source.id, ages.size);
    for (const line of lines) {
      if (line.customerId !== customerId) continue;
      const { documentId = null } = line;
      const key = `${source.id} ${documentId ?? branchId}`;
      const paise = (found.get(key)?.paise ?? 0n) - line.paise;
      found.set(key, { source, branchId, documentId, paise });
    }
  }
  // Of one payment, what stands on account goes before what stands on an invoice.
  const oldestFirst = (parts: Part[]) =>
    sortedBy(
      sortedBy(parts, (part) => part.documentId ?? ` ${part.branchId}`),
      ({ source }) => ages.get(source.id) ?? 0,
    );
  const parts = oldestFirst([...found.values()]);
  const free = groupedBy(parts, ({ documentId }) => documentId ?? "").flatMap((own) =>
    afterDebts(own, ownDebts(own)),
  );
  // What is owed without an invoice uses up the money that stands on invoices, too.
  const onAccount = parts.reduce((sum, { documentId, paise }) => (documentId ? sum : sum + paise), 0n);
  return afterDebts(oldestFirst(free), onAccount < 0n ? -onAccount : 0n);
}

/** What the shop holds for the customer pays what an invoice leaves open, at whichever branch it came in. */
export function payFromHeld(
  call: Call,
  bill: BillRow,
  most: Paise = dueOn(call.shop, bill),
  day = businessDate(call.now),
): void {
  const { shop } = call;
  const { id, customerId, billNumber } = bill;
  if (!customerId) return;
  let left = lesser(most, heldFor(shop, customerId));
  if (left <= 0n) return;
  const debtor = { accountId: accountFor(shop, "accounts_receivable"), customerId };
  for (const { source, branchId, documentId, paise } of heldParts(shop, customerId)) {
    const part = lesser(paise, left);
    if (part <= 0n) return;
    left -= part;
    // It paid nothing before it came.
    const [, date = day] = [day, shop.books.about(source.id)[0]?.date ?? day].toSorted();
    const narration = `Used for ${billNumber}`;
    post(call, "credit_used", { id: source.id, number: source.number, branchId, date, narration }, [
      { ...debtor, paise: -part, documentId: id },
      { ...debtor, paise: part, documentId },
    ]);
  }
}

/**
 * Changes or cancels what money came from. An invoice that it had paid later owes again, unless the shop holds other money
 * for the customer.
 */
export function changeHeld(call: Call, sourceId: string, change: () => void): void {
  const { shop } = call;
  const paid = shop.books
    .standing(sourceId)
    .filter(({ source }) => source.type === "credit_used")
    .flatMap(({ lines }) => lines.flatMap((line) => (line.paise < 0n && line.documentId) || []));
  const dues = [...new Set(paid)].map((id) => [id, dueOn(shop, shop.bills.find(id))] as const);
  change();
  for (const [id, due] of dues) {
    const bill = shop.bills.find(id);
    payFromHeld(call, bill, dueOn(shop, bill) - due);
  }
}
