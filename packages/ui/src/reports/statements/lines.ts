import { type RateWords, rateRowLabel } from "#shared/accounting/rate-ledgers.ts";
import type { StatementNode } from "#shared/reports/statements.ts";
import { translate } from "#ui/i18n/translate.ts";

type NamedLine = Pick<StatementNode, "computed" | "name" | "rate">;
type TreeLine = Pick<StatementNode, "key" | "kind" | "parentKey">;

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

/** The lines that no closed group hides. */
export function visibleStatementLines<Line extends TreeLine>(
  lines: readonly Line[],
  isOpen: (key: string) => boolean,
): Line[] {
  const closed = new Set<string>();
  return lines.filter((line) => {
    const isHidden = line.parentKey !== null && closed.has(line.parentKey);
    if (line.kind === "group" && (isHidden || !isOpen(line.key))) closed.add(line.key);
    return !isHidden;
  });
}

export const EXPORT_INDENT = "    ";

export const exportStatementLines = <Line extends Pick<StatementNode, "depth">>(
  lines: readonly Line[],
  isDetailed: boolean,
) => (isDetailed ? lines : lines.filter(({ depth }) => depth === 0));

export const exportLineLabel = (line: NamedLine & Pick<StatementNode, "depth">) =>
  EXPORT_INDENT.repeat(line.depth + 1) + statementLineLabel(line);
