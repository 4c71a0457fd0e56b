/*
 * Draws one line of the cart as a table row: the item, its quantity, the optional columns in the
 * order of `shown`, the line's total and a button that removes it. No state is kept here. What is
 * typed goes out through `onPatch` with the line's `uid`, and the row shows it once the changed
 * line comes back as a prop. Lines with an `itemId` and those typed by hand, where it is null, are
 * drawn differently in both the item and the quantity cell.
 */
import { memo } from "react";
import type { CartColumnId } from "#shared/settings/billing.ts";
import { ModelNote } from "#ui/goods/model-note.tsx";
import { isUnreadable } from "#ui/goods/quantity-box.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { RowName } from "#ui/kit/list/row-name.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { cartLineAmounts } from "../lines/amounts.ts";
import { parseMilli } from "../lines/decimals.ts";
import { ExpiryMark } from "../lines/expiry-mark.tsx";
import { CartField } from "./cart-field.tsx";
import { GoneUnit } from "./gone-unit.tsx";
import { CART_LOOK, type LineCellProps, LineName, OptionalCell } from "./line-cells.tsx";

/**
 * The memo compares these props one by one by identity. A caller that makes a new `shown`,
 * `policy` or callback each time has all rows drawn again.
 */
export interface CartLineRowProps extends Omit<LineCellProps, "look"> {
  shown: readonly CartColumnId[];
  /** Added last. */
  current: boolean;
  onRemove: (uid: string) => void;
  onOpenItem: ((itemId: string) => void) | null;
  /** "billing.pos": what the ids begin with that each billing screen has for itself. */
  screen: string;
}

/** Drawn again only when its own line or the rules change: a cart may have hundreds of them. */
export const CartLineRow = memo(function CartLineRow(props: CartLineRowProps) {
  const { line, shown, policy, current, onRemove } = props;
  // The line by itself, after its own discount but without its share of a cart discount or of
  // points. It takes the mode and tax policy of the rules.
  const { tax, total } = cartLineAmounts(line, policy.discountTaxMode, policy.taxPolicy);
  return (
    <TableRow current={current}>
      <ItemCell {...props} />
      <QuantityCell {...props} />
      {shown.map((column) => (
        <OptionalCell key={column} {...props} look={CART_LOOK} column={column} tax={tax} />
      ))}
      <TableCell align="right" className="font-medium">
        {formatRupees(total)}
      </TableCell>
      <TableCell align="right" className="px-0!">
        <RowName value={line.name}>
          <IconButton
            icon="close"
            label={translate("common.delete")}
            guide="billing.pos.remove-line"
            onClick={() => onRemove(line.uid)}
          />
        </RowName>
      </TableCell>
    </TableRow>
  );
});

function ItemCell({ line, policy, onPatch, onUnit, onOpenItem, screen }: CartLineRowProps) {
  const { uid, itemId, categoryName, itemCode, batchSeq, expiryDate } = line;
  // Category and code may be missing and are then left out, so no separator stands alone.
  const notes = [categoryName, itemCode].filter(Boolean);
  // Compared with null, so that a batch numbered 0 would be shown, too.
  if (batchSeq !== null) {
    notes.push(translate("billing.batchPicker.batchTag", { seq: batchSeq }));
  }
  return (
    <TableCell>
      <span className="flex items-baseline gap-2">
        <LineName
          line={line}
          look={CART_LOOK}
          onPatch={onPatch}
          onOpenItem={onOpenItem}
          openGuide={`${screen}.open-item`}
        />
        <ModelNote model={line.model} />
        {itemId !== null && (
          // On a small screen only their first letters would be left.
          <span className="shrink-[99999] truncate text-label text-ink-3 max-[75rem]:hidden">
            {notes.join(" · ")}
          </span>
        )}
        <ExpiryMark date={expiryDate} />
        <GoneUnit line={line} onUnit={onUnit} />
        {policy.lineDescriptions && (
          <CartField
            value={line.description}
            maxLength={500}
            onText={(description) => onPatch(uid, { description })}
            placeholder={translate("billing.posCart.descPlaceholder")}
            aria-label={`${translate("billing.invoice.descLabel")} - ${line.name}`}
            // A name that is typed leaves room to what is said of it.
            className={classList("cart-note", itemId === null && "shrink basis-2/3")}
            {...guideId("billing.pos.line-desc-input")}
          />
        )}
      </span>
    </TableCell>
  );
}

function QuantityCell({ line, onPatch, screen }: CartLineRowProps) {
  const { uid, quantity } = line;
  // Made once for both kinds of line, which differ only in what stands around it. The text is
  // passed on as typed, also when it is unreadable; the cell is then only marked as invalid.
  const field = (
    <CartField
      inputMode="decimal"
      value={quantity}
      invalid={isUnreadable(quantity)}
      onText={(text) => onPatch(uid, { quantity: text })}
      aria-label={`${translate("billing.pos.qty")} - ${line.name}`}
      className="px-0! text-center font-medium"
      data-sale-field="quantity"
      {...guideId(`${screen}.qty-input`)}
    />
  );
  // A line of the catalogue has the bare field; only a line typed by hand gets the buttons for one
  // more or one less.
  if (line.itemId !== null) return <TableCell>{field}</TableCell>;
  const step = (by: 1000n | -1000n) => {
    // Counts in thousandths, so fractions survive a step: 2.5 less one is 2500 − 1000 = 1500, or
    // 1.5. The result never falls below one: 1.5 less one would be 0.5 and becomes 1. Removing the
    // line is left to its own button.
    const stepped = parseMilli(quantity) + by;
    onPatch(uid, { quantity: quantityText(stepped < 1000n ? 1000n : stepped) });
  };
  return (
    <TableCell className="px-0!">
      <span className="flex items-center">
        <QtyStepButton label={translate("billing.pos.qtyMinus")} onClick={() => step(-1000n)} />
        {field}
        <QtyStepButton label={translate("billing.pos.qtyPlus")} onClick={() => step(1000n)} />
      </span>
    </TableCell>
  );
}

/**
 * Left out of the Tab order, so that the keyboard goes straight to the quantity field between the
 * two buttons.
 */
const QtyStepButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button variant="subtle" size="sm" className="w-4 px-0" tabIndex={-1} onClick={onClick}>
    {label}
  </Button>
);
