/*
 * Draws the lines of an order as a table that can be typed in, with a fixed item and quantity and
 * the optional columns that were chosen. It keeps no values of its own: they come from the form,
 * and each change goes back as the uid of the line with the members that changed. The table works
 * out what differs per line, such as its model and what is wrong with it, and hands it to a
 * memoised row. Leaving the column of fields and removing a line both end in `onLeft`, which moves
 * the focus out of the table.
 */
import { memo } from "react";
import { fullName } from "#ui/goods/names-of.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { walkColumn } from "#ui/kit/list/walk-column.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { PurchaseLineName } from "#ui/purchasing/line-item-link.tsx";
import { NumberField, OVER_UNIT } from "#ui/purchasing/number-field.tsx";
import { useShowAddedLine } from "#ui/purchasing/show-added-line.ts";
import { formatPrevCost } from "#ui/purchasing/texts.ts";
import type { PoFormLine } from "./order-draft.ts";
import { PO_FORM_COLUMN_LABELS, type PoFormColumn } from "./use-line-columns.ts";
import type { OrderForm } from "./use-order-form.ts";

const GUIDE = "purchasing.purchase-order-form";
/** What goods that the catalogue does not have can be ordered in. */
const PO_LINE_UNITS = ["pcs", "kg", "litre", "box"];

interface PoLinesTableProps {
  form: OrderForm;
  /**
   * In the order in which they are drawn. The head and the rows both go through this list, which
   * keeps the cells under their headings.
   */
  columns: readonly PoFormColumn[];
  onOpenItem: ((itemId: string) => void) | null;
  /** From the last line, or one that was removed, the focus goes on to the next item. */
  onLeft: () => void;
}

/**
 * Rows get single values and not the form, because useOrderForm returns a new object on every
 * render and would defeat their memo.
 */
export function PoLinesTable({ form, columns, onOpenItem, onLeft }: PoLinesTableProps) {
  const { lines } = form.values;
  // It is told only how many lines there are, so typing in a line does not count as a change to
  // it.
  const bodyRef = useShowAddedLine(lines.length);
  // Looked up beside the lines, since those made from a saved order carry no model.
  const modelOf = useModels(lines);
  // While the order can be changed, the entry bar sticks above the table and the head is set lower
  // to stay clear of it; a frozen order has no bar. Numbers are positions counted from 1: when the
  // second of three lines goes, the third becomes number 2, but its uid remains its key, so its
  // fields are not mounted again.
  return (
    <>
      <Table className="table-fixed [--row-height:3rem]" {...guideId(`${GUIDE}.lines`)}>
        <TableHead className={form.isFrozen ? undefined : "top-12.5!"}>
          <tr>
            <TableHeadCell className="w-12">#</TableHeadCell>
            <TableHeadCell>{translate("purchasing.form.colItem")}</TableHeadCell>
            <TableHeadCell
              align="right"
              className={classList("w-[13%]", !columns.includes("unit") && OVER_UNIT)}
            >
              {translate("purchasing.form.colQty")}
            </TableHeadCell>
            {columns.map((column) => (
              <TableHeadCell
                key={column}
                align={column === "unit" ? "left" : "right"}
                className={classList(
                  column === "unit" ? "w-24" : "w-[14%]",
                  column === "askPrice" && OVER_UNIT,
                )}
              >
                {PO_FORM_COLUMN_LABELS[column]}
              </TableHeadCell>
            ))}
            <TableHeadCell className="w-14" />
          </tr>
        </TableHead>
        <TableBody whole ref={bodyRef} onKeyDown={(event) => walkColumn(event, onLeft)}>
          {lines.map((line, position) => (
            <LineRow
              key={line.uid}
              line={line}
              model={modelOf(line)}
              number={position + 1}
              columns={columns}
              wrong={form.wrongOf(line)}
              isFrozen={form.isFrozen}
              onChange={form.changeLine}
              onRemove={form.removeLine}
              onOpenItem={onOpenItem}
              onLeft={onLeft}
            />
          ))}
        </TableBody>
      </Table>
      {lines.length === 0 && <p className="px-4 py-6 text-ink-3">{translate("purchasing.form.noItems")}</p>}
    </>
  );
}

/**
 * The form is left out so that the memo compares only what belongs to the row.
 */
