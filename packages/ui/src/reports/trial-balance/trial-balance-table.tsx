/*
 * Draws the trial balance table straight from the sections of the answer. Each section gives a
 * group row with its total, followed by its lines through the tree, which is handed in by the
 * caller together with the way to open a ledger. Group rows and lines share the same four figure
 * cells, and the sums at the foot come ready from the answer.
 */
import { Fragment } from "react";
import type { TrialBalanceFigures, TrialBalanceResponse } from "#shared/reports/statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { SpareRow, TableTotals } from "../frame/table-card.tsx";
import { DrCrCell, PlainAmountCell, SidedAmount } from "../statements/cells.tsx";
import type { OpenLedger } from "../statements/rows.tsx";
import { StatementTreeRows } from "../statements/tree-rows.tsx";
import type { StatementTree } from "../statements/use-statement.ts";

interface TrialBalanceTableProps {
  answer: TrialBalanceResponse;
  tree: StatementTree;
  openLedger: OpenLedger;
}

/**
 * Must keep the order of the cells in FigureCells and Totals, as headers and figures meet only by
 * position.
 */
const AMOUNTS = ["colOpening", "colDebit", "colCredit", "colClosing"] as const;

/**
 * A section is several sibling rows, so a keyed Fragment holds them together without putting an
 * element between the table body and its rows. The empty first cell of a group row keeps its name
 * under the account column, since a section has no code.
 */
export const TrialBalanceTable = ({ answer, tree, openLedger }: TrialBalanceTableProps) => (
  <Table rows="compact" className="h-full min-w-221 table-fixed">
    <TableHead>
      <tr>
        <TableHeadCell className="w-22.5">{translate("reports.tb.colCode")}</TableHeadCell>
        <TableHeadCell>{translate("reports.statement.colAccount")}</TableHeadCell>
        {AMOUNTS.map((column) => (
          <TableHeadCell key={column} align="right" className="w-39">
            {translate(`reports.tb.${column}`)}
          </TableHeadCell>
        ))}
      </tr>
    </TableHead>
    <TableBody>
      {answer.sections.map(({ key, name, total, lines }) => (
        <Fragment key={key}>
          <TableRow group>
            <TableCell />
            <TableCell className="text-ink">{name}</TableCell>
            <FigureCells figures={total} />
          </TableRow>
          <StatementTreeRows
            hasCode
            lines={lines}
            tree={tree}
            openLedger={openLedger}
            amounts={(line) => <FigureCells figures={line} />}
          />
        </Fragment>
      ))}
      <SpareRow span={6} />
    </TableBody>
    <Totals totals={answer.totals} />
  </Table>
);

/**
 * Takes a section's total or a line as it is, since both carry these four figures.
 */
const FigureCells = ({ figures }: { figures: TrialBalanceFigures }) => (
  <>
    <DrCrCell amount={figures.opening} />
    <PlainAmountCell amount={figures.debit} />
    <PlainAmountCell amount={figures.credit} />
    <DrCrCell amount={figures.closing} />
  </>
);

/**
 * Two columns under the label plus four amounts match the six columns above.
 */
const Totals = ({ totals }: { totals: TrialBalanceResponse["totals"] }) => (
  <TableTotals>
    <tr className="[--row-height:2.75rem]">
      <TableCell colSpan={2}>{translate("reports.tb.total")}</TableCell>
      <BothSidesCell debit={totals.openingDebit} credit={totals.openingCredit} />
      <TableCell align="right">{formatRupees(totals.debit)}</TableCell>
      <TableCell align="right">{formatRupees(totals.credit)}</TableCell>
      <BothSidesCell debit={totals.closingDebit} credit={totals.closingCredit} />
    </tr>
  </TableTotals>
);

/**
 * Shows both sides as they are, debit first, without netting one against the other.
 */
const BothSidesCell = ({ debit, credit }: { debit: string; credit: string }) => (
  <TableCell align="right">
    <div>
      <SidedAmount amount={debit} side="dr" />
    </div>
    <div>
      <SidedAmount amount={credit} side="cr" />
    </div>
  </TableCell>
);
