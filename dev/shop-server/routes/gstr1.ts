/*
 * Builds the GSTR-1 return of a month from the shop's sales and credit notes. gstr1 reads the
 * supplies once, sectionsOf sorts and groups them into the sections, and the reply holds one
 * section's rows beside a summary of all. Credit notes come in as negative supplies: the totals
 * net them off, while their own sections show them with the sign turned. The totals are also held
 * against the tax in the ledgers.
 */
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { GSTR1_SECTIONS, type Gstr1Section } from "#shared/reports/gstr1.ts";
import type { Call } from "../call.ts";
import { holds } from "../engine.ts";
import { route } from "../router.ts";
import { reconciled, taxBooked } from "../trade/gst-books.ts";
import { gstPeriodAsked, returnAsked } from "../trade/gst-period.ts";
import {
  groupedBy,
  isCancelled,
  isTaxed,
  notesBetween,
  outwardSupplies,
  type Supply,
  taxOf,
  totalOf,
} from "../trade/outward-supplies.ts";
import { isOfSeriesAsked } from "../trade/sales-figures.ts";

/** Above it, an invoice to another state is listed by itself. */
const LARGE_INVOICE = toPaise("100000.00");

type Row = Record<string, string | number | boolean | null>;

const isRegistered = ({ bill }: Supply) => Boolean(bill.customerGstin);
/**
 * Both must hold: an invoice of exactly 100000.00 is not large, nor is one within the state,
 * whatever its sum.
 */
const isLarge = ({ bill }: Supply) => bill.supplyKind === "inter" && toPaise(bill.total) > LARGE_INVOICE;

const invoiceRow = (lines: [Supply, ...Supply[]]): Row => {
  // The lines are those of one bill, so the first one speaks for all of them.
  const [{ bill }] = lines;
  return {
    billId: bill.id,
    invoiceNumber: bill.billNumber,
    invoiceDate: bill.invoiceDate,
    ...taxOf(lines),
    invoiceTotal: bill.total,
  };
};

/** Credit notes are filed as what they take back. */
const noteRow = (lines: [Supply, ...Supply[]]): Row => {
  const [{ bill, note, gstRate }] = lines;
  // A supply that was taken back carries minus amounts, so -100.00 is filed as 100.00.
  const taken = Object.entries(taxOf(lines)).map(([head, amount]) => [
    head,
    toRupees(-toPaiseSigned(amount)),
  ]);
  return {
    noteNumber: note?.returnNumber ?? "",
    noteDate: note?.returnDate ?? "",
    originalInvoiceNumber: bill.billNumber,
    originalInvoiceDate: bill.invoiceDate,
    gstRate,
    ...Object.fromEntries(taken),
    totalValue: toRupees(-toPaiseSigned(totalOf(lines))),
  };
};

/** Also where the count has no leading zeros. */
const { compare: byNumber } = new Intl.Collator("en", { numeric: true });

/**
 * Lists the number ranges used in the month. Cancelled documents stay in the total, since their
 * numbers were issued, and are taken off in netIssued.
 */
function documentRows(call: Call, from: string, to: string): Row[] {
  const { branchIds } = returnAsked(call);
  const invoices = call.shop.bills.all().flatMap((bill) => {
    const date = bill.invoiceDate ?? "";
    // Dates are compared as ISO text. A bill without a date sorts before any month and so falls
    // out.
    const isIssued = bill.billNumber && bill.status !== "draft" && date >= from && date <= to;
    if (!isIssued || !branchIds.includes(bill.branchId) || !isOfSeriesAsked(call, bill)) return [];
    const series = call.shop.invoiceSeries.get(bill.invoiceSeriesId)?.prefix ?? "";
    const { branchId, billNumber, status } = bill;
    return { type: "invoice", branchId, series, number: billNumber ?? "", cancelled: status === "voided" };
  });
  const notes = notesBetween(call, from, to).map((note) => ({
    type: "credit_note",
    branchId: note.branchId,
    series: "",
    number: note.returnNumber,
    cancelled: isCancelled(note),
  }));
  // Each branch and counter counts its own numbers, which may end in a suffix.
  const rowOf = ({ type, branchId, series, number }: (typeof notes)[number]) =>
    `${type} ${branchId} ${series} ${number.replace(/\d+/g, "0")}`;
  // Every run of digits becomes a 0 in the key, so 0009-G and 0010-G share a row, while another
  // prefix or suffix makes its own.
  return groupedBy([...invoices, ...notes], rowOf).map((own) => {
    // Sorted by value, so 10 comes after 9 and the first and last are the true ends of the range.
    const numbers = own.map(({ number }) => number).sort(byNumber);
    const cancelled = own.filter((one) => one.cancelled).length;
    return {
      documentType: own[0].type,
      series: own[0].series,
      fromNumber: numbers[0] ?? null,
      toNumber: numbers.at(-1) ?? null,
      total: own.length,
      cancelled,
      netIssued: own.length - cancelled,
    };
  });
}

