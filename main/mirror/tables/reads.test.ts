/*
 * Puts rows into a mirror and checks what the table readers make of them. Most rows go in through
 * applyPage, the way that a pulled page does; what only the counter itself would write goes in by
 * direct SQL or writeMeta. Each test opens a mirror in a file of its own through temporaryMirror,
 * so no rows pass from one test to another. The order of pulls within a test matters, since later
 * pages add to or change what the earlier ones stored.
 */
import type { Database } from "better-sqlite3";
import { expect, test } from "vitest";
import {
  pulledBill,
  pulledBranch,
  pulledCustomer,
  pulledItem,
  pulledSetting,
} from "#shared/sync/pulled-rows.fixture.ts";
import { META_KEYS, writeMeta } from "../meta.ts";
import { temporaryMirror } from "../temporary-mirror.fixture.ts";
import { applyPage } from "../writers.ts";
import { readBill, readBills } from "./bills.ts";
import { readTillBranch } from "./branches.ts";
import { readCustomer, readCustomers } from "./customers.ts";
import { readInvoiceSeries } from "./invoice-series.ts";
import { readItems, readItemsByIds } from "./items.ts";
import { readMoneyAccounts } from "./money-accounts.ts";
import { readPriceTiers } from "./price-tiers.ts";
import { readSavedAddresses } from "./saved-addresses.ts";
import { readSetting, readSettings } from "./settings.ts";

/**
 * The cursor is merely stamped on the table's sync state and not compared with the former one, so
 * a test can pull the same table as often as it likes.
 */
const pull = (db: Database, table: string, rows: unknown[]) =>
  applyPage(db, table, { rows, deletedIds: [], cursor: "c1" });

test("items are found by every word, in any of their names, code and barcode", () => {
  const db = temporaryMirror();
  pull(db, "items", [
    pulledItem({ id: "1", name: "Rice 50% broken" }),
    pulledItem({ id: "2", name: "Rice 500 g", aliasCode: "R500" }),
    pulledItem({ id: "3", name: "Green tea", barcode: "8901234" }),
    pulledItem({ id: "4", name: "Assam TEA", status: "inactive" }),
    pulledItem({ id: "5", name: "a b c d e f" }),
    pulledItem({ id: "6", name: "हल्दी", displayName: "Haldi 100 g" }),
  ]);
  // An absent status spreads nothing, so the reader gets no status key at all instead of one that
  // holds undefined.
  const find = (search: string, status?: string) =>
    readItems(db, { search, limit: 50, ...(status && { status }) }).map(({ id }) => id);
  // The blank search lists everything in the order of the stored name by code point: "a b c" comes
  // after "Rice", and item 6 stays last although its display name would sort under H. "50%" must
  // not act as a wildcard, or "Rice 500 g" would match too. "rice r5" takes one word from the name
  // and the other from the alias code. The seventh word, "nowhere", is in no item and still does
  // not empty the result, so words after the sixth do not narrow the search.
  expect({
    spaces: find("  "),
    percent: find("50%"),
    words: find("rice r5"),
    barcode: find("1234 tea"),
    anyCase: find("tea"),
    active: find("tea", "active"),
    sixWords: find("a b c d e f nowhere"),
    displayName: find("haldi"),
  }).toEqual({
    spaces: ["4", "3", "1", "2", "5", "6"],
    percent: ["1"],
    words: ["2"],
    barcode: ["3"],
    anyCase: ["4", "3"],
    active: ["3"],
    sixWords: ["5"],
    displayName: ["6"],
  });
});

