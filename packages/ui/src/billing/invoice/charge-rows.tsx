import type { TaxPolicy } from "#shared/money/gst.ts";
import type { CartColumnId } from "#shared/settings/billing.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatAmount } from "#ui/lib/money-format.ts";
import { type Charge, chargeLineTotal, chargeTax } from "../cart/charges.ts";
import { CartField } from "../controls/cart-field.tsx";
import { GstRateSelect } from "../controls/cart-line-row.tsx";
import { IconButton } from "../controls/icon-button.tsx";

interface InvoiceChargeRowsProps {
  charges: readonly Charge[];
  columns: readonly CartColumnId[];
  taxPolicy?: TaxPolicy;
  onPatch: (uid: string, patch: Partial<Charge>) => void;
  onRemove: (uid: string) => void;
}

/** Delivery, packing and the like, under the goods. */
export const InvoiceChargeRows = (props: InvoiceChargeRowsProps) =>
  props.charges.map((charge, index) => (
    <ChargeRow key={charge.uid} {...props} charge={charge} isFirst={index === 0} />
  ));

interface ChargeRowProps extends InvoiceChargeRowsProps {
  charge: Charge;
  isFirst: boolean;
}

function ChargeRow({ charge, isFirst, columns, taxPolicy = "regular", onPatch, onRemove }: ChargeRowProps) {
  const { uid } = charge;
  const name = translate("billing.invoice.chargeName");
  return (
    <TableRow
      className={classList("invoice-charge", isFirst && "cart-first-charge")}
      {...guideId("billing.invoice.charge-row")}
    >
      <TableCell />
      <TableCell>
        <CartField
          value={charge.label}
          onText={(label) => onPatch(uid, { label })}
          placeholder={name}
          aria-label={name}
          {...guideId("billing.invoice.charge-name")}
        />
      </TableCell>
      <TableCell />
      {columns.map((column) => (
        <TableCell key={column} align={column === "gst" ? "center" : "right"} className="text-ink-2">
          {column === "price" && (
            <CartField
              inputMode="decimal"
              value={charge.amount}
              placeholder="0"
              onText={(amount) => onPatch(uid, { amount: amount })}
              aria-label={translate("billing.invoice.chargeAmount")}
              className="text-right text-ink"
              {...guideId("billing.invoice.charge-amount")}
            />
          )}
          {column === "gst" && (
            <GstRateSelect
              value={charge.gstRate}
              onChange={(gstRate) => onPatch(uid, { gstRate })}
              guide="billing.invoice.charge-gst"
            />
          )}
          {column === "gstAmount" && formatAmount(chargeTax(charge, taxPolicy))}
        </TableCell>
      ))}
      <TableCell align="right" className="font-medium">
        {formatAmount(chargeLineTotal(charge, taxPolicy))}
      </TableCell>
      <TableCell className="px-0! text-right">
        <IconButton
          icon="close"
          label={translate("common.remove")}
          guide="billing.invoice.charge-remove"
          onClick={() => onRemove(uid)}
        />
      </TableCell>
    </TableRow>
  );
}
