/*
 * Draws the lines of a delivery as an editable table whose optional columns are chosen by the
 * user. ReceiveLinesTable takes lines, goods knowledge, columns and policy from the form and hands
 * each LineRow just the pieces it needs. A row checks its own line for display and reports edits
 * upwards as a uid with an updater function, so the form stays the sole owner of the lines. Texts
 * that could not be read are kept beside the table, under a place made of uid and column. When a
 * row is removed or the last one is left, onLeft passes the focus on.
 */
import { type FocusEvent, memo, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { toRupees } from "#shared/money/paise.ts";
import { fullName } from "#ui/goods/names-of.ts";
import { goodsLine } from "#ui/goods/use-goods-entry.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { createUnreadTexts, KeepsUnread, UnreadAt } from "#ui/kit/fields/unread-texts.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { walkColumn } from "#ui/kit/list/walk-column.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { PurchaseLineName } from "#ui/purchasing/line-item-link.tsx";
import { NumberField, OVER_UNIT } from "#ui/purchasing/number-field.tsx";
import { useShowAddedLine } from "#ui/purchasing/show-added-line.ts";
import { RECEIVE_COLUMN_LABELS, RECEIVE_COLUMN_WIDTHS, type ReceiveColumn, wrongNote } from "./columns.ts";
import { checkReceiptLine, isCostOpen, patchReceiptLine, type ReceiptLineDraft } from "./lines.ts";
import { OptionalCell } from "./optional-cell.tsx";
import { countedByHand } from "./scanned.ts";
import type { DeliveryForm } from "./use-delivery-form.ts";

const GUIDE = "purchasing.receive";
/** Number, item, arriving, cost, value and the button that removes the line. */
const FIXED_WIDTH = 616;

interface ReceiveLinesTableProps {
  form: DeliveryForm;
  /**
   * With null there is nothing to open an item with; the value goes down unchanged to the name in
   * each row.
   */
  onOpenItem: ((itemId: string) => void) | null;
  /** From the last line, or one that was removed, the focus goes on to the next item. */
  onLeft: () => void;
}

/** From here on a table scrolls on the smallest screen, and a line marks what stays in view. */
const SCROLLS_FROM = 1040;

/** What a line is, costs and comes to stays in view however many columns are chosen. */
const PINNED = {
  item: "sticky left-0 z-1",
  unitCost: "sticky right-41",
  value: "sticky right-13",
  remove: "sticky right-0",
};

/** The browser does so for fields alone: a calendar's button would have the focus under the pinned columns. */
function showFocusedButton({ target }: FocusEvent): void {
  // A button focused by mouse does not match :focus-visible, so a click does not shift the table.
  // "nearest" scrolls no further than needed and honours the scroll margins set on the table,
  // which keep the target clear of the pinned columns.
  if (target.matches("button:focus-visible")) target.scrollIntoView({ block: "nearest", inline: "nearest" });
}

/** Line by line what arrived. A wide choice of columns scrolls sideways. */
export function ReceiveLinesTable({ form, onOpenItem, onLeft }: ReceiveLinesTableProps) {
  const { goods, columns, policy } = form;
  const { lines } = form.values;
  const bodyRef = useShowAddedLine(lines.length);
  // Without optional columns this is 616. The dividing line appears once the chosen widths add up
  // to more than 424, as 616 + 424 = 1040 is not yet above SCROLLS_FROM.
  const minWidth = columns.shown.reduce((sum, column) => sum + RECEIVE_COLUMN_WIDTHS[column], FIXED_WIDTH);
  // createUnreadTexts is passed uncalled, so React runs it once and the same store lasts as long
  // as the table is mounted.
  const [unread] = useState(createUnreadTexts);
  const { prefs, locked } = columns;
  // Brings back a hidden column by a place such as "a1.expiry", the form in which the rows name
  // their cells: uid, dot, column.
  const showColumn = (place: string) => {
    // Only columns missing from prefs.visible can match. That matters because toggle works both
    // ways and would otherwise hide a column already on view.
    const hidden = prefs.order.find(
      (column) => place.endsWith(`.${column}`) && !prefs.visible.includes(column),
    );
    if (hidden && !locked.includes(hidden)) prefs.toggle(hidden);
  };
  // The pinned offsets follow from the widths and must change with them: value sits at right-13
  // beside the w-13 button cell, unit cost at right-41 = 28 + 13, and the right scroll margin is
  // 73 = 32 + 28 + 13. An optional column of 100 asks for 100 / 13.2 vw, which is 100 px in a
  // window of 1320 px and 150 px in one of 1980 px.
  return (
    <KeepsUnread unread={unread} show={showColumn}>
      <div className="overflow-x-auto">
        <Table
          onFocus={showFocusedButton}
          className={classList(
            // What is entered by Tab scrolls out from under the pinned columns.
            "table-fixed [--row-height:3rem] [&_td:not(.sticky)_:is(input,button)]:scroll-mr-73 [&_td:not(.sticky)_:is(input,button)]:scroll-ml-44",
            minWidth > SCROLLS_FROM && "[&_.right-41]:border-l [&_.right-41]:border-l-line",
          )}
          style={{ minWidth: rem(minWidth) }}
          {...guideId(`${GUIDE}.lines`)}
        >
          <TableHead>
            <tr>
              <TableHeadCell className="w-12">#</TableHeadCell>
              <TableHeadCell className={PINNED.item}>{translate("purchasing.receive.colItem")}</TableHeadCell>
              <TableHeadCell align="right" className={`w-32 ${OVER_UNIT}`}>
                {translate("purchasing.receive.colReceiveNow")}
              </TableHeadCell>
              {columns.shown.map((column) => (
                <TableHeadCell
                  key={column}
                  align={column === "batchNo" || column === "expiry" ? "left" : "right"}
                  className={column === "expiry" ? "pl-1!" : undefined}
                  // In a wide window they share the room with the name.
                  style={{
                    width: `max(${rem(RECEIVE_COLUMN_WIDTHS[column])}, ${RECEIVE_COLUMN_WIDTHS[column] / 13.2}vw)`,
                  }}
                >
                  {RECEIVE_COLUMN_LABELS[column]}
                </TableHeadCell>
              ))}
              <TableHeadCell align="right" className={`w-32 ${OVER_UNIT} ${PINNED.unitCost}`}>
                {translate("purchasing.receive.colUnitCost")}
              </TableHeadCell>
              <TableHeadCell align="right" className={`w-28 ${PINNED.value}`}>
                {translate("purchasing.receive.colValue")}
              </TableHeadCell>
              <TableHeadCell className={`w-13 ${PINNED.remove}`} />
            </tr>
          </TableHead>
          <TableBody whole ref={bodyRef} onKeyDown={(event) => walkColumn(event, onLeft)}>
            {lines.map((line, position) => (
              <LineRow
                key={line.uid}
                line={line}
                item={goods.itemOf(line)}
                model={goods.modelOf(line)}
                isCostHidden={goods.isCostHidden(line)}
                number={position + 1}
                columns={columns.shown}
                keepOldPrice={policy.keepOldPriceOnReceive}
                warnsOfExcess={policy.warnOverReceipt}
                onChange={form.changeLine}
                onRemove={form.removeLine}
                onLeft={onLeft}
                onOpenItem={onOpenItem}
              />
            ))}
          </TableBody>
        </Table>
        {lines.length === 0 && (
          <p className="px-4 py-6 text-ink-3">{translate("purchasing.receive.noLines")}</p>
        )}
      </div>
    </KeepsUnread>
  );
}

/**
 * The form itself is left out: memo compares props one by one, so a row takes only the values it
 * draws from. A callback created anew on each render would redraw all rows, which is why the
 * callbacks are shared and take the uid.
 */
interface LineRowProps extends Omit<ReceiveLinesTableProps, "form"> {
  line: ReceiptLineDraft;
  /** As the shop has it. */
  item: ItemWithCostResponse | undefined;
  model: string | null | undefined;
  /**
   * Counted from 1 by position, so removing a line redraws those after it; the uid remains the
   * identity.
   */
  number: number;
  /** An empty cost is a price that is not for these eyes; else it is missing. */
  isCostHidden: boolean;
  columns: readonly ReceiveColumn[];
  keepOldPrice: boolean;
  warnsOfExcess: boolean;
  /**
   * The updater receives the current line and returns its successor, so an edit need not rest on
   * the line as last drawn.
   */
  onChange: (uid: string, change: (line: ReceiptLineDraft) => ReceiptLineDraft) => void;
  onRemove: (uid: string) => void;
}

/** Drawn again only when something of its own line changes: a delivery may have hundreds. */
const LineRow = memo(function LineRow(props: LineRowProps) {
  const { line, item, model, number, columns, onChange, onRemove, onLeft, onOpenItem } = props;
  // The same check, with the same line and item, feeds the totals in useDeliveredGoods, so the
  // fields marked here agree with the form's isWrong and its sum.
  const check = checkReceiptLine(line, item);
  const { excess, value, wrong } = check;
  // An open cost has two readings. If hidden, the value cell says that the last price holds and
  // the cost field is not marked for it; if not, the field is marked invalid with a placeholder
  // and the value cell shows "-".
  const lacksCost = isCostOpen(line) && !props.isCostHidden;
  // Merges fields as they are. Changes reported through onPriced go through patchReceiptLine
  // instead, so the two must not be swapped.
  const patch = (changes: Partial<ReceiptLineDraft>) =>
    onChange(line.uid, (current) => ({ ...current, ...changes }));
  const name = fullName({ name: line.name, model });
  // Adds the item's name to each label, since the same fields recur in every row and would sound
  // alike to a screen reader.
  const named = (label: string) => `${label} - ${name}`;
  const receiveNow = translate("purchasing.receive.colReceiveNow");
  const unitCost = translate("purchasing.receive.colUnitCost");
  const remove = translate("purchasing.receive.removeLine");
  const unit = unitShortLabel(line.unit);
  return (
    <TableRow {...goodsLine(line.uid)} className="[--back:var(--surface)]">
      <TableCell className="text-ink-3">{number}</TableCell>
      <TableCell title={name} className={classList(PINNED.item, wrong.length > 0 && "py-1!")}>
        <PurchaseLineName line={line} model={model} onOpen={onOpenItem} />
        {!line.purchaseOrderLineId && (
          <div className="text-label text-ink-3">{translate("purchasing.receive.notOrdered")}</div>
        )}
        {wrong.map((field) => (
          <div key={field} className="text-label whitespace-normal text-danger-ink">
            {wrongNote(field)}
          </div>
        ))}
        {props.warnsOfExcess && excess && (
          <div className="text-label whitespace-normal text-warning-ink">
            {translate("purchasing.receive.overReceiving", { extra: excess, unit })}
          </div>
        )}
      </TableCell>
      <TableCell align="right">
        <NumberField
          data-line-quantity=""
          label={named(receiveNow)}
          invalid={wrong.includes("quantity")}
          className="font-medium"
          unit={unit}
          value={line.quantity}
          // Typed over a "1", a "1" is no change.
          onInput={() => onChange(line.uid, countedByHand)}
          onChange={(quantity) => patch({ quantity })}
        />
      </TableCell>
      {columns.map((column) => (
        <UnreadAt key={column} place={`${line.uid}.${column}`}>
          <OptionalCell
            column={column}
            check={check}
            item={item}
            keepOldPrice={props.keepOldPrice}
            named={named}
            patch={patch}
            onPriced={(changes) => onChange(line.uid, (current) => patchReceiptLine(current, changes))}
          />
        </UnreadAt>
      ))}
      <TableCell align="right" className={PINNED.unitCost}>
        <NumberField
          label={named(unitCost)}
          invalid={wrong.includes("unitCost") || lacksCost}
          placeholder={lacksCost ? translate("purchasing.receive.costMissing") : undefined}
          unit={`/ ${unit}`}
          isMoney
          value={line.unitCost}
          onChange={(typed) => patch({ unitCost: typed })}
        />
      </TableCell>
      <TableCell align="right" className={`text-read font-medium ${PINNED.value}`}>
        {isCostOpen(line) ? (
          <span className="text-label whitespace-normal text-ink-3">
            {props.isCostHidden ? translate("purchasing.receive.lastPriceHolds") : "-"}
          </span>
        ) : (
          formatRupees(toRupees(value))
        )}
      </TableCell>
      <TableCell align="right" className={PINNED.remove}>
        <IconButton
          icon="trash"
          label={named(remove)}
          title={line.purchaseOrderLineId ? translate("purchasing.receive.removeOrderedHint") : remove}
          onClick={() => {
            // The pressed button disappears with its row and would take the focus along, so onLeft
            // follows to give it a new place.
            onRemove(line.uid);
            onLeft();
          }}
          guide={`${GUIDE}.remove-line`}
        />
      </TableCell>
    </TableRow>
  );
});
