/*
 * Serves commission plans, the entries salespersons have earned, their balances and their payouts.
 * The entry list and the summary share one filter, so they agree on which entries a query covers.
 * A payout runs through a fixed order: answer a repeated request, check, work out what is owed,
 * post to the journal, store, then remember the request's key in the shop's done map. Changes to a
 * plan's terms are kept as dated versions in commissionTerms, beside the plan record itself.
 */
import { randomUUID } from "node:crypto";
import type { z } from "zod";
import {
  CommissionBalanceQuerySchema,
  CommissionEntryListQuerySchema,
  type CommissionEntryResponse,
  CommissionPayoutListQuerySchema,
  type CommissionPayoutResponse,
  CommissionPayoutResponseSchema,
  type CommissionSummaryQuery,
  CommissionSummaryQuerySchema,
  CreateCommissionPayoutSchema,
} from "#shared/commerce/commission.ts";
import {
  CommissionPlanFieldsSchema,
  CommissionPlanListQuerySchema,
  CommissionPlanResponseSchema,
  CreateCommissionPlanSchema,
  UpdateCommissionPlanSchema,
} from "#shared/commerce/commission-plans.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { type Call, checked } from "../call.ts";
import { collection, holds, inOrder, isWithin, newRecord, pageOf } from "../engine.ts";
import { invalid } from "../refusal.ts";
import { route } from "../router.ts";
import {
  commissionBalances,
  commissionInView,
  commissionOwed,
  datePlanTerms,
  isOpen,
} from "../trade/commission.ts";
import { termsOf } from "../trade/commission-terms.ts";
import { accountFor, moneyAccountFor, post } from "../trade/postings.ts";

/**
 * Starts from the entries that commissionInView gives and narrows them. Status is left to the
 * callers, because the list offers it as a filter while the summary has a rule of its own.
 */
function matching(call: Call, query: CommissionSummaryQuery): CommissionEntryResponse[] {
  const { search, salespersonId, salespersonIds, dateFrom, dateTo } = query;
  // The single id and the list of ids are joined, so a query with both matches any of the people
  // named. An empty result means no filter on people.
  const people = [...(salespersonIds ?? []), ...(salespersonId ? [salespersonId] : [])];
  return commissionInView(call).filter((entry) => {
    // The range is tested on the business day an entry was earned, not on its raw timestamp.
    const day = businessDate(entry.earnedAt);
    return (
      (!search || holds([entry.salespersonName, entry.billNumber, entry.customerName], search)) &&
      (people.length === 0 || people.includes(entry.salespersonId)) &&
      isWithin(day, dateFrom, dateTo)
    );
  });
}

function list(call: Call) {
  const query = call.filters(CommissionEntryListQuerySchema);
  const { status } = query;
  // "unpaid" is not compared with the stored status: isOpen decides it. Any other value apart from
  // "all" must equal the status exactly.
  const found = matching(call, query).filter(
    (entry) => !status || status === "all" || (status === "unpaid" ? isOpen(entry) : entry.status === status),
  );
  const sorted = inOrder(found, query, {
    usual: (entry) => entry.earnedAt,
    // Amounts are text, so they are turned into numbers to sort; as text "100.00" would come
    // before "20.00".
    commission: (entry) => Number(entry.commissionAmount),
    salesperson: (entry) => entry.salespersonName?.toLowerCase() ?? "",
  });
  return pageOf(call, sorted, (entry) => entry);
}

/** What salespersons owe back, since goods were returned after their payout: it is no bill's, nor any day's. */
function owedBack(
  call: Call,
  { salespersonId, salespersonIds, search, dateFrom, dateTo }: CommissionSummaryQuery,
) {
  // Compares the number of branches viewed with the number the caller has. A narrower view gets no
  // share of this debt, since it can't be tied to one branch.
  const isWhole = call.viewedBranches.length === call.ownBranches.length;
  if (!isWhole || search || dateFrom || dateTo) return 0n;
  // Balances below zero alone are added, with the sign turned: "-50.00" and "30.00" give 5000
  // paise, not 2000. A positive balance must not hide what someone else owes back.
  return commissionBalances(call.shop, salespersonId)
    .filter((balance) => !salespersonIds || salespersonIds.includes(balance.salespersonId))
    .map(({ outstanding }) => toPaiseSigned(outstanding))
    .reduce((sum, paise) => (paise < 0n ? sum - paise : sum), 0n);
}