// Unicode holds the two spellings of each pair to be equivalent: U+0958 is U+0915 with U+093C, and
// U+0BCA is U+0BC6 with U+0BBE. Compared code by code they differ, so the search has to bring the
// stored text and the typed text to one form.
test.each([
  ["\u0958िस्म", "\u0915\u093cिस्म"],
  ["ப\u0bcaன்னி", "ப\u0bc6\u0bbeன்னி"],
])("%s is found as %s, and the other way round: they look the same", (one, other) => {
  const db = temporaryMirror();
  pull(db, "items", [pulledItem({ id: "1", name: one }), pulledItem({ id: "2", name: other })]);
  const find = (search: string) => readItems(db, { search, limit: 50 }).map(({ id }) => id);
  // Sorting the ids keeps the order in which the two spellings are listed out of the check.
  expect([find(one).sort(), find(other).sort()]).toEqual([
    ["1", "2"],
    ["1", "2"],
  ]);
});

test("a name is found by the digits that it was typed with, and by 0 to 9", () => {
  const db = temporaryMirror();
  pull(db, "items", [
    pulledItem({ id: "1", name: "आटा ५ किलो" }),
    pulledItem({ id: "2", name: "आटा 5 किलो" }),
  ]);
  // The search holds the Devanagari five; a length of 2 shows that it also met the row typed with
  // the ASCII 5.
  expect(readItems(db, { search: "आटा ५", limit: 50 }).map(({ id }) => id)).toHaveLength(2);
});

// "12" is inside the barcode 8912345, and Apples comes first by name, so with a limit of 1 a plain
// list by name would give Apples. Equal codes must therefore be ranked ahead before the limit cuts
// the list. Salt has the very code too, but comes up only when inactive items are asked for.
test("the item with the very code comes first, however many others hold the same digits", () => {
  const db = temporaryMirror();
  pull(db, "items", [
    pulledItem({ id: "1", name: "Apples", barcode: "8912345" }),
    pulledItem({ id: "2", name: "Rice", aliasCode: "12" }),
    pulledItem({ id: "3", name: "Salt", barcode: "12", status: "inactive" }),
  ]);
  const first = (status?: string) =>
    readItems(db, { search: "12", limit: 1, ...(status && { status }) }).map(({ name }) => name);
  expect([first(), first("active"), first("inactive")]).toEqual([["Rice"], ["Rice"], ["Salt"]]);
});

test("a read never gives more than it was asked for, nor more than 500 rows", () => {
  const db = temporaryMirror();
  // 600 rows are more than the cap of 500, so the cap shows both in the list and in the lookup by
  // ids.
  const ids = Array.from({ length: 600 }, (_, index) => String(index));
  pull(
    db,
    "items",
    ids.map((id) => pulledItem({ id })),
  );
  // A missing, zero, negative or NaN limit and one below 1 all read a single row, and 10.7 is cut
  // down to 10. The negative one matters most: SQLite takes a LIMIT below zero as no limit at all.
  const limits = [undefined, 0, -5, Number.NaN, 0.5, 10.7, 5000];
  expect(limits.map((limit) => readItems(db, { ...(limit !== undefined && { limit }) }).length)).toEqual([
    1, 1, 1, 1, 1, 10, 500,
  ]);
  expect(readItemsByIds(db, ids).length).toBe(500);
  // An id that is not stored is left out of the result; it gives neither an error nor an empty
  // entry.
  expect(readItemsByIds(db, ["7", "nowhere"]).map(({ id }) => id)).toEqual(["7"]);
});

test("a customer merged on the server is off the list and still answers by the id that bills carry", () => {
  const db = temporaryMirror();
  // The payment mode "barter" does not stop the page, and it does not come out again: the customer
  // read below equals the fixture built without it.
  pull(db, "customers", [
    { ...pulledCustomer({ id: "c1", name: "Asha", phone: "9000000001" }), defaultPaymentMode: "barter" },
    pulledCustomer({ id: "c2", name: "Ravi", defaultPaymentMode: "credit" }),
  ]);
  // The mark is set by SQL because an id among a page's deletedIds would remove the customer's row
  // altogether, and nothing would be left to answer for c2.
  db.exec("UPDATE customers SET deleted_at = '2026-07-01' WHERE id = 'c2'");
  expect(readCustomers(db, { limit: 10 })).toEqual([
    pulledCustomer({ id: "c1", name: "Asha", phone: "9000000001" }),
  ]);
  expect(readCustomer(db, "c2")).toMatchObject({ name: "Ravi", defaultPaymentMode: "credit" });
  expect(readCustomer(db, "c3")).toBeNull();
});

