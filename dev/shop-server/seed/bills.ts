/*
 * Fills the shop with 58 days of bills, spread over its branches and in order of time. The first
 * 400 pass through writeBill, paymentOf and issueBill like a real sale; those paid at once are
 * kept as models, and later bills are copies of them made by repeatBill. The copies touch only the
 * numbers, the bills and the books, so their cost is summed by branch and posted at the end as
 * goods the shop already had. One seeded random sequence drives the choices, so an added or moved
 * draw shifts all the draws after it.
 */
import type { PaymentMethod } from "#shared/commerce/fields.ts";
import { toPaise } from "#shared/money/paise.ts";
import { businessDate, financialYearOf } from "#shared/rules/business-date.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { Call, type Frame } from "../call.ts";
import type { BillRow, ItemRow, Shop } from "../store.ts";
import { writeBill } from "../trade/bill-draft.ts";
import { paymentOf } from "../trade/bill-money.ts";
import { issueBill } from "../trade/bills.ts";
import { takeNumber } from "../trade/numbers.ts";
import { accountFor } from "../trade/postings.ts";
import { seededId, seededRandom } from "./ids.ts";
import { postOpening } from "./openings.ts";

const DAYS = 58;
const DAY_MS = 86_400_000;
const HOUR_MS = 3_600_000;
const INDIA_AHEAD_MS = 5.5 * HOUR_MS;
/**
 * Repeated entries act as weights: of six equal chances, cash has two, UPI three and card one.
 */
const METHODS: PaymentMethod[] = ["cash", "cash", "upi", "upi", "upi", "card"];

// Ringing up a bill by the real rules takes half a millisecond; a large shop's later bills repeat its first ones.
const RUNG_UP = 400;

/** The same day, between nine and nine, and never later than now: nobody shops at night. */
function inOpeningHours(time: number): Date {
  // India has no summer time, so a fixed shift gives the time since local midnight, whatever zone
  // the server runs in.
  const sinceMidnight = (time + INDIA_AHEAD_MS) % DAY_MS;
  const opens = time - sinceMidnight + 9 * HOUR_MS;
  const closes = Math.min(opens + 12 * HOUR_MS, Date.now());
  // The share of the day gone by is laid over the opening hours: 06:00 is a quarter of the day and
  // becomes 12:00, a quarter of the way from nine to nine. Before nine today that range is empty,
  // and the time stays as it came.
  return new Date(opens < closes ? opens + (sinceMidnight / DAY_MS) * (closes - opens) : time);
}

/** The last two months of trade. */
export function seedBills(frame: Frame, shop: Shop, count: number, opened: string): void {
  const random = seededRandom(37);
  const pick = <Choice>(choices: Choice[]): Choice | undefined =>
    choices[Math.floor(random() * choices.length)];
  // A member without a branch can sell in all of them.
  const tills = shop.branches.all().map((branch) => ({
    headers: { [BRANCH_HEADER]: branch.id },
    sellers: shop.members.all().filter(({ branchId }) => !branchId || branchId === branch.id),
  }));
  const items = shop.items.all();
  const customers = shop.customers.all();
  const team = shop.salespersons.all();
  const start = Date.now() - DAYS * DAY_MS;
  const paid: BillRow[] = [];
  const restocked = new Map<string, bigint>();

  for (let index = 0; index < count; index++) {
    const till = random() < 0.7 ? tills[0] : tills.at(-1);
    const seller = till && pick(till.sellers);
    if (!till || !seller) return;
    // Each bill has its own slice of the period and falls at random inside it, so times rise with
    // the index. With 400 bills a slice is about three and a half hours.
    const now = inOpeningHours(start + ((index + random()) / count) * DAYS * DAY_MS);
    const session = { token: "", personId: seller.id, tenantId: shop.id, startedAt: 0 };
    const call = new Call(frame, { params: {}, query: {}, body: null, headers: till.headers, session, now });

    // Without a paid bill to copy, pick gives undefined and the bill is rung up even past the
    // limit.
    const model = index < RUNG_UP ? undefined : pick(paid);
    if (model) {
      const { branchId, costs } = repeatBill(call, model, index);
      const cost = Object.values(costs).reduce((sum, rupees) => sum + toPaise(rupees), 0n);
      restocked.set(branchId, (restocked.get(branchId) ?? 0n) + cost);
      continue;
    }
    const customer = random() < 0.35 ? pick(customers) : undefined;
    const lines = Array.from({ length: 1 + Math.floor(random() * 5) }, () => pick(items))
      .filter((item): item is ItemRow => item !== undefined)
      .map((item) => ({ itemId: item.id, quantity: String(1 + Math.floor(random() * 3)) }));
    // Now and then a customer needs no advice.
    const salespersonId = team[index % (team.length + 1)]?.id;
    const bill = writeBill(call, { customerId: customer?.id, salespersonId, lines }, null);
    // The second draw happens only for a known customer, so about 7 bills in 100 (0.35 times 0.2)
    // stay unpaid.
    const isOnCredit = customer !== undefined && random() < 0.2;
    const payment = { method: pick(METHODS) ?? "cash", amount: bill.total };
    const payments = isOnCredit ? [] : [paymentOf(call, payment)];
    const issued = issueBill(call, { ...bill, payments });
    // Only bills paid in full become models, so no copy leaves an amount owing.
    if (!isOnCredit) paid.push(issued);
  }
  // The goods of repeated bills never lay on the shelves that are counted, but the shop had them.
  for (const [id, paise] of restocked) {
    const goods = { id, name: "goods sold since" };
    postOpening(shop, opened, id, goods, { accountId: accountFor(shop, "inventory"), paise });
  }
}

function repeatBill(call: Call, model: BillRow, index: number): BillRow {
  const { branchId, time, shop } = call;
  const { number, seriesCode, seq } = takeNumber(call, "invoice", branchId);
  const invoiceDate = businessDate(call.now);
  const bill = {
    ...model,
    id: seededId("bill", index),
    branchId,
    billNumber: number,
    number: { seriesCode, financialYear: financialYearOf(call.now), seq },
    invoiceDate,
    createdAt: time,
    finalizedAt: time,
    items: model.items.map((line, at) => ({ ...line, id: seededId(`bill line ${at}`, index) })),
    payments: model.payments.map((payment, at) => ({
      ...payment,
      id: seededId(`payment ${at}`, index),
      createdAt: time,
    })),
  };
  // Pairs the old ids of the bill and its payments with the new ones. Both lists must keep the
  // same order, since they are matched by position.
  const own = new Map([model, ...model.payments].map(({ id }, at) => [id, [bill, ...bill.payments][at]?.id]));
  for (const { source, narration, lines } of shop.books.about(model.id)) {
    shop.books.post({
      source: { type: source.type, id: own.get(source.id) ?? "", number },
      branchId,
      date: invoiceDate,
      narration: narration?.replace(model.billNumber ?? "", number) ?? null,
      createdAt: time,
      lines: lines.map((line) => (line.documentId ? { ...line, documentId: bill.id } : line)),
    });
  }
  return shop.bills.put(bill);
}