function summary(call: Call) {
  const query = call.filters(CommissionSummaryQuerySchema);
  const found = matching(call, query);
  // A reversed entry counts neither as earned, nor as paid, nor as a bill of this month.
  const live = found.filter((entry) => entry.status !== "reversed");
  const earned = live.reduce((total, entry) => total + toPaise(entry.commissionAmount), 0n);
  // The sum starts from what is owed back, which therefore lowers the outstanding figure: 100.00
  // earned, 60.00 paid on live entries and 20.00 owed back leave 20.00.
  const paid = live.reduce((total, entry) => total + toPaise(entry.paidAmount), owedBack(call, query));
  // Keeps year and month, "2025-03" from "2025-03-14", to match bill dates by prefix. The count
  // still obeys the query's filters, so a range outside this month can bring it to zero.
  const month = businessDate(call.now).slice(0, 7);
  return {
    totalEarned: toRupees(earned),
    totalPaid: toRupees(paid),
    outstanding: toRupees(earned - paid),
    billsThisMonth: live.filter((entry) => entry.billDate?.startsWith(month)).length,
  };
}

/**
 * Nothing is written until every check in this function has passed.
 */
function pay(call: Call) {
  const { idempotencyKey, ...input } = call.read(CreateCommissionPayoutSchema);
  const { shop } = call;
  const salesperson = shop.salespersons.find(input.salespersonId);
  // A function rather than a value, so the reply reads the balance again after the payout is
  // stored.
  const balance = () => commissionBalances(shop, salesperson.id)[0];
  // A repeated key returns the payout made the first time with the balance as it stands now, and
  // posts nothing more.
  const done = shop.commissionPayouts.get(shop.done.get(idempotencyKey ?? ""));
  if (done) return { payout: done, balance: balance() };

  const today = businessDate(call.now);
  const paidAt = input.paidAt ?? today;
  // Someone without a balance row is owed nothing, so the check on the amount refuses any payout
  // to them.
  const owed = balance()?.outstanding ?? "0.00";
  if (toPaise(input.amount) === 0n) throw invalid("Enter what is paid out");
  if (paidAt > today) throw invalid("A payout can't be dated ahead");
  // The balance may be negative after returns, hence the signed reading; the amount is then above
  // it and is refused.
  if (toPaise(input.amount) > toPaiseSigned(owed)) throw invalid(`${salesperson.name} is owed ₹${owed}`);
  // The result is dropped: the lookup is made to check the account before anything is written.
  if (input.paidFromAccountId) shop.moneyAccounts.find(input.paidFromAccountId);
  const known = { ...input, salespersonName: salesperson.name, paidAt };
  const made = newRecord(CommissionPayoutResponseSchema, known, call.time);
  // Worked out before the payout is stored, so the split rests on the debt as it was before this
  // payment.
  const owedAt = commissionOwed(shop, salesperson.id, toPaise(input.amount));
  // The argument is evaluated first, so the journal entry is posted before the payout is stored
  // and the stored row already carries its id.
  const payout = shop.commissionPayouts.put({
    ...made,
    journalEntryId: postPayout(call, made, owedAt, input.paidFromAccountId),
  });
  // Set last, so a request that failed on the way is not remembered as done.
  if (idempotencyKey) shop.done.set(idempotencyKey, payout.id);
  return { payout, balance: balance() };
}

