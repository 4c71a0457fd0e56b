import { type ComponentProps, memo, type ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { type Column, ColumnCells, ColumnHeads, leastWidth } from "#ui/kit/list/columns.tsx";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { TableCell, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { TickAllHead, TickCell, type Ticks, useIsTicked } from "#ui/kit/list/ticks.tsx";
import type { RecordBesideList } from "#ui/kit/record/beside-list.ts";
import type { OpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";

const TICKS_WIDTH = 44;
/** Beside a picture they stand closer. */
const CLOSE_TICKS_WIDTH = 36;
const PICTURE_WIDTH = 52;
const CLOSE_HEAD = { className: "pr-0!", style: { width: rem(CLOSE_TICKS_WIDTH) } };

/** What stands in the place of rows that do not exist. */
interface EmptyTexts {
  icon: IconName;
  title: string;
  hint: string;
  /** Where something was looked for. */
  noMatch?: string;
  noMatchHint?: string;
}

/** What the help ids of its parts end with. Those of no list have one have to be named. */
interface TableGuides {
  table?: string | undefined;
  row?: string | undefined;
  tickAll?: string;
  tick?: string;
}

const idIn = (guide: string, names: TableGuides | undefined, part: keyof TableGuides) => {
  const name = { table: "table", row: "row", ...names }[part];
  return name && `${guide}.${name}`;
};

/** How the rows of a list look, and what they are called. */
export interface TableKind<Row> {
  guide: string;
  /** What help ids end with, where that is not the usual word. */
  guides?: TableGuides;
  loadError?: string;
  empty?: EmptyTexts;
  /** What a row is called by its buttons. */
  nameOf: (row: Row) => string;
  /** Rows can be ticked. This is said of all of them, and before the name of one. */
  ticks?: {
    all: string;
    one?: string;
    /** The box of a row shows with the pointer, the focus or its tick. */
    isQuiet?: boolean;
  };
  /** In front of the first column. */
  picture?: (row: Row) => ReactNode;
  /** Two lines a row, or one with room around it. */
  rows?: "tall" | "roomy";
  rowLook?: (row: Row) => string | false;
  /** Room for what can be done with a row, in pixels at 100 % interface scale. */
  actionsWidth?: number;
  /** Of thousands of rows, most are drawn as one scrolls. */
  isLong?: boolean;
}

/** What a click on a row opens beside its list, or over it. */
export type Opening<Row extends { id: string }> =
  RecordBesideList | (Pick<OpenedRecord<Row>, "currentId" | "listRef"> & { open: (row: Row) => void });

export interface RecordTableProps<Row extends { id: string }, Sort extends string> {
  kind: TableKind<Row>;
  list: ComponentProps<typeof TableFrame>["list"] & {
    rows: readonly Row[];
    isCurrent: boolean;
    hasNextPage?: boolean;
  };
  columns: readonly Column<Row, Sort>[];
  sorting: ComponentProps<typeof ColumnHeads<Row, Sort>>["sorting"];
  opening: Opening<Row>;
  ticks: Ticks;
  actions: ((row: Row) => ReactNode) | undefined;
  isNarrowed?: boolean;
  /** Of a tab that holds some of them alone. */
  isTab?: boolean;
  /** Leads to the first of them. */
  first?: ReactNode;
  /** What is said in the place of rows, if it is not what the list says of itself. */
  notice?: ReactNode;
}

export function RecordTable<Row extends { id: string }, Sort extends string>(
  props: RecordTableProps<Row, Sort>,
) {
  const { kind, list, columns, sorting, opening, ticks, actions } = props;
  const { rows } = list;
  const { actionsWidth = 80, isLong = false } = kind;
  const idOf = (part: keyof TableGuides) => idIn(kind.guide, kind.guides, part);
  const before = kind.picture ? CLOSE_TICKS_WIDTH + PICTURE_WIDTH : kind.ticks ? TICKS_WIDTH : 0;
  const beside = before + (actions ? actionsWidth : 0);
  return (
    <Answered isCurrent={list.isCurrent}>
      <TableFrame
        list={list}
        rows={kind.rows === "tall" ? "tall" : "list"}
        className={classList(
          kind.rows === "roomy" && "[--row-height:2.75rem]",
          kind.picture && "[&_td:first-child]:pr-0!",
        )}
        minWidth={rem(leastWidth(columns) + beside)}
        whole={!isLong}
        upTo={
          isLong && "currentId" in opening ? rows.findIndex(({ id }) => id === opening.currentId) : undefined
        }
        columns={columns.length + [actions, kind.ticks, kind.picture].filter(Boolean).length}
        isEmpty={rows.length === 0}
        loadError={kind.loadError}
        empty={props.notice ?? (kind.empty && <EmptyNotice texts={kind.empty} {...props} />)}
        guide={idOf("table")}
        heads={
          <>
            {kind.ticks && (
              <TickAllHead
                ticks={ticks}
                rows={rows}
                label={kind.ticks.all}
                guide={idOf("tickAll")}
                {...(kind.picture && CLOSE_HEAD)}
              />
            )}
            {kind.picture && <TableHeadCell style={{ width: rem(PICTURE_WIDTH) }} />}
            <ColumnHeads columns={columns} sorting={sorting} beside={beside} isFollowed={Boolean(actions)} />
            {actions && <TableHeadCell />}
          </>
        }
      >
        {rows.map((row) => (
          <RecordRow
            key={row.id}
            row={row}
            kind={kind}
            columns={columns}
            ticks={ticks}
            {...("rowProps" in opening
              ? { place: opening.rowProps(row.id) }
              : { isCurrent: row.id === opening.currentId, open: opening.open })}
            actions={actions}
          />
        ))}
      </TableFrame>
    </Answered>
  );
}

interface RecordRowProps<Row> {
  kind: TableKind<Row>;
  row: Row;
  columns: readonly Omit<Column<Row>, "sort">[];
  ticks: Ticks;
  /** Beside an open record. Under one, whether it is this, and what opens it. */
  place?: ComponentProps<typeof TableRow>;
  isCurrent?: boolean;
  open?: (row: Row) => void;
  actions: ((row: Row) => ReactNode) | undefined;
}

/** Where columns, actions and `open` stay the same, only what changes is drawn again: a list may have grown to thousands. */
const RecordRow = memo(function DrawnRow<Row extends { id: string }>(props: RecordRowProps<Row>) {
  const { kind, row, columns, ticks, isCurrent, open, actions } = props;
  const { place = { current: isCurrent, onClick: () => open?.(row), onKeyDown: walkFromRow } } = props;
  const { guide, guides, rowLook } = kind;
  const name = kind.nameOf(row);
  const tick = kind.ticks;
  return (
    <TableRow
      {...place}
      selected={useIsTicked(ticks, row.id)}
      className={classList("group cursor-default", rowLook?.(row))}
      guide={idIn(guide, guides, "row")}
    >
      {tick && (
        <TickCell
          ticks={ticks}
          id={row.id}
          name={tick.one ? `${tick.one} - ${name}` : name}
          isQuiet={tick.isQuiet}
          guide={idIn(guide, guides, "tick")}
        />
      )}
      {kind.picture && <TableCell>{kind.picture(row)}</TableCell>}
      <ColumnCells columns={columns} row={row} />
      {actions && <RowActionsCell of={name}>{actions(row)}</RowActionsCell>}
    </TableRow>
  );
}) as <Row extends { id: string }>(props: RecordRowProps<Row>) => ReactNode;

interface EmptyNoticeProps extends Pick<RecordTableProps<never, never>, "isNarrowed" | "isTab" | "first"> {
  texts: EmptyTexts;
}

function EmptyNotice({ texts, isNarrowed, isTab, first }: EmptyNoticeProps) {
  const { icon, title, hint, noMatch, noMatchHint } = texts;
  if (isNarrowed && noMatch) return <ListNotice title={noMatch} hint={noMatchHint} />;
  if (isTab) return <ListNotice title={translate("common.noneNow")} />;
  return (
    <ListNotice icon={icon} title={title} hint={hint}>
      {first}
    </ListNotice>
  );
}
