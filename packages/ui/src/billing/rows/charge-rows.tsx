/*
 * Draws one table row for each extra charge of a bill, with the same columns as the goods above
 * it. The caller holds the charges; typing, choosing a rate or pressing remove only reports the
 * charge's uid and what changed through onPatch and onRemove. Tax and total are worked out anew
 * from the charge and the tax policy at each drawing, so neither is stored here.
 */
import type { TaxPolicy } from "#shared/money/gst.ts";
import type { CartColumnId } from "#shared/settings/billing.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { type Charge, chargeLineTotal, chargeTax } from "../lines/charges.ts";
import { CartField } from "./cart-field.tsx";
import { type ColumnLook, GstRateSelect } from "./line-cells.tsx";

interface ChargeRowsProps {
  charges: readonly Charge[];
  /**
   * Has to be the same list, in the same order, as the table's head and its lines use, or the
   * figures stand under the wrong headings.
   */
  shown: readonly CartColumnId[];
  taxPolicy: TaxPolicy;
  /**
   * Decides how money is written, how rates are aligned and what the guide ids begin with, so one
   * component serves screens that look different.
   */
  look: ColumnLook;
  /** Whether the lines above begin with their number. */
  isNumbered?: boolean;
  /**
   * The patch holds just the field that was edited: label, amount or gstRate.
   */
  onPatch: (uid: string, patch: Partial<Charge>) => void;
  onRemove: (uid: string) => void;
}

/** Delivery, packing and the like, under the goods. */
export function ChargeRows(props: ChargeRowsProps) {
  const { charges, shown, taxPolicy, look, isNumbered = false, onPatch, onRemove } = props;
  const name = translate("billing.invoice.chargeName");
  // With a look whose guide is "billing.pos", the row becomes "billing.pos.charge-row" and its
  // amount "billing.pos.charge-amount".
  const guide = `${look.guide}.charge`;
  // Each row keeps the full number of cells: name, an empty quantity, one for each shown column,
  // total and remove. With three shown columns that is 7, or 8 where lines are numbered. A column
  // that means nothing for a charge, such as "hsn" or "disc", still gets its empty cell, which
  // holds the later ones in place.
  return charges.map((charge, index) => (
    <TableRow
      key={charge.uid}
      named={charge.label}
      className={classList("cart-charge", index === 0 && "cart-first-charge")}
      {...guideId(`${guide}-row`)}
    >
      {isNumbered && <TableCell />}
      <TableCell>
        <CartField
          value={charge.label}
          maxLength={80}
          onText={(label) => onPatch(charge.uid, { label })}
          placeholder={name}
          aria-label={name}
          data-sale-field="charge"
          {...guideId(`${guide}-name`)}
        />
      </TableCell>
      <TableCell />
      {shown.map((column) => (
        <TableCell key={column} align={column === "gst" ? look.rates : "right"} className="text-ink-2">
          {column === "price" && (
            <CartField
              inputMode="decimal"
              reads={readAmount}
              value={charge.amount}
              placeholder="0"
              onText={(amount) => onPatch(charge.uid, { amount })}
              aria-label={translate("billing.invoice.chargeAmount")}
              className="text-right text-ink"
              data-sale-field="price"
              {...guideId(`${guide}-amount`)}
            />
          )}
          {column === "gst" && (
            <GstRateSelect
              of={charge.label}
              value={charge.gstRate}
              onChange={(gstRate) => onPatch(charge.uid, { gstRate })}
              align={look.rates}
              guide={`${guide}-gst`}
            />
          )}
          {column === "gstAmount" && look.money(chargeTax(charge, taxPolicy))}
        </TableCell>
      ))}
      <TableCell align="right" className="font-medium">
        {look.money(chargeLineTotal(charge, taxPolicy))}
      </TableCell>
      <TableCell align="right" className="px-0!">
        <IconButton
          icon="close"
          label={translate("common.remove")}
          guide={`${guide}-remove`}
          onClick={() => onRemove(charge.uid)}
        />
      </TableCell>
    </TableRow>
  ));
}
