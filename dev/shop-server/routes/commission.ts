import {
  type CommissionBalance,
  type CommissionEntryResponse,
  CommissionPayoutResponseSchema,
  CreateCommissionPayoutSchema,
} from "#shared/commerce/commission.ts";
import {
  CommissionPlanResponseSchema,
  CreateCommissionPlanSchema,
  UpdateCommissionPlanSchema,
} from "#shared/commerce/commission-plans.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { collection, holds, newRecord, pageOf } from "../engine.ts";
import { invalid } from "../refusal.ts";
import { route } from "../router.ts";
import { commissionEntries } from "../trade/commission.ts";

function matching(call: Call): CommissionEntryResponse[] {
  const { search, status, salespersonId, salespersonIds, dateFrom, dateTo } = call.query;
  const people = [...(salespersonIds?.split(",") ?? []), ...(salespersonId ? [salespersonId] : [])];
  const isOpen = (entry: CommissionEntryResponse) =>
    entry.status === "unpaid" || entry.status === "partly_paid";
  return commissionEntries(call).filter((entry) => {
    const day = businessDate(entry.earnedAt);
    return (
      (!search || holds([entry.salespersonName, entry.billNumber, entry.customerName], search)) &&
      (!status || status === "all" || (status === "unpaid" ? isOpen(entry) : entry.status === status)) &&
      (people.length === 0 || people.includes(entry.salespersonId)) &&
      (!dateFrom || day >= dateFrom) &&
      (!dateTo || day <= dateTo)
    );
  });
}

const sum = (rows: { commissionAmount: string }[]) =>
  rows.reduce((total, row) => total + toPaise(row.commissionAmount), 0n);

function balances(call: Call): CommissionBalance[] {
  const all = commissionEntries(call);
  const asked = call.shop.salespersons
    .all()
    .filter(({ id }) => !call.query.salespersonId || call.query.salespersonId === id);
  return asked.map(({ id, name }) => {
    const own = all.filter((entry) => entry.salespersonId === id);
    const reversed = sum(own.filter((entry) => entry.status === "reversed"));
    const payouts = call.shop.commissionPayouts.all().filter((payout) => payout.salespersonId === id);
    const paid = payouts.reduce((total, payout) => total + toPaise(payout.amount), 0n);
    return {
      salespersonId: id,
      salespersonName: name,
      earned: toRupees(sum(own)),
      reversed: toRupees(reversed),
      paid: toRupees(paid),
      outstanding: toRupees(sum(own) - reversed - paid),
      unpaidCount: own.filter((entry) => entry.status === "unpaid" || entry.status === "partly_paid").length,
    };
  });
}

function pay(call: Call) {
  const { idempotencyKey, ...input } = call.read(CreateCommissionPayoutSchema);
  const { shop } = call;
  const salesperson = shop.salespersons.find(input.salespersonId);
  const balance = () => balances(call).find(({ salespersonId }) => salespersonId === salesperson.id);
  const made = shop.commissionPayouts.get(shop.done.get(idempotencyKey ?? ""));
  if (made) return { payout: made, balance: balance() };

  const owed = balance()?.outstanding ?? "0.00";
  if (toPaise(input.amount) > toPaiseSigned(owed)) throw invalid(`${salesperson.name} is owed ₹${owed}`);
  const known = {
    ...input,
    salespersonName: salesperson.name,
    paidAt: input.paidAt ?? businessDate(call.now),
  };
  const payout = shop.commissionPayouts.put(newRecord(CommissionPayoutResponseSchema, known, call.time));
  if (idempotencyKey) shop.done.set(idempotencyKey, payout.id);
  return { payout, balance: balance() };
}

export const commissionRoutes = [
  ...collection({
    path: "/commission-plans",
    table: (shop) => shop.commissionPlans,
    record: CommissionPlanResponseSchema,
    create: CreateCommissionPlanSchema,
    update: UpdateCommissionPlanSchema,
    access: { view: "commission.view", create: "salespersons.edit", edit: "salespersons.edit" },
    searched: (plan) => [plan.name],
    reply: ({ shop }, plan) => ({
      ...plan,
      assignedSalespersonCount: shop.salespersons
        .all()
        .filter((person) => person.commissionPlanId === plan.id).length,
    }),
    beforeRemove({ shop }, plan) {
      for (const person of shop.salespersons.all()) {
        if (person.commissionPlanId === plan.id)
          shop.salespersons.change(person.id, { commissionPlanId: null });
      }
    },
  }),
  route("GET /commission-plans/{id}/versions", "commission.view", (call) => {
    const { id, createdAt, ...terms } = call.shop.commissionPlans.find(call.param("id"));
    return [{ ...terms, id, commissionPlanId: id, effectiveFrom: businessDate(createdAt), createdAt }];
  }),
  route("GET /commission/entries", "commission.view", (call) =>
    pageOf(call, matching(call).reverse(), (entry) => entry),
  ),
  route("GET /commission/summary", "commission.view", (call) => {
    const found = matching(call);
    const live = found.filter((entry) => entry.status !== "reversed");
    const paid = live.reduce((total, entry) => total + toPaise(entry.paidAmount), 0n);
    const month = businessDate(call.now).slice(0, 7);
    return {
      totalEarned: toRupees(sum(live)),
      totalPaid: toRupees(paid),
      outstanding: toRupees(sum(live) - paid),
      billsThisMonth: live.filter((entry) => entry.billDate?.startsWith(month)).length,
    };
  }),
  route("GET /commission/balances", "commission.view", balances),
  route("GET /commission/payouts", "commission.view", (call) => {
    const { salespersonId } = call.query;
    const payouts = call.shop.commissionPayouts.all();
    const own = payouts.filter((payout) => !salespersonId || payout.salespersonId === salespersonId);
    return pageOf(call, own.reverse(), (payout) => payout);
  }),
  route("POST /commission/payouts", "commission.pay", pay),
];
