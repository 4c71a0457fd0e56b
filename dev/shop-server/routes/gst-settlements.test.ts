import { expect, test, vi } from "vitest";
import type { GstSettlementPosition, GstSettlementResponse } from "#shared/accounting/gst-settlements.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { addDays } from "#shared/rules/business-date.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { openShop, today } from "../shop.fixture.ts";

const { shop, till } = await openShop();

const thisMonth = today.slice(0, 7);
const lastMonth = addDays(`${thisMonth}-01`, -1).slice(0, 7);
const position = (period: string, headers = {}) =>
  till
    .call(`GET /api/v1/accounting/gst-settlements/position?period=${period}`, undefined, headers)
    .then(({ data }) => data as GstSettlementPosition);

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
  const whole = await position(thisMonth, { [BRANCH_HEADER]: main?.id });
  expect(await position(thisMonth, { [BRANCH_HEADER]: other?.id })).toEqual(whole);
  expect(sum(whole.credit)).toBeGreaterThan(0n);

  const first = await settle(lastMonth);
  const second = await settle(thisMonth);
  const paid = toPaise(first.totalPaid) + toPaise(second.totalPaid);
  expect(toRupees(paid)).toBe(toRupees(sum(whole.liability) - sum(whole.credit)));

  const early = await till.call(`POST /api/v1/accounting/gst-settlements/${first.id}/void`, {
    reason: "Wrong",
  });
  expect(early.error?.message).toMatch(/later month is settled/);
  await till.get(`POST /api/v1/accounting/gst-settlements/${second.id}/void`, { reason: "Wrong" });
  const open = await position(thisMonth);
  expect(sum(open.liability)).toBe(sum(whole.liability) - sum(first.liability));

  const composition = { gstRegistrationType: "composition", compositionRate: "1" };
  await till.get("PUT /api/v1/settings/company", { value: composition });
  vi.setSystemTime(new Date(`${addDays(`${thisMonth}-28`, 14)}T06:00:00Z`));
  const nextMonth = addDays(`${thisMonth}-28`, 14).slice(0, 7);
  expect([(await position(thisMonth)).blocked, (await position(nextMonth)).blocked]).toEqual([
    null,
    "composition",
  ]);
});
