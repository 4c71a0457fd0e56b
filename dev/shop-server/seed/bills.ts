import type { PaymentMethod } from "#shared/commerce/fields.ts";
import { businessDate, financialYearOf } from "#shared/rules/business-date.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { Call, type Frame } from "../call.ts";
import type { BillRow, ItemRow, Shop } from "../store.ts";
import { writeBill } from "../trade/bill-draft.ts";
import { issueBill, paymentOf } from "../trade/bills.ts";
import { takeNumber } from "../trade/numbers.ts";
import { seededId, seededRandom } from "./ids.ts";

const DAYS = 58;
const DAY_MS = 86_400_000;
const HOUR_MS = 3_600_000;
const INDIA_AHEAD_MS = 5.5 * HOUR_MS;
const METHODS: PaymentMethod[] = ["cash", "cash", "upi", "upi", "upi", "card"];

// Ringing up a bill by the real rules takes half a millisecond; a large shop's later bills repeat its first ones.
const RUNG_UP = 400;

/** The same day, between nine and nine, and never later than now: nobody shops at night. */
function inOpeningHours(time: number): Date {
  const sinceMidnight = (time + INDIA_AHEAD_MS) % DAY_MS;
  const opens = time - sinceMidnight + 9 * HOUR_MS;
  const closes = Math.min(opens + 12 * HOUR_MS, Date.now());
  return new Date(opens < closes ? opens + (sinceMidnight / DAY_MS) * (closes - opens) : time);
}

/** The last two months of trade. */
export function seedBills(frame: Frame, shop: Shop, count: number): void {
  const random = seededRandom(37);
  const pick = <Choice>(choices: Choice[]): Choice | undefined =>
    choices[Math.floor(random() * choices.length)];
  const tills = shop.branches.all().map((branch) => ({
    headers: { [BRANCH_HEADER]: branch.id },
    sellers: shop.members.all().filter(({ branchId }) => !branchId || branchId === branch.id),
  }));
  const items = shop.items.all();
  const customers = shop.customers.all();
  const team = shop.salespersons.all();
  const start = Date.now() - DAYS * DAY_MS;
  const paid: BillRow[] = [];

  for (let index = 0; index < count; index++) {
    const till = random() < 0.7 ? tills[0] : tills.at(-1);
    const seller = till && pick(till.sellers);
    if (!till || !seller) return;
    const now = inOpeningHours(start + ((index + random()) / count) * DAYS * DAY_MS);
    const session = { token: "", personId: seller.id, tenantId: shop.id, startedAt: 0 };
    const call = new Call(frame, { params: {}, query: {}, body: null, headers: till.headers, session, now });

    const model = index < RUNG_UP ? undefined : pick(paid);
    if (model) {
      repeatBill(call, model, index);
      continue;
    }
    const customer = random() < 0.35 ? pick(customers) : undefined;
    const lines = Array.from({ length: 1 + Math.floor(random() * 5) }, () => pick(items))
      .filter((item): item is ItemRow => item !== undefined)
      .map((item) => ({ itemId: item.id, quantity: String(1 + Math.floor(random() * 3)) }));
    // Now and then a customer needs no advice.
    const salespersonId = team[index % (team.length + 1)]?.id;
    const bill = writeBill(call, { customerId: customer?.id, salespersonId, lines }, null);
    const isOnCredit = customer !== undefined && random() < 0.2;
    const payment = { method: pick(METHODS) ?? "cash", amount: bill.total };
    const payments = isOnCredit ? [] : [paymentOf(call, bill.branchId, payment)];
    const issued = issueBill(call, { ...bill, payments });
    if (!isOnCredit) paid.push(issued);
  }
}

function repeatBill(call: Call, model: BillRow, index: number): void {
  const { branchId, time } = call;
  const { number, seriesCode, seq } = takeNumber(call, "invoice", branchId);
  call.shop.bills.put({
    ...model,
    id: seededId("bill", index),
    branchId,
    billNumber: number,
    number: { seriesCode, financialYear: financialYearOf(call.now), seq },
    invoiceDate: businessDate(call.now),
    createdAt: time,
    finalizedAt: time,
    items: model.items.map((line, at) => ({ ...line, id: seededId(`bill line ${at}`, index) })),
    payments: model.payments.map((payment, at) => ({
      ...payment,
      id: seededId(`payment ${at}`, index),
      createdAt: time,
    })),
  });
}
