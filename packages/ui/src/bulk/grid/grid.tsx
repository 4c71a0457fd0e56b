import {
  type FocusEvent,
  type KeyboardEvent,
  type Ref,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { guideId } from "#ui/guides/registry.ts";
import { createUnreadTexts, KeepsUnread } from "#ui/kit/fields/unread-texts.tsx";
import { Table, TableBody, TableScroll } from "#ui/kit/list/table.tsx";
import { endsScan } from "#ui/kit/shortcuts/scanner-keys.ts";
import { type BulkGridRow, type GridFill, isOpenRow } from "../rows.ts";
import { cellChoices } from "./choices.ts";
import {
  BulkGridHeader,
  type HeaderProps,
  NOTED_ROW_HEIGHT,
  ROW_CLASS,
  ROW_HEIGHT,
  tableWidth,
} from "./header.tsx";
import { BulkGridTableRow, type SharedRowProps } from "./row.tsx";
import { type NotedRow, problemsOf, rowNote } from "./row-note.ts";
import { rowTops, scale, useRowsInView } from "./rows-in-view.tsx";

export interface BulkGridHandle {
  /** Leads the keys to what is wrong in the row, unless told otherwise, or else into its first field. */
  focusRow: (id: string, toProblem?: boolean) => void;
  /** The same, or into the first row that is shown, unless someone types elsewhere. */
  offerFocus: (id?: string) => void;
  /** The row with the keys, also while a menu of it is open. */
  active: () => string | undefined;
  /** Brings the row to the middle of the view. */
  showRow: (id: string) => void;
}

interface ShownRow {
  row: BulkGridRow;
  /** Its place among all rows. */
  number: number;
  pickedPhoto?: File;
}

interface BulkGridProps extends Omit<SharedRowProps, "choices">, HeaderProps {
  ref?: Ref<BulkGridHandle>;
  rows: readonly ShownRow[];
  /** Leaves out the others. The row with the keys stays: it may become whole with the first digit of a price. */
  isShown?: (row: BulkGridRow) => boolean;
  autoFocus: boolean;
  /** The column where the work begins; in the first one without it. */
  startsAt?: string | undefined;
  onShowColumn: (key: string) => void;
  /** Enter goes from row to row; in the last one it does this. */
  onLastEnter?: () => void;
}

/** The table of a grid. The height of a row is known beforehand: of thousands only those in view need to be drawn. */
export function BulkGrid(props: BulkGridProps) {
  const { ref, rows: all, isShown, autoFocus, startsAt, onShowColumn, onLastEnter, ...others } = props;
  const { references, guide, editable, onFill, ...shared } = others;
  const { columns, identityKey, requiredKeys } = shared;
  const choices = useMemo(() => cellChoices(columns, references), [columns, references]);
  const scrollRef = useRef<HTMLDivElement>(null);
  const [activeId, setActiveId] = useState<string>();
  const [focusCall, setFocusCall] = useState<{ id?: string; cell?: number; toProblem?: boolean } | null>(
    // In front of them is the number of the row.
    autoFocus ? { cell: columns.findIndex(({ key }) => key === startsAt) + 1 } : null,
  );

  const [unread] = useState(createUnreadTexts);
  const fill = (column: GridFill) => {
    // What could not be read there is replaced, too.
    unread.move((place) => {
      const [id, key] = cellAt(place);
      return key === column.key && column.ids.has(id) ? null : place;
    });
    onFill(column);
  };
  const showCell = (place: string) => {
    const [id, key] = cellAt(place);
    // It may have been taken out.
    if (!all.some(({ row }) => row.id === id)) return;
    setActiveId(id);
    onShowColumn(key);
  };

  const rows = isShown ? all.filter(({ row }) => row.id === activeId || isShown(row)) : all;
  const shownIds = new Set(rows.map(({ row }) => row.id));
  const tops = rowTops(rows, useRowHeights(shared));
  const view = useRowsInView(tops);
  const placeOf = (id: string | undefined) => rows.findIndex(({ row }) => row.id === id);
  const focusRow = (id?: string, toProblem = true) => {
    setActiveId(id);
    setFocusCall({ id, toProblem });
  };
  useLayoutEffect(() => {
    if (!focusCall) return;
    const meant = focusCall.id === undefined ? "[data-row]" : `[data-row="${focusCall.id}"]`;
    const row = scrollRef.current?.querySelector<HTMLTableRowElement>(meant);
    const wrong = focusCall.toProblem && row?.querySelector("[aria-invalid=true]")?.closest("td");
    focusFirstField(wrong || (focusCall.cell ? row?.cells[focusCall.cell] : row));
  }, [focusCall]);
  useImperativeHandle(ref, () => ({
    focusRow,
    offerFocus: (id) => {
      const active = rows[placeOf(activeId)];
      const isTyping = document.activeElement?.matches("input:enabled") ?? false;
      if (!isTyping && !(active && isOpenRow(active.row))) focusRow(id);
    },
    active: () => rows[placeOf(activeId)]?.row.id,
    showRow: (id) => {
      const view = scrollRef.current;
      const top = (tops[placeOf(id)] ?? 0) * scale() - (view?.clientHeight ?? 0) / 2;
      view?.scrollTo({ top, behavior: "smooth" });
    },
  }));

  const handleEnter = (event: KeyboardEvent<HTMLElement>) => {
    const field = event.target;
    if (event.key !== "Enter" || event.defaultPrevented) return;
    if (!(field instanceof HTMLInputElement) || field.type === "checkbox") return;
    // A menu that was opened from a cell stands elsewhere in the page, but its keys come by here.
    if (!event.currentTarget.contains(field)) return;
    event.preventDefault();
    const next = rows[placeOf(activeId) + 1];
    if (!onLastEnter) {
      // The next packet is under the scanner already.
      if (!endsScan(event.nativeEvent)) return;
      setActiveId(next?.row.id ?? activeId);
      setFocusCall({ id: next?.row.id ?? activeId, cell: field.closest("td")?.cellIndex });
    } else if (next) focusRow(next.row.id, false);
    else onLastEnter();
  };

  /** The menu of a cell stands elsewhere in the page: its keys are still the row's. */
  const handleBlur = ({ currentTarget, relatedTarget }: FocusEvent) => {
    const isAround = currentTarget.closest("form")?.contains(relatedTarget) === true;
    if (isAround && !currentTarget.contains(relatedTarget)) setActiveId(undefined);
  };

  return (
    <KeepsUnread unread={unread} show={showCell}>
      <TableScroll ref={scrollRef} className="flex-1" onScroll={view.onScroll}>
        <Table
          className={`table-fixed ${ROW_CLASS}`}
          style={{ minWidth: tableWidth(columns) }}
          {...guideId(`${guide}.grid`)}
        >
          <BulkGridHeader
            columns={columns}
            identityKey={identityKey}
            requiredKeys={requiredKeys}
            references={references}
            guide={guide}
            editable={editable.filter(({ id }) => shownIds.has(id))}
            onFill={fill}
          />
          <TableBody whole onKeyDown={handleEnter} onBlur={handleBlur}>
            {view.draw((place) => {
              const { row, ...rest } = rows[place] as ShownRow;
              return (
                // Only what stays the same: a row is drawn again when it changes, not when another does.
                <BulkGridTableRow
                  key={row.id}
                  {...shared}
                  {...rest}
                  row={row}
                  choices={choices}
                  onActive={setActiveId}
                />
              );
            }, placeOf(activeId))}
          </TableBody>
        </Table>
      </TableScroll>
    </KeepsUnread>
  );
}

/** The row and the column of an unread text. */
function cellAt(place: string): [id: string, key: string] {
  const end = place.indexOf(".");
  return [place.slice(0, end), place.slice(end + 1)];
}

function useRowHeights({ columns, identityKey, requiredKeys, knownLabel }: Omit<NotedRow, "row">) {
  return useMemo(() => {
    const known = new WeakMap<BulkGridRow, number>();
    const rules = { columns, identityKey, requiredKeys, knownLabel };
    return ({ row }: ShownRow) => {
      const noted = { row, ...rules };
      const height =
        known.get(row) ?? (rowNote(noted, problemsOf(noted, true)).message ? NOTED_ROW_HEIGHT : ROW_HEIGHT);
      known.set(row, height);
      return height;
    };
  }, [columns, identityKey, requiredKeys, knownLabel]);
}

function focusFirstField(place: Element | null | undefined): void {
  const field = place?.querySelector<HTMLElement>(
    "input:enabled:not([hidden]), button[role=combobox]:enabled",
  );
  field?.focus();
  if (field instanceof HTMLInputElement) field.select();
}
