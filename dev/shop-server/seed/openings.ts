import { toPaise } from "#shared/money/paise.ts";
import { addDays, financialYearStartYear } from "#shared/rules/business-date.ts";
import type { Line } from "../books.ts";
import type { Shop } from "../store.ts";
import { accountFor } from "../trade/postings.ts";
import { worthOf } from "../trade/stock.ts";

/** What the shop owned and was owed before its first document: the stock that it counted and its customers' debts. */
export function seedOpenings(shop: Shop, opened: string): void {
  const [main] = shop.branches.all();
  const items = shop.items.all();
  for (const { id, name } of shop.branches.all()) {
    const paise = items.reduce((sum, item) => sum + worthOf(shop, item.id, [id]), 0n);
    postOpening(shop, opened, id, { id, name }, { accountId: accountFor(shop, "inventory"), paise });
  }
  const debtors = accountFor(shop, "accounts_receivable");
  for (const customer of shop.customers.all()) {
    const line = { accountId: debtors, paise: toPaise(customer.openingBalance), customerId: customer.id };
    if (line.paise > 0n) postOpening(shop, opened, main?.id ?? "", customer, line);
  }
}

/** Dated in the year before, so that no statement of this year counts it as a movement. */
export function postOpening(
  shop: Shop,
  opened: string,
  branchId: string,
  { id, name }: { id: string; name: string },
  line: Line,
): void {
  shop.books.post({
    source: { type: "opening_balance", id, number: null },
    branchId,
    date: addDays(`${financialYearStartYear(opened.slice(0, 10))}-04-01`, -1),
    narration: `Opening balance of ${name}`,
    createdAt: opened,
    lines: [line, { accountId: accountFor(shop, "opening_balance_equity"), paise: -line.paise }],
  });
}
