import type { ReactNode } from "react";
import type { StatementNode } from "#shared/reports/statements.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { statementLineLabel, visibleStatementLines } from "./lines.ts";
import type { StatementTree } from "./use-statement.ts";

const FIRST_INDENT = 36;
const LEVEL_INDENT = 16;

/** Opens an account's ledger; absent for those who may not see it. */
export type OpenLedger = ((accountId: string) => void) | undefined;

interface StatementRowProps {
  line: StatementNode;
  isOpen: boolean;
  onToggle: () => void;
  openLedger: OpenLedger;
  /** Begins with the account's code. */
  hasCode?: boolean;
  /** The amounts. */
  children: ReactNode;
}

/** One line of a statement's tree. */
export function StatementRow(props: StatementRowProps) {
  const { line, hasCode, children } = props;
  const { kind, code, depth } = line;
  const guide = kind === "group" ? "group-row" : kind === "rate" && "rate-row";
  return (
    <TableRow {...(guide && guideId(`reports.statement.${guide}`))}>
      {hasCode && <TableCell className="text-label text-ink-3">{code}</TableCell>}
      <TableCell style={{ paddingLeft: rem(FIRST_INDENT + depth * LEVEL_INDENT) }}>
        <LineLabel {...props} />
      </TableCell>
      {children}
    </TableRow>
  );
}

function LineLabel({ line, isOpen, onToggle, openLedger }: StatementRowProps) {
  const label = statementLineLabel(line);
  const { kind, accountId } = line;
  if (kind === "group") {
    return (
      <button
        type="button"
        aria-expanded={isOpen}
        className="-ml-5 inline-flex max-w-full items-center gap-1 align-middle font-medium"
        onClick={onToggle}
      >
        <Icon name={isOpen ? "chevronDown" : "chevronRight"} className="text-ink-3" />
        <span className="truncate">{label}</span>
      </button>
    );
  }
  if (kind === "account" && accountId && openLedger) {
    return <LedgerLink name={label} onOpen={() => openLedger(accountId)} />;
  }
  return <span className={classList(kind === "rate" && "text-label text-ink-3")}>{label}</span>;
}

const LedgerLink = ({ name, onOpen }: { name: string; onOpen: () => void }) => (
  <button
    type="button"
    title={translate("reports.statement.openLedger")}
    className="max-w-full truncate hover:text-accent-ink hover:underline"
    onClick={onOpen}
    {...guideId("reports.statement.ledger-link")}
  >
    {name}
  </button>
);

interface StatementLinkRowProps {
  name: string;
  onOpen?: (() => void) | undefined;
  children: ReactNode;
}

/** A line that belongs to no tree. */
export const StatementLinkRow = ({ name, onOpen, children }: StatementLinkRowProps) => (
  <TableRow>
    <TableCell style={{ paddingLeft: rem(FIRST_INDENT) }}>
      {onOpen ? <LedgerLink name={name} onOpen={onOpen} /> : name}
    </TableCell>
    {children}
  </TableRow>
);

/** Names one part of a statement. */
export const StatementSectionRow = ({ label, span }: { label: string; span: number }) => (
  <tr>
    <th
      colSpan={span}
      scope="colgroup"
      className="list-cell h-9! pt-2! text-left align-middle text-read font-semibold"
    >
      {label}
    </th>
  </tr>
);

interface SumRowProps {
  label: string;
  children: ReactNode;
}

/** Heads a section's lines, with what they add up to. */
export const StatementGroupRow = ({ label, children }: SumRowProps) => (
  <TableRow group>
    <TableCell className="text-ink">{label}</TableCell>
    {children}
  </TableRow>
);

const TOTAL = "font-semibold [&>td]:border-t [&>td]:border-t-line-strong";

export const StatementTotalRow = ({ label, children }: SumRowProps) => (
  <TableRow className={TOTAL}>
    <TableCell>{label}</TableCell>
    {children}
  </TableRow>
);

/** What the statement comes to. */
export const StatementNetRow = ({ label, children }: SumRowProps) => (
  <TableRow className={`${TOTAL} text-read [--row-height:2.25rem]`}>
    <TableCell>{label}</TableCell>
    {children}
  </TableRow>
);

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
