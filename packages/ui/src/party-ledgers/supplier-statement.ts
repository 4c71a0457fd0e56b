import { toPaise } from "#shared/money/paise.ts";
import type {
  SupplierStatementResponse,
  SupplierStatementRow,
  SupplierStatementRowType,
} from "#shared/reports/party-statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { keepStatementTypes, paymentMethodText } from "./statement.ts";

export const SUPPLIER_LEDGER_TYPE_FILTERS = ["all", "purchases", "payments", "returns"] as const;
export type SupplierLedgerTypeFilter = (typeof SUPPLIER_LEDGER_TYPE_FILTERS)[number];

const SUPPLIER_LEDGER_TYPE_GROUPS: Readonly<
  Record<Exclude<SupplierLedgerTypeFilter, "all">, readonly SupplierStatementRowType[]>
> = {
  purchases: ["receipt"],
  payments: ["payment"],
  returns: ["return"],
};

export const filterSupplierStatementByType = (
  statement: SupplierStatementResponse,
  filter: SupplierLedgerTypeFilter,
) => (filter === "all" ? statement : keepStatementTypes(statement, SUPPLIER_LEDGER_TYPE_GROUPS[filter]));

/**
 * What corrects a delivery, or takes back a payment or a debit note that was cancelled or edited, stands on the other side
 * than they do.
 */
export function supplierRowLabel(
  label: string,
  { type, debit, credit }: Pick<SupplierStatementRow, "type" | "debit" | "credit">,
): string {
  const isDelivery = type === "receipt";
  if (toPaise(isDelivery ? debit : credit) <= 0n) return label;
  return translate(`ledger.supplier.${isDelivery ? "corrected" : "takenBack"}`, { label });
}

/** How a payment was made, and what was noted on a document. */
export const supplierRowNote = ({ paymentMethod, note }: SupplierStatementRow) =>
  [paymentMethodText(paymentMethod), note?.trim()].filter(Boolean).join(" · ");

export type SupplierStatementTarget = { kind: "receipt" | "return"; id: string };

/** The document that a row opens. */
export function supplierStatementOpenTarget(row: SupplierStatementRow): SupplierStatementTarget | null {
  if (row.type === "return") return { kind: "return", id: row.id };
  return row.type === "receipt" && row.purchaseReceiptId
    ? { kind: "receipt", id: row.purchaseReceiptId }
    : null;
}
