/*
 * Tests the settling of GST through the shop's API, and the proposed set-off directly as a
 * function. The first test follows two months from position to payment, voids the later one and
 * then changes the scheme. The table of cases checks the set-off against the shared rules, and the
 * last test sells from a branch in a union territory. The shop and the clock are shared, so what
 * an earlier test changes is still there for a later one.
 */
import { expect, test, vi } from "vitest";
import type { AccountBalancesResponse } from "#shared/accounting/account-ledgers.ts";
import type { GstSettlementPosition, GstSettlementResponse } from "#shared/accounting/gst-settlements.ts";
import type { Branch } from "#shared/commerce/branches.ts";
import { gstPayableAfterSetoff, validateGstSetoff } from "#shared/documents/gst-setoff.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import type { AccountingOverview } from "#shared/reports/accounting-overview.ts";
import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { seededGstin } from "../seed/ids.ts";
import { openShop, today } from "../shop.fixture.ts";
import { proposedSetoff } from "./gst-settlements.ts";

const { shop, till } = await openShop();

const thisMonth = today.slice(0, 7);
/**
 * The day before the first of this month lies in the last one: from 2026-12-01 back to 2026-11-30,
 * cut to 2026-11.
 */
const lastMonth = addDays(`${thisMonth}-01`, -1).slice(0, 7);
const position = (period: string, headers = {}) =>
  till
    .call(`GET /api/v1/accounting/gst-settlements/position?period=${period}`, undefined, headers)
    .then(({ data }) => data as GstSettlementPosition);

/**
 * Settles a month just as the server proposes it, without interest or late fee, out of the first
 * bank account.
 */
async function settle(period: string): Promise<GstSettlementResponse> {
  const { registration, proposed } = await position(period);
  return till.get("POST /api/v1/accounting/gst-settlements", {
    ...{ registrationId: registration.id, period, setoff: proposed, paymentDate: today },
    paidFromAccountId: shop.state.shop.moneyAccounts.all().find(({ kind }) => kind === "bank")?.id,
  });
}

const sum = ({ igst, cgst, sgst }: { igst: string; cgst: string; sgst: string }) =>
  [igst, cgst, sgst].reduce((total, amount) => total + toPaise(amount), 0n);

test("input credit pays first, for the whole registration, and months are settled in their order", async () => {
  const [main, other] = shop.state.shop.branches.all();
  // Asked from two branches, the position must be the same, because it belongs to their
  // registration.
  const whole = await position(thisMonth, { [BRANCH_HEADER]: main?.id });
  expect(await position(thisMonth, { [BRANCH_HEADER]: other?.id })).toEqual(whole);
  expect(sum(whole.credit)).toBeGreaterThan(0n);

  const due = async () => {
    const { gstPayable, gstDueDate } = await till.get<AccountingOverview>("GET /api/v1/accounting/overview");
    return [gstPayable, gstDueDate];
  };
  // The earliest month that owes something comes first, with its own sum and day.
  const [asked, dueDay = ""] = await due();
  // Tax falls due on the 20th of the month after its own, so the day before the first of the due
  // month leads back to the month that owes.
  const { liability, credit } = await position(addDays(`${dueDay.slice(0, 7)}-01`, -1).slice(0, 7));
  // Last month's tax would be due on this month's 20th itself, so an earlier day shows that an
  // older month is still open. ISO dates compare rightly as text.
  expect([asked, dueDay < `${thisMonth}-20`]).toEqual([toRupees(sum(liability) - sum(credit)), true]);
  const first = await settle(lastMonth);
  // Five days after the 28th is in the next month whatever the month's length, so this is the due
  // day of this month's tax.
  expect((await due())[1]).toBe(`${addDays(`${thisMonth}-28`, 5).slice(0, 7)}-20`);
  const second = await settle(thisMonth);
  // The position read at the start already held the open months before it, so both payments
  // together come to its net sum.
  const paid = toPaise(first.totalPaid) + toPaise(second.totalPaid);
  expect(toRupees(paid)).toBe(toRupees(sum(whole.liability) - sum(whole.credit)));

  const early = await till.call(`POST /api/v1/accounting/gst-settlements/${first.id}/void`, {
    reason: "Wrong",
  });
  expect(early.error?.message).toMatch(/later month is settled/);
  await till.get(`POST /api/v1/accounting/gst-settlements/${second.id}/void`, { reason: "Wrong" });
  const open = await position(thisMonth);
  // The first settlement still stands, so what it cleared stays out of the reopened month.
  expect(sum(open.liability)).toBe(sum(whole.liability) - sum(first.liability));

  const composition = { gstRegistrationType: "composition", compositionRate: "1" };
  await till.get("PUT /api/v1/settings/company", { value: composition });
  // Fourteen days after the 28th is between the 11th and the 14th of the next month. This month
  // has regular bills and can still be settled; the next has none, so the new scheme blocks it.
  vi.setSystemTime(new Date(`${addDays(`${thisMonth}-28`, 14)}T06:00:00Z`));
  const nextMonth = addDays(`${thisMonth}-28`, 14).slice(0, 7);
  expect([(await position(thisMonth)).blocked, (await position(nextMonth)).blocked]).toEqual([
    null,
    "composition",
  ]);
});

