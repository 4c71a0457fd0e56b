/*
 * Holds the rules for filtering statement rows and for wording them, shared by what is shown and
 * what is exported. Filtering narrows the rows and sums them afresh but leaves every balance
 * alone. The other functions turn a single row, its rates or its time into text, or find the
 * document behind it; where there is nothing to say they return null or an empty text and do not
 * throw.
 */
import { type RateWords, rateTagLabel } from "#shared/accounting/rate-ledgers.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import type {
  StatementRatePart,
  StatementRow,
  StatementRowType,
  SupplierStatementRowType,
} from "#shared/reports/party-statements.ts";
import { formatDateIN } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";

/** "UPI", "BANK TRANSFER". */
export const paymentMethodText = (method: string | null) => method?.toUpperCase().replaceAll("_", " ") ?? "";

export const LEDGER_TYPE_FILTERS = ["all", "invoices", "payments", "returns"] as const;
export type LedgerTypeFilterValue = (typeof LEDGER_TYPE_FILTERS)[number];

/**
 * "all" has no entry because it is answered before the lookup. A value added to the filters does
 * not compile until it has a group here.
 */
const LEDGER_TYPE_GROUPS: Readonly<
  Record<Exclude<LedgerTypeFilterValue, "all">, readonly StatementRowType[]>
> = {
  invoices: ["invoice", "edit"],
  payments: ["payment"],
  returns: ["return", "refund"],
};

/**
 * The least that filtering needs. Callers pass larger statements, and `Whole` keeps their further
 * fields in the result type.
 */
interface Statement<Type extends string> {
  rows: readonly { type: Type; debit: string; credit: string }[];
  totalDebit: string;
  totalCredit: string;
}

/** The rows of some types with their own sums. Their balances stay those of the whole statement. */
export function keepStatementTypes<Type extends string, Whole extends Statement<Type>>(
  statement: Whole,
  types: readonly Type[],
): Whole {
  const rows = statement.rows.filter(({ type }) => types.includes(type));
  // Adds in whole paise as bigint, since decimal fractions would drift as floating-point numbers.
  // With no rows left the sum starts and ends at `0n`, as for the debit of a payments-only view:
  // "0.00".
  const sum = (side: "debit" | "credit") =>
    toRupees(rows.reduce((total, row) => total + toPaise(row[side]), 0n));
  // The order matters: the spread brings in opening balance and the other fields, and the new rows
  // and totals must come after it to replace the old ones.
  return { ...statement, rows, totalDebit: sum("debit"), totalCredit: sum("credit") };
}

/**
 * "all" returns the same object, with the totals it came with and no new sum.
 */
export const filterStatementByType = <Whole extends Statement<StatementRowType>>(
  statement: Whole,
  filter: LedgerTypeFilterValue,
) => (filter === "all" ? statement : keepStatementTypes(statement, LEDGER_TYPE_GROUPS[filter]));

/** What an exported statement calls a row. */
export const ledgerTypeLabel = (type: StatementRowType | SupplierStatementRowType) =>
  translate(type === "edit" ? "billing.edit.actEdited" : `common.exportFormat.ledger.types.${type}`);

/**
 * A function and not a constant, so the words are looked up at each use instead of once when the
 * module loads.
 */
export const rateLedgerLabels = (): RateWords => ({
  intra: translate("accounting.rateLedger.intra"),
  inter: translate("accounting.rateLedger.inter"),
  returns: translate("accounting.rateLedger.returns"),
  noRate: translate("accounting.rateLedger.none"),
  nil: translate("accounting.rateLedger.cell.nil"),
  exempt: translate("accounting.rateLedger.cell.exempt"),
  non_gst: translate("accounting.rateLedger.cell.non_gst"),
});

/** "18% CGST/SGST, Nil rated" */
export function ratePartsText(parts: readonly StatementRatePart[] | undefined): string | null {
  // No list and an empty list both give null, so a caller has one case to handle for a row without
  // rates.
  if (!parts?.length) return null;
  const words = rateLedgerLabels();
  return parts.map(({ rate }) => rateTagLabel(rate, words)).join(", ");
}

/** What a payment or return adds to its reference. */
export function ledgerRowNote({ type, reference, paymentReference, note }: StatementRow): string {
  // The payment reference is dropped when it equals the row's reference, which is shown already:
  // "R-1" beside "R-1" adds nothing, "UTR 42" does.
  const ofTender = type === "payment" && paymentReference !== reference ? paymentReference : null;
  const parts = type === "payment" || type === "return" ? [ofTender, note] : [];
  // Trimming only decides whether a part counts as empty; a part that stays keeps its text
  // unchanged.
  return parts.flatMap((part) => (part?.trim() ? [part] : [])).join(" · ");
}

/**
 * `kind` decides which id this is, that of a bill or that of a return, so the two must travel
 * together.
 */
export type StatementTarget = { kind: "bill" | "return"; id: string };

/** The document that a row opens. */
export function statementRowTarget({ type, id, billId }: StatementRow): StatementTarget | null {
  // A return or refund row carries the document's id as its own `id`. An invoice or edit points to
  // its bill through `billId`, and opens nothing without one.
  if (type === "return" || type === "refund") return { kind: "return", id };
  return billId && (type === "invoice" || type === "edit") ? { kind: "bill", id: billId } : null;
}

/** "4:05 pm" */
export function statementTimeText(timestamp: string): string {
  // An unreadable text makes an invalid date and no exception, so it has to be caught here before
  // it is formatted.
  const at = new Date(timestamp);
  if (Number.isNaN(at.getTime())) return "";
  return formatDateIN(at, { hour: "numeric", minute: "2-digit", hour12: true });
}
