/*
 * Serves the loyalty programme: a summary, the members, their activity, a quote for a bill and
 * manual adjustments. Balances are not stored but added up from the shop's list of point entries
 * at each request, so an adjustment is simply one more entry. Members and summary share that
 * calculation; the summary adds figures for periods.
 */
import { z } from "zod";
import { MoneyString } from "#shared/money/text-forms.ts";
import { addDays, businessDate } from "#shared/rules/business-date.ts";
import {
  LoyaltyAdjustSchema,
  type LoyaltyMember,
  LoyaltyMembersQuerySchema,
  type LoyaltySummary,
} from "#shared/settings/loyalty.ts";
import type { Call } from "../call.ts";
import { holds, pageOf } from "../engine.ts";
import { invalid } from "../refusal.ts";
import { route } from "../router.ts";
import { addPoints, loyaltyQuote, pointsOf, spendOf, tierOf, worthOf } from "../trade/loyalty.ts";

function members(call: Call): LoyaltyMember[] {
  // A customer becomes a member with the first point entry; those without one do not appear.
  const customerIds = new Set(call.shop.points.map((entry) => entry.customerId));
  return [...customerIds].map((customerId) => {
    const entries = call.shop.points.filter((entry) => entry.customerId === customerId);
    const lifetimeSpend = spendOf(call.shop, customerId);
    const tier = tierOf(call.settings, lifetimeSpend);
    // The customer's record may be gone while the entries remain. The name then comes from the
    // oldest entry in the list, and the phone is null.
    const customer = call.shop.customers.get(customerId);
    return {
      customerId,
      customerName: customer?.name ?? entries[0]?.customerName ?? "",
      phone: customer?.phone ?? null,
      points: entries.reduce((sum, entry) => sum + entry.points, 0),
      lifetimeEarned: entries.reduce((sum, entry) => sum + (entry.type === "earn" ? entry.points : 0), 0),
      lifetimeSpend,
      tierId: tier?.id ?? null,
      tierName: tier?.name ?? null,
      tierColour: tier?.colour ?? null,
      lastActivityAt: entries.at(-1)?.createdAt ?? null,
    };
  });
}

function summary(call: Call): LoyaltySummary {
  const { loyalty } = call.settings;
  const today = businessDate(call.now);
  const all = members(call);
  // The start day is excluded and the end day included, so two periods that meet on a day don't
  // count it twice.
  const entriesIn = (from: string, to: string, type: string) =>
    call.shop.points.filter(
      (entry) =>
        entry.type === type && businessDate(entry.createdAt) > from && businessDate(entry.createdAt) <= to,
    );
  // Entries that take points away sum to a negative number; the summary wants the plain amount.
  const pointsIn = (from: string, to: string, type: string) =>
    Math.abs(entriesIn(from, to, type).reduce((sum, entry) => sum + entry.points, 0));
  const monthAgo = addDays(today, -30);
  // May fall below zero if entries do, so its value is worked out from at least 0.
  const outstanding = all.reduce((sum, member) => sum + member.points, 0);
  const redeemed = pointsIn(monthAgo, today, "redeem");
  // This month's redemptions count entries, not points. Day "00" sorts before the first, so with
  // the start excluded the 1st of the month is still included.
  return {
    rules: loyalty,
    pointsOutstanding: outstanding,
    liabilityValue: worthOf(call.settings, Math.max(0, outstanding)),
    pointsIssued: pointsIn(monthAgo, today, "earn"),
    pointsIssuedPrevious: pointsIn(addDays(today, -60), monthAgo, "earn"),
    pointsRedeemed: redeemed,
    redeemedValue: worthOf(call.settings, redeemed),
    activeMembers: all.filter(({ points }) => points !== 0).length,
    redeemedThisMonth: entriesIn(`${today.slice(0, 7)}-00`, today, "redeem").length,
    tierCounts: loyalty.tiers.map((tier) => ({
      tierId: tier.id,
      tierName: tier.name,
      colour: tier.colour ?? null,
      count: all.filter((member) => member.tierId === tier.id).length,
    })),
  };
}

const QuoteQuerySchema = z.object({
  customerId: z.string().optional(),
  subtotal: MoneyString,
  discountAmount: MoneyString.optional(),
  total: MoneyString,
  goodsValue: MoneyString.optional(),
});

export const loyaltyRoutes = [
  route("GET /loyalty/summary", "loyalty.view", summary),
  route("GET /loyalty/members", "loyalty.view", (call) => {
    const { search, tierId } = call.filters(LoyaltyMembersQuerySchema);
    const rows = members(call).filter(
      (member) =>
        (!search || holds([member.customerName, member.phone], search)) &&
        (!tierId || member.tierId === tierId),
    );
    const { items, total } = pageOf(call, rows, (row) => row);
    return { rows: items, total };
  }),
  route("GET /loyalty/activity", "loyalty.view", (call) => {
    const { customerId, type } = call.query;
    const rows = call.shop.points.filter(
      (entry) => (!customerId || entry.customerId === customerId) && (!type || entry.type === type),
    );
    // The filter has made a new array, so reversing it in place leaves the shop's entries in their
    // order.
    return pageOf(call, rows.reverse(), (row) => row).items;
  }),
  route("GET /loyalty/quote", "shop", (call) =>
    loyaltyQuote(call.shop, call.settings, call.filters(QuoteQuerySchema)),
  ),
  route("POST /loyalty/adjust", "customers.edit", (call) => {
    const { customerId, points, note, idempotencyKey } = call.read(LoyaltyAdjustSchema);
    // A repeated request with a known key is answered as done without adding the points again.
    if (idempotencyKey && call.shop.done.has(idempotencyKey)) return { ok: true };
    const balance = pointsOf(call.shop, customerId);
    // Only a deduction can be refused: with 30 points, -30 passes and leaves 0, while -40 is
    // refused.
    if (points < 0 && balance + points < 0) throw invalid(`The customer has only ${balance} points`);
    addPoints(call.shop, { customerId }, "adjust", points, call.time, note);
    // Noted after the points are added, so a refused request can be sent again with the same key.
    if (idempotencyKey) call.shop.done.set(idempotencyKey, customerId);
    return { ok: true };
  }),
];