// The columns are owed, held and left to pay, each as IGST, CGST, SGST. In the last case 200 of
// IGST credit leaves 300 of IGST owed; CGST's 300 pays its own 100 first and then 200 of that, so
// 100 of IGST remains.
test.each([
  ["only SGST lacks credit", [0n, 1000n, 1000n], [1000n, 900n, 0n], [0n, 0n, 100n]],
  ["IGST is owed, too", [500n, 1000n, 1000n], [1000n, 1000n, 400n], [0n, 0n, 100n]],
  ["more credit than tax", [100n, 100n, 100n], [1000n, 1000n, 0n], [0n, 0n, 0n]],
  ["CGST's credit pays the IGST that is left", [500n, 100n, 100n], [200n, 300n, 0n], [100n, 0n, 100n]],
] as const)("the proposed set-off is allowed, and the least is paid in cash: %s", (_, owed, held, paid) => {
  const heads = ([igst, cgst, sgst]: readonly [bigint, bigint, bigint]) => ({ igst, cgst, sgst }) as never;
  const setoff = proposedSetoff(heads(owed), heads(held));
  expect(validateGstSetoff(heads(owed), heads(held), setoff)).toBeNull();
  expect(gstPayableAfterSetoff(heads(owed), setoff)).toEqual(heads(paid));
});

test("a union territory's half of the tax stands in its own account, and is settled like a state's", async () => {
  // The branch brings a regular registration of its own, although the first test left the company
  // on the composition scheme.
  const registration = { gstin: seededGstin("04AAPFU0939F1Z"), scheme: "regular" };
  const asked = { name: "Sector 17", isTrading: true, newRegistration: registration };
  const { id, registrationId } = await till.get<Branch>("POST /api/v1/branches", asked);
  const there = { [BRANCH_HEADER]: id };
  const lamp = { itemName: "Lamp", quantity: "1", unitPrice: "100", uom: "pcs", gstRate: "18" };
  const lines = [{ ...lamp, gstType: "exclusive" }];
  const draft = await till.get<{ id: string }>("POST /api/v1/bills", { lines }, there);
  // The lamp costs 100 with 18% on top, so 118 pays the bill in full and each half of the tax is
  // 9.00.
  const payments = [{ method: "cash", amount: "118" }];
  await till.get(`POST /api/v1/bills/${draft.id}/finalize`, { payments }, there);
  const { rows } = await till.get<AccountBalancesResponse>(
    "GET /api/v1/accounting/trial-balance",
    undefined,
    there,
  );
  const taxes = rows
    .filter(({ name }) => name.startsWith("Output"))
    .map(({ name, credit }) => [name, credit]);
  expect(taxes).toEqual([
    ["Output CGST", "9.00"],
    ["Output UTGST", "9.00"],
  ]);
  // The first test moves the clock, so the month is read anew and not taken from `today`.
  const query = `period=${businessToday().slice(0, 7)}&registrationId=${registrationId}`;
  const { monthOutput } = await till.get<GstSettlementPosition>(
    `GET /api/v1/accounting/gst-settlements/position?${query}`,
  );
  // The position knows three heads, and the union territory's half is reported under sgst.
  expect(monthOutput).toMatchObject({ cgst: "9.00", sgst: "9.00" });
});