/** The records of each section of the return. */
function sectionsOf(call: Call, supplies: Supply[], from: string, to: string): Record<Gstr1Section, Row[]> {
  const home = returnAsked(call).registration?.state ?? "";
  // The place of supply is the buyer's state for a sale between states that names one, otherwise
  // the shop's own.
  const placeOf = ({ bill }: Supply) => (bill.supplyKind === "inter" && bill.billingState) || home;
  const taxed = supplies.filter(isTaxed);
  const untaxed = supplies.filter((supply) => !isTaxed(supply));
  const invoiced = taxed.filter(({ note }) => !note);
  const credited = taxed.filter(({ note }) => note);
  const byBill = (rows: Supply[]) => groupedBy(rows, ({ bill }) => bill.id);
  // A note with lines at two rates makes two rows, as each row states a single rate.
  const byNote = (rows: Supply[]) => groupedBy(rows, ({ note, gstRate }) => `${note?.id} ${gstRate}`);
  const isOther = (supply: Supply) => !isRegistered(supply) && isLarge(supply);
  // Credit notes are left in, so b2cs shows small sales net of returns. Notes to unregistered
  // buyers get a row in cdnur just where the invoice was large.
  const small = taxed.filter((supply) => !isRegistered(supply) && !isLarge(supply));

  return {
    b2b: byBill(invoiced.filter(isRegistered)).map((lines) => ({
      ...invoiceRow(lines),
      gstin: lines[0].bill.customerGstin,
      tradeName: lines[0].bill.customerName,
      invoiceType: "regular",
    })),
    b2cl: byBill(invoiced.filter(isOther)).map((lines) => ({
      ...invoiceRow(lines),
      placeOfSupply: placeOf(lines[0]),
    })),
    b2cs: groupedBy(small, (one) => `${placeOf(one)} ${one.bill.supplyKind} ${one.gstRate}`).map((lines) => ({
      placeOfSupply: placeOf(lines[0]),
      gstRate: lines[0].gstRate,
      supplyKind: lines[0].bill.supplyKind,
      invoiceCount: byBill(lines).length,
      ...taxOf(lines),
    })),
    cdnr: byNote(credited.filter(isRegistered)).map((lines) => ({
      ...noteRow(lines),
      customerName: lines[0].bill.customerName,
      customerGstin: lines[0].bill.customerGstin,
    })),
    cdnur: byNote(credited.filter(isOther)).map((lines) => ({
      ...noteRow(lines),
      placeOfSupply: placeOf(lines[0]),
    })),
    nil: groupedBy(untaxed, (one) => `${one.bill.supplyKind} ${isRegistered(one)}`).map((lines) => ({
      supplyKind: lines[0].bill.supplyKind,
      registered: isRegistered(lines[0]),
      ...untaxedOf(lines),
      invoiceCount: byBill(lines).length,
    })),
    at: [],
    hsn: groupedBy(supplies, (one) => `${isRegistered(one)} ${one.hsnCode} ${one.gstRate} ${one.uom}`).map(
      (lines) => ({
        supplyClass: isRegistered(lines[0]) ? "b2b" : "b2c",
        hsnCode: lines[0].hsnCode,
        description: lines[0].name,
        uom: lines[0].uom,
        quantity: String(Number(lines.reduce((sum, { quantity }) => sum + quantity, 0).toFixed(3))),
        gstRate: lines[0].gstRate,
        ...taxOf(lines),
        totalValue: totalOf(lines),
      }),
    ),
    docs: documentRows(call, from, to),
  };
}

/** Nil-rated, exempt and non-GST supplies are told apart. */
function untaxedOf(supplies: Supply[]) {
  // No tax is charged on these, so their taxable value is the whole of what matters.
  const worth = (kind: Supply["untaxedAs"]) =>
    taxOf(supplies.filter(({ untaxedAs }) => untaxedAs === kind)).taxableValue;
  return { nilRated: worth("nil"), exempt: worth("exempt"), nonGst: worth("non_gst") };
}

/**
 * The heads that a foot adds up. Rows of nil and docs don't have them, and a missing one counts as
 * 0.00.
 */
const TOTALLED = ["taxableValue", "igst", "cgst", "sgst", "totalTax"] as const;

/** The foot of a section: what its rows come to. */
const footOf = (rows: Row[]) =>
  Object.fromEntries(
    TOTALLED.map((head) => [
      head,
      toRupees(rows.reduce((sum, row) => sum + toPaiseSigned(String(row[head] ?? "0.00")), 0n)),
    ]),
  );

function gstr1(call: Call) {
  const { period, from, to } = gstPeriodAsked(call, "month");
  const { search } = call.query;
  // An unknown or absent section falls back to b2b.
  const section = GSTR1_SECTIONS.find((name) => name === call.query.section) ?? "b2b";
  const { registration, registrations, branchIds } = returnAsked(call);
  const supplies = outwardSupplies(call, from, to);
  // Untaxed supplies are left out here and reported beside the totals by their kind.
  const totals = taxOf(supplies.filter(isTaxed));
  const { nilRated: nil, exempt, nonGst } = untaxedOf(supplies.filter((supply) => !isTaxed(supply)));
  const booked = taxBooked(call, branchIds, from, to);
  // All sections are built, whichever is asked for, because the summary counts the rows of each.
  const sections = sectionsOf(call, supplies, from, to);
  // The bill's id is not shown to the user, so a search must not match it.
  const textsOf = ({ billId: _, ...shown }: Row) => Object.values(shown).map(String);
  // The search narrows the rows and with them the foot, while the summary keeps to the whole
  // month.
  const rows = sections[section].filter((row) => !search || holds(textsOf(row), search));
  return {
    summary: {
      gstin: registration?.gstin ?? null,
      period,
      totals,
      nilExemptNonGst: { nil, exempt, nonGst },
      recordCount: groupedBy(supplies, ({ bill, note }) => note?.id ?? bill.id).length,
      sections: GSTR1_SECTIONS.map((name) => ({
        section: name,
        count: sections[name].length,
        available: name !== "at",
      })),
    },
    data: { section, rows, totals: footOf(rows), ...(section === "at" && { unavailable: true }) },
    registration,
    registrations,
    // A part of the invoices can't be held against the whole of the books.
    ...(!call.query.invoiceSeries && { reconciliation: reconciled("output", totals, booked.output) }),
  };
}

export const gstr1Routes = [route("GET /reports/gstr1", "reports.view", gstr1)];
