/*
 * Builds the row of a bill from a request, for a new bill and a changed one alike. `known` tells
 * the two apart: dates, estimate and series that a request leaves out come from there, or from the
 * defaults of a new draft. The branch that `writeDocument` settles on then decides which invoice
 * series may be used.
 */
import { BillDetailResponseSchema } from "#shared/commerce/bills.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { newRecord } from "../engine.ts";
import { invalid } from "../refusal.ts";
import type { BillRow } from "../store.ts";
import { type DocumentInput, writeDocument } from "./document.ts";

type Dates = { invoiceDate?: string | null | undefined; dueDate?: string | null | undefined };

/** The bill as it stands after a request, priced anew. */
export function writeBill(call: Call, input: DocumentInput & Dates, known: BillRow | null): BillRow {
  // Null counts as absent here, while for the due date below null clears it and only an absent one
  // keeps the old.
  const invoiceDate = input.invoiceDate ?? known?.invoiceDate ?? businessDate(call.now);
  const document = writeDocument(call, input, known, invoiceDate);
  const base = known ?? {
    ...newRecord(BillDetailResponseSchema, { status: "draft" }, call.time),
    createdById: call.person.id,
    number: null,
    costs: {},
  };
  const estimate = input.convertedFromEstimateId;
  return {
    ...base,
    ...document,
    invoiceDate,
    isDateSent: Boolean(input.invoiceDate) || (known?.isDateSent ?? false),
    dueDate: input.dueDate === undefined ? base.dueDate : input.dueDate,
    convertedFromEstimateId: estimate === undefined ? base.convertedFromEstimateId : estimate,
    invoiceSeriesId: seriesOf(call, input.invoiceSeriesId, known, document.branchId),
  };
}

/** Absent is the branch's default series on a new bill, null the standard one. */
export function seriesOf(
  call: Call,
  asked: string | null | undefined,
  known: BillRow | null,
  branchId: string,
): string | null {
  const own = call.shop.invoiceSeries
    .all()
    .filter((series) => series.branchId === branchId && !series.retired);
  if (asked) {
    if (!own.some((series) => series.id === asked))
      throw invalid("This branch doesn't have that invoice series");
    return asked;
  }
  if (asked === null) return null;
  // A changed bill keeps its series, even one that has since been retired or is no longer the
  // default.
  if (known) return known.invoiceSeriesId;
  // An unset setting counts as on. When it is off, or the branch has no default series, the result
  // is null.
  const isOn = call.settings.billing.invoiceSeriesEnabled !== false;
  return (isOn && own.find((series) => series.isDefault)?.id) || null;
}
