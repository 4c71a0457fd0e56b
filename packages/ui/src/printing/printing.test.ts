/*
 * Checks what the counter can print from its own data: the amounts on a bill, the choice of
 * layout, the cases it must refuse, and the helpers for receipts, error texts, merged jobs, copies
 * and previews. The invoice cases put a bill and layouts into `mirrorOf`, run `renderLocalInvoice`
 * on it and look at the text, the template id or the error that comes back. The remaining cases
 * call one function directly with small literal input. Constants such as `roll`, `asText` and
 * `none` are shared between cases, so changing one moves several expectations.
 */
import { expect, test } from "vitest";
import { BillDetailResponseSchema } from "#shared/commerce/bills.ts";
import { ReceiptDataSchema } from "#shared/printing/payloads.ts";
import { ApiError } from "#ui/api/errors.ts";
import { NoLocalTemplateError, printerErrorText } from "./errors.ts";
import { droppedFieldsNote } from "./left-out-fields.ts";
import { renderLocalInvoice } from "./local-render.ts";
import { mergeHtmlPages, printBatches } from "./merge-pages.ts";
import { billFromOfflineBill, billToReceiptData } from "./offline-bill.ts";
import { parseCopies } from "./print-choices.ts";
import { layoutRecord, mirrorOf, offlineBill, paidMirrorBill, printLayout } from "./printing.fixture.ts";
import { sheetPreviewHtml } from "./sheet-preview.ts";

/**
 * The order here is the order in the expected lines: "9.00||118.00||Paid" reads as CGST 9.00, no
 * IGST, 118.00 paid, nothing due, status Paid.
 */
const money = ["totals.cgst", "totals.igst", "totals.paid", "totals.balanceDue", "payment.status"];
const roll = [layoutRecord("thermal", printLayout("own", money))];
/**
 * Below the first line come the required fields, which these tests do not compare. Trimming drops
 * any padding around the text.
 */
const firstLine = async (...render: Parameters<typeof renderLocalInvoice>) =>
  (await renderLocalInvoice(...render)).body.split("\n")[0]?.trim();
const asText = { format: "thermal-text" } as const;

// Within the state the 18.00 tax is halved, so CGST shows 9.00; to Kerala all of it is IGST. In
// the third case `supplyKind` on the row outweighs the customer's state. In the last, 18.00 paid
// of 118.00 leaves 100.00 due.
test.each([
  ["a paid one", {}, null, "9.00||118.00||Paid"],
  ["one to another state, which the row does not say", {}, "Kerala", "|18.00|118.00||Paid"],
  ["one whose row says it", { supplyKind: "intra" } as const, "Kerala", "9.00||118.00||Paid"],
  [
    "one that only the counter has",
    { pendingSync: true, amountPaid: "18.00" },
    null,
    "9.00||18.00|100.00|Partially paid",
  ],
])("the counter prints its copy of a bill: %s", async (_, change, state, line) => {
  const db = mirrorOf({ bill: { ...paidMirrorBill, ...change }, state, templates: roll });
  expect(await firstLine(db, paidMirrorBill.id, asText)).toBe(line);
});

test.each([
  ["that may carry another GSTIN of the shop", { isOfOtherGstin: true } as const, "another GSTIN"],
  [
    "whose buyer is known by his name alone",
    { customerId: null, customerName: "Rao Stores" },
    "the buyer's details",
  ],
])("an invoice %s waits for the server", async (_, change, reason) => {
  // A usable layout is present, so the refusal can only come from the changed bill.
  const db = mirrorOf({ bill: { ...paidMirrorBill, ...change }, templates: roll });
  await expect(renderLocalInvoice(db, paidMirrorBill.id, asText)).rejects.toThrow(reason);
});

test("the counter's copy of a bill gets its HSN codes from the items and the address from the customer", async () => {
  const layout = printLayout("own", ["customer.address"]);
  // A second block below the text one. Its header is off and it has a single column, so the code
  // stands on a line by itself.
  const codes = {
    id: "b",
    type: "items-table",
    geometry: { x: 0, y: 20, w: 12 },
    table: { columns: [{ id: "h", binding: "line.hsn" }], header: { show: false } },
  };
  // The block with the required fields stays in front; a layout without them would be passed over
  // as incomplete.
  const definition = { ...layout.definition, blocks: [...layout.definition.blocks, codes] };
  const templates = [layoutRecord("thermal", { ...layout, definition })];
  const db = mirrorOf({ bill: paidMirrorBill, state: "Kerala", templates });
  const { body } = await renderLocalInvoice(db, paidMirrorBill.id, asText);
  const lines = body.split("\n").map((line) => line.trim());
  expect(lines[0]).toBe("4, Temple Street, Kerala, 682001");
  // On an array this asks for a whole line equal to "1006", not for one that merely contains it.
  // The code comes from `itemsByIds`.
  expect(lines).toContain("1006");
});

