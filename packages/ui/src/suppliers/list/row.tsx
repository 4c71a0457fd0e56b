/*
 * Fits a supplier into the shared party row: identity, badge and menu go in as props, and the
 * chosen columns become its cells.
 */
import type { SupplierWithPayablesResponse } from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { PartyRow, type PartyRowPlace } from "#ui/parties/list-row.tsx";
import { SupplierListCell } from "./cell.tsx";
import type { SupplierColumn } from "./columns.ts";

interface SupplierRowProps extends PartyRowPlace {
  supplier: SupplierWithPayablesResponse;
  /**
   * The cells follow this array, so it must have the order of the headings.
   */
  columns: readonly SupplierColumn[];
  /**
   * Undefined when no purchase order can be started from the row; the menu is then an empty list.
   */
  onOrder: (() => void) | undefined;
}

/**
 * Whatever is not named here is the row's place and is handed on to PartyRow untouched.
 */
export const SupplierRow = ({ supplier, columns, onOrder, ...row }: SupplierRowProps) => (
  <PartyRow
    {...row}
    section="suppliers"
    id={supplier.id}
    name={supplier.name}
    phone={supplier.phone}
    badge={
      supplier.status === "inactive" && <ToneBadge>{translate("suppliers.form.statusInactive")}</ToneBadge>
    }
    menu={
      onOrder
        ? [
            {
              label: translate("suppliers.rowMenu.createPurchaseOrder"),
              icon: "purchase",
              onSelect: onOrder,
            },
          ]
        : []
    }
  >
    {columns.map((column) => (
      <SupplierListCell key={column} column={column} supplier={supplier} />
    ))}
  </PartyRow>
);
