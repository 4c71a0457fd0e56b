import { toPaise, toRupees } from "#shared/money/paise.ts";
import { GSTR1_SECTIONS } from "#shared/reports/gstr1.ts";
import { splitGstHeads } from "#shared/rules/tax-policy.ts";
import type { Call } from "../call.ts";
import { holds } from "../engine.ts";
import { route } from "../router.ts";
import type { BillRow } from "../store.ts";
import { gstPeriodAsked, registrationOf } from "../trade/gst-period.ts";
import { billsBetween, grouped, taxCells } from "../trade/sales-figures.ts";

type Line = BillRow["items"][number];

const invoiceRow = (bill: BillRow) => ({
  billId: bill.id,
  gstin: bill.customerGstin,
  tradeName: bill.customerName,
  invoiceNumber: bill.billNumber,
  invoiceDate: bill.invoiceDate,
  invoiceType: "regular",
  ...taxCells([bill]),
  invoiceTotal: bill.total,
});

function hsnRows(bills: BillRow[]) {
  const rows = new Map<
    string,
    { quantity: number; taxableValue: bigint; tax: bigint; total: bigint; line: Line }
  >();
  for (const line of bills.flatMap((bill) => bill.items)) {
    const key = `${line.hsnCode} ${line.gstRate} ${line.uom}`;
    const known = rows.get(key) ?? { quantity: 0, taxableValue: 0n, tax: 0n, total: 0n, line };
    rows.set(key, {
      line,
      quantity: known.quantity + Number(line.quantity),
      taxableValue: known.taxableValue + toPaise(line.taxableValue),
      tax: known.tax + toPaise(line.taxAmount),
      total: known.total + toPaise(line.lineTotal),
    });
  }
  return [...rows.values()].map(({ line, quantity, taxableValue, tax, total }) => ({
    supplyClass: "b2c",
    hsnCode: line.hsnCode,
    description: line.itemName,
    uom: line.uom,
    quantity: String(Number(quantity.toFixed(3))),
    gstRate: line.gstRate,
    taxableValue: toRupees(taxableValue),
    ...splitGstHeads(toRupees(tax), "intra"),
    totalValue: toRupees(total),
  }));
}

function sectionRows(bills: BillRow[], section: string, placeOfSupply: string): object[] {
  const isRegistered = (bill: BillRow) => Boolean(bill.customerGstin);
  if (section === "b2b") return bills.filter(isRegistered).map(invoiceRow);
  if (section === "hsn") return hsnRows(bills);
  if (section === "b2cs") {
    const sold = bills.filter((bill) => !isRegistered(bill));
    const lines = sold.flatMap((bill) => bill.items.map((line) => ({ line, bill })));
    const rates = [...new Set(lines.map(({ line }) => line.gstRate))];
    return rates.map((gstRate) => {
      const own = lines.filter(({ line }) => line.gstRate === gstRate);
      const sum = (field: "taxableValue" | "taxAmount") =>
        toRupees(own.reduce((total, { line }) => total + toPaise(line[field]), 0n));
      return {
        placeOfSupply,
        gstRate,
        supplyKind: "intra",
        invoiceCount: new Set(own.map(({ bill }) => bill)).size,
        taxableValue: sum("taxableValue"),
        ...splitGstHeads(sum("taxAmount"), "intra"),
        totalTax: sum("taxAmount"),
      };
    });
  }
  if (section !== "docs") return [];
  return grouped(bills, (bill) => bill.number?.seriesCode ?? "").map(({ key, bills: own }) => ({
    documentType: "invoice",
    series: key,
    fromNumber: own[0]?.billNumber ?? null,
    toNumber: own.at(-1)?.billNumber ?? null,
    total: own.length,
    cancelled: 0,
    netIssued: own.length,
  }));
}

function gstr1(call: Call) {
  const { period, from, to } = gstPeriodAsked(call, "month");
  const { section = "b2b", search } = call.query;
  const { registration, registrations } = registrationOf(call);
  const bills = billsBetween(call, from, to);
  const { taxableValue, igst, cgst, sgst, totalTax } = taxCells(bills);
  const totals = { taxableValue, igst, cgst, sgst, totalTax };
  const rowsOf = (name: string) => sectionRows(bills, name, registration?.state ?? "");
  const rows = rowsOf(section).filter((row) => !search || holds(Object.values(row).map(String), search));
  return {
    summary: {
      gstin: registration?.gstin ?? null,
      period,
      totals,
      recordCount: bills.length,
      sections: GSTR1_SECTIONS.map((name) => ({
        section: name,
        count: rowsOf(name).length,
        available: name !== "at",
      })),
    },
    data: { section, rows, totals, ...(section === "at" && { unavailable: true }) },
    registration: registration && { ...registration, partial: false },
    registrations,
  };
}

export const gstr1Routes = [route("GET /reports/gstr1", "reports.view", gstr1)];
