/*
 * Draws the cells of a bill line for more than one screen. A ColumnLook carries what differs
 * between screens, and OptionalCell picks the cell for a column id, handing price, discount and
 * the shop's own fields to components of their own. The line is only read here: edits leave as
 * partial patches through onPatch, while a change of unit goes through onUnit. A line whose itemId
 * is null has no catalogue item behind it, so its name, HSN code and GST rate can be typed or
 * chosen; for other lines they are shown as text.
 */
import type { ReactNode } from "react";
import { chargedRate } from "#shared/rules/tax-policy.ts";
import type { CartColumnId } from "#shared/settings/billing.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { gstRateOptions } from "#ui/kit/popover/gst-rates.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { formatAmount, formatRupees } from "#ui/lib/money-format.ts";
import { hasDiscount } from "../lines/discount-unit.ts";
import { canonicalGstRate } from "../lines/gst-slab.ts";
import type { CartLine } from "../lines/line.ts";
import { typedPrice } from "../lines/prices.ts";
import { lineMrp } from "../lines/units.ts";
import {
  belowFloorMessage,
  belowFloorPrice,
  discountCapMessage,
  isDiscountBeyondLine,
  isLineOverCap,
} from "../reckoning/checks.ts";
import { CartField } from "./cart-field.tsx";
import { LineCustomFieldInput } from "./line-custom-field-input.tsx";
import { LineUnitSelect } from "./line-unit-select.tsx";
import { useBillLineFields } from "./use-line-fields.ts";

/** How a screen writes the optional columns of its lines and charges. */
export interface ColumnLook {
  /**
   * Takes and returns text, so an amount stays a decimal string up to the moment it is written
   * out.
   */
  money: (decimal: string) => string;
  /** Of units and GST rates. */
  rates: "right" | "center";
  /** What the ids of its fields begin with. */
  guide: string;
  /** The endings of those that the screens name differently. */
  guides: { name: string; price: string; gst: string };
}

/**
 * Together with guide, the endings give whole ids: the price field here is
 * "billing.pos.price-input", where the invoice look gives "billing.invoice.rate-input".
 */
export const CART_LOOK: ColumnLook = {
  money: formatRupees,
  rates: "right",
  guide: "billing.pos",
  guides: { name: "custom-name-input", price: "price-input", gst: "custom-gst-select" },
};

/** As on paper: the head of the column says that it is money. */
export const INVOICE_LOOK: ColumnLook = {
  money: formatAmount,
  rates: "center",
  guide: "billing.invoice",
  guides: { name: "line-name-input", price: "rate-input", gst: "gst-select" },
};

export interface LineCellProps {
  line: CartLine;
  policy: BillingPolicy;
  look: ColumnLook;
  /**
   * Handed in as a function because cost is not part of the line or the policy given to these
   * cells.
   */
  isBelowCost: (line: CartLine) => boolean;
  onPatch: (uid: string, patch: Partial<CartLine>) => void;
  /** Sells the line in another unit or pack. */
  onUnit: (uid: string, unit: string) => void;
}

interface LineNameProps extends Pick<LineCellProps, "line" | "look" | "onPatch"> {
  /**
   * Null where the screen offers no way to the item's record; the name is then plain text.
   */
  onOpenItem: ((itemId: string) => void) | null;
  openGuide: string;
}

/** Typed where the catalogue does not have the goods, else the way to their record. */
export function LineName({ line, look, onPatch, onOpenItem, openGuide }: LineNameProps) {
  const { uid, itemId, name } = line;
  // Tested first, so a line without an item gets the text field even where onOpenItem is given.
  // After this branch itemId is known to be a string, which onOpenItem requires.
  if (itemId === null) {
    return (
      <CartField
        value={name}
        maxLength={200}
        onText={(text) => onPatch(uid, { name: text })}
        placeholder={translate("billing.posCart.customNamePlaceholder")}
        aria-label={translate("billing.posCart.customNamePlaceholder")}
        className="font-medium"
        data-sale-field="name"
        {...guideId(`${look.guide}.${look.guides.name}`)}
      />
    );
  }
  if (!onOpenItem) {
    return (
      <span title={name} className="truncate font-medium">
        {name}
      </span>
    );
  }
  // An explicit "button" type keeps a click from submitting a form that the table may stand in.
  return (
    <button
      type="button"
      title={`${name} - ${translate("billing.posCart.openItem")}`}
      className="truncate font-medium hover:underline"
      onClick={() => onOpenItem(itemId)}
      {...guideId(openGuide)}
    >
      {name}
    </button>
  );
}