/**
 * Writes a bill with one line into the counter's own tables, while pulled bills are kept in
 * mirror_bills. The id doubles as number and idempotency key. A null syncedAt makes the bill one
 * that the server has not confirmed yet. "Own line" and the total of 10.00 tell this copy from the
 * pulled one, whose line is "Tea" and whose total is 105.00.
 */
function addOwnBill(db: Database, id: string, createdAt: string, syncedAt: string | null) {
  db.prepare(
    `INSERT INTO bills (id, number, series_code, financial_year, seq, customer_name, subtotal, tax_amount, total,
       status, created_at_client, finalized_at, synced_at, idempotency_key)
     VALUES (?, ?, 'A', '2627', 1, 'Own copy', '10.00', '0.00', '10.00', 'finalized', ?, ?, ?, ?)`,
  ).run(id, id, createdAt, createdAt, syncedAt, id);
  db.prepare(
    `INSERT INTO bill_items (id, bill_id, name, quantity, uom, base_quantity, unit_price, gst_rate, gst_type,
       tax_amount, line_total, line_no) VALUES (?, ?, 'Own line', '1', 'PCS', '1', '10', '0', 'inclusive', '0', '10', 1)`,
  ).run(`${id}-own`, id);
}

test("bills come newest first, each once, and the server's copy wins", () => {
  const db = temporaryMirror();
  pull(db, "bills", [
    pulledBill({ id: "b1", createdAt: "2026-07-01T10:00:00.000Z", customerPhone: "9000000001" }),
    pulledBill({ id: "b3", createdAt: "2026-07-03T10:00:00.000Z", status: "voided", taxPolicy: "regular" }),
  ]);
  // b3 now exists in both places, b2 only here though already synced, and b4 only here and not yet
  // synced; b1 is known from the server alone.
  addOwnBill(db, "b3", "2026-07-03T10:00:00.000Z", "2026-07-03T10:05:00.000Z");
  addOwnBill(db, "b2", "2026-07-02T10:00:00.000Z", "2026-07-02T10:05:00.000Z");
  addOwnBill(db, "b4", "2026-07-04T10:00:00.000Z", null);
  db.exec(`INSERT INTO payments (id, bill_id, mode, amount, created_at_client, idempotency_key)
    VALUES ('p1', 'b4', 'cash', '4.10', '', 'p1'), ('p2', 'b4', 'upi', '3.20', '', 'p2')`);

  // Each bill becomes one string of id, status, pendingSync and the name of its first line, which
  // shows at once which copy was read.
  const shown = (search?: string, limit = 10) =>
    readBills(db, { limit, ...(search && { search }) }).map(({ id, status, pendingSync, items }) =>
      [id, status, pendingSync, items[0]?.name].join(" "),
    );
  // b3 appears once, as voided and with the line "Tea", so the pulled copy hides the counter's own
  // finalized one. Only b4 is pending.
  expect(shown()).toEqual([
    "b4 finalized true Own line",
    "b3 voided false Tea",
    "b2 finalized false Own line",
    "b1 finalized false Tea",
  ]);
  // The first two are one own bill and one pulled bill, so the limit has to cut the merged list
  // and not each source by itself.
  expect(shown(undefined, 2)).toEqual(shown().slice(0, 2));
  // No single field holds "own b2": the first word is in the customer name "Own copy", the second
  // in the number.
  expect(shown("own b2")).toEqual(["b2 finalized false Own line"]);
  expect(shown("9000000001")).toEqual(["b1 finalized false Tea"]);

  // The total of 105.00 shows that a lookup by number prefers the server's copy as well.
  expect(readBill(db, { number: "b3" })).toMatchObject({
    status: "voided",
    total: "105.00",
    taxPolicy: "regular",
  });
  // The amount paid is the sum of the two payments, 4.10 + 3.20 = 7.30.
  expect(readBill(db, { id: "b4" })).toMatchObject({
    pendingSync: true,
    amountPaid: "7.30",
    customerPhone: null,
    createdAt: "2026-07-04T10:00:00.000Z",
  });
  // Without any payment rows the sum reads as "0.00" and not as null.
  expect(readBill(db, { id: "b2" })).toMatchObject({ amountPaid: "0.00" });
  // A bill that was pulled without a tax policy lacks the property altogether.
  expect(readBill(db, { id: "b1" })).not.toHaveProperty("taxPolicy");
  // No key, empty keys and an unknown id all answer null; an empty string must not be taken for a
  // key to look up.
  expect([readBill(db, {}), readBill(db, { id: "", number: "" }), readBill(db, { id: "b9" })]).toEqual([
    null,
    null,
    null,
  ]);
});

