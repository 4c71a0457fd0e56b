import type { DocumentData } from "#shared/documents/data.ts";
import { type TemplateDefinition, visibleBlocks } from "#shared/templates/definition.ts";
import { numberIn } from "./display-texts.ts";

interface Bound {
  binding?: string | undefined;
  label: string;
}

const takesPlace =
  (cgst: string, igst: string) =>
  <Entry extends Bound>(entry: Entry): Entry =>
    entry.binding === cgst ? { ...entry, binding: igst, label: "IGST" } : entry;
const inTotals = takesPlace("totals.cgst", "totals.igst");
const inTable = takesPlace("line.cgst", "line.igst");

/**
 * A layout that was drawn for sales at home has places for CGST and SGST alone. A sale across the border charges
 * neither: its IGST stands in the place of CGST, or the invoice would not say what tax it charges.
 */
export function withIgst(definition: TemplateDefinition, data: DocumentData): TemplateDefinition {
  const chargesIgst = numberIn(data.totals.igst ?? "") > 0;
  if (!chargesIgst) return definition;
  const hasTotal = visibleBlocks(definition).some(
    (block) =>
      (block.type === "totals" || block.type === "field-list") &&
      block.rows.some(({ binding }) => binding === "totals.igst"),
  );
  const blocks = definition.blocks.map((block) => {
    if (block.type === "totals" && !hasTotal) return { ...block, rows: block.rows.map(inTotals) };
    if (block.type === "field-list" && !hasTotal) return { ...block, rows: block.rows.map(inTotals) };
    if (block.type !== "items-table") return block;
    const { columns } = block.table;
    if (columns.some(({ binding, visible }) => visible && binding === "line.igst")) return block;
    const taxed = columns
      .map(inTable)
      .map((column) => (column.binding === "line.sgst" ? { ...column, visible: false } : column));
    return { ...block, table: { ...block.table, columns: taxed } };
  });
  return { ...definition, blocks };
}
