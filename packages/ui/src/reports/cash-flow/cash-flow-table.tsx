/*
 * Lays out a cash flow answer as table rows: a section for each activity, then net change, opening
 * cash and closing cash. Operating starts with ProfitRows, and the other two show a placeholder
 * row when they have no lines. `openLedger` passes down to LineRow, which makes a row openable
 * when its line belongs to an account.
 */
import { Fragment } from "react";
import type { CashFlowLine, CashFlowResponse } from "#shared/reports/cash-statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { isZeroAmount } from "#ui/lib/money-format.ts";
import { AmountCell } from "../statements/cells.tsx";
import {
  type OpenLedger,
  StatementLinkRow,
  StatementNetRow,
  StatementSectionRow,
  StatementTotalRow,
} from "../statements/rows.tsx";
import { StatementTable } from "../statements/statement-table.tsx";
import { CASH_FLOW_ACTIVITIES } from "./cash-flow.ts";

interface CashFlowTableProps {
  answer: CashFlowResponse;
  /**
   * LineRow tests this before use and leaves its row without a handler when it is missing.
   */
  openLedger: OpenLedger;
}

/**
 * The one column given is the amount. The section heading spans 2, the name cell and that column,
 * so a further column would need a wider span and another cell in the rows, the placeholder
 * included.
 */
export const CashFlowTable = ({ answer, openLedger }: CashFlowTableProps) => (
  <StatementTable columns={[{ id: "current", label: translate("reports.statement.colAmount") }]}>
    {CASH_FLOW_ACTIVITIES.map((activity) => {
      // The total is the answer's own and is shown even for a section without lines.
      const { lines, total } = answer[activity];
      return (
        <Fragment key={activity}>
          <StatementSectionRow label={translate(`reports.cf.${activity}`)} span={2} />
          {activity === "operating" && <ProfitRows answer={answer} />}
          {lines.map((line) => (
            <LineRow key={line.key} line={line} openLedger={openLedger} />
          ))}
          {activity !== "operating" && lines.length === 0 && (
            <StatementLinkRow name={translate("reports.cf.none")}>
              <TableCell />
            </StatementLinkRow>
          )}
          <StatementTotalRow label={translate(`reports.cf.${activity}Total`)}>
            <AmountCell amount={total} />
          </StatementTotalRow>
        </Fragment>
      );
    })}
    <StatementNetRow label={translate("reports.cf.netChange")}>
      <AmountCell amount={answer.netChange} />
    </StatementNetRow>
    <StatementLinkRow name={translate("reports.cf.openingCash")}>
      <AmountCell amount={answer.openingCash} />
    </StatementLinkRow>
    <StatementTotalRow label={translate("reports.cf.closingCash")}>
      <AmountCell amount={answer.closingCash} />
    </StatementTotalRow>
  </StatementTable>
);

/** What operations begin with: profit moves no money by itself. */
const ProfitRows = ({ answer }: { answer: CashFlowResponse }) => (
  <>
    <StatementLinkRow name={translate("reports.cf.netProfit")}>
      <AmountCell amount={answer.netProfit} />
    </StatementLinkRow>
    {!isZeroAmount(answer.nonCashCharges) && (
      <StatementLinkRow name={translate("reports.cf.nonCash")}>
        <AmountCell amount={answer.nonCashCharges} />
      </StatementLinkRow>
    )}
  </>
);

/**
 * `onOpen` stays undefined unless there are both an account and `openLedger`, so a line without an
 * account has nothing to open.
 */
function LineRow({ line, openLedger }: { line: CashFlowLine; openLedger: OpenLedger }) {
  // Taking accountId out as a constant lets the check on it hold inside the arrow function, where
  // it is passed on as a definite id.
  const { accountId, name, amount } = line;
  return (
    <StatementLinkRow name={name} onOpen={accountId && openLedger ? () => openLedger(accountId) : undefined}>
      <AmountCell amount={amount} />
    </StatementLinkRow>
  );
}
