/*
 * Tells that the customer is on file and, for those with the permission, offers to edit the
 * record. A save hands the changed customer to `onChange`, which lets the bill take over the new
 * data.
 */
import { useState } from "react";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { CustomerFormDialog } from "#ui/customers/form/customer-form-dialog.tsx";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { usePermission } from "#ui/session/permissions.ts";

interface OnFileNoteProps {
  customer: CustomerWithBalanceResponse;
  onChange: (customer: CustomerWithBalanceResponse) => void;
}

/** Why the fields of a customer on file are locked, and the way to change what they say. */
export function OnFileNote({ customer, onChange }: OnFileNoteProps) {
  const canEdit = usePermission("customers.edit");
  const isOffline = useOfflineMode();
  // The dialog is mounted only while this is true, so each opening starts with fresh state.
  const [isEditing, setEditing] = useState(false);
  // `balanceDue` is written after the spread, so the balance the bill already had wins over
  // whatever `saved` carries. Had it been 250 before the edit, it is 250 afterwards.
  return (
    <div className="flex items-center gap-2 text-ink-2">
      {translate("billing.invoice.onFile")}
      {canEdit && (
        <NeedsConnection active={isOffline}>
          <Button variant="ghost" size="sm" onClick={() => setEditing(true)}>
            {translate("customers.picker.edit")}
          </Button>
        </NeedsConnection>
      )}
      {isEditing && (
        <CustomerFormDialog
          customerId={customer.id}
          onClose={() => setEditing(false)}
          onSaved={(saved) => onChange({ ...saved, balanceDue: customer.balanceDue })}
        />
      )}
    </div>
  );
}