test("the tax of a delivery charge, which the counter's copy does not list, still counts", async () => {
  // The items still list only 100.00 with 18.00 tax, so the other 100.00 and 18.00 belong to the
  // charge. Half of the full 36.00 gives the expected CGST of 18.00; counting the listed lines
  // alone would give 9.00.
  const withFreight = {
    ...paidMirrorBill,
    subtotal: "200.00",
    taxAmount: "36.00",
    total: "236.00",
    amountPaid: "236.00",
  };
  expect(await firstLine(mirrorOf({ bill: withFreight, templates: roll }), paidMirrorBill.id, asText)).toBe(
    "18.00||236.00||Paid",
  );
});

test("a bill just issued here prints what is still due on it", async () => {
  const issued = billFromOfflineBill(offlineBill);
  // Comparing the error and not a success flag makes a failing run show which field does not fit.
  expect(BillDetailResponseSchema.safeParse(issued).error).toBeUndefined();
  // The database holds no bill here, so the one passed as fourth argument has to be used. 118.00
  // less the 50.10 paid in cash leaves 67.90.
  const db = mirrorOf({ templates: roll });
  expect(await firstLine(db, issued.id, asText, issued)).toBe("9.00||50.10|67.90|Partially paid");
});

test("a bill made here is printed again as its customer got it", async () => {
  const issued = {
    ...offlineBill,
    notes: "Deliver by Friday",
    document: { customerGstin: "32AAAAA0000A1Z5", shippingSameAsBilling: true, customFields: [] },
  };
  const fields = ["customer.gstin", "doc.notes", "payment.method"];
  const templates = [layoutRecord("thermal", printLayout("own", fields))];
  // The customer record has a null GSTIN and the surrounding row is fully paid, so the expected
  // values can only come from `issued`.
  const db = mirrorOf({ bill: { ...paidMirrorBill, pendingSync: true, issued }, templates });
  const atFirst = await renderLocalInvoice(db, issued.id, asText, billFromOfflineBill(issued));
  expect(atFirst.body).toContain("32AAAAA0000A1Z5|Deliver by Friday|cash");
  // This time no bill is passed, so the renderer has to find `issued` in the row. The whole result
  // must match the first print, not just its text.
  expect(await renderLocalInvoice(db, issued.id, asText)).toEqual(atFirst);
});

const own = printLayout("own", []);
const preset = printLayout("preset", []);
/**
 * Lacks one required field, the grand total, and so can be read but not used.
 */
const incomplete = printLayout("incomplete", [], ["totals.grandTotal"]);
/**
 * Carries a schema version that this build does not know, so it cannot be read at all.
 */
const newer = { ...own, definition: { schemaVersion: 99 } };
const none = "This counter has not received the shop’s print layouts yet.";

// Each case gives the shop's own layout and the standard one, the id asked for, and then either
// the id that is used or the message of the refusal. An unreadable or incomplete own layout gives
// way to the standard one, and an unknown id to the shop's own.
test.each([
  ["the shop's own", [own, preset], undefined, "own"],
  ["the standard one where it is asked for", [own, preset], "preset", "preset"],
  ["the shop's own where another is asked for", [own, preset], "other", "own"],
  ["the standard one where this build cannot read the shop's", [newer, preset], undefined, "preset"],
  ["the standard one where the shop's lacks the total", [incomplete, preset], undefined, "preset"],
  [
    "none where both lack it",
    [incomplete, incomplete],
    undefined,
    "No layout on this counter can print this document.",
  ],
  ["none where neither can be read", [newer, null], undefined, none],
  ["none before the first sync", null, undefined, none],
] as const)("the layout of an invoice: %s", async (_, layouts, templateId, answer) => {
  // Null stands for no record at all, unlike a record whose layouts are unusable.
  const templates = layouts ? [layoutRecord("page", layouts[0], layouts[1])] : [];
  const db = mirrorOf({ bill: paidMirrorBill, templates });
  const rendered = renderLocalInvoice(db, paidMirrorBill.id, { templateId });
  // Folds both outcomes into one string, so that one table can hold layouts that are found and
  // refusals.
  expect(
    await rendered.then(
      (result) => result.templateId,
      (error) => error.message,
    ),
  ).toBe(answer);
});

