/*
 * Enters a back office's worth of sample records by sending each one through the shop's own
 * routes, so they pass the same handlers as a request would. A small helper finds the route,
 * builds the call and returns the new record's id, which the following entries need. Members,
 * items, customers and salespersons must be in the shop beforehand, as everything here builds on
 * them.
 */
import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { Call, type Frame } from "../call.ts";
import { Router } from "../router.ts";
import { routes } from "../routes/index.ts";
import type { Shop } from "../store.ts";
import { seededGstin } from "./ids.ts";

/**
 * The position in this list decides a supplier's number, phone, items and dates, and how far its
 * order gets.
 */
const SUPPLIERS = [
  "Rampeth Wholesale",
  "Annavelu Mills",
  "Zolvira Foods",
  "Nirvelo Care",
  "Thandora Beverages",
  "Gharmitra Traders",
];
const EXPENSES: [category: string, color: string, description: string, amount: string][] = [
  ["Transport", "#06b6d4", "Tempo from the market", "120.00"],
  ["Wages", "#10b981", "Helper's wages", "2500.00"],
  ["Electricity", "#f59e0b", "Electricity bill", "1360.00"],
  ["Rent", "#6366f1", "Shop rent", "4500.00"],
];

/** Suppliers, purchases, expenses, estimates and a commission plan, entered as the owner would enter them. */
export async function seedBackOffice(frame: Frame, shop: Shop): Promise<void> {
  const router = new Router(routes);
  // The entries are made in the name of the shop's first member.
  const session = { token: "", personId: shop.members.all()[0]?.id ?? "", tenantId: shop.id, startedAt: 0 };

  // An unknown path throws, so a renamed route stops the seeding instead of leaving gaps. An
  // answer without an id gives an empty string, which does no harm for steps like sending, where
  // the result is ignored.
  async function enter(path: string, body: unknown): Promise<string> {
    const match = router.match("POST", `/api/v1${path}`);
    if (!match) throw new Error(`No route for ${path}`);
    const call = new Call(frame, { params: match.params, query: {}, headers: {}, body, session });
    const made = await match.route.answer(call);
    return typeof made === "object" && made !== null && "id" in made ? String(made.id) : "";
  }

  const today = businessToday();
  const items = shop.items.all().filter((item) => item.trackInventory);
  // Past the end of the items this gives fewer than `count`, or none.
  const some = (start: number, count: number) => items.slice(start, start + count);

  for (const [index, name] of SUPPLIERS.entries()) {
    // The index must stay a single digit, or the number grows longer than its pattern.
    const gstin = seededGstin(`29BBBBB000${index}B1Z`);
    const contact = { phone: String(6_000_300_000 + index), city: "Rampeth", state: "Karnataka" };
    const supplierId = await enter("/suppliers", { name, gstin, creditDays: 15, ...contact });
    // Starting 9 apart and taking 4, no two suppliers share an item: the first gets items 0 to 3,
    // the second 9 to 12.
    const lines = some(index * 9, 4).map((item) => ({ itemId: item.id, quantity: "24" }));
    const orderId = await enter("/purchasing/orders", {
      supplierId,
      poDate: addDays(today, -20 + index),
      lines,
    });
    // The orders at index 2 and 5 stop here, so some remain that were neither sent nor received.
    if (index % 3 === 2) continue;
    // `enter` returns just the order's id, so the line ids are read from the shop. Even positions
    // receive all 24 pieces and odd ones 12, which leaves orders received in part.
    const received = shop.purchaseOrders.find(orderId).lines.map((line) => ({
      purchaseOrderLineId: line.id,
      quantityReceived: index % 2 === 0 ? "24" : "12",
    }));
    await enter(`/purchasing/orders/${orderId}/send`, {});
    // Dated four days after the order: for index 0 that is 16 days ago against 20.
    await enter(`/purchasing/orders/${orderId}/receive`, {
      receivedAt: addDays(today, -16 + index),
      supplierInvoiceNumber: `S-${410 + index}`,
      lines: received,
    });
  }

  for (const [index, [name, color, description, totalAmount]] of EXPENSES.entries()) {
    const categoryId = await enter("/expenses/categories", { name, color });
    // The expenses lie 0, 4, 8 and 12 days back.
    const paid = {
      expenseDate: addDays(today, -index * 4),
      paymentMethod: "cash",
    };
    await enter("/expenses", { categoryId, description, totalAmount, ...paid });
  }

  for (const [index, customer] of shop.customers.all().slice(0, 5).entries()) {
    const lines = some(index * 5, 3).map((item) => ({ itemId: item.id, quantity: "10" }));
    await enter("/estimates", { customerId: customer.id, validUntil: addDays(today, 20), lines });
  }

  const plan = {
    name: "Two per cent",
    type: "percentage",
    percentageRate: "2",
    basisDiscount: "net",
    basisGst: "excl",
    // From before the first bill, so that these have earned something too.
    effectiveFrom: addDays(today, -62),
  };
  // The plan comes first because its id is needed below. The salespersons are then changed in the
  // store directly, not through a route.
  const commissionPlanId = await enter("/commission-plans", plan);
  for (const person of shop.salespersons.all()) shop.salespersons.change(person.id, { commissionPlanId });
}
