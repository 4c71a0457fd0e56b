/*
 * Draws one line of the list as a table row, from its number and name to the stock it would leave.
 * The row keeps no state of its own: its figures come from the line, and changes go out through
 * onEdit and onRemove with the item's id. newStockOf supplies the result and, when that is below
 * zero, the warning on it and on the quantity. While the line is being saved its controls are
 * disabled and a spinner stands in for the result.
 */
import { memo } from "react";
import { GoodsName } from "#ui/goods/model-note.tsx";
import { isUnreadable } from "#ui/goods/quantity-box.ts";
import { isStockUnknown } from "#ui/goods/stock-on-hand.ts";
import { goodsLine } from "#ui/goods/use-goods-entry.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { selectedOnEntry } from "#ui/kit/fields/selected-on-entry.ts";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { UnreadAt } from "#ui/kit/fields/unread-texts.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { RowName } from "#ui/kit/list/row-name.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { unitOptions } from "#ui/lib/unit-options.ts";
import { type BulkStockLine, type LineEdit, newStockOf } from "./line.ts";
import { ModeSelect } from "./mode-select.tsx";

const GUIDE = "inventory.bulk-stock";

/**
 * A line being saved keeps the plain background of an open one and shows by its spinner; only the
 * end of saving gives it a colour.
 */
const STATE_CLASS = {
  open: "[--back:var(--surface)]",
  saving: "[--back:var(--surface)]",
  done: "[--back:var(--success-soft)]",
  failed: "[--back:var(--danger-soft)]",
};

/** On a small screen the rest scrolls by it. */
export const PINNED = "sticky left-0 z-1";

/** In pixels at 100 % interface scale; a message below the name has two lines. */
export const stockRowHeight = ({ message }: BulkStockLine) => (message ? 76 : 44);
/**
 * These two heights must agree with stockRowHeight: at 16 pixels to the rem, 2.75rem is 44 and
 * 4.75rem is 76. The taller one is set under the same condition there and here, a message on the
 * line.
 */
export const STOCK_ROW_CLASS = "[--row-height:2.75rem]";
const NOTED_ROW_CLASS = "[--row-height:4.75rem]";

interface BulkStockRowProps {
  number: number;
  line: BulkStockLine;
  /**
   * Takes the id, so that one function can serve all rows. A closure made for each row would be a
   * new prop at each render of the list and defeat the memo.
   */
  onEdit: (itemId: string, edit: LineEdit) => void;
  onRemove: (itemId: string) => void;
  /** The keys are in this row. */
  onActive: (itemId: string) => void;
}

/** Drawn again only when something of its own line changes: a whole category may be counted. */
export const BulkStockRow = memo(function BulkStockRow(props: BulkStockRowProps) {
  // memo compares the props shallowly: an unchanged line has to remain the same object, and a
  // changed one has to be a new object, as edited() makes it. A line altered in place would not be
  // drawn again.
  const { number, line, onEdit, onRemove, onActive } = props;
  const { item, state } = line;
  // Only saving locks the fields. A line that is done or failed can still be changed, and edited()
  // opens it again and drops its message.
  const isSaving = state === "saving";
  const name = item.displayName || item.name;
  // Stock and result are in this unit, whatever unit the quantity is typed in: a recount of 2
  // boxes of 12 shows 24 here.
  const unit = unitShortLabel(item.uom);
  const units = unitOptions(item.sellableUnits ?? []);
  // Null covers both a line that changes nothing and a stock that nobody knows; the row shows "-"
  // for either.
  const newStock = newStockOf(line);
  // With 10 in stock, 12 out leaves -2 and is marked, but the edit still goes out as typed. A
  // result of exactly 0 gets no warning.
  const isNegative = newStock !== null && newStock < 0;
  return (
    <TableRow
      {...goodsLine(line.uid)}
      className={classList(STATE_CLASS[state], line.message && NOTED_ROW_CLASS)}
      onFocus={() => onActive(item.id)}
    >
      <TableCell className="text-ink-3">{number}</TableCell>
      <TableCell className={PINNED}>
        <GoodsName name={name} model={item.model} className="font-medium" />
        <span className="input-mono block truncate text-label text-ink-3">{item.itemCode}</span>
        {line.message && (
          <span title={line.message} className="line-clamp-2 text-label whitespace-normal text-danger-ink">
            {line.message}
          </span>
        )}
      </TableCell>
      <TableCell align="right">
        {isStockUnknown(item) ? (
          "-"
        ) : (
          <>
            {formatQty(item.currentStock ?? 0)} <span className="text-ink-3">{unit}</span>
          </>
        )}
      </TableCell>
      <TableCell className="pl-6!">
        <ModeSelect
          className="h-7!"
          aria-label={`${name} - ${translate("inventory.bulkStock.modeLabel")}`}
          disabled={isSaving}
          value={line.mode}
          onChange={(mode) => onEdit(item.id, { mode })}
          {...guideId(`${GUIDE}.row-type`)}
        />
      </TableCell>
      <TableCell>
        <span className="flex gap-1">
          <UnreadAt place={item.id}>
            <TextInput
              className={classList("h-7! w-24! text-right", isNegative && "text-warning-ink")}
              aria-label={`${name} - ${translate("words.qty")}`}
              placeholder="-"
              inputMode="decimal"
              invalid={isNegative || isUnreadable(line.quantity)}
              title={isUnreadable(line.quantity) ? translate("common.unreadableNumber") : undefined}
              disabled={isSaving}
              {...selectedOnEntry}
              value={line.quantity}
              // Typed over a "1", a "1" is no change, and yet a count.
              onInput={({ currentTarget }) => {
                // React doesn't call onChange when the text ends up the same, but it does call
                // onInput. Passing the same quantity on makes edited() clear isScannedOnce and
                // isStockRead, so the "1" counts as typed by somebody and its stock is to be read
                // anew. When the text differs, this does nothing and onChange alone sends the
                // edit.
                if (currentTarget.value === line.quantity) onEdit(item.id, { quantity: line.quantity });
              }}
              onChange={({ target }) => onEdit(item.id, { quantity: target.value })}
              guide={`${GUIDE}.qty-input`}
            />
          </UnreadAt>
          {units.length > 1 && (
            <SelectInput
              wrapperClassName="min-w-0 flex-1"
              className="h-7!"
              aria-label={`${name} - ${translate("words.unit")}`}
              disabled={isSaving}
              value={line.unitKey}
              onChange={({ target }) => onEdit(item.id, { unitKey: target.value })}
              guide={`${GUIDE}.row-unit`}
            >
              {units.map(({ value, label }) => (
                <option key={value} value={value}>
                  {label}
                </option>
              ))}
            </SelectInput>
          )}
        </span>
      </TableCell>
      <TableCell align="right" className={classList("font-medium", isNegative && "text-warning-ink")}>
        {isSaving ? (
          <Spinner size="sm" className="ml-auto" />
        ) : newStock === null ? (
          "-"
        ) : (
          <>
            {formatQty(newStock)} <span className="font-normal text-ink-3">{unit}</span>
          </>
        )}
      </TableCell>
      <TableCell align="right">
        {state === "done" ? (
          <Icon name="check" className="mr-1.5 text-success-ink" />
        ) : (
          <RowName value={name}>
            <IconButton
              icon="close"
              label={translate("inventory.bulkStock.removeRow")}
              disabled={isSaving}
              onClick={() => onRemove(item.id)}
              guide={`${GUIDE}.remove-row-btn`}
            />
          </RowName>
        )}
      </TableCell>
    </TableRow>
  );
});
