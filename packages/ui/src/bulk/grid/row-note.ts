import { isAbroad, stateOf } from "#shared/documents/gst-states.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CELL_ISSUES } from "../cell-values.ts";
import { type BulkGridColumn, columnLabelOf } from "../columns.ts";
import { type BulkGridRow, isBlankRow, isSavedRow, ROW_NOTE } from "../rows.ts";

export interface NotedRow {
  row: BulkGridRow;
  columns: readonly BulkGridColumn[];
  identityKey: string;
  requiredKeys: readonly string[];
  /** For a row that was left out, since the shop has its record. */
  knownLabel?: string;
}

/** The problems of a row by column, in words. Required cells are asked for once the row has been left. */
export function problemsOf({ row, columns, identityKey, requiredKeys }: NotedRow, isLeft: boolean) {
  const problems = new Map<string, string>();
  for (const [key, issue] of Object.entries(row.issues ?? {})) {
    // It may still be being typed.
    if (issue === "refused" && !isLeft) continue;
    // A date field shows nothing but dates.
    const found = issue === "not-a-date" ? ` - ${row.values[key]}` : "";
    problems.set(key, translate(CELL_ISSUES[issue]) + found);
  }
  // As it stands in the shop already.
  const { state, country } = row.values;
  if (state && !isAbroad(country) && !stateOf({ state }))
    problems.set("state", translate(CELL_ISSUES["not-a-state"]));
  if (!isLeft || isSavedRow(row) || isBlankRow(row)) return problems;
  for (const { key } of columns) {
    const isRequired = key === identityKey || requiredKeys.includes(key);
    if (isRequired && !problems.has(key) && !row.values[key]?.trim())
      problems.set(key, translate("inventory.bulk.issue.missing"));
  }
  return problems;
}

function summaryOf(problems: ReadonlyMap<string, string>, { row, columns }: NotedRow): string {
  const labels = [...problems.keys()].map((key) => {
    const isHidden = problems.size > 1 && row.issues?.[key] === "not-a-date";
    return columnLabelOf(columns, key) + (isHidden ? ` (${row.values[key]})` : "");
  });
  if (labels.length > 1) return `${labels.join(" · ")} - ${translate("inventory.bulk.issueMany")}`;
  return labels.map((label) => `${label}: ${[...problems.values()].join("")}`).join("");
}

/** What is said below the fields of a row, and what of it went wrong. */
export function rowNote(noted: NotedRow, problems: ReadonlyMap<string, string>) {
  const { result, values } = noted.row;
  const failure = result?.kind === "error" ? result.message : null;
  const warning = result?.kind === "error" ? null : result?.warning;
  const known = result?.kind === "known" ? noted.knownLabel : null;
  const message = failure ?? warning ?? known ?? (summaryOf(problems, noted) || values[ROW_NOTE]);
  return { failure, warning, known, message };
}
