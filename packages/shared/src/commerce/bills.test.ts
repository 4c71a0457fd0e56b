/*
 * Runs the bill schemas against small records and compares what they refuse with what is expected.
 * Two tables cover the limits, one for lines and one for bills, payments and edits. The last two
 * tests look at the parsed result instead, because defaults and dropped fields cause no refusal
 * and would go unnoticed in the tables.
 */
import { expect, test } from "vitest";
import { EditIssuedBillSchema } from "./bill-edits.ts";
import { BillChargeInputSchema, BillLineInputSchema } from "./bill-lines.ts";
import { RecordBillPaymentRequestSchema, RecordPaymentsSchema } from "./bill-payments.ts";
import {
  BillNextNumberQuerySchema,
  CreateBillSchema,
  FinalizeBillSchema,
  UpdateDraftBillSchema,
  VoidBillSchema,
} from "./bills.ts";
import { PAYMENT_METHODS } from "./fields.ts";
import { ID, refusals } from "./refusals.fixture.ts";

/**
 * Expected once for the line as a whole, even when several fields such as uom and itemName are
 * sent.
 */
const FROM_ITEM = "record: A catalog line takes its name, unit and GST from the item, never from the request";
/**
 * The least that a catalog line needs: an item and a quantity.
 */
const catalogLine = { itemId: ID, quantity: "2" };
/**
 * The price has four decimals on purpose; a unit price may be finer than a paisa, unlike a
 * discount.
 */
const customLine = {
  quantity: "1",
  itemName: "Gift wrap",
  unitPrice: "20.0555",
  uom: "pcs",
  gstRate: "18",
  gstType: "inclusive",
};

// Each row names the case, the line and the expected refusals. Accepted and refused values stand
// in pairs around a limit: three decimals of quantity pass and four do not.
test.each([
  ["a catalog line", catalogLine, []],
  ["its rate is the item's, even 0", { ...catalogLine, gstRate: "0" }, [FROM_ITEM]],
  ["its unit text too", { ...catalogLine, uom: "pcs", itemName: "Soap" }, [FROM_ITEM]],
  ["an emptied unit counts as left out", { ...catalogLine, uom: "" }, []],
  ["a custom line", customLine, []],
  [
    "a custom line needs everything",
    { quantity: "1" },
    ["itemName", "unitPrice", "uom", "gstRate", "gstType"].map(
      (field) => `${field}: ${field} is required on a custom line`,
    ),
  ],
  [
    "a name of blanks is empty",
    { ...customLine, itemName: "  " },
    ["itemName", "itemName: itemName is required on a custom line"],
  ],
  ["three decimals of quantity", { ...catalogLine, quantity: "0.125" }, []],
  ["not four", { ...catalogLine, quantity: "0.1255" }, ["quantity: must be a quantity like 12 or 1.500"]],
  [
    "paise of discount, no less",
    { ...catalogLine, discountAmount: "1.005" },
    ["discountAmount: must be a rupee amount like 100 or 99.50"],
  ],
  ["an address among the custom fields", { ...catalogLine, customFields: { to: { city: "Salem" } } }, []],
  ["a long text among them", { ...catalogLine, customFields: { to: "x".repeat(501) } }, ["customFields.to"]],
])("line: %s", (_name, line, expected) => {
  // An empty list means that the line was accepted. The other entries name the refused field, some
  // with its message, so a changed message breaks those rows.
  expect(refusals(BillLineInputSchema, line)).toEqual(expected);
});

/**
 * Repeated to fill the lists, which shows that the same method may occur more than once.
 */
const tender = { method: "cash", amount: "100" };
/**
 * The same message is expected for a missing reason and for " ab ", which is too short once its
 * blanks are gone.
 */
const VOID = "reason: A void reason is required";

// The schema is part of each row, so one table can serve them all. The payment rows take their
// length from PAYMENT_METHODS and stay right when a method is added, whereas the 201 lines and
// eleven tenders are fixed numbers just past their limits.
test.each([
  ["a walk-in's phone may be empty", CreateBillSchema, { customerPhone: "" }, []],
  [
    "but not blank",
    CreateBillSchema,
    { customerPhone: "  " },
    ["customerPhone: must be a 10-digit Indian mobile number"],
  ],
  ["draft or not, never null", CreateBillSchema, { saveAsDraft: null }, ["saveAsDraft"]],
  ["all points", CreateBillSchema, { redeemPoints: 100_000_000 }, []],
  ["too many points", CreateBillSchema, { redeemPoints: 100_000_001 }, ["redeemPoints"]],
  ["half a point", CreateBillSchema, { redeemPoints: 0.5 }, ["redeemPoints"]],
  ["201 lines", CreateBillSchema, { lines: Array(201).fill(catalogLine) }, ["lines"]],
  ["a long charge", BillChargeInputSchema, { label: "x".repeat(81), amount: "5" }, ["label"]],
  ["a tender for each way to pay", RecordPaymentsSchema, { payments: PAYMENT_METHODS.map(() => tender) }, []],
  [
    "one tender more",
    RecordPaymentsSchema,
    { payments: [...PAYMENT_METHODS, "one more"].map(() => tender) },
    ["payments"],
  ],
  ["one tender by itself", RecordBillPaymentRequestSchema, tender, []],
  ["eleven tenders at the end", FinalizeBillSchema, { payments: Array(11).fill(tender) }, ["payments"]],
  ["why it was cancelled", VoidBillSchema, { reason: " ab " }, [VOID]],
  ["and that it was said", VoidBillSchema, {}, [VOID]],
  ["the next number of no series", BillNextNumberQuerySchema, { invoiceSeries: null }, ["invoiceSeries"]],
  ["an edit without lines", EditIssuedBillSchema, { notes: "Gift" }, ["lines"]],
  ["an edit with none", EditIssuedBillSchema, { lines: [] }, ["lines"]],
  ["an edit that keeps the tenders", EditIssuedBillSchema, { lines: [catalogLine] }, []],
])("bill: %s", (_name, record, value, expected) => {
  expect(refusals(record, value)).toEqual(expected);
});

test("only a new bill gets an empty list of lines", () => {
  // Creating fills in the missing list.
  expect(CreateBillSchema.parse({ notes: "Gift" })).toEqual({ notes: "Gift", lines: [] });
  // Here the key must stay absent: an empty list would look like a wish to remove the saved lines.
  expect(UpdateDraftBillSchema.parse({ notes: "Gift" })).toEqual({ notes: "Gift" });
  // Lists that are sent empty pass through as they are, so a draft can still be emptied on
  // purpose.
  expect(UpdateDraftBillSchema.parse({ lines: [], charges: [] })).toEqual({ lines: [], charges: [] });
});

// The three extra fields are dropped without an error, so a client may send back the bill it
// holds.
test("an edit keeps the bill's number, series and origin", () => {
  const edit = {
    lines: [catalogLine],
    invoiceSeriesId: ID,
    saveAsDraft: true,
    convertedFromEstimateId: ID,
  };
  expect(EditIssuedBillSchema.parse(edit)).toEqual({ lines: [catalogLine] });
});