/** Pays what the bills of each branch have made a debt there. */
function postPayout(
  call: Call,
  payout: CommissionPayoutResponse,
  owed: ReturnType<typeof commissionOwed>,
  askedId?: string | null,
): string {
  const { shop, branchId } = call;
  const { id, salespersonName, paidAt, paymentMethod, amount } = payout;
  const document = {
    id,
    number: null,
    branchId,
    date: paidAt.slice(0, 10),
    narration: `Commission of ${salespersonName}`,
  };
  const paise = toPaise(amount);
  // One positive line for each part of the debt and one negative line for the whole amount. They
  // cancel when the parts add up to the payout: 30000 + 20000 - 50000 = 0 paise.
  return post(call, "commission_payment", document, [
    ...owed.map((part) => ({ accountId: accountFor(shop, "commission_payable"), ...part })),
    { accountId: moneyAccountFor(call, branchId, "out", paymentMethod, askedId), paise: -paise },
  ]).id;
}

export const commissionRoutes = [
  ...collection<z.output<typeof CommissionPlanResponseSchema>>({
    path: "/commission-plans",
    table: (shop) => shop.commissionPlans,
    record: CommissionPlanResponseSchema,
    create: CreateCommissionPlanSchema,
    update: UpdateCommissionPlanSchema,
    query: CommissionPlanListQuerySchema,
    access: { view: "commission.view", create: "salespersons.edit", edit: "salespersons.edit" },
    searched: (plan) => [plan.name],
    // The count is worked out for each reply and not stored, so it can't fall behind when a
    // salesperson changes plan.
    reply: ({ shop }, plan) => ({
      ...plan,
      assignedSalespersonCount: shop.salespersons
        .all()
        .filter((person) => person.commissionPlanId === plan.id).length,
    }),
    workOut(call, input, known) {
      // A new plan gets its id here because its terms are filed under that id before this function
      // returns.
      const id = known?.id ?? randomUUID();
      // A change names a part of the plan; what must fit together is the whole.
      const plan = checked(CreateCommissionPlanSchema, { ...known, ...input });
      const terms = termsOf(plan);
      // Terms are compared as JSON text, so a change that leaves them alone, such as a new name,
      // dates no new version.
      if (!known || JSON.stringify(termsOf(known)) !== JSON.stringify(terms)) {
        // Without a date in the input, the new terms count from the current business day.
        const from = CommissionPlanFieldsSchema.shape.effectiveFrom.parse(input.effectiveFrom);
        datePlanTerms(call.shop, id, terms, from ?? businessDate(call.now), call.time);
      }
      return { id, ...terms };
    },
    beforeRemove({ shop }, plan) {
      // Salespersons are released first, so none is left pointing at a plan that is gone. The
      // plan's dated terms go with it.
      for (const person of shop.salespersons.all()) {
        if (person.commissionPlanId === plan.id)
          shop.salespersons.change(person.id, { commissionPlanId: null });
      }
      shop.commissionTerms.delete(plan.id);
    },
  }),
  route("GET /commission-plans/{id}/versions", "commission.view", (call) => {
    const { id } = call.shop.commissionPlans.find(call.param("id"));
    return call.shop.commissionTerms.get(id) ?? [];
  }),
  route("GET /commission/entries", "commission.view", list),
  route("GET /commission/summary", "commission.view", summary),
  route("GET /commission/balances", "commission.view", (call) =>
    commissionBalances(call.shop, call.filters(CommissionBalanceQuerySchema).salespersonId),
  ),
  route("GET /commission/payouts", "commission.view", (call) => {
    const { salespersonId, dateFrom, dateTo } = call.filters(CommissionPayoutListQuerySchema);
    const found = call.shop.commissionPayouts
      .all()
      .filter(
        (payout) =>
          (!salespersonId || payout.salespersonId === salespersonId) &&
          isWithin(payout.paidAt, dateFrom, dateTo),
      );
    // Reverses the table's order. The filter made a new array, so turning it round in place does
    // not disturb the table.
    return pageOf(call, found.reverse(), (payout) => payout);
  }),
  route("POST /commission/payouts", "commission.pay", pay),
];
