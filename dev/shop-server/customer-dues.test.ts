/*
 * Checks how money that a customer has paid, or got as store credit, moves between invoices, old
 * debts and the advance that the shop holds. The tests go through the API of one shop that they
 * all share, so each has a buyer of its own. `customer` offers the steps, and its `stands` puts
 * into one string what is due on each invoice and what is held, which is then compared after every
 * change that matters.
 */
import { expect, test } from "vitest";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { BranchList } from "#shared/commerce/branches.ts";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { ReceiptResponse } from "#shared/commerce/receipts.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import type { ReceivablesResponse } from "#shared/reports/party-balances.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { openShop } from "./shop.fixture.ts";

const { till } = await openShop();
const correcting = { allowInvoiceEditing: true, allowEditPaidInvoices: true };
// Without rounding, a due is exactly the price less what was paid. The two editing flags let the
// tests correct invoices that already have money on them.
await till.get("PUT /api/v1/settings/billing", { value: { enableRoundOff: false, ...correcting } });
const { branches } = await till.get<BranchList>("GET /api/v1/branches");
const elsewhere = { [BRANCH_HEADER]: branches[1]?.id ?? "" };

const enter = <Answer>(path: string, body: object = {}, headers: Record<string, string> = {}) =>
  till.get<Answer>(`POST /api/v1${path}`, body, headers);

const FAN = { itemName: "Fan", quantity: "1", uom: "pcs", gstRate: "0", gstType: "exclusive" };
let customers = 0;
/** A customer with a few words for what is done, and one comparison for how all stands. */
async function customer() {
  customers += 1;
  const phone = `90000001${String(customers).padStart(2, "0")}`;
  const { id: customerId } = await enter<{ id: string }>("/customers", { name: `Buyer ${customers}`, phone });
  const bills: BillDetailResponse[] = [];
  return {
    customerId,
    // Makes a draft and issues it. With `paid` left at "0" no payment is sent, so only what the
    // customer has on account can pay. The issued bill is remembered for `stands`.
    async buy(rupees: string, paid = "0", headers = {}) {
      const lines = [{ ...FAN, unitPrice: rupees }];
      const { id } = await enter<{ id: string }>("/bills", { customerId, lines }, headers);
      const payments = Number(paid) ? [{ method: "cash", amount: paid }] : [];
      const bill = await enter<BillDetailResponse>(`/bills/${id}/finalize`, { payments }, headers);
      bills.push(bill);
      return bill;
    },
    pay: (amount: string) => enter<ReceiptResponse>("/receipts", { customerId, method: "upi", amount }),
    giveBack: ({ id: billId, items: [line] }: BillDetailResponse) =>
      enter<ReturnResponse>("/returns", {
        ...{ billId, reason: "defective", refundMethod: "credit" },
        lines: [{ billItemId: line?.id, quantity: "1" }],
      }),
    /** What is due on each invoice, and what the shop holds. */
    async stands() {
      // The answers keep the order in which the invoices were bought, whichever arrives first, so
      // "0.00, 5000.00, holds 0.00" reads from the first invoice to the last.
      const now = bills.map(({ id }) => till.get<BillDetailResponse>(`GET /api/v1/bills/${id}`));
      const { advance } = await till.get<CustomerWithBalanceResponse>(`GET /api/v1/customers/${customerId}`);
      return [...(await Promise.all(now)).map(({ balanceDue }) => balanceDue), `holds ${advance}`].join(", ");
    },
  };
}

test("store credit pays the next invoice, and is owed again when the return is cancelled", async () => {
  const buyer = await customer();
  const { id: returnId } = await buyer.giveBack(await buyer.buy("3716", "3716"));
  expect(await buyer.stands()).toBe("0.00, holds 3716.00");
  const second = await buyer.buy("5000");
  expect(second, "the till's own reply").toMatchObject({ amountPaid: "3716.00", balanceDue: "1284.00" });
  expect(await buyer.stands()).toBe("0.00, 1284.00, holds 0.00");
  // The credit of 3716 was already spent, so cancelling it reopens the second invoice for the full
  // 5000; the first stays paid by its own cash.
  await enter(`/returns/${returnId}/void`, { reason: "It works after all" });
  expect(await buyer.stands()).toBe("0.00, 5000.00, holds 0.00");
});

