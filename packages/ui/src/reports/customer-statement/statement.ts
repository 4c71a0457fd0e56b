/*
 * Holds the rules behind the statement that need no markup: which rows a filter leaves, how a row
 * is described, and on which side a balance stands. Search and description both name the payment
 * method through `methodText`, so a row is found by the name that people read.
 */
import type {
  CustomerStatementResponse,
  StatementRow,
  StatementRowType,
} from "#shared/reports/party-statements.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import { paymentMethodName } from "#ui/lib/payment-method-name.ts";
import { statementRowDescription as ledgerRowDescription } from "#ui/party-ledgers/customer-statement-table.tsx";
import { isNegative, withoutSign } from "../statements/amounts.ts";

export type BalanceSense = CustomerStatementResponse["closingSense"];

/** Rows of the chosen types that hold the text; all types when none is chosen. */
export function shownStatementRows(
  rows: readonly StatementRow[],
  types: readonly StatementRowType[],
  search: string,
): StatementRow[] {
  // An empty search leaves every row in, even one without reference, note and method: their nulls
  // become "", and "" contains "".
  const sought = search.toLowerCase();
  return rows.filter(
    ({ type, reference, note, paymentMethod }) =>
      (types.length === 0 || types.includes(type)) &&
      [reference, note, methodText(paymentMethod)].some((text) =>
        (text ?? "").toLowerCase().includes(sought),
      ),
  );
}

const methodText = (method: string | null) => method && paymentMethodName(method);

/** "Sale - Wedding order (6 items)", "Payment received - UPI", "Against INV-7". */
export function statementRowDescription(row: StatementRow): string {
  const { type, note, itemCount, paymentMethod } = row;
  // Only an invoice with nothing credited is worded as a sale here; one with a credit falls
  // through to the ledger's wording at the end.
  if (type === "invoice" && isZeroAmount(row.credit)) {
    // An unknown count drops the brackets altogether, while a count of 0 is still shown.
    const items =
      itemCount === null
        ? null
        : `(${pluralize(itemCount, translate("reports.stmt.item"), translate("reports.stmt.items"))})`;
    // Joined by spaces, so the note brings its own dash and the items follow without one.
    return [translate("reports.stmt.sale"), note && `- ${note}`, items].filter(Boolean).join(" ");
  }
  if (type === "payment") {
    return [translate("reports.stmt.paymentReceived"), methodText(paymentMethod), note]
      .filter(Boolean)
      .join(" - ");
  }
  return [ledgerRowDescription(row), note].filter(Boolean).join(" - ");
}

/** What the customer owes is a debit, unless the statement says which side it is. */
export const balanceSense = (amount: string, sense?: BalanceSense): BalanceSense | null =>
  isZeroAmount(amount) ? null : (sense ?? (isNegative(amount) ? "cr" : "dr"));

/** "₹500.00 Dr" */
export function balanceWithSense(amount: string, sense?: BalanceSense): string {
  // A given `sense` wins over the sign, but a zero amount has no side even then.
  const side = balanceSense(amount, sense);
  const text = formatRupees(withoutSign(amount));
  return side ? `${text} ${translate(`reports.stmt.${side}`)}` : text;
}
