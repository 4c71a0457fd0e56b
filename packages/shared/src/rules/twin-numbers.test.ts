/*
 * Checks which beginnings of invoice numbers a change would make ambiguous under one GSTIN. Each
 * case lays a partial change over the same shop, which has no twins at the start.
 */
import { expect, test } from "vitest";
import { type InvoiceNumbering, newTwinNumbers } from "./twin-numbers.ts";

const main = { id: "main", registrationId: "ka", invoiceCode: null };
const shop: InvoiceNumbering = {
  prefix: "I",
  branches: [main],
  series: [{ branchId: "main", prefix: "EL" }],
  counterCodes: ["A", "B"],
};
/**
 * A change replaces the whole list of branches, so the existing one has to be repeated.
 */
const withBranch = (invoiceCode: string | null, registrationId = "ka") => ({
  branches: [main, { id: "second", registrationId, invoiceCode }],
});

// Code "A" clashes because the second branch without a counter begins "I-A", just as counter A of
// the main branch does. Only the first new twin is returned, hence "I" for two branches without
// codes.
test.each<[string, Partial<InvoiceNumbering>, string | null]>([
  ["a code of its own", withBranch("SR"), null],
  ["a till's letter as code", withBranch("A"), "I-A"],
  ["no code beside another branch without one", withBranch(null), "I"],
  ["the same under another GSTIN", withBranch("A", "kl"), null],
  ["a series with the standard prefix", { series: [{ branchId: "main", prefix: "I" }] }, "I"],
  ["a standard prefix that a series has", { prefix: "EL" }, "EL"],
  [
    "no standard prefix beside a series with a till's letter",
    { prefix: "", series: [{ branchId: "main", prefix: "B" }] },
    "B",
  ],
])("%s", (_, change, twins) => {
  expect(newTwinNumbers(shop, change)).toBe(twins);
});

test("what a shop has already keeps nobody from another change", () => {
  const old = { ...shop, ...withBranch("A") };
  const third = { id: "third", registrationId: "ka", invoiceCode: "MR" };
  expect(newTwinNumbers(old, { branches: [...old.branches, third] })).toBeNull();
});