test("the oldest money goes first, at whichever branch, and what is typed as paid is not taken twice", async () => {
  const buyer = await customer();
  const [first, second] = [await buyer.pay("300"), await buyer.pay("500")];
  // 600 is typed in as paid, so only 400 comes out of the 800 held: 300 empties the first receipt,
  // and 100 is taken from the second, which keeps 400.
  await buyer.buy("1000", "600", elsewhere);
  expect(await buyer.stands()).toBe("0.00, holds 400.00");
  const read = ({ id }: ReceiptResponse) => till.get<ReceiptResponse>(`GET /api/v1/receipts/${id}`);
  expect([await read(first), await read(second)]).toMatchObject([
    { allocatedAmount: "300.00", unallocatedAmount: "0.00" },
    { allocatedAmount: "100.00", unallocatedAmount: "400.00" },
  ]);
  // Typed in twice: the other one pays then.
  await enter(`/receipts/${first.id}/void`, { reason: "Typed twice" });
  // The 300 that the first receipt had paid now comes out of the 400 left on the second, which
  // leaves 100.
  expect(await buyer.stands()).toBe("0.00, holds 100.00");
  await enter(`/receipts/${second.id}/void`, { reason: "Bounced" });
  // No other receipt is left to step in: 400 is due again, and the 600 typed on the invoice still
  // counts.
  expect(await buyer.stands()).toBe("400.00, holds 0.00");
});

test("a cancelled invoice's money pays the next, and neither is paid twice when it is restored", async () => {
  const buyer = await customer();
  const first = await buyer.buy("800", "800");
  await enter(`/bills/${first.id}/void`, { reason: "Wrong goods" });
  await buyer.buy("500");
  expect(await buyer.stands()).toBe("0.00, 0.00, holds 300.00");
  // 500 of the 800 has gone to the second invoice, so the restored one gets only the 300 still
  // held and owes 500.
  await enter(`/bills/${first.id}/restore`);
  expect(await buyer.stands()).toBe("500.00, 0.00, holds 0.00");
});

test("money of a cancelled invoice waits for the next one, and older ones stand among the dues all the same", async () => {
  const buyer = await customer();
  await buyer.buy("1000");
  const { id } = await buyer.buy("1400", "1400");
  // The freed 1400 doesn't settle the older 1000 by itself, and the dues list shows both amounts
  // instead of their difference.
  await enter(`/bills/${id}/void`, { reason: "Wrong customer" });
  expect(await buyer.stands()).toBe("1000.00, 0.00, holds 1400.00");
  const { rows } = await till.get<ReceivablesResponse>("GET /api/v1/accounting/receivables");
  expect(rows.find(({ customerId }) => customerId === buyer.customerId)).toMatchObject({
    ...{ openInvoices: 1, outstanding: "1000.00", advance: "1400.00" },
  });
});

test("an invoice that is corrected to more takes only that from what is held", async () => {
  const buyer = await customer();
  const kept = await buyer.buy("200");
  // An empty `allocations` keeps the whole 500 on account, although 200 is due; `pay` leaves the
  // field out.
  await enter("/receipts", { customerId: buyer.customerId, method: "cash", amount: "500", allocations: [] });
  expect(await buyer.stands(), "kept on account, as was said").toBe("200.00, holds 500.00");
  const sourceLineId = kept.items[0]?.id;
  const lines = [{ ...FAN, unitPrice: "320", sourceLineId }];
  // The invoice grows from 200 to 320, and just those 120 are taken: 500 − 120 = 380, while the
  // older 200 stays due.
  await enter(`/bills/${kept.id}/edit`, { lines });
  expect(await buyer.stands()).toBe("200.00, holds 380.00");
});

