/*
 * Checks what a bill becomes when it is made into a document, and how that document fits a layout.
 * Most tests alter the sample bill, pass it through invoiceToDocument and compare only the fields
 * in question. The amounts are chosen so that a wrong order of rounding, splitting or adding shows
 * in the result. The last tests take the helpers for custom fields, amounts and the choice of a
 * layout by themselves.
 */
import { expect, test } from "vitest";
import type { MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { settlementRows, showsSettlement } from "#shared/documents/data.ts";
import { TemplateDefinitionSchema } from "#shared/templates/definition.ts";
import { customFieldTexts } from "./bill-details.ts";
import { moneyText, numberIn } from "./display-texts.ts";
import { invoiceToDocument, type PrintableBill } from "./invoice.ts";
import { type Layout, layoutOrStandard, renderTemplate } from "./render.ts";
import { sampleBill, sampleContext } from "./sample-bill.ts";

/**
 * Shared by the tests below; one that needs another shop makes its own copy.
 */
const context = sampleContext();
const document = (bill: PrintableBill, returns?: ReturnResponse[]) =>
  invoiceToDocument(bill, context, returns);

// Only the keys named in a row are compared, so each row tells just what its kind of bill changes.
test.each([
  ["a draft", { status: "draft", draftNumber: "D-7" } as const, { title: "DRAFT", number: "D-7" }],
  ["a composition dealer's", { taxPolicy: "composition" } as const, { title: "Bill of Supply" }],
  ["one from before the registration", { taxPolicy: "none" } as const, { title: "Invoice" }],
  ["an ordinary one", {}, { title: "Tax Invoice", number: "INV/2627/0042", declaration: null }],
])("the title of %s", (_, given, doc) => {
  expect(document(sampleBill(given)).doc).toMatchObject(doc);
});

test("an old tax invoice keeps its GST when the shop has given up its registration, and a new bill has none", () => {
  // With an empty GSTIN, capabilitiesFromContext gives false for gst. The true expected for the
  // first bill therefore has to come from the bill itself.
  const unregistered = { ...context, company: { ...context.company, gstin: "" } };
  const titles = [{}, { taxPolicy: "none" } as const].map((given) => {
    const { doc, capabilities } = invoiceToDocument(sampleBill(given), unregistered);
    return [doc.title, capabilities.gst];
  });
  expect(titles).toEqual([
    ["Tax Invoice", true],
    ["Invoice", false],
  ]);
});

test("tax is split line by line, and an odd paisa goes to CGST", () => {
  // Each price of 1.05 holds 0.05 of tax, which splits into 0.03 and 0.02. Two lines add up to
  // 0.06 and 0.04; splitting the sum of 0.10 instead would give 0.05 each.
  const lines = [
    { name: "Matches", quantity: "1", price: "1.05", gstRate: "5" },
    { name: "Candle", quantity: "1", price: "1.05", gstRate: "5" },
  ];
  const local = document(sampleBill({}, { lines }));
  expect(local.lines[0]).toMatchObject({ cgst: "0.03", sgst: "0.02", igst: "0.00" });
  // A tax that the sale does not charge is null in the totals, though a line gives it as "0.00".
  expect(local.totals).toMatchObject({ cgst: "0.06", sgst: "0.04", igst: null });
  expect(local.taxSummary).toMatchObject([{ gstRate: "5%", cgst: "0.06", sgst: "0.04" }]);
  const away = document(sampleBill({ supplyKind: "inter" }, { lines }));
  expect(away.totals).toMatchObject({ cgst: null, sgst: null, igst: "0.10" });
});

test("across the border, a layout without a place for IGST prints it where CGST stands", () => {
  // Prints one candle on a small thermal layout whose totals have the given rows. The table always
  // has columns for CGST and SGST and none for IGST.
  const roll = (rows: string[], supplyKind: "intra" | "inter") => {
    const blocks = [
      {
        ...{ id: "items", type: "items-table", geometry: { x: 0, y: 0, w: 12 } },
        table: { columns: ["name", "cgst", "sgst"].map((id) => ({ id, binding: `line.${id}`, label: id })) },
      },
      {
        ...{ id: "sums", type: "totals", geometry: { x: 0, y: 50, w: 12 } },
        rows: rows.map((tax) => ({ label: tax.toUpperCase(), binding: `totals.${tax}` })),
      },
    ];
    const definition = TemplateDefinitionSchema.parse({ medium: "thermal", docTypes: ["invoice"], blocks });
    // The price includes the tax: 21 at 5% is 20.00 and 1.00, or 0.50 for each half.
    const lines = [{ name: "Candle", quantity: "1", price: "21", gstRate: "5" }];
    const layout = { id: "", name: "Our own", definition };
    return renderTemplate(layout, document(sampleBill({ supplyKind }, { lines })), { format: "thermal-text" })
      .body;
  };
  // The s flag lets ".*" run across lines, from the table down to the totals.
  expect(roll(["cgst", "sgst"], "intra")).toMatch(/cgst +sgst.*0\.50 +0\.50.*CGST +₹?0\.50\nSGST +₹?0\.50/s);
  const away = roll(["cgst", "sgst"], "inter");
  expect(away).toMatch(/IGST *\n.*1\.00 *\n.*IGST +₹?1\.00\n/s);
  // Covers the lower-case column labels and the upper-case row labels at once; "IGST" does not
  // match.
  expect(away).not.toMatch(/[cs]gst/i);
  // With an IGST row of its own, the totals block is left alone. Changing its CGST row as well
  // would print the tax twice. The pattern is tied to the start of a line, so the column heading
  // does not count.
  expect(roll(["cgst", "sgst", "igst"], "inter").match(/^IGST /gm)).toHaveLength(1);
});

test("a sale to another state is never supplied in the shop's own", () => {
  const place = (bill: Partial<PrintableBill>) => document(sampleBill(bill)).doc.placeOfSupply;
  // Without a GSTIN the buyer's state is not known, so nothing is printed rather than the shop's
  // own state. With one, its first two digits give the state: 32 is Kerala.
  const away = { supplyKind: "inter" } as const;
  expect([place({}), place(away), place({ ...away, customerGstin: "32AAAAA0000A1Z5" })]).toEqual([
    "Karnataka",
    null,
    "Kerala",
  ]);
});

test("charges stand below the goods and in the tax summary, not among the HSN codes", () => {
  // Without their tax the two lines are worth 110.00 and 220.00. In binary fractions 1.1 + 2.2 is
  // 3.3000000000000004 or so, hence the check that the quantity prints as "3.3".
  const lines = [
    { name: "Rice", quantity: "1.1", price: "118", gstRate: "18", hsn: "1006" },
    { name: "Rice", quantity: "2.2", price: "118", gstRate: "18", hsn: "1006" },
  ];
  // The tax comes on top of this charge: 100.00 becomes 118.00. The summary then has 330.00 +
  // 100.00 = 430.00, and half of its 18% is 38.70.
  const data = document(sampleBill({}, { lines, charges: { Freight: "100" } }));
  const freight = { name: "Freight", qty: "", rate: "100.00", taxableValue: "100.00", gstRate: "18%" };
  expect(data.lines[2]).toMatchObject({ ...freight, amount: "118.00" });
  expect(data.taxSummary).toMatchObject([{ gstRate: "18%", taxableValue: "430.00", cgst: "38.70" }]);
  // An array must match in length too, so this also proves that Freight has no entry here and that
  // the two rice lines share one.
  expect(data.hsnSummary).toMatchObject([{ hsn: "1006", qty: "3.3", taxableValue: "330.00" }]);
  expect(data.totals).toMatchObject({ qtyTotal: "3.3", itemCount: "2" });
});

test("among the HSN codes no grams are added to kilograms", () => {
  const dal = { name: "Toor dal", price: "160", gstRate: "5", hsn: "0713", uom: "kg" };
  const grams = { ...dal, quantity: "250", price: "0.16", uom: "gram" };
  // The gram line stands between the two in kilograms, so the sums must be kept by unit and not by
  // neighbouring lines: 2 + 1.5 gives 3.5 kg.
  const lines = [{ ...dal, quantity: "2" }, grams, { ...dal, quantity: "1.5" }];
  const { hsnSummary } = document(sampleBill({}, { lines }));
  expect(hsnSummary.map(({ qty, uom }) => `${qty} ${uom}`)).toEqual(["3.5 kg", "250 gram"]);
});

test.each([
  ["as the server has it", {}],
  ["as the counter's own copy, which lists no charges", { charges: [], isCounterCopy: true }],
])("the lines of a bill come to its total, %s", (_, copy) => {
  const bill = sampleBill({}, { billDiscount: "61.30", charges: { Freight: "118", Packing: "50" } });
  // The second row empties the list of charges after the bill was made, yet its total still holds
  // them. The lines have to make up for that amount.
  const { lines, totals } = document({ ...bill, ...copy });
  const rupees = (text: string | null | undefined) => numberIn(text ?? "0");
  const sum = (read: (line: (typeof lines)[number]) => number) =>
    lines.reduce((total, line) => total + read(line), 0).toFixed(2);
  // Rounding belongs to no line, so it is taken off the grand total before the two are compared.
  const total = (rupees(totals.grandTotal) - rupees(totals.roundOff)).toFixed(2);
  expect(sum(({ amount }) => rupees(amount))).toBe(total);
  // And each line multiplies: a charge counts once.
  const worth = ({ qty, rate, discount, taxOnTop }: (typeof lines)[number]) =>
    rupees(qty || "1") * rupees(rate) - rupees(discount) + rupees(taxOnTop);
  // A charge has an empty quantity, which numberIn would read as NaN, so worth counts it as 1.
  expect(sum(worth)).toBe(total);
  expect(totals.savings).toBe("78.30");
});

test("what is sold by the gram is printed at a price that comes to its amount", () => {
  // 250 * 0.0848 is 21.20. A rate cut to two decimals, 0.08, would come to 20.00.
  const lines = [{ name: "Cumin", quantity: "250", price: "0.0848", uom: "g" }];
  expect(document(sampleBill({}, { lines })).lines[0]).toMatchObject({ rate: "0.0848", amount: "21.20" });
});

test.each([
  ["its own account, with the UPI ID that belongs to it", {}, ["222222", "second@bank"], true],
  ["none where it keeps it to itself", { showBankDetails: false }, [null, null], false],
  [
    "the shop's, where it names none",
    { bankAccountNumber: null },
    ["000012345678", "suvidha@practicebank"],
    true,
  ],
  [
    "none, where the counter's copy cannot tell which",
    { bankAccountNumber: null, isCounterCopy: true },
    [null, null],
    false,
  ],
])("an invoice asks for its money at %s", (_, given, account, bank) => {
  // Two accounts are open to the invoice, so a wrong choice shows in the number. The fields given
  // here are only those the test needs, which is why both are cast.
  const ofShop = { isActive: true, kind: "bank", showOnInvoice: true, accountNumber: "000012345678" };
  const second = { ...ofShop, accountNumber: "222222", upiId: "second@bank" } as MoneyAccountBundle;
  // The bill names the second account unless the row takes that away, since the row's values are
  // spread last.
  const bill = sampleBill({ bankName: "Second Bank", bankAccountNumber: "222222", ...given });
  const data = invoiceToDocument(
    bill,
    sampleContext({}, { moneyAccounts: [ofShop as MoneyAccountBundle, second] }),
  );
  // Number and UPI ID are compared as a pair: money must not be asked for at one account's number
  // and another's UPI ID.
  expect([data.bank.accountNumber, data.bank.upiId]).toEqual(account);
  expect(data.capabilities).toMatchObject({ bank, upi: bank });
});

// The sample bill comes to 1732.00, so 500.00 paid leaves 1,232.00. A payment of 2000.00 leaves no
// balance due rather than a negative one, and nothing paid prints as null, not as zero.
test.each([
  ["paid", {}, { paid: "1,732.00", balanceDue: null }, "Paid"],
  ["part paid", { paid: "500.00" }, { paid: "500.00", balanceDue: "1,232.00" }, "Partially paid"],
  ["unpaid", { paid: "0.00" }, { paid: null, balanceDue: "1,732.00" }, "Unpaid"],
  ["overpaid", { paid: "2000.00" }, { paid: "2,000.00", balanceDue: null }, "Paid"],
])("a bill that is %s says so", (_, sample, totals, status) => {
  const data = document(sampleBill({}, sample));
  expect(data.totals).toMatchObject(totals);
  expect(data.payment.status).toBe(status);
});

test("the counter's own copy of a bill, which holds no payments, is not taken for a sale on credit", () => {
  // The copy keeps its amountPaid while its payments are emptied. Adding up the payments would
  // give nothing paid and make the whole bill look owed.
  const copy = { ...sampleBill(), payments: [], isCounterCopy: true };
  expect(document(copy).totals).toMatchObject({
    paid: "1,732.00",
    creditApplied: null,
    settledBalance: null,
  });
});

test("only live returns are listed and counted", () => {
  // Makes a return of 420.00, refunded in full, where only number and status differ.
  const goods = (returnNumber: string, status: ReturnResponse["status"]): ReturnResponse => ({
    id: "",
    returnNumber,
    billId: "",
    billNumber: null,
    customerId: null,
    customerName: null,
    returnDate: "2026-09-12",
    reason: "defective",
    note: null,
    refundMethod: "cash",
    status,
    unitCount: "1",
    subtotal: "400.00",
    taxAmount: "20.00",
    afterTaxDiscount: "0.00",
    total: "420.00",
    appliedToInvoice: "0.00",
    refunded: "420.00",
    voidReason: null,
    editCount: 0,
    createdByName: null,
    voidedAt: null,
    voidedByName: null,
    rebillBillId: null,
    rebillBillNumber: null,
    creditAllocations: [],
    lines: [],
    createdAt: "",
  });
  const data = document(sampleBill(), [goods("CN-1", "refunded"), goods("CN-2", "voided")]);
  // One entry is expected for two returns, so the voided one must be gone and not just marked.
  expect(data.returns).toMatchObject([{ number: "CN-1", date: "12 Sep 2026", amount: "420.00" }]);
  // 1,732.00 less 420.00 is 1,312.00. The refund brings what the shop holds down to the same sum,
  // so nothing is left to settle.
  expect(data.totals).toMatchObject({
    returned: "420.00",
    netAfterReturns: "1,312.00",
    settledBalance: "0.00",
  });
});

test("what was paid beyond a corrected invoice is printed as kept for the customer", () => {
  const bill = sampleBill();
  // Changes the amounts of the payments but leaves amountPaid as it was, so the 1,832.00 below can
  // only come from the payments.
  const paid = (amount: string) => ({ ...bill, payments: bill.payments?.map((pay) => ({ ...pay, amount })) });
  // Pins the sample's own figures, on which the 100.00 of credit rests: 1832.00 paid for 1732.00.
  expect(bill).toMatchObject({ total: "1732.00", amountPaid: "1732.00" });
  expect(settlementRows(document(paid("1832.00"))).map(({ label, amount }) => [label, amount])).toEqual([
    ["Paid", "1,832.00"],
    ["Kept as customer's credit", "100.00"],
    ["Balance due", "0.00"],
  ]);
  // The unchanged bill is paid exactly, so there is nothing to explain.
  expect(showsSettlement(document(bill))).toBe(false);
});

test("the shop's own fields print as words", () => {
  const field = (
    key: string,
    fieldType: DocumentCustomField["fieldType"],
    value: DocumentCustomField["value"],
  ) => ({
    key,
    label: key,
    fieldType,
    value,
  });
  // The city comes after the PIN code here but is printed before it, and an area of spaces is left
  // out. The address line loses its label, while the phone keeps it.
  const site = [
    { key: "phone", label: "Phone", value: "6000300001" },
    { key: "line1", label: "Address 1", value: "Godown 4" },
    { key: "pincode", label: "PIN code", value: "560021" },
    { key: "city", label: "City", value: "Rampeth" },
    { key: "area", label: "Area", value: " " },
  ];
  const fields = [
    field("gift", "boolean", true),
    field("needed", "date", "2026-09-15"),
    field("crates", "number", 3),
    field("site", "address", site),
  ];
  expect(customFieldTexts(fields, context.formatDate)).toEqual({
    gift: "Yes",
    needed: "15 Sep 2026",
    crates: "3",
    site: "Godown 4\nRampeth, 560021\nPhone: 6000300001",
  });
});

// 1.005 is stored slightly below its value, so plain toFixed(2) would give 1.00. The row holds the
// rounding to what a reader expects.
test.each([
  ["1234567.5", "12,34,567.50"],
  ["-1200", "-1,200.00"],
  ["1.005", "1.01"],
  ["", "0.00"],
  ["abc", "abc"],
])("the amount %j prints as %s", (amount, text) => {
  expect(moneyText(amount)).toBe(text);
});

test("a layout without a field that the invoice must carry gives way to the standard one", () => {
  // Makes a layout of one text block that holds a placeholder for each binding, so the bindings
  // passed in are exactly the fields it carries.
  const layout = (id: string, ...bindings: string[]): Layout => ({
    id,
    name: id,
    definition: TemplateDefinitionSchema.parse({
      medium: "page",
      docTypes: ["invoice"],
      blocks: [
        {
          id: "a",
          type: "text",
          geometry: { x: 0, y: 0, w: 12 },
          content: bindings.map((key) => `{{${key}}}`).join(""),
        },
      ],
    }),
  });
  const plain = ["shop.name", "doc.number", "doc.date", "line.name", "line.qty", "line.rate", "line.amount"];
  // Has the same fields as the standard layout below except shop.gstin, so that one field decides
  // the outcome.
  const own = layout(
    "own",
    ...plain,
    "totals.grandTotal",
    "line.hsn",
    "line.gstRate",
    "totals.cgst",
    "totals.sgst",
  );
  const standard = layout(
    "standard",
    ...plain,
    "totals.grandTotal",
    "line.hsn",
    "line.gstRate",
    "totals.cgst",
    "totals.sgst",
    "shop.gstin",
  );
  const { capabilities } = document(sampleBill());
  expect(layoutOrStandard(own, standard, "invoice", capabilities)).toEqual({
    ...standard,
    reason:
      "The assigned layout is missing GSTIN, which this document must carry, so the standard layout was used.",
  });
  // Without GST the GSTIN is not required, and the layout comes back as the same object, with no
  // reason added.
  expect(layoutOrStandard(own, standard, "invoice", { ...capabilities, gst: false })).toBe(own);
  // When the standard layout lacks the field as well, there is nothing to fall back on and the
  // result is null.
  expect(layoutOrStandard(own, own, "invoice", capabilities)).toBeNull();
});
