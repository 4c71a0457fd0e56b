/*
 * Draws one line of the bill as a table row whose middle cells follow the list of shown columns.
 * Tax and total are reckoned once for the row, and the tax is handed down to the cell that shows
 * it. The cells keep no state: an edit goes up as a partial line with the uid, and the changed
 * line comes back as a prop. A line whose itemId is null was typed in by hand, and several cells
 * test for this to decide what may be edited. The price and discount cells also hold the line
 * against the billing rules.
 */
import { memo } from "react";
import type { CartColumnId } from "#shared/settings/billing.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { gstRateOptions } from "#ui/kit/popover/gst-rates.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { cartLineAmounts } from "../cart/amounts.ts";
import { belowFloorPrice, discountCapMessage, isItemDiscountOverCap } from "../cart/checks.ts";
import { parseMilli, quantityText } from "../cart/decimals.ts";
import { lineDiscountPercent } from "../cart/discount-unit.ts";
import { canonicalGstRate } from "../cart/gst-slab.ts";
import type { CartLine } from "../cart/line.ts";
import { LineCustomFieldInput } from "../cart/line-custom-field-input.tsx";
import { setLineUnit, typedPrice } from "../cart/prices.ts";
import { useBillLineFields } from "../cart/use-line-fields.ts";
import { CartField } from "./cart-field.tsx";
import { LineUnitSelect } from "./line-unit-select.tsx";

/**
 * The row is memoised with a shallow comparison, so policy, shown and the callbacks must keep
 * their identity between renders; a callback made anew each time would redraw every line of the
 * cart. A changed line must for the same reason be a new object, not the old one altered in place.
 */
export interface CartLineRowProps {
  line: CartLine;
  shown: readonly CartColumnId[];
  policy: BillingPolicy;
  /** Added last. */
  current: boolean;
  /**
   * Asked only when the price breaks no floor, as the floor has the stronger message.
   */
  isBelowCost: (line: CartLine) => boolean;
  onPatch: (uid: string, patch: Partial<CartLine>) => void;
  onRemove: (uid: string) => void;
  /**
   * Null where items can't be opened; the name is then plain text and not a button.
   */
  onOpenItem: ((itemId: string) => void) | null;
  /** "billing.pos": what the ids begin with that each billing screen has for itself. */
  screen: string;
}

/** Drawn again only when its own line or the rules change: a cart may have hundreds of them. */
export const CartLineRow = memo(function CartLineRow(props: CartLineRowProps) {
  const { line, shown, policy, current, onRemove } = props;
  const { tax, total } = cartLineAmounts(line, policy.discountTaxMode, policy.taxPolicy);
  return (
    <TableRow current={current}>
      <ItemCell {...props} />
      <QuantityCell {...props} />
      {shown.map((column) => (
        <OptionalCell key={column} {...props} column={column} tax={tax} />
      ))}
      <TableCell align="right" className="font-medium">
        {formatRupees(total)}
      </TableCell>
      <TableCell className="px-0!">
        <Button
          type="button"
          variant="subtle"
          size="sm"
          className="px-1 text-ink-3"
          aria-label={translate("common.delete")}
          onClick={() => onRemove(line.uid)}
          {...guideId("billing.pos.remove-line")}
        >
          <Icon name="close" />
        </Button>
      </TableCell>
    </TableRow>
  );
});

function ItemCell({ line, policy, onPatch, onOpenItem, screen }: CartLineRowProps) {
  const { uid, itemId, name, categoryName, itemCode, batchSeq } = line;
  // Empty parts are dropped before the join, so a category without an item code leaves no stray
  // dot. The batch is tested against null and not for truth, so a batch number of 0 would still be
  // shown.
  const notes = [categoryName, itemCode].filter(Boolean);
  if (batchSeq !== null) {
    notes.push(fillPlaceholders(translate("billing.batchPicker.batchTag"), { seq: batchSeq }));
  }
  // The name is a field on a hand-typed line, a button where the item can be opened, and plain
  // text otherwise. The notes beside it have a huge shrink factor, so in a narrow cell they give
  // way almost wholly before the name is cut.
  return (
    <TableCell>
      <span className="flex items-baseline gap-2">
        {itemId === null ? (
          <CartField
            value={name}
            onText={(text) => onPatch(uid, { name: text })}
            placeholder={translate("billing.posCart.customNamePlaceholder")}
            aria-label={translate("billing.posCart.customNamePlaceholder")}
            className="font-medium"
            {...guideId("billing.pos.custom-name-input")}
          />
        ) : onOpenItem ? (
          <button
            type="button"
            title={`${name} - ${translate("billing.posCart.openItem")}`}
            className="truncate font-medium hover:underline"
            onClick={() => onOpenItem(itemId)}
            {...guideId(`${screen}.open-item`)}
          >
            {name}
          </button>
        ) : (
          <span title={name} className="truncate font-medium">
            {name}
          </span>
        )}
        {itemId !== null && (
          <span className="shrink-[99999] truncate text-label text-ink-3">{notes.join(" · ")}</span>
        )}
        {policy.lineDescriptions && (
          <CartField
            value={line.description}
            maxLength={500}
            onText={(description) => onPatch(uid, { description })}
            placeholder={translate("billing.posCart.descPlaceholder")}
            aria-label={translate("billing.invoice.descLabel")}
            className="cart-note"
            {...guideId("billing.pos.line-desc-input")}
          />
        )}
      </span>
    </TableCell>
  );
}

