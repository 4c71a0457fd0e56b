/*
 * Draws one optional column of a delivery line, picking the cell by the column's name. Values and
 * verdicts come in together through the check, and typed text goes back up as a partial draft:
 * through onPriced for list price and discount, through patch for the rest. Nothing is kept in the
 * cells themselves, so a note or a red field appears once the parent passes in a fresh check.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice } from "#shared/commerce/units.ts";
import { stockOnHand } from "#ui/goods/stock-on-hand.ts";
import { TAKES_PAPER_CODES } from "#ui/goods/use-add-by-code.ts";
import { translate } from "#ui/i18n/translate.ts";
import { mrpAboveNote } from "#ui/items/form/validate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { TableCell } from "#ui/kit/list/table.tsx";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { priceUnitNote, unitShortLabel } from "#ui/lib/unit-label.ts";
import { NumberField } from "#ui/purchasing/number-field.tsx";
import { RECEIVE_COLUMN_LABELS, type ReceiveColumn, useReceivingPolicy } from "./columns.ts";
import type { ReceiptLineCheck, ReceiptLineDraft } from "./lines.ts";

interface OptionalCellProps {
  column: ReceiveColumn;
  check: ReceiptLineCheck;
  /**
   * While it is undefined, stock and current price show a dash and the price fields leave out the
   * unit.
   */
  item: ItemWithCostResponse | undefined;
  /**
   * Decides the checkbox for as long as the line's own keepExistingPrice is null.
   */
  keepOldPrice: boolean;
  named: (label: string) => string;
  /**
   * For changes that leave the cost as it is.
   */
  patch: (changes: Partial<ReceiptLineDraft>) => void;
  /** A list price or a discount, which may set the cost. */
  onPriced: (changes: Partial<ReceiptLineDraft>) => void;
}

/** What the user chose to see of a line, beside what every line shows. */
export function OptionalCell(props: OptionalCellProps) {
  const { column, check, item, named, patch, onPriced } = props;
  const { line, wrong } = check;
  const label = named(RECEIVE_COLUMN_LABELS[column]);
  // The member is at once the key of the draft, of the wrong fields and of the change sent up, so
  // the three cannot drift apart.
  const number = (member: "listUnitCost" | "discountPercent") => (
    <TableCell>
      <NumberField
        label={label}
        invalid={wrong.includes(member)}
        isMoney={member === "listUnitCost"}
        value={line[member]}
        onChange={(typed) => onPriced({ [member]: typed })}
      />
    </TableCell>
  );
  // There is no default: a new column needs its own case here.
  switch (column) {
    case "ordered":
      return <OrderedCell line={line} />;
    case "mrp":
      // A typed MRP replaces the item's as the ceiling in checkReceiptLine, so a change here can
      // raise or clear the note under the new selling price.
      return (
        <TableCell align="right" className="py-1!">
          <ItemPriceField
            label={label}
            item={item}
            invalid={wrong.includes("mrp")}
            value={line.mrp}
            onChange={(mrp) => patch({ mrp })}
          />
        </TableCell>
      );
    case "listCost":
      return number("listUnitCost");
    case "discount":
      return number("discountPercent");
    case "sellingPrice":
      return <NewPriceCell {...props} label={label} />;
    case "inStock":
      // The loose comparison catches null and undefined alike, while a stock of "0" is still shown
      // as a quantity.
      return (
        <TableCell align="right" className="text-ink-2">
          {item?.currentStock == null ? "-" : `${formatQty(item.currentStock)} ${unitShortLabel(item.uom)}`}
        </TableCell>
      );
    case "currentPrice":
      return (
        <TableCell align="right" className="text-ink-2">
          {item ? formatRupees(effectiveSellingPrice(item)) + priceUnitNote(item) : "-"}
        </TableCell>
      );
    case "batchNo":
      // The text is kept as typed, spaces included; receiptLinesPayload trims it when the delivery
      // is sent.
      return (
        <TableCell>
          <TextInput
            shape="gridCell"
            className="h-7! w-full"
            aria-label={label}
            placeholder={RECEIVE_COLUMN_LABELS.batchNo}
            maxLength={64}
            value={line.supplierBatchNo}
            onChange={({ target }) => patch({ supplierBatchNo: target.value })}
            {...TAKES_PAPER_CODES}
          />
        </TableCell>
      );
    case "expiry":
      return (
        <TableCell className="px-1!">
          <DateInput
            dense
            isExpiry
            ariaLabel={label}
            value={line.expiryDate}
            onChange={(expiryDate) => patch({ expiryDate })}
          />
        </TableCell>
      );
  }
}

