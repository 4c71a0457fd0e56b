import { toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Line } from "../books.ts";
import type { Call } from "../call.ts";
import type { CustomerRow, ItemRow } from "../store.ts";
import { accountFor, post } from "./postings.ts";
import { worthAt } from "./quantities.ts";
import { bookCost } from "./stock.ts";

/** What was there before the shop kept its books here: a debt, money in an account or goods on the shelf. */
export function postOpening(
  call: Call,
  what: { id: string; name: string; date?: string; branchId?: string },
  line: Line,
): void {
  const { id, name, date = businessDate(call.now), branchId = call.branchId } = what;
  if (line.paise === 0n) return;
  const document = { id, number: null, branchId, date, narration: `Opening balance of ${name}` };
  const equity = { accountId: accountFor(call.shop, "opening_balance_equity"), paise: -line.paise };
  post(call, "opening_balance", document, [line, equity]);
}

export const postCustomerOpening = (call: Call, customer: CustomerRow, paise: bigint) =>
  postOpening(call, customer, {
    accountId: accountFor(call.shop, "accounts_receivable"),
    paise,
    customerId: customer.id,
  });

/** Goods that were on the shelf before anybody had said what they cost are worth it from now on. */
export function costOpeningStock(call: Call, item: ItemRow): void {
  const { shop } = call;
  const unitCost = bookCost(shop, item);
  if (!unitCost) return;
  for (const layer of shop.layers.get(item.id) ?? []) {
    const { id, branchId, origin, remaining } = layer;
    if (origin !== "opening_balance" || Number(layer.unitCost) > 0 || remaining <= 0) continue;
    const paise = worthAt(item, remaining, unitCost);
    const worth = toRupees(paise);
    Object.assign(layer, { unitCost, worth });
    const arrival = shop.movements
      .get(item.id)
      ?.flatMap(({ draws }) => draws)
      .find(({ layerId }) => layerId === id);
    if (arrival) arrival.worth = worth;
    postOpening(call, { ...item, branchId }, { accountId: accountFor(shop, "inventory"), paise });
  }
}