interface LineRowProps extends Omit<PoLinesTableProps, "form"> {
  /**
   * Compared by identity: a change has to arrive as a new object, since one made in place would
   * leave the old row on the screen.
   */
  line: PoFormLine;
  model: string | null | undefined;
  number: number;
  /** What of it cannot be sent as it is typed. */
  wrong: ReturnType<OrderForm["wrongOf"]>;
  isFrozen: boolean;
  /**
   * This and the other handlers have to stay the same functions between renders, or each row is
   * drawn again at every keystroke.
   */
  onChange: (uid: string, changes: Partial<PoFormLine>) => void;
  onRemove: (uid: string) => void;
}

/** Drawn again only when something of its own line changes. */
const LineRow = memo(function LineRow(props: LineRowProps) {
  const { line, model, number, columns, wrong, isFrozen, onChange, onRemove, onOpenItem, onLeft } = props;
  const description = translate("purchasing.form.description");
  const remove = translate("purchasing.form.removeItem");
  // With a column of its own it need not be said twice.
  const unit = columns.includes("unit") ? undefined : unitShortLabel(line.unit);
  // Quantity and price travel as text, and `wrong` names one member at most, the quantity first:
  // with a quantity of "0" and a price of "12.345" only the quantity is marked. The number in the
  // labels tells the fields of different rows apart for a screen reader.
  return (
    <TableRow>
      <TableCell className="text-ink-3">{number}</TableCell>
      <TableCell title={fullName({ name: line.name, model })}>
        <PurchaseLineName line={line} model={model} onOpen={onOpenItem} />
        <input
          aria-label={`${description} ${number}`}
          placeholder={description}
          autoComplete="off"
          maxLength={500}
          disabled={isFrozen}
          className="w-full text-label text-ink-2 placeholder:text-ink-3"
          value={line.description}
          onChange={({ target }) => onChange(line.uid, { description: target.value })}
        />
      </TableCell>
      <TableCell align="right">
        <NumberField
          data-line-quantity=""
          label={`${translate("purchasing.form.colQty")} ${number}`}
          placeholder="0"
          disabled={isFrozen}
          invalid={wrong === "quantity"}
          className="font-medium"
          unit={unit}
          value={line.quantity}
          onChange={(quantity) => onChange(line.uid, { quantity })}
        />
      </TableCell>
      {columns.map((column) => (
        <OptionalCell key={column} column={column} {...props} />
      ))}
      <TableCell align="right">
        {!isFrozen && (
          <IconButton
            icon="trash"
            label={`${remove} ${number}`}
            title={remove}
            onClick={() => {
              // The button goes away together with its line and would take the focus with it, so
              // the focus is moved on at once.
              onRemove(line.uid);
              onLeft();
            }}
            guide={`${GUIDE}.remove-line`}
          />
        )}
      </TableCell>
    </TableRow>
  );
});

interface OptionalCellProps extends LineRowProps {
  column: PoFormColumn;
}

/**
 * Each column needs a case here. Without one the row would lack a cell, and the cells after it
 * would stand under the wrong headings.
 */
function OptionalCell({ column, line, number, wrong, isFrozen, onChange }: OptionalCellProps) {
  const label = `${PO_FORM_COLUMN_LABELS[column]} ${number}`;
  switch (column) {
    // The unit of a catalogue item is plain text, as orderInput sends none for it. Only for goods
    // without an item can it be chosen.
    case "unit":
      return (
        <TableCell className="text-ink-2">
          {line.itemId ? (
            unitShortLabel(line.unit)
          ) : (
            <SelectInput
              aria-label={label}
              disabled={isFrozen}
              value={line.unit}
              onChange={({ target }) => onChange(line.uid, { unit: target.value })}
            >
              <Options of={PO_LINE_UNITS} text={unitShortLabel} />
            </SelectInput>
          )}
        </TableCell>
      );
    // Never typed here. An empty cost shows the dash, while the text "0" counts as a cost and is
    // shown.
    case "lastPaid":
      return (
        <TableCell align="right" className="text-ink-2">
          {line.unitCost ? `${formatPrevCost(line.unitCost)} / ${unitShortLabel(line.unit)}` : "—"}
        </TableCell>
      );
    // May stay empty: wrongMember accepts that, and orderInput then leaves the price out.
    case "askPrice":
      return (
        <TableCell align="right">
          <NumberField
            label={label}
            placeholder="—"
            disabled={isFrozen}
            invalid={wrong === "requestedUnitCost"}
            unit={`/ ${unitShortLabel(line.unit)}`}
            isMoney
            value={line.requestedUnitCost}
            onChange={(requestedUnitCost) => onChange(line.uid, { requestedUnitCost })}
          />
        </TableCell>
      );
  }
}