test("an old debt without an invoice comes before what is held", async () => {
  const buyer = await customer();
  await till.get(`PATCH /api/v1/customers/${buyer.customerId}`, { openingBalance: "700" });
  // 700 goes to the old debt first, so 300 is left for the invoice of 450, and 150 stays due.
  await buyer.pay("1000");
  await buyer.buy("450");
  expect(await buyer.stands()).toBe("150.00, holds 0.00");
});

test("who is not on file stands among the dues with the unpaid invoice, until it is paid", async () => {
  const receivables = (search: string) =>
    till.get<ReceivablesResponse>(`GET /api/v1/accounting/receivables?search=${search}`);
  // Customers of earlier tests may owe money too, so the total is compared by its growth.
  const before = await receivables("");
  await till.get("PUT /api/v1/settings/billing", {
    value: { autoRegisterWalkIn: false, allowWalkInCredit: true },
  });
  const buyer = { customerName: "Tavish Morwal", customerPhone: "9000000777" };
  const { id } = await enter<{ id: string }>("/bills", { ...buyer, lines: [{ ...FAN, unitPrice: "450" }] });
  const { billNumber } = await enter<BillDetailResponse>(`/bills/${id}/finalize`, { payments: [] });
  const { aging, rows } = await receivables("Tavish");
  expect(rows).toMatchObject([
    {
      ...{ customerId: null, customerName: "Tavish Morwal", phone: "9000000777", outstanding: "450.00" },
      invoice: { id, billNumber, total: "450.00" },
    },
  ]);
  expect(Number(aging.total) - Number(before.aging.total)).toBe(450);

  const { payments } = await enter<BillDetailResponse>(`/bills/${id}/payments`, {
    ...{ method: "cash", amount: "450" },
  });
  expect(await receivables("")).toEqual(before);
  await enter(`/payments/collections/${payments[0]?.id}/void`, { reason: "Another invoice's" });
  expect((await receivables(billNumber ?? "")).rows).toHaveLength(1);
});

test("money that was too much on an invoice and paid a later one is not given back with the next correction", async () => {
  const buyer = await customer();
  const { id, items } = await buyer.buy("300", "300");
  const correct = (unitPrice: string, more = {}) =>
    enter(`/bills/${id}/edit`, { lines: [{ ...FAN, unitPrice, sourceLineId: items[0]?.id }], ...more });
  // The 100 paid too much is kept as an advance, and the next invoice uses it up. Of the 300, only
  // 200 then still belongs to this one.
  await correct("200", { excess: "advance" });
  await buyer.buy("100");
  expect(await buyer.stands()).toBe("0.00, 0.00, holds 0.00");
  expect(await till.get(`GET /api/v1/bills/${id}/editability`)).toMatchObject({
    allocated: "0.00",
    tenders: [{ method: "cash", amount: "200.00" }],
  });
  // 50 more is due, since the 100 has gone to the other invoice, and "refund" finds nothing too
  // much to give back.
  await correct("250", { excess: "refund" });
  expect(await buyer.stands()).toBe("50.00, 0.00, holds 0.00");
});

test("an old debt that two people enter as paid is booked once, unless the rest is meant as an advance", async () => {
  const buyer = await customer();
  await till.get(`PATCH /api/v1/customers/${buyer.customerId}`, { openingBalance: "4099" });
  const payment = { customerId: buyer.customerId, method: "cash", amount: "4099" };
  const asShown = { ...payment, owedAsShown: "4099.00" };
  // `owedAsShown` carries the debt that the person saw. The second receipt with it is refused, as
  // nothing is owed by then; without the field the same 4099 is taken as an advance.
  const pay = async (receipt: object) => (await till.call("POST /api/v1/receipts", receipt)).error;
  expect(await pay(asShown)).toBeUndefined();
  expect(await pay(asShown)).toMatchObject({ code: "CUSTOMER_OWES_LESS", owed: "0.00" });
  expect(await buyer.stands()).toBe("holds 0.00");
  expect(await pay(payment)).toBeUndefined();
  expect(await buyer.stands()).toBe("holds 4099.00");
});
