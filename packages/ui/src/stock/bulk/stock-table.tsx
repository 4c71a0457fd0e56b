import { memo } from "react";
import { ColumnFill } from "#ui/bulk/column-fill.tsx";
import { isStockUnknown } from "#ui/goods/stock-on-hand.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowName } from "#ui/kit/list/row-name.ts";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { walkColumn } from "#ui/kit/list/walk-column.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { unitOptions } from "#ui/lib/unit-options.ts";
import { type BulkStockLine, type LineEdit, modeOf, newStockOf } from "./line.ts";
import { ModeSelect } from "./mode-select.tsx";
import type { BulkStock } from "./use-bulk-stock.ts";

const GUIDE = "inventory.bulk-stock";

interface BulkStockTableProps {
  stock: BulkStock;
  onRemove: (itemId: string) => void;
}

export function BulkStockTable({ stock, onRemove }: BulkStockTableProps) {
  const { lines } = stock;
  return (
    <TableScroll className="flex-1">
      <Table
        rows="tall"
        className="min-w-240 table-fixed [--row-height:2.75rem] [&_td:not(.sticky)_input]:scroll-ml-64 [&_td_select]:scroll-ml-64"
        onKeyDown={(event) => walkColumn(event)}
        {...guideId(`${GUIDE}.grid`)}
      >
        <BulkStockHeader stock={stock} />
        <TableBody whole>
          {lines.map((line, position) => (
            <BulkStockRow
              key={line.item.id}
              number={position + 1}
              line={line}
              onEdit={stock.edit}
              onRemove={onRemove}
            />
          ))}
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
  );
}

function BulkStockHeader({ stock }: { stock: BulkStock }) {
  const open = stock.lines.filter((line) => line.state !== "saving");
  const typeLabel = translate("inventory.bulkStock.colType");
  const quantityLabel = translate("inventory.bulkStock.colQty");
  return (
    <TableHead>
      <tr>
        <TableHeadCell className="w-12">{translate("inventory.bulk.colNum")}</TableHeadCell>
        <TableHeadCell className={PINNED}>{translate("inventory.bulkStock.colItem")}</TableHeadCell>
        <TableHeadCell align="right" className="w-36">
          {translate("inventory.bulkStock.colCurrent")}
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
                autoComplete="off"
                value={value}
                onChange={({ target }) => setValue(target.value)}
                {...guideId(`${GUIDE}.fill-value`)}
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

const STATE_CLASS = {
  open: "[--back:var(--surface)]",
  saving: "[--back:var(--surface)]",
  done: "[--back:var(--success-soft)]",
  failed: "[--back:var(--danger-soft)]",
};

/** On a small screen the rest scrolls by it. */
const PINNED = "sticky left-0 z-1";

interface BulkStockRowProps {
  number: number;
  line: BulkStockLine;
  onEdit: (itemId: string, edit: LineEdit) => void;
  onRemove: (itemId: string) => void;
}

/** Drawn again only when something of its own line changes: a whole category may be counted. */
const BulkStockRow = memo(function BulkStockRow({ number, line, onEdit, onRemove }: BulkStockRowProps) {
  const { item, state } = line;
  const isSaving = state === "saving";
  const name = item.displayName || item.name;
  const unit = unitShortLabel(item.uom);
  const units = unitOptions(item.sellableUnits ?? []);
  const newStock = newStockOf(line);
  const isNegative = newStock !== null && newStock < 0;
  return (
    <TableRow className={STATE_CLASS[state]}>
      <TableCell className="text-ink-3">{number}</TableCell>
      <TableCell className={PINNED}>
        <span title={name} className="block truncate font-medium">
          {name}
        </span>
        <span className="block text-label whitespace-normal text-ink-3">
          <span className="input-mono">{item.itemCode}</span>
          {line.message && <span className="ml-2 text-danger-ink">{line.message}</span>}
        </span>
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
          <TextInput
            className={classList("h-7! w-24! text-right", isNegative && "text-warning-ink")}
            aria-label={`${name} - ${translate("inventory.bulkStock.qtyPlaceholder")}`}
            placeholder="-"
            inputMode="decimal"
            autoComplete="off"
            invalid={isNegative}
            disabled={isSaving}
            value={line.quantity}
            onChange={({ target }) => onEdit(item.id, { quantity: target.value })}
            {...guideId(`${GUIDE}.qty-input`)}
          />
          {units.length > 1 && (
            <SelectInput
              wrapperClassName="min-w-0 flex-1"
              className="h-7!"
              aria-label={`${name} - ${translate("inventory.adjust.unit")}`}
              disabled={isSaving}
              value={line.unitKey}
              onChange={({ target }) => onEdit(item.id, { unitKey: target.value })}
              {...guideId(`${GUIDE}.row-unit`)}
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
