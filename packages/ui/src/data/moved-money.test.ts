import { expect, test } from "vitest";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { keptMoney, movedMoney, movedOn } from "./moved-money.ts";

const paid = <Method extends "cash" | "card">(method: Method, amount: string) => ({
  id: crypto.randomUUID(),
  method,
  amount,
});
const cash = (amount: string) => paid("cash", amount);
const card = (amount: string) => paid("card", amount);

test.each([
  [
    "a refund over two ways",
    [cash("1200"), card("1800")],
    [card("-1800"), cash("-200")],
    ["Given back: Card ₹1,800.00, Cash ₹200.00"],
  ],
  [
    "another way to pay",
    [cash("800")],
    [cash("-800"), card("900")],
    ["Given back: Cash ₹800.00", "Received: Card ₹900.00"],
  ],
  ["refunded and taken again", [cash("500"), cash("-500")], [cash("500")], ["Received: Cash ₹500.00"]],
  ["nothing", [cash("500")], [], []],
])("what a change to a bill moved: %s", (_, before, added, told) => {
  expect(movedMoney(before, [...before, ...added])).toEqual(told);
});

test("what a receipt no longer settles stays on the customer's account, and is not given back", () => {
  const receipt = cash("1000");
  expect(movedMoney([receipt], [{ ...receipt, amount: "800" }])).toEqual([]);
  expect(movedMoney([receipt], [])).toEqual([]);
});

test("what the shop held for the customer brings no money when it pays a corrected bill", () => {
  const at = (time: string) => ({ createdAt: `2027-01-02T${time}Z` });
  const sold = { ...cash("298"), ...at("09:00:00") };
  const advance = { ...cash("200"), ...at("08:00:00") };
  const taken = { ...card("96"), ...at("10:00:00") };
  const bill = (...payments: object[]) =>
    ({
      payments,
      editedAt: "2027-01-02T10:00:00.2Z",
      voidedAt: null,
      restoredAt: null,
    }) as BillDetailResponse;
  expect(movedOn(bill(sold), bill(sold, taken, advance))).toEqual(["Received: Card ₹96.00"]);
});

test("what a customer had paid on a cancelled bill is theirs, and a walk-in has no account", () => {
  const payments = [{ ...cash("1200") }, { ...cash("-200") }] as BillDetailResponse["payments"];
  expect(keptMoney({ customerId: "asha", payments })).toEqual([
    "₹1,000.00 stays on the customer’s account as an advance",
  ]);
  expect(keptMoney({ customerId: null, payments })).toEqual([]);
});
