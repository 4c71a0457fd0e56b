/*
 * Turns one template block into text lines for a given number of characters. The block's type
 * picks the path: free text has its tokens filled, field lists and totals share the same row
 * expansion and filtering, and an items table is handed on to its own module. Block types without
 * a case yield no lines, which the caller takes as nothing to print.
 */
import { rule, twoColumn, wrap } from "#shared/printing/roll-text.ts";
import { fillTokens, textTokens } from "#shared/templates/bindings.ts";
import type { BlockOf, FieldRow, TemplateBlock } from "#shared/templates/blocks.ts";
import { expandCustomRows, isInterState, type PrintedRow, printedRows, totalRows } from "../rows.ts";
import type { DocumentView } from "../view.ts";
import { thermalItemsTableLines } from "./items-table.ts";

/**
 * Points of spacer height per blank line, rounded down: 30 pt gives two lines, 10 pt none.
 */
const SPACER_LINE_PT = 11;

/** A block as lines of text. Codes are drawn by the printer; pictures have no place on a roll. */
export function thermalBlockLines(block: TemplateBlock, width: number, view: DocumentView): string[] {
  const heading = "heading" in block && block.heading ? wrap(block.heading.toUpperCase(), width) : [];
  const { taxSummary, hsnSummary } = view.data;
  switch (block.type) {
    case "text":
      return [...heading, ...textLines(block, width, view)];
    case "field-list":
      return [...heading, ...fieldListLines(block, width, view)];
    case "totals":
      return [
        ...heading,
        ...rollRows(totalRows(block.rows, view), view).flatMap(({ row, label, value }) => [
          ...(row.ruleAbove ? [rule(width)] : []),
          // An amount keeps its line; the words of a longer value are not broken.
          ...(value.length <= width && !value.includes("\n")
            ? twoColumn(label, value, width)
            : [...wrap(label, width), ...wrap(value, width)]),
        ]),
      ];
    case "items-table":
      return thermalItemsTableLines(block.table, width, view);
    case "amount-in-words": {
      const words = view.get("totals.amountInWords").value;
      return words ? wrap(block.prefix ? `${block.prefix} ${words}` : words, width) : [];
    }
    case "tax-summary": {
      // Between states the one IGST amount is printed; otherwise both halves appear, as in "9.00 +
      // 9.00".
      const interState = isInterState(taxSummary);
      const lines = taxSummary.flatMap((row) =>
        twoColumn(`GST ${row.gstRate}`, interState ? row.igst : `${row.cgst} + ${row.sgst}`, width),
      );
      return lines.length > 0 ? [...heading, ...lines] : [];
    }
    case "hsn-summary": {
      const lines = hsnSummary.flatMap((row) => twoColumn(`${row.hsn} x${row.qty}`, row.taxableValue, width));
      return lines.length > 0 ? [...heading, ...lines] : [];
    }
    case "divider":
      return [rule(width, block.dashed ? "-" : "=")];
    case "spacer":
      return Array<string>(Math.floor((block.geometry.h ?? 0) / SPACER_LINE_PT)).fill("");
    default:
      return [];
  }
}

/** A line whose fields are all empty goes with its caption. */
function textLines(block: BlockOf<"text">, width: number, view: DocumentView): string[] {
  const fieldText = (key: string) => view.get(key).value;
  return block.content.split(/\r?\n/).flatMap((line) => {
    const keys = textTokens(line);
    // Only a line that has tokens can count as empty, so blank lines and fixed text stay.
    const isEmpty = keys.length > 0 && keys.every((key) => fieldText(key) === "");
    return isEmpty ? [] : wrap(fillTokens(line, fieldText), width);
  });
}

function rollRows<Row extends FieldRow>(printed: readonly PrintedRow<Row>[], view: DocumentView) {
  // Custom rows are expanded before the filter, so `hideWhenEmpty` applies to the expanded rows
  // too.
  return expandCustomRows(printed, view).filter(({ row, value }) => value !== "" || !row.hideWhenEmpty);
}

function fieldListLines(block: BlockOf<"field-list">, width: number, view: DocumentView): string[] {
  return rollRows(printedRows(block.rows, view), view).flatMap(({ row, ...printed }) => {
    const label = row.labelStyle?.uppercase ? printed.label.toUpperCase() : printed.label;
    const value = row.style?.uppercase ? printed.value.toUpperCase() : printed.value;
    const text = label ? `${label}: ${value}` : value;
    // The length is taken over label and value together. A short value with line breaks keeps
    // them: "Gate 2\nRing" is 11 characters and becomes two lines on a width of 16. Anything
    // longer puts the label on its own line and wraps the value beneath.
    if (text.length <= width) return text.split(/\r?\n/);
    return [...(label ? wrap(`${label}:`, width) : []), ...wrap(value, width)];
  });
}
