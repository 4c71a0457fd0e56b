/*
 * Turns balances, journal entries and GST supplies into the rows of the accounting and tax
 * reports, looked up by report id. Each report names its columns and has a `rows` function that
 * works from the call and, where the report covers a period, its two dates. The sums themselves
 * come from the trade helpers; what is added here is the merging of entries between branches, the
 * grouping by month and the composition tax. Amounts leave as rupee text, and tax is worked out in
 * whole paise.
 */
import { divRound, rateToBps, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { type Entry, MOVES_BETWEEN_INVOICES } from "../books.ts";
import type { Call } from "../call.ts";
import { between, entriesOf } from "../trade/account-sums.ts";
import { companyAt } from "../trade/document.ts";
import { returnAsked } from "../trade/gst-period.ts";
import { givesCredit, inwardSupplies } from "../trade/inward-supplies.ts";
import { documentAmount } from "../trade/journal.ts";
import {
  groupedBy,
  isTaxed,
  outwardSupplies,
  type Supply,
  taxOf,
  totalOf,
} from "../trade/outward-supplies.ts";
import { payables, receivables } from "../trade/party-balances.ts";
import { visible } from "../trade/party-movements.ts";
import { accountFor } from "../trade/postings.ts";
import { isOfSeriesAsked } from "../trade/sales-figures.ts";
import type { Report } from "./report.ts";

const customerBalances: Report = {
  columns: "customer openInvoices current overdue outstanding oldestInvoice",
  rows: (call) =>
    receivables(call).rows.map((row) => ({
      customer: row.customerName,
      openInvoices: row.openInvoices,
      current: row.current,
      overdue: row.overdue,
      outstanding: row.outstanding,
      oldestInvoice: row.oldestInvoiceDate,
    })),
};

/**
 * What one branch did for another stands in the books of both. With both in view that is one event: the entry of whoever
 * did it, with what it did at the other.
 */
function asOneEvent({ shop }: Call, entries: readonly Entry[]): Entry[] {
  // Entries that touch the clearing account are grouped by source, time of writing and whether
  // they reverse another, so a cancellation never merges with what it cancels. Other entries have
  // their own id as key and stay alone.
  const clearing = accountFor(shop, "branch_clearing");
  const isBetween = ({ lines }: Entry) => lines.some(({ accountId }) => accountId === clearing);
  return groupedBy([...entries], (entry) =>
    isBetween(entry)
      ? `${entry.source.id} ${entry.source.type} ${entry.createdAt} ${!entry.reverses}`
      : entry.id,
  ).map((own) => {
    // That of the document's own branch is written last.
    const shown = own.at(-1) ?? own[0];
    // With only one side in view the clearing line stays, since it is what balances that entry.
    // With both, the clearing lines drop out and the remaining lines of the two stand together.
    if (own.length === 1) return shown;
    return {
      ...shown,
      lines: own.flatMap(({ lines }) => lines.filter((line) => line.accountId !== clearing)),
    };
  });
}

const journal: Report = {
  columns: "date entry sourceType narration amount",
  drill: "journalEntry",
  // Entries are cut down to what the caller may see before they are merged, so a user of one
  // branch gets that branch's side alone. The check for lines has to come after the merge, which
  // can leave an entry with none.
  rows: (call, from, to) =>
    asOneEvent(call, visible(call, between(entriesOf(call), from, to)))
      .filter(({ source }) => !MOVES_BETWEEN_INVOICES.includes(source.type))
      .filter((entry) => entry.lines.length > 0 && isOfSeries(call, entry))
      .map((entry) => ({
        id: entry.id,
        date: entry.date,
        entry: entry.number,
        sourceType: entry.source.type,
        narration: entry.narration,
        amount: documentAmount(call.shop, entry),
      })),
};

/** Asked for one invoice series, only what its invoices booked. */
function isOfSeries(call: Call, { source }: Entry): boolean {
  // Once a series is asked for, an entry whose source is not a bill, such as a supplier payment,
  // is left out.
  const bill = call.shop.bills.get(source.id);
  return !call.query.invoiceSeries || (bill !== undefined && isOfSeriesAsked(call, bill));
}

/**
 * A return counts in the month it was made, not in that of its bill: a bill of "2026-03-30"
 * returned on "2026-04-02" gives "2026-04". Without a date the month is empty text.
 */
const monthOf = ({ bill, note }: Supply) => (note?.returnDate ?? bill.invoiceDate ?? "").slice(0, 7);
const byMonth = (supplies: Supply[]) => groupedBy(supplies, monthOf);

export const bookReports: Record<string, Report> = {
  "recv-aging": customerBalances,
  "cust-aging": customerBalances,
  "pay-aging": {
    columns: "supplier openBills outstanding nextDue",
    rows: (call) =>
      payables(call).rows.map((row) => ({
        supplier: row.supplierName,
        openBills: row.billCount,
        outstanding: row.payable,
        nextDue: row.nextDueDate,
      })),
  },
  "all-txn": journal,
  daybook: journal,
  gstr3b: {
    hasNoTotals: true,
    columns: "section nature taxableValue igst cgst sgst",
    rows: (call, from, to) => {
      // `untaxed` picks supplies by the reason they bear no tax. On the credit side, 4(A) has what
      // gives credit and 4(D) the GST that became part of the cost. Outward and input tax share
      // the columns, so adding them up would mean nothing.
      const supplies = outwardSupplies(call, from, to);
      const untaxed = (...kinds: Supply["untaxedAs"][]) =>
        taxOf(supplies.filter((supply) => !isTaxed(supply) && kinds.includes(supply.untaxedAs)));
      const credit = inwardSupplies(call, from, to);
      return [
        { section: "3.1(a)", nature: "Outward taxable supplies", ...taxOf(supplies.filter(isTaxed)) },
        { section: "3.1(c)", nature: "Nil rated and exempt supplies", ...untaxed("nil", "exempt") },
        { section: "3.1(e)", nature: "Non-GST supplies", ...untaxed("non_gst") },
        { section: "4(A)", nature: "Input credit", ...taxOf(credit.filter(givesCredit)) },
        {
          section: "4(D)",
          nature: "GST without input credit",
          ...taxOf(credit.filter(({ taxType }) => taxType === "gst_no_itc")),
        },
      ];
    },
  },
  gstr9: {
    columns: "month taxableValue igst cgst sgst totalTax",
    // Months are formed from all supplies and only then narrowed to the taxed ones, so a month
    // with nothing but exempt sales still has its row.
    rows: (call, from, to) =>
      byMonth(outwardSupplies(call, from, to)).map((supplies) => ({
        month: monthOf(supplies[0]),
        ...taxOf(supplies.filter(isTaxed)),
      })),
  },
  "gst-comp": {
    columns: "month sales returns turnover taxableValue rate totalTax",
    rows: (call, from, to) => {
      // One rate serves the whole report, that of the first branch asked for, or "0" where none is
      // set.
      const [branchId = ""] = returnAsked(call).branchIds;
      const rate = companyAt(call.shop, branchId).compositionRate || "0";
      return byMonth(outwardSupplies(call, from, to, "composition")).map((supplies) => {
        const taxableValue = totalOf(supplies.filter(({ isTaxable }) => isTaxable));
        // Tax is due on the taxable part, not on the whole turnover. At 1 %, or 100 basis points,
        // 50,000.00 is 5,000,000 paise × 100 / 10,000 = 50,000 paise, or 500.00. The signed
        // conversion allows for a month in which more came back than was sold.
        return {
          month: monthOf(supplies[0]),
          sales: totalOf(supplies.filter(({ note }) => !note)),
          returns: totalOf(supplies.filter(({ note }) => note)),
          turnover: totalOf(supplies),
          taxableValue,
          rate,
          totalTax: toRupees(divRound(toPaiseSigned(taxableValue) * rateToBps(rate), 10_000n)),
        };
      });
    },
  },
};
