/*
 * Creates, edits, lists and deletes a shop's estimates. Creating and editing both run through one
 * function that lays the input over the known row and leaves the storing to the route. Replies go
 * through another, which works out the status at the time of reading rather than trusting the
 * stored one. Once the stored status is converted, the estimate can be neither edited nor deleted.
 */
import {
  CreateEstimateSchema,
  EstimateDetailResponseSchema,
  EstimateResponseSchema,
  ListEstimatesQuerySchema,
  type UpdateEstimate,
  UpdateEstimateSchema,
} from "#shared/commerce/estimates.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, inOrder, isWithin, newRecord, pageOf } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import type { EstimateRow } from "../store.ts";
import { writeDocument } from "../trade/document.ts";
import { estimateStatus } from "../trade/estimates.ts";
import { peekNumber, takeNumber } from "../trade/numbers.ts";

/**
 * The bill's number is looked up on each reply, and is null as long as no bill is found for the
 * row.
 */
const detail = (call: Call, row: EstimateRow) => ({
  ...EstimateDetailResponseSchema.parse({ ...row, status: estimateStatus(call, row) }),
  convertedBillNumber: call.shop.bills.get(row.convertedBillId)?.billNumber ?? null,
});

/**
 * Builds the row without storing or numbering it. A null known means a new estimate, whose date
 * falls back to today's business date; an edit without a date keeps the one it had.
 */
function written(call: Call, input: UpdateEstimate, known: EstimateRow | null): EstimateRow {
  const estimateDate = input.estimateDate ?? known?.estimateDate ?? businessDate(call.now);
  const document = writeDocument(call, input, known, estimateDate);
  const base = known ?? {
    ...newRecord(EstimateDetailResponseSchema, { createdByName: call.person.name }, call.time),
    createdById: call.person.id,
  };
  // Later spreads win: the document's fields replace those of the base. For validUntil only
  // undefined means unchanged, so an explicit null clears it, which ?? would not allow.
  return {
    ...base,
    ...document,
    estimateDate,
    validUntil: input.validUntil === undefined ? base.validUntil : input.validUntil,
    status: input.status ?? base.status,
    updatedAt: call.time,
  };
}

function list(call: Call) {
  const query = call.filters(ListEstimatesQuerySchema);
  const { search, status, customerId, customerIds, createdByIds, dateFrom, dateTo } = query;
  // The status filter compares the worked-out status, so the rows found agree with the status
  // their replies show.
  const rows = call
    .inView(call.shop.estimates.all())
    .filter(
      (row) =>
        (!search || holds([row.estimateNumber, row.customerName, row.customerPhone, row.total], search)) &&
        (!status || estimateStatus(call, row) === status) &&
        (!customerId || row.customerId === customerId) &&
        (!customerIds || customerIds.includes(row.customerId ?? "")) &&
        (!createdByIds || createdByIds.includes(row.createdById)) &&
        isWithin(row.estimateDate, dateFrom, dateTo),
    );
  const sorted = inOrder(rows, query, {
    usual: (row) => row.createdAt,
    // Estimates of one day are ordered by the time they were made.
    date: (row) => `${row.estimateDate} ${row.createdAt}`,
    // Compared as numbers, since as text "900.00" would come after "1000.00".
    total: (row) => Number(row.total),
    estimateNumber: (row) => row.estimateNumber,
    customerName: (row) => row.customerName?.toLowerCase() ?? "",
  });
  return pageOf(call, sorted, (row) => EstimateResponseSchema.parse(detail(call, row)));
}

export const estimateRoutes = [
  route("GET /estimates", "estimates.view", list),
  route("GET /estimates/next-number", "shop", (call) => ({ number: peekNumber(call, "estimate") })),
  route("GET /estimates/{id}", "estimates.view", (call) =>
    detail(call, call.shop.estimates.find(call.param("id"))),
  ),
  route("POST /estimates", "estimates.create", (call) => {
    const estimate = written(call, call.read(CreateEstimateSchema), null);
    const { branchId, estimateDate } = estimate;
    // The number is taken after the input has been read and worked out, so a refusal there uses
    // none up. The next-number route only peeks.
    const estimateNumber = takeNumber(call, "estimate", branchId, null, estimateDate).number;
    return detail(call, call.shop.estimates.put({ ...estimate, estimateNumber }));
  }),
  route(
    "PATCH /estimates/{id}",
    "estimates.edit",
    (call) => {
      const known = call.shop.estimates.find(call.param("id"));
      // This looks at the stored status, not the one worked out for display.
      if (known.status === "converted") throw conflict("This estimate has been billed already");
      const edited = written(call, call.read(UpdateEstimateSchema), known);
      // The count goes up from the known row, so the first edit of an estimate at 0 makes it 1.
      return detail(call, call.shop.estimates.put({ ...edited, editCount: known.editCount + 1 }));
    },
    { of: "estimates" },
  ),
  route(
    "DELETE /estimates/{id}",
    "estimates.edit",
    (call) => {
      const { id, status } = call.shop.estimates.find(call.param("id"));
      if (status === "converted") throw conflict("This estimate has been billed");
      call.shop.estimates.remove(id);
      return { ok: true };
    },
    { of: "estimates" },
  ),
];
