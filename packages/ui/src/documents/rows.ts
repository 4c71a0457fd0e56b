import { type DocumentLine, RETURNS_TEXTS, type TaxSummaryRow } from "#shared/documents/data.ts";
import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import type { BlockOf, FieldRow, TotalRow } from "#shared/templates/blocks.ts";
import { bindingByKey, CUSTOM_BINDING_PREFIX, CUSTOM_ROWS_BINDING } from "#shared/templates/catalog.ts";
import { type ItemsTable, type TableColumn, visibleColumns } from "#shared/templates/items-table.ts";
import { upiPayLink } from "./codes/upi.ts";
import { numberIn, stepsToAmount, withCurrency } from "./display-texts.ts";
import { type DocumentView, TAX_COLUMNS } from "./view.ts";

// What both media decide alike about a document's content.

export interface PrintedRow<Row> {
  row: Row;
  label: string;
  value: string;
}

export function printedRows<Row extends FieldRow>(
  rows: readonly Row[],
  view: DocumentView,
): PrintedRow<Row>[] {
  return rows.flatMap((row) => {
    const { available, value } = view.get(row.binding);
    const label = taxHeadLabel(row.label, row.binding, view);
    return available && (value !== "" || !row.hideWhenEmpty) ? [{ row, label, value }] : [];
  });
}

/** The rows of a totals block. What lies between the total and its balance stands there, however the layout is made. */
export function totalRows(rows: readonly TotalRow[], view: DocumentView): PrintedRow<TotalRow>[] {
  const { returnCleared, creditApplied } = view.data.totals;
  const between = [
    { label: RETURNS_TEXTS.lessReturns, value: returnCleared ?? "" },
    { label: RETURNS_TEXTS.creditApplied, value: creditApplied ?? "" },
  ].filter(({ value }) => numberIn(value) > 0);
  const all = printedRows(rows, view).flatMap((printed) => {
    if (printed.row.binding !== "totals.balanceDue" || printed.value === "") return [printed];
    return [
      ...between.map((part) => ({ ...part, row: { ...printed.row, emphasise: false, ruleAbove: false } })),
      printed,
    ];
  });
  return all.map((printed) => ({
    ...printed,
    value: withCurrency(currencyOf(printed.row, view), printed.value),
  }));
}

/** The number of articles stands among the totals too. */
const currencyOf = ({ binding }: FieldRow, { data }: DocumentView) =>
  bindingByKey(binding)?.kind === "money" ? data.currencySymbol : "";

/** "custom.*" becomes a row for each of the document's own fields. */
export function expandCustomRows<Row extends FieldRow>(
  printed: readonly PrintedRow<Row>[],
  view: DocumentView,
): PrintedRow<Row>[] {
  return printed.flatMap((entry) =>
    entry.row.binding === CUSTOM_ROWS_BINDING
      ? view.data.customRows.map(({ label, value }) => ({ row: entry.row, label, value }))
      : [entry],
  );
}

/** A cell of the items table. A quantity says what is counted where no column beside it does, unless it is pieces. */
export function columnText(
  table: ItemsTable,
  column: TableColumn,
  line: DocumentLine,
  view: DocumentView,
): string {
  if (column.kind === "serial") return String(line.serial);
  if (column.kind !== "binding" || !column.binding) return "";
  const text = view.line(line, column.binding);
  const unit = column.binding === "line.qty" && text && line.uom !== "pcs" && line.uom;
  const isNamed = () =>
    visibleColumns(table, view.withoutColumn).some(({ binding }) => binding === "line.uom");
  return unit && !isNamed() ? `${text} ${unit}` : text;
}

/** An amount, a rate or a counted quantity: it is never broken or cut, and its column takes the room from the name. */
export const isFigure = (text: string) => /^-?[\d,.]+(%| \S+)?$/.test(text);

/** What stands under a line's name. */
export function lineNotes(table: ItemsTable, line: DocumentLine, view: DocumentView): string[] {
  const description = table.showLineDescription && line.description;
  return [
    ...ownFieldNotes(table, line),
    description || "",
    taxNote(table, line, view),
    amountNote(table, line, view),
  ].filter((note) => note !== "");
}

/** A serial number is the proof of the guarantee: it is printed also where the layout knows nothing of the field. */
function ownFieldNotes({ columns }: ItemsTable, { customRows }: DocumentLine): string[] {
  const isPlaced = (key: string) =>
    columns.some(({ binding }) => binding === `${CUSTOM_BINDING_PREFIX}${key}`);
  return customRows.flatMap(({ key, label, value }) => (value && !isPlaced(key) ? `${label}: ${value}` : []));
}

/** Another business, and the tax office of another state, need code and rate also where the layout has no room for them. */
function taxNote({ columns }: ItemsTable, { hsn, gstRate }: DocumentLine, { data }: DocumentView): string {
  const isAskedFor = Boolean(data.customer.gstin) || isInterState(data.taxSummary);
  if (!isAskedFor || data.taxSummary.length === 0) return "";
  const isHidden = (field: string) => columns.some(({ binding, visible }) => binding === field && !visible);
  return [
    hsn && isHidden("line.hsn") && `HSN ${hsn}`,
    gstRate && isHidden("line.gstRate") && `GST ${gstRate}`,
  ]
    .filter(Boolean)
    .join(" · ");
}

function amountNote(table: ItemsTable, line: DocumentLine, view: DocumentView): string {
  const shown = visibleColumns(table, view.withoutColumn).map(({ binding }) => binding ?? "");
  if (!shown.includes("line.rate") || !shown.includes("line.amount")) return "";
  return stepsToAmount(
    shown.includes("line.discount") ? null : line.discount,
    TAX_COLUMNS.some((column) => shown.includes(column)) ? null : line.taxOnTop,
  );
}

export function isInterState(rows: readonly TaxSummaryRow[]): boolean {
  return rows.some((row) => numberIn(row.igst) > 0);
}

/** What the state's half of the tax is called where the shop stands. */
export function sgstLabel(view: DocumentView): "SGST" | "UTGST" {
  const shop = { gstin: view.get("shop.gstin").value, state: view.get("shop.state").value };
  return isUnionTerritory(shop) ? "UTGST" : "SGST";
}

/** Where a layout says "SGST" over that tax, a union territory prints UTGST; an author's own words stay. */
export function taxHeadLabel(label: string, binding: string | undefined, view: DocumentView): string {
  const isStateTax = binding === "totals.sgst" || binding === "line.sgst";
  return isStateTax && label === "SGST" ? sgstLabel(view) : label;
}

/** A payment asks for what is still due; documents without a balance ask for their total. */
function amountToPay(view: DocumentView): string | undefined {
  const field = view.isAvailable("totals.balanceDue") ? "totals.balanceDue" : "totals.grandTotal";
  const amount = view.get(field).value;
  return numberIn(amount) > 0 ? amount : undefined;
}

export function qrValue(block: BlockOf<"qr">, view: DocumentView, transactionRef?: string): string {
  if (block.source === "static") return block.value ?? "";
  if (block.source === "binding") return block.binding ? view.get(block.binding).value : "";
  const vpa = view.get("bank.upiId").value;
  if (vpa === "") return "";
  return upiPayLink({
    vpa,
    name: view.get("shop.name").value || "Merchant",
    amount: amountToPay(view),
    note: view.get("doc.number").value,
    transactionRef,
  });
}
