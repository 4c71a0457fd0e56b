import { expect, test } from "vitest";
import { blankBillExtras } from "../cart/extras.ts";
import { blankBillParty } from "../cart/party.ts";
import { openBillFrom } from "../open-bill/open-bill.ts";
import { type InvoiceContent, invoiceRequest } from "./requests.ts";

const draft = { id: "d1", number: "D-1" };

const request = (change: Partial<InvoiceContent> = {}) =>
  invoiceRequest({
    bill: openBillFrom(null, "invoice"),
    details: { party: blankBillParty, extras: blankBillExtras },
    totals: { cartDiscount: "0.00" },
    notes: " Thank you ",
    terms: "",
    bank: { showBankDetails: false, bankAccountId: null },
    ...change,
  });

test("the editor says everything it has a field for, and nothing else", () => {
  const sent = request();
  expect(sent).toMatchObject({
    notes: "Thank you",
    terms: null,
    customerGstin: null,
    showBankDetails: false,
  });
  for (const key of ["roundOff", "priceTierId", "bankAccountId"]) expect(sent).not.toHaveProperty(key);
  const bank = { showBankDetails: false, bankAccountId: "bank" };
  expect(request({ bank })).toMatchObject(bank);
});

test("notes and terms that the shop hides are empty on a new invoice and untouched on a saved one", () => {
  const hidden = { notes: undefined, terms: undefined };
  expect(request(hidden)).toMatchObject({ notes: null, terms: null });
  const sent = request({ ...hidden, bill: openBillFrom({ draft }, "invoice") });
  expect(sent).not.toHaveProperty("notes");
  expect(sent).not.toHaveProperty("terms");
});