interface OptionalCellProps extends LineCellProps {
  column: CartColumnId;
  /**
   * The line's tax, worked out by the caller; only the "gstAmount" column uses it.
   */
  tax: string;
  /** Of a line without an item, where it can be chosen. */
  unit?: ReactNode;
}

/** A line's cell in a column that the shop may show or hide. */
export function OptionalCell({ column, tax, unit, ...cell }: OptionalCellProps) {
  // The rest object is a complete LineCellProps, so it can be spread into the cells below, while
  // column, tax and unit stay behind.
  const { line, look, onPatch, onUnit } = cell;
  const { uid } = line;
  const isCustom = line.itemId === null;
  const muted = "text-ink-2";
  switch (column) {
    case "hsn":
      return (
        <TableCell align="right" className={muted}>
          {isCustom ? (
            <CartField
              value={line.hsnCode ?? ""}
              maxLength={10}
              placeholder="-"
              aria-label={translate("billing.posCart.colHsn")}
              onText={(hsnCode) => onPatch(uid, { hsnCode })}
              className="text-right"
            />
          ) : (
            line.hsnCode || "-"
          )}
        </TableCell>
      );
    // A node given by the caller takes the place of the usual select. Only null or undefined falls
    // back to LineUnitSelect, whose choice goes to onUnit and not into a patch.
    case "unit":
      return (
        <TableCell align={look.rates}>
          {unit ?? (
            <LineUnitSelect
              line={line}
              onChange={(unit) => onUnit(uid, unit)}
              className={selectLook(look.rates)}
            />
          )}
        </TableCell>
      );
    // A missing MRP is written as a dash, so it can't be mistaken for an amount of zero.
    case "mrp": {
      const mrp = lineMrp(line);
      return (
        <TableCell align="right" className={muted}>
          {mrp ? look.money(mrp) : "-"}
        </TableCell>
      );
    }
    case "price":
      return <PriceCell {...cell} />;
    case "disc":
      return <DiscountCell {...cell} />;
    // For catalogue goods the rate is asked for under "regular", whatever policy.taxPolicy holds.
    // A line without an item edits its own gstRate instead.
    case "gst":
      return (
        <TableCell align={look.rates} className={muted}>
          {isCustom ? (
            <GstRateSelect
              of={line.name}
              value={line.gstRate}
              onChange={(gstRate) => onPatch(uid, { gstRate })}
              align={look.rates}
              guide={`${look.guide}.${look.guides.gst}`}
            />
          ) : (
            `${stripTrailingZeros(chargedRate("regular", line))}%`
          )}
        </TableCell>
      );
    case "gstAmount":
      return (
        <TableCell align="right" className={muted}>
          {look.money(tax)}
        </TableCell>
      );
    // Ids that are not built in, such as "cf:size", end up here. A new built-in column needs its
    // own case above, or it is looked up as a custom field.
    default:
      return <LineFieldCell {...cell} column={column} />;
  }
}

/** A field that the shop added to its bill lines. */
function LineFieldCell({ line, policy, look, column, onPatch }: LineCellProps & { column: CartColumnId }) {
  const { def, defs } = useBillLineFields();
  // Undefined when no definition is found for the id. The cell is drawn all the same, left-aligned
  // and empty, so the row keeps its number of cells.
  const field = def(column);
  return (
    <TableCell align={field?.fieldType === "number" ? "right" : "left"}>
      <LineCustomFieldInput
        def={field}
        defs={defs}
        policy={policy}
        line={line}
        onPatch={(patch) => onPatch(line.uid, patch)}
        guide={`${look.guide}.line-field-input`}
      />
    </TableCell>
  );
}

interface GstRateSelectProps {
  /** What is taxed. */
  of: string;
  /**
   * Put through canonicalGstRate before it reaches the dropdown, so that it can match one of the
   * options as they are written there.
   */
  value: string;
  onChange: (rate: string) => void;
  align: ColumnLook["rates"];
  guide: string;
}

