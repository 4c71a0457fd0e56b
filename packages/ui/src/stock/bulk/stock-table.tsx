/*
 * Renders the lines of a bulk stock update as a table that draws rows by their position in view,
 * with a header that can fill a whole column. The lines live in the stock object handed in, and
 * edits and removals leave through callbacks. The state held here is which line is active, plus
 * one store of unread texts. A row or a faulty line makes a line active, focus leaving the body
 * clears it, and its index goes to the row drawing. A faulty line is therefore handled in two
 * passes: it is made active first, and focused once its row is in the DOM.
 */
import { useLayoutEffect, useRef, useState } from "react";
import { ColumnFill } from "#ui/bulk/column-fill.tsx";
import { rowTops, useRowsInView } from "#ui/bulk/grid/rows-in-view.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { onFocusLeave } from "#ui/kit/fields/focus-leave.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { createUnreadTexts, KeepsUnread } from "#ui/kit/fields/unread-texts.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { Table, TableBody, TableHead, TableHeadCell, TableScroll } from "#ui/kit/list/table.tsx";
import { walkColumn } from "#ui/kit/list/walk-column.ts";
import { type BulkStockLine, type LineEdit, modeOf } from "./line.ts";
import { ModeSelect } from "./mode-select.tsx";
import { BulkStockRow, PINNED, STOCK_ROW_CLASS, stockRowHeight } from "./stock-row.tsx";
import type { BulkStock } from "./use-bulk-stock.ts";

const GUIDE = "inventory.bulk-stock";

interface BulkStockTableProps {
  stock: BulkStock;
  /**
   * Lines are addressed by item id rather than by position, because positions shift when a line is
   * removed.
   */
  onEdit: (itemId: string, edit: LineEdit) => void;
  onRemove: (itemId: string) => void;
  /** Enter has left the last line: the next goods are looked for. */
  onLeft: () => void;
  /** The line whose quantity has to be corrected before anything is saved. */
  faulty: { itemId: string } | null;
}

export function BulkStockTable({ stock, onEdit, onRemove, onLeft, faulty }: BulkStockTableProps) {
  const { lines } = stock;
  // The offsets are worked out from all lines on each render, so adding, removing or changing a
  // line moves the rows below it.
  const view = useRowsInView(rowTops(lines, stockRowHeight));
  // Undefined means that no line is active; the search for its index then gives -1.
  const [activeId, setActiveId] = useState<string>();
  const bodyRef = useRef<HTMLTableSectionElement>(null);
  // It may have scrolled away, and is drawn first.
  useLayoutEffect(() => setActiveId(faulty?.itemId), [faulty]);
  // When a fault arrives, this render still holds the earlier active id, so the first pass usually
  // returns here. With "a" active and "b" faulty, it waits until the state says "b" and then runs
  // again. It depends on the faulty object itself, so a new object for the same line moves the
  // focus there once more.
  useLayoutEffect(() => {
    if (!faulty || activeId !== faulty.itemId) return;
    // The id goes into a quoted selector, where a quote or backslash in it would make the selector
    // invalid without the escaping.
    const row = bodyRef.current?.querySelector(`[data-goods-line="${CSS.escape(activeId)}"]`);
    // Takes the first input in the row that declares an inputmode. A row that is not drawn is
    // passed over silently.
    row?.querySelector<HTMLInputElement>("[inputmode]")?.focus();
  }, [faulty, activeId]);
  // The function is handed over uncalled, so the store is made on mount and stays the same object
  // through all later renders.
  const [unread] = useState(createUnreadTexts);
  return (
    <KeepsUnread unread={unread} show={setActiveId}>
      <TableScroll className="flex-1" onScroll={view.onScroll}>
        <Table
          rows="tall"
          className={`min-w-240 table-fixed ${STOCK_ROW_CLASS} [&_td:not(.sticky)_input]:scroll-ml-64 [&_td_select]:scroll-ml-64`}
          onKeyDown={(event) => walkColumn(event, onLeft)}
          {...guideId(`${GUIDE}.grid`)}
        >
          <BulkStockHeader stock={stock} />
          <TableBody whole ref={bodyRef} onBlur={onFocusLeave(() => setActiveId(undefined))}>
            {view.draw(
              (place) => {
                // The places come from offsets built on these same lines, which is what the cast
                // relies on. They count from zero, so the first row shows 1; the key is the item
                // id, so a row keeps its identity when its number changes.
                const line = lines[place] as BulkStockLine;
                return (
                  <BulkStockRow
                    key={line.item.id}
                    number={place + 1}
                    line={line}
                    onEdit={onEdit}
                    onRemove={onRemove}
                    onActive={setActiveId}
                  />
                );
              },
              lines.findIndex(({ itemId }) => itemId === activeId),
              1,
            )}
          </TableBody>
        </Table>
        {lines.length === 0 && (
          <ListNotice
            icon="item"
            title={translate("inventory.bulkStock.emptyTitle")}
            hint={translate("inventory.bulkStock.emptyHint")}
          />
        )}
      </TableScroll>
    </KeepsUnread>
  );
}

/**
 * Both column fills go through stock.fill and differ in what they pass. The type fill starts with
 * "in", cannot be cleared and turns its text into a mode with modeOf; the quantity fill passes the
 * text as entered.
 */
function BulkStockHeader({ stock }: { stock: BulkStock }) {
  // Lines being saved are left out because stock.fill skips them too, so the counts offered match
  // the rows that change. Of 12 lines with 2 saving, the fill speaks of 10; lines that are done or
  // failed still count.
  const open = stock.lines.filter((line) => line.state !== "saving");
  const typeLabel = translate("words.type");
  const quantityLabel = translate("words.qty");
  return (
    <TableHead>
      <tr>
        <TableHeadCell className="w-14">{translate("inventory.bulk.colNum")}</TableHeadCell>
        <TableHeadCell className={PINNED}>{translate("words.item")}</TableHeadCell>
        <TableHeadCell align="right" className="w-36">
          {translate("inventory.form.currentStock")}
        </TableHeadCell>
        <TableHeadCell className="w-40 pl-6!">
          {typeLabel}
          <ColumnFill
            label={typeLabel}
            guide={GUIDE}
            rowCount={open.length}
            canClear={false}
            initialValue="in"
            input={(value, setValue) => (
              <ModeSelect
                aria-label={typeLabel}
                value={modeOf(value)}
                onChange={setValue}
                {...guideId(`${GUIDE}.fill-value`)}
              />
            )}
            onFill={(value, scope) => stock.fill({ mode: modeOf(value) }, scope)}
          />
        </TableHeadCell>
        <TableHeadCell className="w-56">
          {quantityLabel}
          <ColumnFill
            label={quantityLabel}
            guide={GUIDE}
            rowCount={open.length}
            emptyCount={open.filter(({ quantity }) => quantity === "").length}
            input={(value, setValue) => (
              <TextInput
                aria-label={quantityLabel}
                inputMode="decimal"
                value={value}
                onChange={({ target }) => setValue(target.value)}
                guide={`${GUIDE}.fill-value`}
              />
            )}
            onFill={(entered, scope) => stock.fill({ quantity: entered }, scope)}
          />
        </TableHeadCell>
        <TableHeadCell align="right" className="w-36">
          {translate("inventory.bulkStock.colNew")}
        </TableHeadCell>
        <TableHeadCell className="w-16" />
      </tr>
    </TableHead>
  );
}