test("a bill that the counter does not hold cannot be printed offline", async () => {
  await expect(renderLocalInvoice(mirrorOf({ templates: roll }), paidMirrorBill.id)).rejects.toThrow(
    "This document is not on this counter. Print it once you are back online.",
  );
});

test("the plain receipt says what is due, and nothing once it is paid", () => {
  const shop = { name: "Suvidha Kirana", phone: null, gstin: null };
  const receipt = billToReceiptData(offlineBill, shop, "10 Sep 2026");
  expect(ReceiptDataSchema.safeParse(receipt).error).toBeUndefined();
  expect(receipt).toMatchObject({ number: "C1-7", subtotal: "100.00", balanceDue: "67.90" });
  // Written without decimals on purpose: "118" must settle a total of "118.00", so amounts are
  // compared by value and not as text. Nothing due is null, not "0.00".
  const payments = offlineBill.payments.map((payment) => ({ ...payment, amount: "118" }));
  expect(billToReceiptData({ ...offlineBill, payments }, shop, "").balanceDue).toBeNull();
});

// Printer errors carry a code, a bar and a detail. Only the first bar divides them, so "Tray 1|2"
// stays whole, and an empty detail falls back to a general sentence. The message of an `ApiError`
// is not divided at all.
test.each([
  [
    new Error("timeout|5 s"),
    "The printer did not respond. It may be out of paper or showing an error light.",
  ],
  [new Error("os-error|lp: Tray 1|2 is empty"), "lp: Tray 1|2 is empty"],
  [new Error("os-error|"), "The test page could not be sent."],
  [new NoLocalTemplateError(), none],
  [new ApiError("CONFLICT", "Choose cash|card", 409), "Choose cash|card"],
  [new TypeError("Failed to fetch"), "Could not reach the server. Check the connection and try again."],
  [new TypeError("x is undefined"), "Something went wrong. Please try again."],
])("%s is told as %s", (error, text) => {
  expect(printerErrorText(error)).toBe(text);
});

test("documents printed as one job begin on new sheets, and none follows the last", () => {
  // The upper-case tag checks that the body is found whatever its case, and the text in the style
  // shows whose head is kept.
  const page = (text: string) =>
    `<html><head><style>${text}</style></head><BODY class="a">${text}</BODY></html>`;
  // The head and body tag come from the first document, so style 2 is gone. A document without a
  // body, like "3", is taken whole, and the last one gets no break, which would add an empty
  // sheet.
  expect(mergeHtmlPages([page("1"), page("2"), "3"])).toBe(
    "<html><head><style>1</style><style>@page{@bottom-right{content:none}}@page:first{@bottom-right{content:none}}</style></head>" +
      '<BODY class="a">' +
      '<div style="break-after:page;page-break-after:always">1</div>' +
      '<div style="break-after:page;page-break-after:always">2</div><div>3</div></BODY></html>',
  );
  // A single document comes back unchanged, without the added page style.
  expect(mergeHtmlPages([page("1")])).toBe(page("1"));
  // The limit is in characters: 5 + 4 + 1 fills 10 exactly and still fits. The text of 11 is over
  // the limit by itself, yet it is kept as a batch of its own, and the order stays.
  expect(printBatches(["12345", "6789", "0", "12345678901", "2"], 10)).toEqual([
    ["12345", "6789", "0"],
    ["12345678901"],
    ["2"],
  ]);
});

test("copies lie between one and ten", () => {
  // Numbers out of range go to the nearer end, so "0" gives 1 and "12" gives 10; text that is no
  // number gives 1.
  expect(["0", "12", "3", "", "-4", "x"].map(parseCopies)).toEqual([1, 10, 3, 1, 1, 1]);
});

test("the note on fields left out names six", () => {
  const fields = ["phone", "email", "pan", "website", "city", "state", "pincode", "gstin"];
  // Five names followed by a comma and one before the full stop make six of the eight, which
  // leaves 2 to be counted.
  expect(droppedFieldsNote(fields.map((field) => `shop.${field}`))).toMatch(
    /^Left out because your shop has no value for them: ([^,]+, ){5}[^,]+\. And 2 more\.$/,
  );
});

test("a preview fits a sheet into its frame", () => {
  const html = "<head><style>@page{size:210mm 297mm;margin:8mm 10mm 8mm 10mm}</style></head>";
  expect(sheetPreviewHtml(html, 413)).toContain(
    "html{zoom:0.500}body{width:210mm;min-height:297mm;padding:8mm 10mm 8mm 10mm}",
  );
});
