/*
 * Draws one customer as a row of the list. `PartyRow` gets the name, phone, colour, badge and
 * menu, and the requested columns become its cells in the order given. The remaining props pass
 * through, and `onEdit` among them also decides whether the menu offers editing.
 */
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatPhone } from "#ui/kit/fields/phone.ts";
import { customerListAvatarColor } from "#ui/lib/avatar.ts";
import { PartyRow, type PartyRowPlace } from "#ui/parties/list-row.tsx";
import { CustomerListCell } from "./cell.tsx";
import type { CustomerColumn } from "./columns.ts";

const doNothing = () => {};

interface CustomerRowProps extends PartyRowPlace {
  customer: CustomerWithBalanceResponse;
  columns: readonly CustomerColumn[];
}

/**
 * The passed props are spread first, so those named after them win. Without `onEdit` the separator
 * goes together with the edit entry, and the menu begins with the inert reminders.
 */
export const CustomerRow = ({ customer, columns, ...row }: CustomerRowProps) => (
  <PartyRow
    {...row}
    section="customers"
    id={customer.id}
    name={customer.name}
    phone={formatPhone(customer.phone)}
    colour={customerListAvatarColor(customer.name)}
    badge={
      customer.status === "inactive" && <ToneBadge>{translate("common.record.archivedBadge")}</ToneBadge>
    }
    menu={[
      ...(row.onEdit
        ? [
            { label: translate("common.edit"), icon: "edit", onSelect: row.onEdit } as const,
            { kind: "separator" } as const,
          ]
        : []),
      {
        label: translate("customers.rowMenu.remindWhatsapp"),
        icon: "whatsapp",
        inert: true,
        onSelect: doNothing,
      },
      { label: translate("customers.rowMenu.remindEmail"), icon: "email", inert: true, onSelect: doNothing },
    ]}
  >
    {columns.map((column) => (
      <CustomerListCell key={column} column={column} customer={customer} />
    ))}
  </PartyRow>
);