/**
 * The exclamation mark makes the centring win over other text alignment on the field; the
 * right-aligned case needs no such force.
 */
const selectLook = (align: ColumnLook["rates"]) =>
  classList("cart-field gap-0", align === "right" ? "text-right" : "text-center!");

export const GstRateSelect = ({ of, value, onChange, align, guide }: GstRateSelectProps) => (
  <SelectDropdown
    ariaLabel={`${translate("billing.pos.colGst")} - ${of}`}
    value={canonicalGstRate(value)}
    options={gstRateOptions()}
    onChange={onChange}
    align="right"
    menuWidth={140}
    chevronSize={12}
    className={selectLook(align)}
    guide={guide}
  />
);

function PriceCell({ line, policy, look, isBelowCost, onPatch }: LineCellProps) {
  // The lock holds for catalogue goods only. A line without an item stays editable whatever
  // canEditLinePrice says, since its price has no other source.
  const readOnly = line.itemId !== null && !policy.canEditLinePrice;
  // Null when the floor raises no objection; otherwise the floor itself, which goes into the
  // tooltip.
  const floor = belowFloorPrice(line, policy);
  // Cost is looked at only when the floor has no objection, so the two warnings never compete for
  // one tooltip.
  const belowCost = !floor && isBelowCost(line);
  // The most pressing reason wins: floor, then cost, then the lock. A locked price that is also
  // below cost therefore shows the cost warning.
  const title = floor
    ? translate("billing.pos.belowFloor", { item: line.name, floor })
    : belowCost
      ? translate("billing.pos.belowCostWarning")
      : readOnly
        ? translate("billing.pos.priceLocked")
        : undefined;
  // Under "block" a price below its floor is marked invalid. Under another setting the same price
  // gets only the warning colour: with a floor of 90 the tooltip names 90 both times, but the
  // field is invalid only under "block".
  const isRefused = floor !== null && policy.minSellingPrice === "block";
  return (
    <TableCell align="right">
      <CartField
        inputMode="decimal"
        value={line.unitPrice}
        placeholder="0"
        readOnly={readOnly}
        invalid={isRefused}
        title={title}
        onText={(text) => onPatch(line.uid, typedPrice(text))}
        aria-label={`${translate("billing.pos.colPrice")} - ${line.name}`}
        className={classList("text-right", (belowCost || (floor && !isRefused)) && "text-warning-ink!")}
        data-sale-field="price"
        {...guideId(`${look.guide}.${look.guides.price}`)}
      />
    </TableCell>
  );
}

/**
 * The typed text and discountIsFlat are patched together, so a figure is stored with the unit it
 * was typed in: "10" under "flat" is ten rupees, under "pct" ten percent. Amounts are read with
 * readAmount only in the flat case.
 */
function DiscountCell({ line, policy, look, onPatch }: LineCellProps) {
  const isOver = isLineOverCap(line, policy);
  // Marks the field invalid but brings no tooltip of its own; the tooltip speaks of the cap first
  // and of the floor otherwise.
  const isBeyond = isDiscountBeyondLine(line);
  // Asked only when the line has a discount. Without one, a price that is too low is reported in
  // the price cell alone.
  const belowFloor = hasDiscount(line) ? belowFloorMessage([line], policy) : null;
  return (
    <TableCell align="right">
      <CartField
        inputMode="decimal"
        reads={policy.itemDiscountType === "flat" ? readAmount : undefined}
        value={line.discountValue}
        placeholder="-"
        invalid={isOver || isBeyond || (belowFloor !== null && policy.minSellingPrice === "block")}
        title={isOver ? discountCapMessage("item", policy, "control") : (belowFloor ?? undefined)}
        onText={(text) =>
          onPatch(line.uid, {
            discountValue: text,
            discountIsFlat: policy.itemDiscountType === "flat",
          })
        }
        aria-label={`${translate("billing.pos.colDiscBare")} - ${line.name}`}
        className="text-right"
        {...guideId(`${look.guide}.disc-input`)}
      />
    </TableCell>
  );
}
