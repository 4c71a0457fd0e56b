import { memo } from "react";
import type { CartColumnId } from "#shared/settings/billing.ts";
import { useUnits } from "#ui/data/properties.ts";
import { ModelNote } from "#ui/goods/model-note.tsx";
import { isUnreadable } from "#ui/goods/quantity-box.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { RowName } from "#ui/kit/list/row-name.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { formatAmount } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { cartLineAmounts } from "../lines/amounts.ts";
import { ExpiryMark } from "../lines/expiry-mark.tsx";
import type { CartLine } from "../lines/line.ts";
import { CartField } from "../rows/cart-field.tsx";
import type { CartLineRowProps } from "../rows/cart-line-row.tsx";
import { GoneUnit } from "../rows/gone-unit.tsx";
import { INVOICE_LOOK, LineName, OptionalCell } from "../rows/line-cells.tsx";

interface InvoiceLineRowProps
  extends Pick<
    CartLineRowProps,
    "line" | "policy" | "isBelowCost" | "onPatch" | "onUnit" | "onRemove" | "onOpenItem"
  > {
  /** Its place in the list, from 0. */
  index: number;
  columns: readonly CartColumnId[];
  /** Opens the form of a new item with the line's name. */
  onSave: ((line: CartLine) => void) | null;
}

/** Drawn again only when its own line or the rules change. */
export const InvoiceLineRow = memo(function InvoiceLineRow(props: InvoiceLineRowProps) {
  const { line, index, columns, policy, onPatch } = props;
  const { tax, total } = cartLineAmounts(line, policy.discountTaxMode, policy.taxPolicy);
  return (
    <TableRow>
      <TableCell className="text-ink-3">{index + 1}</TableCell>
      <ItemCell {...props} />
      <TableCell align="right">
        <CartField
          inputMode="decimal"
          value={line.quantity}
          invalid={isUnreadable(line.quantity)}
          onText={(text) => onPatch(line.uid, { quantity: text })}
          aria-label={`${translate("billing.pos.colQty")} - ${line.name}`}
          className="text-right font-medium"
          data-sale-field="quantity"
          {...guideId("billing.invoice.qty-input")}
        />
      </TableCell>
      {columns.map((column) => (
        <OptionalCell
          key={column}
          {...props}
          look={INVOICE_LOOK}
          column={column}
          tax={tax}
          unit={
            line.itemId === null ? (
              <MeasureSelect value={line.uom} onChange={(uom) => onPatch(line.uid, { uom })} />
            ) : undefined
          }
        />
      ))}
      <TableCell align="right" className="font-medium">
        {formatAmount(total)}
      </TableCell>
      <ActionsCell {...props} />
    </TableRow>
  );
});

function ItemCell({ line, onPatch, onUnit, onOpenItem }: InvoiceLineRowProps) {
  return (
    <TableCell>
      <span className="flex items-center gap-2">
        <LineName
          line={line}
          look={INVOICE_LOOK}
          onPatch={onPatch}
          onOpenItem={onOpenItem}
          openGuide="billing.invoice.open-item"
        />
        <ModelNote model={line.model} />
        {line.itemId === null && <ToneBadge>{translate("billing.posCart.customLabel")}</ToneBadge>}
        <ExpiryMark date={line.expiryDate} />
        <GoneUnit line={line} onUnit={onUnit} />
      </span>
      <textarea
        rows={1}
        value={line.description}
        maxLength={500}
        onChange={(event) => onPatch(line.uid, { description: event.target.value })}
        placeholder={line.itemCode || translate("billing.invoice.descPlaceholder")}
        aria-label={`${translate("billing.invoice.descLabel")} - ${line.name}`}
        className="cart-field invoice-note"
        data-sale-field="description"
        {...guideId("billing.invoice.line-desc-input")}
      />
    </TableCell>
  );
}

/** In which unit a line sells that the catalogue does not have. */
function MeasureSelect({ value, onChange }: { value: string; onChange: (code: string) => void }) {
  const { data: units = [] } = useUnits();
  return (
    <SelectDropdown
      ariaLabel={translate("billing.pos.colUnit")}
      value={value}
      options={units
        .filter(({ isActive }) => isActive)
        .map(({ code }) => ({ value: code, label: unitShortLabel(code) }))}
      placeholder={unitShortLabel(value)}
      onChange={onChange}
      className="cart-field gap-0 text-center!"
      chevronSize={12}
      guide="billing.invoice.unit-select"
    />
  );
}

function ActionsCell({ line, onRemove, onSave }: InvoiceLineRowProps) {
  return (
    <TableCell className="px-0!">
      <span className="flex justify-end">
        <RowName value={line.name}>
          {line.itemId === null && onSave && (
            <IconButton
              icon="inventory"
              label={translate("billing.invoice.saveToInventory")}
              guide="billing.invoice.save-to-inventory"
              onClick={() => onSave(line)}
            />
          )}
          <IconButton
            icon="close"
            label={translate("common.remove")}
            guide="billing.invoice.remove-line"
            onClick={() => onRemove(line.uid)}
          />
        </RowName>
      </span>
    </TableCell>
  );
}
