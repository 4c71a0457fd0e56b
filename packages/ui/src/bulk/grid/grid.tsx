import {
  type FocusEvent,
  type KeyboardEvent,
  type Ref,
  type UIEvent,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { guideId } from "#ui/guides/registry.ts";
import { Table, TableBody, TableScroll } from "#ui/kit/list/table.tsx";
import { rem } from "#ui/kit/theme/rem.ts";
import { type BulkGridRow, isOpenRow } from "../rows.ts";
import { cellChoices } from "./choices.ts";
import { drawnRows, SCROLL_STEP } from "./drawn-rows.ts";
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

export interface BulkGridHandle {
  /** Leads the keys into the row's first field. */
  focusRow: (id: string) => void;
  /** The same, or into the first row that is shown, unless someone types elsewhere. */
  offerFocus: (id?: string) => void;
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
  /** Enter goes from row to row; in the last one it does this. */
  onLastEnter?: () => void;
}

/** The table of a grid. The height of a row is known beforehand: of thousands only those in view need to be drawn. */
export function BulkGrid(props: BulkGridProps) {
  const { ref, rows: all, isShown, autoFocus, startsAt, onLastEnter, ...others } = props;
  const { references, guide, editable, onFill, ...shared } = others;
  const { columns, identityKey, requiredKeys } = shared;
  const choices = useMemo(() => cellChoices(columns, references), [columns, references]);
  const scrollRef = useRef<HTMLDivElement>(null);
  const [firstInView, setFirstInView] = useState(0);
  const [activeId, setActiveId] = useState<string>();
  const [focusCall, setFocusCall] = useState<{ id?: string; cell?: number } | null>(
    // In front of them is the number of the row.
    autoFocus ? { cell: columns.findIndex(({ key }) => key === startsAt) + 1 } : null,
  );

  const rows = isShown ? all.filter(({ row }) => row.id === activeId || isShown(row)) : all;
  const tops = useRowTops(rows, shared);
  const placeOf = (id: string | undefined) => rows.findIndex(({ row }) => row.id === id);
  const focusRow = (id?: string) => {
    setActiveId(id);
    setFocusCall({ id });
  };
  useLayoutEffect(() => {
    if (!focusCall) return;
    const meant = focusCall.id === undefined ? "[data-row]" : `[data-row="${focusCall.id}"]`;
    const row = scrollRef.current?.querySelector<HTMLTableRowElement>(meant);
    focusFirstField(focusCall.cell ? row?.cells[focusCall.cell] : row);
  }, [focusCall]);
  useImperativeHandle(ref, () => ({
    focusRow,
    offerFocus: (id) => {
      const active = rows[placeOf(activeId)];
      const isTyping = document.activeElement?.matches("input:enabled") ?? false;
      if (!isTyping && !(active && isOpenRow(active.row))) focusRow(id);
    },
    showRow: (id) => {
      const view = scrollRef.current;
      const top = (tops[placeOf(id)] ?? 0) * scale() - (view?.clientHeight ?? 0) / 2;
      view?.scrollTo({ top, behavior: "smooth" });
    },
  }));

  const handleScroll = ({ currentTarget }: UIEvent) => {
    const hidden = currentTarget.scrollTop / scale();
    const first = tops.findLastIndex((top) => top <= hidden);
    setFirstInView(Math.floor(first / SCROLL_STEP) * SCROLL_STEP);
  };

  const handleEnter = (event: KeyboardEvent<HTMLElement>) => {
    const field = event.target;
    if (event.key !== "Enter" || event.defaultPrevented) return;
    if (!(field instanceof HTMLInputElement) || field.type === "checkbox") return;
    // A menu that was opened from a cell stands elsewhere in the page, but its keys come by here.
    if (!event.currentTarget.contains(field)) return;
    event.preventDefault();
    if (!onLastEnter) return;
    const next = rows[placeOf(activeId) + 1];
    if (next) focusRow(next.row.id);
    else onLastEnter();
  };

  /** The menu of a cell stands elsewhere in the page: its keys are still the row's. */
  const handleBlur = ({ currentTarget, relatedTarget }: FocusEvent) => {
    const isAround = currentTarget.closest("form")?.contains(relatedTarget) === true;
    if (isAround && !currentTarget.contains(relatedTarget)) setActiveId(undefined);
  };

  const drawn = drawnRows(rows.length, firstInView, placeOf(activeId));
  /** From the end of one row to the beginning of another. */
  const gap = (after = -1, before = rows.length) => (tops[before] ?? 0) - (tops[after + 1] ?? 0);
  return (
    <TableScroll ref={scrollRef} className="flex-1" onScroll={handleScroll}>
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
          editable={editable}
          onFill={onFill}
        />
        <TableBody whole onKeyDown={handleEnter} onBlur={handleBlur}>
          {drawn.flatMap((place, index) => {
            const shown = rows[place];
            if (!shown) return [];
            const { row, ...rest } = shown;
            return [
              <Gap key={`before ${row.id}`} height={gap(drawn[index - 1], place)} />,
              // Only what stays the same: a row is drawn again when it changes, not when another does.
              <BulkGridTableRow
                key={row.id}
                {...shared}
                {...rest}
                row={row}
                choices={choices}
                onActive={setActiveId}
              />,
            ];
          })}
          <Gap height={gap(drawn.at(-1))} />
        </TableBody>
      </Table>
    </TableScroll>
  );
}

/** Where each row begins and, at the end, where the last one ends. */
function useRowTops(
  rows: readonly ShownRow[],
  { columns, identityKey, requiredKeys, knownLabel }: Omit<NotedRow, "row">,
) {
  const heights = useMemo(() => {
    const known = new WeakMap<BulkGridRow, number>();
    const rules = { columns, identityKey, requiredKeys, knownLabel };
    return (row: BulkGridRow) => {
      const noted = { row, ...rules };
      const height =
        known.get(row) ?? (rowNote(noted, problemsOf(noted, true)).message ? NOTED_ROW_HEIGHT : ROW_HEIGHT);
      known.set(row, height);
      return height;
    };
  }, [columns, identityKey, requiredKeys, knownLabel]);
  const tops = [0];
  for (const { row } of rows) tops.push((tops.at(-1) ?? 0) + heights(row));
  return tops;
}

/** Of the window's pixels to those at 100 % interface scale. */
const scale = () => Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16;

/** In the place of rows that are not drawn. */
function Gap({ height }: { height: number }) {
  if (height <= 0) return null;
  return (
    <tr>
      <td className="p-0!" style={{ height: rem(height) }} />
    </tr>
  );
}

function focusFirstField(place: Element | null | undefined): void {
  const field = place?.querySelector<HTMLElement>(
    "input:enabled:not([hidden]), button[role=combobox]:enabled",
  );
  field?.focus();
  if (field instanceof HTMLInputElement) field.select();
}
