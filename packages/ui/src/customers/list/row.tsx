import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatPhone } from "#ui/kit/fields/phone.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { customerListAvatarColor } from "#ui/lib/avatar.ts";
import { PartyRow } from "#ui/parties/list-row.tsx";
import { PARTY_LISTS } from "#ui/parties/sections.ts";
import { CustomerListCell } from "./cell.tsx";
import type { ShownCustomerColumn } from "./columns.ts";

const { guide } = PARTY_LISTS.customers;

interface CustomerRowProps {
  customer: CustomerWithBalanceResponse;
  columns: readonly ShownCustomerColumn[];
  branch: string | null;
  isCurrent: boolean;
  isSelected: boolean;
  onSelect: () => void;
  onOpen: () => void;
  onEdit: () => void;
  /** For those who may take money. */
  onRecordPayment: (() => void) | undefined;
  /** Archive and delete, for those who may. */
  statusActions: readonly MenuAction[];
  isOffline: boolean;
}

export function CustomerRow(props: CustomerRowProps) {
  const { customer, columns, onOpen, onEdit, onRecordPayment, statusActions, ...row } = props;
  const edit = translate("common.edit");
  const recordPayment = translate("customers.rowMenu.recordPayment");
  const nothing = () => {};
  return (
    <PartyRow
      {...row}
      section="customers"
      name={customer.name}
      phone={formatPhone(customer.phone)}
      colour={customerListAvatarColor(customer.name)}
      badge={
        customer.status === "inactive" && <ToneBadge>{translate("common.record.archivedBadge")}</ToneBadge>
      }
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
          {onRecordPayment && (
            <button
              type="button"
              title={recordPayment}
              aria-label={recordPayment}
              className={ICON_BUTTON_CLASS}
              onClick={onRecordPayment}
              {...guideId(`${guide}.row-record-payment-btn`)}
            >
              <Icon name="recordPayment" />
            </button>
          )}
          <RowMenu
            guide={`${guide}.row-more-btn`}
            items={[
              { label: translate("customers.rowMenu.viewProfile"), icon: "user", onSelect: onOpen },
              { label: edit, icon: "edit", onSelect: onEdit },
              { kind: "separator" },
              {
                label: translate("customers.rowMenu.remindWhatsapp"),
                icon: "whatsapp",
                inert: true,
                onSelect: nothing,
              },
              {
                label: translate("customers.rowMenu.remindEmail"),
                icon: "email",
                inert: true,
                onSelect: nothing,
              },
              ...(statusActions.length > 0 ? [{ kind: "separator" } as const, ...statusActions] : []),
            ]}
          />
        </>
      }
    >
      {columns.map((column) => (
        <CustomerListCell key={column} column={column} customer={customer} />
      ))}
    </PartyRow>
  );
}
