import type { SupplierWithPayablesResponse } from "#shared/commerce/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { avatarColor } from "#ui/lib/avatar.ts";
import { PartyRow } from "#ui/parties/list-row.tsx";
import { PARTY_LISTS } from "#ui/parties/sections.ts";
import { SupplierListCell } from "./cell.tsx";
import type { SupplierColumn } from "./columns.ts";

const { guide } = PARTY_LISTS.suppliers;

interface SupplierRowProps {
  supplier: SupplierWithPayablesResponse;
  columns: readonly SupplierColumn[];
  branch: string | null;
  isCurrent: boolean;
  isSelected: boolean;
  onSelect: () => void;
  onOpen: () => void;
  onEdit: () => void;
  /** For those who may pay. */
  onPay: (() => void) | undefined;
  onOrder: () => void;
  /** Archive and delete, for those who may. */
  statusActions: readonly MenuAction[];
}

export function SupplierRow(props: SupplierRowProps) {
  const { supplier, columns, onOpen, onEdit, onPay, onOrder, statusActions, ...row } = props;
  const edit = translate("common.edit");
  const recordPayment = translate("suppliers.rowMenu.recordPayment");
  return (
    <PartyRow
      {...row}
      section="suppliers"
      name={supplier.name}
      phone={supplier.phone}
      colour={avatarColor(supplier.name)}
      onOpen={onOpen}
      actions={
        <>
          <button
            type="button"
            title={edit}
            aria-label={edit}
            className={ICON_BUTTON_CLASS}
            onClick={onEdit}
            {...guideId(`${guide}.row-edit-btn`)}
          >
            <Icon name="edit" />
          </button>
          {onPay && (
            <button
              type="button"
              title={recordPayment}
              aria-label={recordPayment}
              className={ICON_BUTTON_CLASS}
              onClick={onPay}
              {...guideId(`${guide}.row-record-payment-btn`)}
            >
              <Icon name="recordPayment" />
            </button>
          )}
          <RowMenu
            guide={`${guide}.row-more-btn`}
            items={[
              { label: translate("suppliers.rowMenu.viewProfile"), icon: "user", onSelect: onOpen },
              {
                label: translate("suppliers.rowMenu.createPurchaseOrder"),
                icon: "purchase",
                onSelect: onOrder,
              },
              ...(statusActions.length > 0 ? [{ kind: "separator" } as const, ...statusActions] : []),
            ]}
          />
        </>
      }
    >
      {columns.map((column) => (
        <SupplierListCell key={column} column={column} supplier={supplier} />
      ))}
    </PartyRow>
  );
}
