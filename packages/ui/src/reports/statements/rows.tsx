/*
 * Draws a statement's rows as table rows, choosing the markup by each row's look and each line's
 * kind. StatementRows first lets shownRows drop what closed groups hide, then draws parts across
 * the full width, lines with an indented label, and sums in their heavier style. LineLabel makes a
 * group a toggle and an account a link to its ledger. Open groups are not kept here: a toggle goes
 * to the caller's tree, whose isOpen decides the next drawing.
 */
import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { rem } from "#ui/kit/theme/rem.ts";
import { type StatementRow, shownRows } from "./lines.ts";
import type { StatementTree } from "./use-statement.ts";

/**
 * Leaves room for a group's chevron, which its button pulls to the left of the name. A line at
 * depth 2 starts at 36 + 2 * 16 = 68.
 */
const FIRST_INDENT = 36;
const LEVEL_INDENT = 16;

/** Opens an account's ledger; absent for those who may not see it. */
export type OpenLedger = ((accountId: string) => void) | undefined;

const TOTAL = "font-semibold [&>td]:border-t [&>td]:border-t-line-strong";
/**
 * Holds just the looks that carry a sum; StatementRows has already returned for a part or a line
 * before it looks here.
 */
const SUM_LOOKS = { group: undefined, total: TOTAL, net: `${TOTAL} text-read [--row-height:2.25rem]` };

interface StatementRowsProps<Figures> {
  rows: readonly StatementRow<Figures>[];
  /** Only for rows with groups. */
  tree?: StatementTree;
  openLedger: OpenLedger;
  /** How many columns there are. */
  span: number;
  /** Begins with the account's code. */
  hasCode?: boolean;
  /** The amounts. */
  cells: (figures: Figures) => ReactNode;
}

/** The rows of a statement, as far as their groups are open. */
export const StatementRows = <Figures,>(props: StatementRowsProps<Figures>) => {
  const { rows, tree, span, hasCode, cells } = props;
  // Without a tree, shownRows falls back to its default and treats every group as open. The
  // function is passed on detached from its tree, so it must not rely on `this`.
  return shownRows(rows, tree?.isOpen).map(({ look, label, figures, line }, place) => {
    // A section of nothing has two lines of one name.
    const key = `${place} ${label}`;
    if (look === "part") return <PartRow key={key} label={label} span={span} />;
    const amounts = figures ? cells(figures) : <TableCell />;
    if (look === "line") {
      // For other kinds of line this is false or undefined, and the row gets no guide attributes.
      const guide = line?.kind === "group" ? "group-row" : line?.kind === "rate" && "rate-row";
      return (
        <TableRow key={key} {...(guide && guideId(`reports.statement.${guide}`))}>
          {hasCode && <TableCell className="text-label text-ink-3">{line?.code}</TableCell>}
          <TableCell style={{ paddingLeft: rem(FIRST_INDENT + (line?.depth ?? 0) * LEVEL_INDENT) }}>
            <LineLabel label={label} line={line} tree={tree} openLedger={props.openLedger} />
          </TableCell>
          {amounts}
        </TableRow>
      );
    }
    return (
      <TableRow key={key} group={look === "group"} className={SUM_LOOKS[look]}>
        {hasCode && <TableCell />}
        <TableCell className={look === "group" ? "text-ink" : undefined}>{label}</TableCell>
        {amounts}
      </TableRow>
    );
  });
};

const PartRow = ({ label, span }: { label: string; span: number }) => (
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

type LineLabelProps = Pick<StatementRow<unknown>, "label" | "line"> &
  Pick<StatementRowsProps<unknown>, "tree" | "openLedger">;

function LineLabel({ label, line, tree, openLedger }: LineLabelProps) {
  const { kind, key = "", accountId } = line ?? {};
  // Without a tree nothing could be toggled, so a group is then drawn as plain text.
  if (kind === "group" && tree) {
    const isOpen = tree.isOpen(key);
    return (
      <PlainButton
        aria-expanded={isOpen}
        className="-ml-5 inline-flex max-w-full items-center gap-1 align-middle font-medium"
        onClick={() => tree.toggle(key)}
      >
        <Icon name={isOpen ? "chevronDown" : "chevronRight"} className="text-ink-3" />
        <span className="truncate">{label}</span>
      </PlainButton>
    );
  }
  // A line may have no account id, and openLedger is undefined for a user without the permission;
  // in both cases the name stays plain text.
  if (kind === "account" && accountId && openLedger) {
    return (
      <PlainButton
        title={translate("reports.statement.openLedger")}
        className="max-w-full truncate hover:text-accent-ink hover:underline"
        onClick={() => openLedger(accountId)}
        guide="reports.statement.ledger-link"
      >
        {label}
      </PlainButton>
    );
  }
  return kind === "rate" ? <span className="text-label text-ink-3">{label}</span> : label;
}
