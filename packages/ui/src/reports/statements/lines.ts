import { type RateWords, rateRowLabel } from "#shared/accounting/rate-ledgers.ts";
import type { StatementNode } from "#shared/reports/statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportRow, ExportTable } from "#ui/lib/export-table.ts";

type NamedLine = Pick<StatementNode, "computed" | "name" | "rate">;
/** Its place in the tree of accounts. */
type TreeLine = Pick<StatementNode, "depth"> &
  Partial<Pick<StatementNode, "key" | "kind" | "accountId" | "code" | "parentKey">>;

/** One row of a statement: the screen draws it, and its file holds the same. */
export interface StatementRow<Figures> {
  /** Names a part; heads lines with their sum; a line; sums up the lines above it; what it all comes to. */
  look: "part" | "group" | "line" | "total" | "net";
  label: string;
  figures?: Figures;
  line?: TreeLine;
  /** The other does without it. */
  only?: "screen" | "file";
}

const statementRateWords = (): RateWords => ({
  intra: translate("accounting.rateLedger.intra"),
  inter: translate("accounting.rateLedger.inter"),
  returns: translate("accounting.rateLedger.returns"),
  nil: translate("reports.statement.rate.nil"),
  exempt: translate("reports.statement.rate.exempt"),
  non_gst: translate("reports.statement.rate.non_gst"),
  noRate: translate("reports.statement.rate.noRate"),
});

/** "Less: Sales returns", "Sales @18% CGST/SGST" or the account's own name. */
export function statementLineLabel({ computed, name, rate }: NamedLine): string {
  if (computed) return translate(`reports.statement.computed.${computed}`);
  return rate ? rateRowLabel(name ?? "", rate, statementRateWords()) : (name ?? "");
}

/** A section's lines below their sum. */
export const sectionRows = <Line extends StatementNode, Figures>(
  label: string,
  total: Figures,
  lines: readonly Line[],
  figuresOf: (line: Line) => Figures,
): StatementRow<Figures>[] => [
  { look: "group", label, figures: total },
  ...lines.map((line) => ({
    look: "line" as const,
    label: statementLineLabel(line),
    figures: figuresOf(line),
    line,
  })),
];

/** What the screen shows: no line that a closed group hides. */
export function shownRows<Figures>(
  rows: readonly StatementRow<Figures>[],
  isOpen: (key: string) => boolean = () => true,
): StatementRow<Figures>[] {
  const closed = new Set<string>();
  return rows.filter(({ line, only }) => {
    const isHidden = Boolean(line?.parentKey && closed.has(line.parentKey));
    if (line?.kind === "group" && line.key && (isHidden || !isOpen(line.key))) closed.add(line.key);
    return !isHidden && only !== "file";
  });
}

/** What the file holds, its lines indented; without detail only the outermost. */
export const fileRows = <Figures>(
  rows: readonly StatementRow<Figures>[],
  isDetailed: boolean,
  cells: (label: string, figures: Figures, code: string | null) => ExportRow,
): ExportRow[] =>
  rows
    .filter(({ line, only }) => only !== "screen" && (isDetailed || !line?.depth))
    .map(({ label, figures, line }) => {
      const indented = "    ".repeat(line ? line.depth + 1 : 0) + label;
      return figures ? cells(indented, figures, line?.code ?? null) : [indented];
    });

export interface Amount {
  amount: string;
  /** Somebody has to look into it, whatever its sign. */
  isBad?: boolean;
}

/** The file of a statement with one amount a line. */
export const amountsFile = (rows: readonly StatementRow<Amount>[], isDetailed = true): ExportTable => ({
  columns: [
    { header: translate("reports.statement.colAccount"), type: "text" },
    { header: translate("reports.statement.colAmount"), type: "money" },
  ],
  rows: fileRows(rows, isDetailed, (label, { amount }) => [label, amount]),
});
