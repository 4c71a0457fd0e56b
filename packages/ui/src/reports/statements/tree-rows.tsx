/*
 * Draws the lines of a section that visibleStatementLines returns for the tree's open groups, with
 * amount cells supplied by the caller. A line's key serves both React and the tree, which opens
 * and closes groups by it, so it must be unique within the section.
 */
import type { ReactNode } from "react";
import type { StatementNode } from "#shared/reports/statements.ts";
import { visibleStatementLines } from "./lines.ts";
import { type OpenLedger, StatementRow } from "./rows.tsx";
import type { StatementTree } from "./use-statement.ts";

interface StatementTreeRowsProps<Line> {
  lines: readonly Line[];
  tree: StatementTree;
  openLedger: OpenLedger;
  hasCode?: boolean;
  /** The line's amount cells. */
  amounts: (line: Line) => ReactNode;
}

/** A section's lines, as far as their groups are open. */
export const StatementTreeRows = <Line extends StatementNode>(props: StatementTreeRowsProps<Line>) => {
  const { lines, tree, openLedger, hasCode, amounts } = props;
  return visibleStatementLines(lines, tree.isOpen).map((line) => (
    <StatementRow
      key={line.key}
      line={line}
      isOpen={tree.isOpen(line.key)}
      onToggle={() => tree.toggle(line.key)}
      openLedger={openLedger}
      hasCode={hasCode}
    >
      {amounts(line)}
    </StatementRow>
  ));
};
