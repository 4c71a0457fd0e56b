import type { StatementRow } from "./party-statements.ts";

/** A row of a customer's statement of which a test says only what it is about. */
export const statementRow = (type: StatementRow["type"], more: Partial<StatementRow> = {}): StatementRow => ({
  id: type,
  date: "2026-06-12",
  at: "2026-06-12T05:00:00.000Z",
  type,
  reference: null,
  billId: null,
  itemCount: null,
  paymentMethod: null,
  paymentReference: null,
  note: null,
  account: null,
  debit: "0.00",
  credit: "0.00",
  balance: "0.00",
  ...more,
});