function QuantityCell({ line, onPatch, screen }: CartLineRowProps) {
  const { uid, quantity } = line;
  const field = (
    <CartField
      inputMode="decimal"
      value={quantity}
      onText={(text) => onPatch(uid, { quantity: text })}
      aria-label={`${translate("billing.pos.qty")} - ${line.name}`}
      className="px-0! text-center font-medium"
      {...guideId(`${screen}.qty-input`)}
    />
  );
  // A catalogue item gets the bare field; only a hand-typed line has the minus and plus buttons
  // around it.
  if (line.itemId !== null) return <TableCell>{field}</TableCell>;
  // Counts in thousandths, so 1000n is one whole unit and fractions survive without float
  // rounding. From 2.5, minus gives 2500 - 1000 = 1500, which is 1.5; the next minus gives 500,
  // which is raised to 1000, so the quantity stops at 1. The lower bound holds for the buttons
  // alone: a smaller quantity can still be typed in the field.
  const step = (by: 1000n | -1000n) => {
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
 * Out of the tab order, so that Tab goes from field to field; the quantity can be typed in the
 * field without these buttons.
 */
const QtyStepButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button type="button" variant="subtle" size="sm" className="w-4 px-0" tabIndex={-1} onClick={onClick}>
    {label}
  </Button>
);

interface OptionalCellProps extends CartLineRowProps {
  column: CartColumnId;
  tax: string;
}

function OptionalCell({ column, tax, ...row }: OptionalCellProps) {
  const { line, onPatch } = row;
  const { uid } = line;
  // Decides for the hsn and gst columns: a hand-typed line has no item to take them from, so they
  // are fields there and plain text on the others.
  const isCustom = line.itemId === null;
  const muted = "text-ink-2";
  switch (column) {
    case "hsn":
      return (
        <TableCell align="right" className={muted}>
          {isCustom ? (
            <CartField
              value={line.hsnCode ?? ""}
              aria-label={translate("billing.posCart.colHsn")}
              onText={(hsnCode) => onPatch(uid, { hsnCode })}
              className="text-right"
            />
          ) : (
            line.hsnCode || "-"
          )}
        </TableCell>
      );
    // The patch is built by setLineUnit from the whole line, so all that goes with a change of
    // unit arrives in a single onPatch.
    case "unit":
      return (
        <TableCell align="right">
          <LineUnitSelect
            line={line}
            onChange={(value) => onPatch(uid, setLineUnit(line, value))}
            className="cart-field text-right"
          />
        </TableCell>
      );
    case "mrp":
      return (
        <TableCell align="right" className={muted}>
          {line.mrp ? formatRupees(line.mrp) : "-"}
        </TableCell>
      );
    case "price":
      return <PriceCell {...row} />;
    case "disc":
      return <DiscountCell {...row} />;
    // On an item's line the rate is text without its trailing zeros: "18.00" is shown as 18%.
    case "gst":
      return (
        <TableCell align="right" className={muted}>
          {isCustom ? (
            <GstRateSelect
              value={line.gstRate}
              onChange={(gstRate) => onPatch(uid, { gstRate })}
              guide="billing.pos.custom-gst-select"
            />
          ) : (
            `${stripTrailingZeros(line.gstRate)}%`
          )}
        </TableCell>
      );
    case "gstAmount":
      return (
        <TableCell align="right" className={muted}>
          {formatRupees(tax)}
        </TableCell>
      );
    // An id without a case above is taken for a field that the shop added. A new built-in column
    // therefore needs its own case, or it would be looked up among those fields.
    default:
      return <LineFieldCell {...row} column={column} />;
  }
}

/**
 * The row passes no guide, so its cells fall back on their default ids; a caller that places a
 * cell elsewhere can give its own.
 */
type CellProps = Pick<CartLineRowProps, "line" | "policy" | "onPatch"> & { guide?: string };

/** A field that the shop added to its bill lines. */
export function LineFieldCell({
  line,
  policy,
  column,
  onPatch,
  guide = "billing.pos.line-field-input",
}: CellProps & { column: CartColumnId }) {
  const { def, defs } = useBillLineFields();
  // May find nothing for the column. The cell is drawn all the same, aligned left, so the row
  // keeps its number of cells.
  const field = def(column);
  return (
    <TableCell align={field?.fieldType === "number" ? "right" : "left"}>
      <LineCustomFieldInput
        def={field}
        defs={defs}
        mode={policy.discountTaxMode}
        line={line}
        onPatch={(patch) => onPatch(line.uid, patch)}
        inputClass="cart-field"
        guide={guide}
      />
    </TableCell>
  );
}

interface GstRateSelectProps {
  value: string;
  onChange: (rate: string) => void;
  guide: string;
}

/**
 * Serves hand-typed lines and charges alike. The value goes through canonicalGstRate first,
 * because the dropdown has to find it among its options.
 */
export const GstRateSelect = ({ value, onChange, guide }: GstRateSelectProps) => (
  <SelectDropdown
    ariaLabel={translate("billing.pos.colGst")}
    value={canonicalGstRate(value)}
    options={gstRateOptions()}
    onChange={onChange}
    align="right"
    menuWidth={140}
    chevronSize={12}
    className="cart-field gap-0 text-right"
    guide={guide}
  />
);

export function PriceCell({
  line,
  policy,
  isBelowCost,
  onPatch,
  guide = "billing.pos.price-input",
}: CellProps & Pick<CartLineRowProps, "isBelowCost">) {
  // The lock needs both conditions: the price of a hand-typed line stays open even when the policy
  // forbids changing prices.
  const readOnly = line.itemId !== null && !policy.canEditLinePrice;
  const floor = belowFloorPrice(line, policy);
  // Skipped when the floor is broken, so at most one of the two warnings applies.
  const belowCost = !floor && isBelowCost(line);
  // The first that applies wins: floor, then cost, then the lock. A locked price under the floor
  // thus tells about the floor and not that it is locked.
  const title = floor
    ? fillPlaceholders(translate("billing.pos.belowFloor"), { item: line.name, floor })
    : belowCost
      ? translate("billing.pos.belowCostWarning")
      : readOnly
        ? translate("billing.pos.priceLocked")
        : undefined;
  // Under "block" a price below the floor marks the field invalid; under another setting it is
  // only tinted as a warning. With a floor of 100 and a price of 90, "block" gives the invalid
  // mark without the tint, and otherwise the tint without the mark.
  const isRefused = floor !== null && policy.minSellingPrice === "block";
  return (
    <TableCell align="right">
      <CartField
        inputMode="decimal"
        value={line.unitPrice}
        readOnly={readOnly}
        invalid={isRefused}
        title={title}
        onText={(text) => onPatch(line.uid, typedPrice(text))}
        aria-label={`${translate("billing.pos.colPrice")} - ${line.name}`}
        className={classList("text-right", (belowCost || (floor && !isRefused)) && "text-warning-ink!")}
        {...guideId(guide)}
      />
    </TableCell>
  );
}

/**
 * Each edit writes the value together with its kind, taken from the policy at that moment: "10"
 * under "flat" becomes { discountValue: "10", discountIsFlat: true }. Written alone, the number
 * could be read with the kind of an earlier setting.
 */
export function DiscountCell({ line, policy, onPatch, guide = "billing.pos.disc-input" }: CellProps) {
  // The cap is held against a percentage, so a flat discount is judged by its share and not by its
  // rupees. Going over it marks the field and gives the reason as its title, but the text is still
  // passed on.
  const isOver = isItemDiscountOverCap(lineDiscountPercent(line), policy);
  return (
    <TableCell align="right">
      <CartField
        inputMode="decimal"
        value={line.discountValue}
        placeholder="-"
        invalid={isOver}
        title={isOver ? discountCapMessage("item", policy, "control") : undefined}
        onText={(text) =>
          onPatch(line.uid, {
            discountValue: text,
            discountIsFlat: policy.itemDiscountType === "flat",
          })
        }
        aria-label={`${translate("billing.pos.colDiscBare")} - ${line.name}`}
        className="text-right"
        {...guideId(guide)}
      />
    </TableCell>
  );
}
