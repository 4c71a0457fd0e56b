import { businessDate } from "#shared/rules/business-date.ts";
import type { Line } from "../books.ts";
import type { Call } from "../call.ts";
import type { CustomerRow } from "../store.ts";
import { accountFor, post } from "./postings.ts";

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
