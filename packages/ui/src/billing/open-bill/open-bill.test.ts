/*
 * Takes an open bill through the handoff and back, then looks at what an empty note becomes on a
 * new and on a saved bill.
 */
import { expect, test } from "vitest";
import { rice } from "../cart/cart.fixture.ts";
import { blankBillExtras } from "../cart/extras.ts";
import { cartLineFromItem } from "../cart/line.ts";
import { blankBillParty } from "../cart/party.ts";
import { handoffOfBill, type OpenBill, openBillFrom } from "./open-bill.ts";

test("a bill that goes to another screen and back is the same", () => {
  // Values such as roundOff false and cartDiscount "5" differ from the defaults, so a field lost
  // on the way shows up.
  const bill: OpenBill = {
    ...openBillFrom(null, "invoice"),
    lines: [cartLineFromItem(rice, "2")],
    charges: [{ uid: "c1", label: "Delivery", amount: "40", gstRate: "18" }],
    cartDiscount: "5",
    discountType: "flat",
    roundOff: false,
    party: { customerId: null, name: "Asha", phone: "9847011111" },
    details: { party: { ...blankBillParty, gstin: "29AAAAA0000A1Z5" }, extras: blankBillExtras },
    estimate: { id: "e1", purpose: "convert" },
    note: "Handle with care",
    terms: "Net 7",
    poReference: "PO-7",
    documentDate: "2026-06-12",
    dueDate: "2026-06-19",
    showBankDetails: true,
    tabId: "tab-1",
  };
  // The fallback "estimate" differs from the bill's "invoice": equality also proves that the
  // handed docType wins.
  expect(openBillFrom(handoffOfBill(bill, "flat"), "estimate")).toEqual(bill);
});

test("a new bill takes the shop's notes and terms; a saved one without any keeps none", () => {
  expect(openBillFrom({ note: "" }, "invoice").note).toBeNull();
  // The draft alone marks it as saved, which turns the missing terms into "" and not null.
  const saved = openBillFrom({ note: "", draft: { id: "d1", number: "D-1" } }, "invoice");
  expect([saved.note, saved.terms]).toEqual(["", ""]);
});