function OrderedCell({ line }: { line: ReceiptLineDraft }) {
  // Goods that were not ordered carry "0" as ordered, which would read like an order for nothing.
  if (!line.purchaseOrderLineId) return <TableCell align="right">—</TableCell>;
  // The earlier deliveries are compared as a number because the text "0" is truthy and would bring
  // up the second row. With 10 ordered and 3.3 already here, both are shown.
  return (
    <TableCell align="right" className="py-1! text-ink-2">
      {formatQty(line.ordered)} {unitShortLabel(line.unit)}
      {Number(line.already) > 0 && (
        <div className="text-label whitespace-normal text-ink-3">
          {translate("purchasing.receive.alreadyReceived", { qty: formatQty(line.already) })}
        </div>
      )}
    </TableCell>
  );
}

interface ItemPriceFieldProps extends Pick<OptionalCellProps, "item"> {
  label: string;
  invalid: boolean;
  value: string;
  onChange: (price: string) => void;
}

/** A new price of the item. It says of which unit it is, where the goods are counted in another one. */
function ItemPriceField({ item, label, ...field }: ItemPriceFieldProps) {
  // Empty when the item is unknown or its price needs no note; the label then stays bare and the
  // row below the field is left out.
  const unit = item ? priceUnitNote(item) : "";
  return (
    <>
      <NumberField
        isMoney
        label={label + unit}
        placeholder={translate("purchasing.receive.noChange")}
        {...field}
      />
      {unit && <p className="text-label text-ink-3">{unit}</p>}
    </>
  );
}

function NewPriceCell({ check, item, keepOldPrice, patch, label }: OptionalCellProps & { label: string }) {
  const { line, mrpCeiling, oldMrp, wrong } = check;
  const { batchPricing } = useReceivingPolicy();
  const hasPrice = line.sellingPrice.trim() !== "";
  // The habit is sent only along with a new price, and it needs stock that is priced by batch.
  const canKeep = hasPrice && batchPricing;
  // When both conditions fail, the title names the batches, since typing a price would not enable
  // the box.
  const missing = batchPricing ? "keepExistingNeedsPrice" : "keepExistingNeedsBatches";
  // A branch price of the item stays in force beside the new one, so the user is told as soon as a
  // price is typed.
  const ownPrice = item?.branchSellingPrice;
  // At most one of the two MRP notes shows, as checkReceiptLine sets oldMrp only when the ceiling
  // holds. Breaking the ceiling turns the field invalid; the old packs are just a warning, and by
  // batch it is not given. Text that is no amount marks the field without an MRP note. The
  // checkbox looks unticked while disabled, but a choice stored on the line is kept and shows
  // again once there is a price. Ticking or unticking stores a boolean, and from then on the line
  // no longer follows keepOldPrice.
  return (
    <TableCell align="right" className="py-1!">
      <ItemPriceField
        label={label}
        item={item}
        invalid={mrpCeiling !== null || wrong.includes("sellingPrice")}
        value={line.sellingPrice}
        onChange={(sellingPrice) => patch({ sellingPrice })}
      />
      {hasPrice && ownPrice && (
        <p className="text-label whitespace-normal text-warning-ink">
          {translate("purchasing.receive.branchPriceStays", { price: formatRupees(ownPrice) })}
        </p>
      )}
      {mrpCeiling && (
        <p className="text-label whitespace-normal text-danger-ink">
          {mrpAboveNote(mrpCeiling, item?.gstType ?? "inclusive")}
        </p>
      )}
      {oldMrp && !batchPricing && item && (
        <p className="text-label whitespace-normal text-warning-ink">
          {translate("purchasing.receive.oldPacksMarked", {
            qty: stockOnHand(item),
            mrp: formatRupees(oldMrp),
          })}
        </p>
      )}
      <CheckboxInput
        label={translate("purchasing.receive.keepExistingPrice")}
        className="mt-0.5 flex! text-label!"
        title={canKeep ? undefined : translate(`purchasing.receive.${missing}`)}
        disabled={!canKeep}
        checked={canKeep && (line.keepExistingPrice ?? keepOldPrice)}
        onChange={({ target }) => patch({ keepExistingPrice: target.checked })}
        guide="purchasing.receive.keep-existing-price"
      />
    </TableCell>
  );
}