test("the till branch's registration decides what offline documents are taxed under", () => {
  const db = temporaryMirror();
  const company = { businessName: "Annapurna", gstin: "23COMPANY", gstFrom: "2020-01-01", state: "Goa" };
  pull(db, "settings", [pulledSetting("s1", "company", company), pulledSetting("s2", "billing", { a: 1 })]);
  // A section of the branch scope under the same key "billing" must not replace the company's:
  // readSettings selects the company scope only, so a stays 1.
  pull(db, "settings", [{ ...pulledSetting("s3", "billing", { a: 2 }), scope: "branch", scopeId: "x" }]);
  // The value "{" is no complete JSON, so parsedSection gives undefined and readSettings leaves
  // the key out, while the other sections are still read.
  db.exec("INSERT INTO settings VALUES ('s4', 'company', '', 'broken', '{', '')");
  expect(readSettings(db)).toEqual({ company, billing: { a: 1 } });
  expect([readSetting(db, "company"), readSetting(db, "broken"), readSetting(db, "none")]).toEqual([
    company,
    null,
    null,
  ]);

  // A single active branch is taken for the till's own without any enrolment. From here on its
  // registration replaces the company's, while the business name is still the company's.
  pull(db, "branches", [
    pulledBranch({ id: "b1", gstin: "23BRANCH", state: "Kerala", gstFrom: "2026-04-01" }),
  ]);
  expect(readSettings(db).company).toEqual({
    businessName: "Annapurna",
    gstin: "23BRANCH",
    gstFrom: "2026-04-01",
    gstRegistrationType: "regular",
    state: "Kerala",
  });

  // Two active branches: none can be told to be this counter's, until the enrolment names one.
  pull(db, "branches", [pulledBranch({ id: "b2", scheme: "unregistered" })]);
  expect(readTillBranch(db)).toBeNull();
  expect(readSettings(db).company).toEqual(company);
  writeMeta(db, META_KEYS.branchId, "b2");
  expect(readTillBranch(db)).toMatchObject({ id: "b2", numberMode: "counter_offline" });
  // The company's GSTIN and its starting date are gone and not inherited, because
  // underRegistrationOf strips them before it adds what the branch has. The state is not stripped,
  // so "Goa" stays where the branch gives none.
  expect(readSettings(db).company).toEqual({
    businessName: "Annapurna",
    gstRegistrationType: "unregistered",
    state: "Goa",
  });
});

