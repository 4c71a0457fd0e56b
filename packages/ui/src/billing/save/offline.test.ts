import { QueryClient } from "@tanstack/react-query";
import { expect, test } from "vitest";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { OfflineCartSchema } from "#shared/sync/offline-documents.ts";
import { rice } from "../lines/cart.fixture.ts";
import { blankCharge } from "../lines/charges.ts";
import { blankCartLine, type CartLine, cartLineFromItem } from "../lines/line.ts";
import { setLineUnit } from "../lines/prices.ts";
import { mergeTendersByMethod, paymentsAfterCorrection } from "../reckoning/tenders.ts";
import { cartTotals } from "../reckoning/totals.ts";
import {
  buildOfflineBillPayload,
  type OfflineBillInput,
  type OfflineCheck,
  offlineBlockReason,
  offlineDraftPayload,
  offlineNote,
} from "./offline.ts";
import { salespersonNameFromCache } from "./salesperson-name.ts";

const line = cartLineFromItem(rice);
const batch: CartLine = { ...line, batchId: "b" };
const boxed = setLineUnit(line, "ten");
const perBag: CartLine = { ...line, priceUnitFactor: "50" };
const custom = blankCartLine();
const charges = [blankCharge()];
const device = { enrolled: true, seriesCode: "C1" };

test.each<[string | null, Partial<OfflineCheck>]>([
  ["This device cannot bill offline", { supported: false, lines: [custom] }],
  ["has not been activated", { device: { enrolled: true, seriesCode: null }, lines: [custom] }],
  ["“-” is a custom line", { lines: [boxed, custom], charges }],
  ["extra charges", { lines: [boxed], charges }],
  ["“Rice” is being sold in box", { lines: [perBag, boxed] }],
  ["“Rice” is priced per a different unit", { lines: [batch, perBag] }],
  ["of its own", { documentDate: "2020-12-25" }],
  ["bank account of its own", { hasOwnBank: true }],
  [null, { documentDate: "2026-06-17" }],
  ["picks a specific batch", { lines: [batch], redeemPoints: 5 }],
  ["redeems loyalty points", { redeemPoints: 5 }],
  [null, {}],
])("the first reason against billing offline: %s", (reason, cart) => {
  itIsNoon("2026-06-17");
  const found = offlineBlockReason({ lines: [line], charges: [], device, supported: true, ...cart });
  if (reason === null) expect(found).toBeNull();
  else expect(found).toContain(reason);
});

test("a bill leaves for the offline counter with its own fields, worked out", () => {
  const itemId = "018f3b6e-0000-7000-8000-000000000001";
  const field = (key: string, fieldType: "number" | "formula", formula: string | null) =>
    ({ key, label: key, fieldType, formula, options: null, isActive: true }) as CustomFieldDefResponse;
  const lines = [{ ...line, itemId, quantity: "2", description: "Lot 7", customFields: { weight: "4" } }];
  const bill: OfflineBillInput = {
    lines,
    lineFields: [field("weight", "number", null), field("rate", "formula", "{amount} / {custom.weight}")],
    billFields: [field("fee", "formula", "{total} * 0.1")],
    party: { customerId: null, name: " Ravi ", phone: "" },
    salespersonId: "",
    salespersonName: null,
    billedByName: "Anil",
    totals: cartTotals(lines, { roundOff: false }),
    notes: offlineNote(
      { note: null, terms: "Net 7", poReference: " PO-7 ", screen: "invoice" },
      { notes: "Thank you", terms: "No returns." },
    ),
    convertedFromEstimateId: null,
    payments: [{ method: "upi", amount: "200", moneyAccountId: itemId }],
    document: null,
  };
  const cart = buildOfflineBillPayload(bill);
  expect(OfflineCartSchema.safeParse(cart).error).toBeUndefined();
  expect(cart).toMatchObject({
    lines: [{ quantity: "2", description: "Lot 7", customFields: [{ value: 4 }, { value: "50.00" }] }],
    customerName: "Ravi",
    notes: "PO / Ref. No.: PO-7\nThank you\nNet 7",
    payments: [{ method: "upi", amount: "200", reference: null }],
    document: { customFields: [{ key: "fee", value: "20.00" }] },
  });
  expect(cart).not.toHaveProperty("invoiceSeriesId");
  const long = { note: "n".repeat(1000), terms: "No returns.", poReference: "PO-7" };
  const noteOn = (screen: "invoice" | "pos") =>
    offlineNote({ ...long, screen }, { notes: "", terms: "No returns." });
  expect(() => buildOfflineBillPayload({ ...bill, notes: noteOn("invoice") })).toThrow("Shorten the note");
  // Nobody could do so at the point of sale, where an estimate has brought it.
  expect(buildOfflineBillPayload({ ...bill, notes: noteOn("pos") }).notes).toHaveLength(1000);
});

test("a draft made offline says in its note what it has no field for", () => {
  const document = {
    ...{ customerGstin: "32ABCDE1234F1Z5", billingAddressLine1: "12 MG Road", billingCity: "Kochi" },
    vehicleNumber: "KL 07 AB 1234",
    customFields: [{ key: "site", label: "Site", fieldType: "text", value: "North gate" } as const],
  };
  const noteFor = (customerId: string | null) =>
    offlineDraftPayload({
      ...{ lines: [line], lineFields: [], billFields: [], payments: [], notes: "Call first", document },
      ...{ salespersonId: "", salespersonName: null, billedByName: null, convertedFromEstimateId: null },
      party: { customerId, name: "Ravi", phone: "" },
      totals: cartTotals([line], { roundOff: false }),
    }).notes;
  const [own, address] = ["Vehicle No.: KL 07 AB 1234\nSite: North gate", "12 MG Road\nKochi"];
  expect(noteFor(null)).toBe(`Call first\n${address}\nGSTIN: 32ABCDE1234F1Z5\n${own}`);
  expect(noteFor("c1")).toBe(`Call first\n${own}`);
});

test("an edited bill's payments are one a method, and stay out while they may not change", () => {
  const payments = [
    { method: "cash", amount: "100.00" },
    { method: "upi", amount: "20" },
    { method: "cash", amount: "50.50", moneyAccountId: "till" },
  ] as const;
  const merged = [
    { method: "cash", amount: "150.50", moneyAccountId: "till" },
    { method: "upi", amount: "20.00" },
  ];
  expect(mergeTendersByMethod(payments)).toEqual(merged);
  const paid = { tenders: [{ method: "cash", amount: "1000" }], allocated: "0" } as const;
  const editability = { ...paid, tenders: [...paid.tenders] };
  expect(paymentsAfterCorrection("800", payments, { ...editability, allowTenders: true })).toEqual({
    tenders: { tenders: merged },
    excess: "0.00",
    paid: [...merged, { amount: "0" }],
  });
  expect(paymentsAfterCorrection("800", payments, { ...editability, allowTenders: false })).toEqual({
    tenders: {},
    excess: "200.00",
    paid: [...paid.tenders, { amount: "0" }],
  });
});

test("a salesperson is named from whatever list was read", () => {
  const cache = new QueryClient();
  cache.setQueryData(["salespersons", "count"], 4);
  cache.setQueryData(["salespersons", "list", {}], { pages: [{ items: [{ id: "s1", name: "Mani" }] }] });
  expect(["s1", "s2", ""].map((id) => salespersonNameFromCache(cache, id))).toEqual(["Mani", null, null]);
});
