/*
 * Renders the closing section on returns and payment as a three-column table with its own styles.
 * Credit notes and their sums come first, then the settlement rows; each part is built as a list
 * of row strings and joined at the end. Whether the section appears at all, and which title it
 * has, is decided by the shared helpers on the document's data.
 */
import {
  type DocumentData,
  hasReturns,
  RETURNS_TEXTS,
  settlementRows,
  showsSettlement,
} from "#shared/documents/data.ts";
import { escapeHtml } from "../css.ts";

const STYLE = `
.pg-returns{margin-top:10pt;break-inside:avoid}
.pg-returns h3{font-size:9pt;font-weight:700;text-transform:uppercase;letter-spacing:.4pt;margin-bottom:4pt}
.pg-returns table{width:100%;border-collapse:collapse;font-size:8.5pt}
.pg-returns td{padding:2.5pt 4pt;border-bottom:1px solid #e2e8f0}
.pg-ret-cn td{font-weight:600;background:#f8fafc}
.pg-returns .pg-ret-qty,.pg-returns .pg-ret-amt{text-align:right;white-space:nowrap}
.pg-ret-sum td{font-weight:700;border-bottom:none}
.pg-ret-pay td{border-bottom:none;padding-top:1.5pt;padding-bottom:1.5pt}
.pg-ret-gap td{border-bottom:1px solid #cbd5e1;padding:0;height:3pt}`.trim();

/** The credit notes against the document and how it was settled. Every layout ends with it where there is any. */
export function returnsSectionHtml(data: DocumentData): string {
  if (!showsSettlement(data)) return "";
  const { totals, currencySymbol } = data;
  // The sign stands before the currency, as in "-₹420.00". A missing amount leaves sign and
  // currency without a number.
  const amountCell = (sign: string, amount: string | null | undefined) =>
    `<td class="pg-ret-amt">${escapeHtml(sign + currencySymbol + (amount ?? ""))}</td>`;
  // The label spans two columns so that amounts line up with those of the goods rows. The amount
  // is inserted as it is and must be a finished cell from amountCell.
  const wide = (name: string, label: string, amount: string) =>
    `<tr class="${name}"><td colspan="2">${escapeHtml(label)}</td>${amount}</tr>`;

  // Each credit note gives one heading row followed directly by its lines; the date and its dot
  // are left out together.
  const notes = data.returns.flatMap(({ number, date, amount, lines }) => [
    wide(
      "pg-ret-cn",
      `${RETURNS_TEXTS.creditNote} ${number}${date ? ` · ${date}` : ""}`,
      amountCell("-", amount),
    ),
    ...lines.map(
      (line) =>
        `<tr><td>${escapeHtml(line.name)}</td><td class="pg-ret-qty">${escapeHtml(line.uom ? `${line.qty} ${line.uom}` : line.qty)}</td>${amountCell("-", line.amount)}</tr>`,
    ),
  ]);
  const sums = [
    wide("pg-ret-sum", RETURNS_TEXTS.lessReturns, amountCell("-", totals.returned)),
    wide("pg-ret-sum", RETURNS_TEXTS.netAfterReturns, amountCell("", totals.netAfterReturns)),
    '<tr class="pg-ret-gap"><td colspan="3"></td></tr>',
  ];
  const settlement = settlementRows(data).map(({ label, amount, sign, bold }) =>
    wide(bold ? "pg-ret-sum" : "pg-ret-pay", label, amountCell(sign, amount)),
  );

  // Without returns only the settlement is listed, and the title below changes to match.
  const rows = [...(hasReturns(data) ? [...notes, ...sums] : []), ...settlement];
  const title = hasReturns(data) ? RETURNS_TEXTS.returns : RETURNS_TEXTS.payment;
  return `<section class="pg-returns"><style>${STYLE}</style><h3>${title}</h3><table>${rows.join("")}</table></section>`;
}