// The last value of each case is true or undefined, not false, and toBe tells undefined from
// false: a bill of the counter's own GSTIN carries no mark.
test.each([
  ["this counter's own letter", { number: "I-SR-A-26-000001", seriesCode: "A" }, undefined],
  ["a letter of the same GSTIN", { number: "I-SR-B-26-000001", seriesCode: "B" }, undefined],
  ["the other GSTIN's code", { number: "I-KO-26-000001", seriesCode: null }, true],
  ["no code at all", { number: "I-26-000001", seriesCode: null }, true],
  ["a series of this branch", { invoiceSeriesId: "own" }, undefined],
  ["a series of the other GSTIN", { invoiceSeriesId: "other" }, true],
])("whether a bill is of another GSTIN than the counter's is told by its number: %s", (_, bill, isOther) => {
  const db = temporaryMirror();
  // Two branches are pulled below, so the stored branch id is what tells which of them is this
  // counter's.
  writeMeta(db, META_KEYS.branchId, "b1");
  writeMeta(db, META_KEYS.seriesCode, "A");
  // The branches differ in invoice code and in registration: b2 is put under r2, while b1 keeps
  // the one from the fixture.
  pull(db, "branches", [
    pulledBranch({ id: "b1", invoiceCode: "SR" }),
    pulledBranch({ id: "b2", invoiceCode: "KO", registrationId: "r2" }),
  ]);
  const series = { updatedAt: "", prefix: "EL", name: "", isDefault: false, retired: false };
  // For the last two cases, "own" leads to the counter's branch b1 and "other" to b2 under the
  // other registration.
  pull(db, "invoiceSeries", [
    { ...series, id: "own", branchId: "b1" },
    { ...series, id: "other", branchId: "b2" },
  ]);
  pull(db, "bills", [pulledBill({ id: "x", ...bill })]);
  expect(readBill(db, { id: "x" })?.isOfOtherGstin).toBe(isOther);
});

test("saved addresses are searched by the whole text, where a percent sign stands for anything", () => {
  const db = temporaryMirror();
  const parts = [{ key: "city", value: "Indore" }];
  pull(db, "savedAddresses", [
    { id: "1", updatedAt: "", name: "Block 5, 2nd floor 0", phone: null, parts },
    { id: "2", updatedAt: "", name: "Gate", phone: "9000000001", parts },
  ]);
  const find = (search: string) => readSavedAddresses(db, { search, limit: 9 }).map(({ id }) => id);
  // A blank search is trimmed to nothing and lists both. "5%0" becomes the pattern %5%0%, which
  // fits "Block 5, 2nd floor 0", and "0001" is found in the phone number of the second address.
  expect([find(" "), find("5%0"), find("0001")]).toEqual([["1", "2"], ["1"], ["2"]]);
  expect(readSavedAddresses(db, {})[0]?.parts).toEqual(parts);
});

// SQLite keeps flags as 1 and 0, so equality with the sent rows shows that the readers turn them
// back into booleans. It also shows that a null branch stays null, that the account number "0012"
// keeps its zeros and that a retired series is still listed.
test("the small tables come back as the server sent them", () => {
  const db = temporaryMirror();
  const tier = { id: "t1", updatedAt: "1", name: "Wholesale", isDefault: true };
  const series = {
    id: "s1",
    updatedAt: "2",
    branchId: "b1",
    prefix: "WH",
    name: "Wholesale",
    isDefault: false,
    retired: true,
  };
  const account = {
    id: "a1",
    updatedAt: "3",
    kind: "bank",
    code: "1010",
    name: "Bank",
    bankName: "Bank of Indore",
    accountName: "Annapurna",
    accountNumber: "0012",
    ifsc: "BOIN0000001",
    bankAccountType: "current",
    upiId: "shop@boi",
    branchId: null,
    showOnInvoice: true,
    isInvoiceDefault: false,
    isActive: true,
    isSystem: false,
  };
  pull(db, "priceTiers", [tier]);
  pull(db, "invoiceSeries", [series]);
  pull(db, "moneyAccounts", [account]);
  expect([readPriceTiers(db), readInvoiceSeries(db), readMoneyAccounts(db)]).toEqual([
    [tier],
    [series],
    [account],
  ]);
});
