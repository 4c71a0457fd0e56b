import { Fragment } from "react";
import type { FinancialTotal, PlSection, ProfitLossResponse } from "#shared/reports/statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { AmountCell, ChangePctCell } from "../statements/cells.tsx";
import {
  type OpenLedger,
  StatementGroupRow,
  StatementNetRow,
  StatementSectionRow,
  StatementTotalRow,
} from "../statements/rows.tsx";
import { StatementTable } from "../statements/statement-table.tsx";
import { StatementTreeRows } from "../statements/tree-rows.tsx";
import type { StatementTree } from "../statements/use-statement.ts";
import {
  comparisonLabel,
  findSection,
  PROFIT_LOSS_PARTS,
  profitLossColumns,
  resultLabel,
  riseIsGood,
} from "./profit-loss.ts";

interface ProfitLossTableProps {
  answer: ProfitLossResponse;
  isCompared: boolean;
  tree: StatementTree;
  openLedger: OpenLedger;
}

/** From sales down to gross profit, and on to net profit. */
export function ProfitLossTable({ answer, isCompared, tree, openLedger }: ProfitLossTableProps) {
  const columns = profitLossColumns(answer, isCompared);
  const span = columns.length + 1;
  const amounts = ({ current, previous, changePct }: FinancialTotal, section: PlSection) => (
    <>
      <AmountCell amount={current} />
      {span > 2 && (
        <>
          <AmountCell quiet amount={previous} />
          <ChangePctCell pct={changePct} riseIsGood={riseIsGood(section)} />
        </>
      )}
    </>
  );
  return (
    <StatementTable columns={columns}>
      {PROFIT_LOSS_PARTS.map(({ label, sections, result }) => {
        const closing = findSection(answer, result);
        const ClosingRow = result === "net_profit" ? StatementNetRow : StatementTotalRow;
        return (
          <Fragment key={result}>
            <StatementSectionRow label={translate(label)} span={span} />
            {sections.map((key) => {
              const section = findSection(answer, key);
              return section?.lines.length ? (
                <Fragment key={key}>
                  <StatementGroupRow label={translate(`reports.pl.section.${key}`)}>
                    {amounts(section.total, key)}
                  </StatementGroupRow>
                  <StatementTreeRows
                    lines={section.lines}
                    tree={tree}
                    openLedger={openLedger}
                    amounts={(line) => amounts(line, key)}
                  />
                </Fragment>
              ) : null;
            })}
            {closing && <ClosingRow label={resultLabel(result)}>{amounts(closing.total, result)}</ClosingRow>}
          </Fragment>
        );
      })}
      {findSection(answer, "net_profit") && <MarginRow answer={answer} span={span} />}
    </StatementTable>
  );
}

const MarginRow = ({ answer, span }: { answer: ProfitLossResponse; span: number }) => {
  const { metrics, comparisonPeriod } = answer;
  return (
    <tr>
      <TableCell colSpan={span} className="text-ink-3">
        {translate("reports.pl.netMargin")}{" "}
        <span className="font-medium text-ink">{metrics.profitMarginPct}%</span>
        {comparisonPeriod &&
          ` · ${comparisonLabel(comparisonPeriod)} ${translate("reports.pl.marginWord")}: ${metrics.profitMarginPctPrevious}%`}
      </TableCell>
    </tr>
  );
};
