/*
 * Draws a table row for each charge, with its cells in step with those of the goods rows: name, an
 * empty cell in place of the quantity, the shown columns, total, remove button. A shown column
 * that means nothing for a charge still gets an empty cell, or the later cells would slip under
 * the wrong headings. The rows keep no state: edits go out as patches by uid, and tax and total
 * are reckoned anew from the charge on each render.
 */
import type { TaxPolicy } from "#shared/money/gst.ts";
import type { CartColumnId } from "#shared/settings/billing.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { type Charge, chargeLineTotal, chargeTax } from "../cart/charges.ts";
import { CartField } from "./cart-field.tsx";
import { GstRateSelect } from "./cart-line-row.tsx";

interface CartChargeRowsProps {
  /**
   * Each uid is the row's key and the address of its patches, so two charges must not share one.
   */
  charges: readonly Charge[];
  /**
   * Must be the same list in the same order as the goods rows get.
   */
  shown: readonly CartColumnId[];
  /**
   * Goes into both the tax cell and the row total, so the two figures rest on the same rules.
   */
  taxPolicy: TaxPolicy;
  /**
   * A patch holds only the field that changed, such as { amount: "50" }, so the receiver has to
   * merge it into the charge.
   */
  onPatch: (uid: string, patch: Partial<Charge>) => void;
  onRemove: (uid: string) => void;
}

/** Delivery, packing and the like, under the goods. */
export const CartChargeRows = ({ charges, shown, taxPolicy, onPatch, onRemove }: CartChargeRowsProps) =>
  charges.map((charge, index) => (
    <TableRow
      key={charge.uid}
      className={classList(index === 0 && "cart-first-charge")}
      {...guideId("billing.pos.charge-row")}
    >
      <TableCell>
        <CartField
          value={charge.label}
          onText={(label) => onPatch(charge.uid, { label })}
          placeholder={translate("billing.invoice.chargeName")}
          aria-label={translate("billing.invoice.chargeName")}
          {...guideId("billing.pos.charge-name")}
        />
      </TableCell>
      <TableCell />
      {shown.map((column) => (
        <TableCell key={column} align="right" className="text-ink-2">
          {column === "price" && (
            <CartField
              inputMode="decimal"
              value={charge.amount}
              placeholder="0"
              onText={(amount) => onPatch(charge.uid, { amount: amount })}
              aria-label={translate("billing.invoice.chargeAmount")}
              className="text-right text-ink"
              {...guideId("billing.pos.charge-amount")}
            />
          )}
          {column === "gst" && (
            <GstRateSelect
              value={charge.gstRate}
              onChange={(gstRate) => onPatch(charge.uid, { gstRate })}
              guide="billing.pos.charge-gst"
            />
          )}
          {column === "gstAmount" && formatRupees(chargeTax(charge, taxPolicy))}
        </TableCell>
      ))}
      <TableCell align="right" className="font-medium">
        {formatRupees(chargeLineTotal(charge, taxPolicy))}
      </TableCell>
      <TableCell className="px-0!">
        <Button
          type="button"
          variant="subtle"
          size="sm"
          className="px-1 text-ink-3"
          aria-label={translate("common.remove")}
          onClick={() => onRemove(charge.uid)}
          {...guideId("billing.pos.charge-remove")}
        >
          <Icon name="close" />
        </Button>
      </TableCell>
    </TableRow>
  ));
