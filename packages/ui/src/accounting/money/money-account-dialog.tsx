/*
 * Adds a money account or edits one, in the same form. The state starts from the given account, or
 * from blanks for a new one, and isn't read from the account again while the dialog is mounted.
 * Saving builds one payload from it: a new account sends it whole, an edit sends the difference
 * from the account as given. Success closes the dialog; a failure is shown in it and keeps what
 * was typed.
 */
import { useState } from "react";
import {
  MONEY_ACCOUNT_KINDS,
  type MoneyAccountKind,
  type MoneyAccountResponse,
} from "#shared/accounting/money-accounts.ts";
import { errorText } from "#ui/api/errors.ts";
import { useCreateMoneyAccount, useUpdateMoneyAccount } from "#ui/data/money-accounts.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { MoneyDetailFields } from "./detail-fields.tsx";
import { bankDetailsComplete, bankDetailsFrom, moneyAccountPayload } from "./details.ts";
import { MoneyKindField } from "./kind-field.tsx";
import { SwitchRow } from "./switch-row.tsx";

interface MoneyAccountDialogProps {
  /** Nothing for a new one. */
  account: MoneyAccountResponse | null;
  onClose: () => void;
}

export function MoneyAccountDialog({ account, onClose }: MoneyAccountDialogProps) {
  // Can change only for a new account, as the kind picker isn't rendered for an existing one.
  const [kind, setKind] = useState<MoneyAccountKind>(account?.kind ?? "bank");
  const [typedName, setName] = useState(account?.name ?? "");
  // Keeps the details of all kinds at once, so switching the kind to and fro loses no typing.
  const [details, setDetails] = useState(() => bankDetailsFrom(account ?? undefined));
  const [isActive, setActive] = useState(account?.isActive ?? true);
  const create = useCreateMoneyAccount();
  const update = useUpdateMoneyAccount();
  const busy = create.isPending || update.isPending;
  const failure = create.error ?? update.error;
  // The field shows `typedName` untrimmed, or a space between two words would vanish as it is
  // typed. A name of spaces alone can't be saved.
  const name = typedName.trim();

  function save() {
    const payload = { name, ...moneyAccountPayload(kind, details) };
    if (!account) return create.mutate({ kind, ...payload }, { onSuccess: onClose });
    // The old values go through the same payload function as the new. Without that, a stored null
    // against an empty text, or an untrimmed name of a bank, would look like a change.
    const before = { name: account.name, ...moneyAccountPayload(kind, bankDetailsFrom(account)) };
    // A system account has no active switch, so both sides get its stored state and no change of
    // it is sent.
    const input = changedFields(
      { ...before, isActive: account.isActive },
      { ...payload, isActive: account.isSystem ? account.isActive : isActive },
    );
    update.mutate({ id: account.id, input }, { onSuccess: onClose });
  }

  // Dismissing does nothing while a request is running, so its outcome is still seen here.
  return (
    <FormDialog
      size="md"
      title={translate(account ? "accounting.money.editTitle" : "accounting.money.addTitle")}
      guide="accounting.money.form-modal"
      saveLabel={translate(account ? "common.save" : "accounting.money.create")}
      saveGuide="accounting.money.form-save"
      canSave={name !== "" && bankDetailsComplete(kind, details)}
      saving={busy}
      failure={failure && errorText(failure)}
      onSave={save}
      onClose={() => busy || onClose()}
    >
      {!account && (
        <MoneyKindField
          value={kind}
          kinds={MONEY_ACCOUNT_KINDS}
          onChange={setKind}
          guide="accounting.money.form-kind"
        />
      )}
      <TextField
        label={translate("accounting.money.name")}
        required
        hint={translate("accounting.money.nameHint")}
        autoFocus
        maxLength={80}
        value={typedName}
        onChange={setName}
        guide="accounting.money.form-name"
      />
      <MoneyDetailFields
        kind={kind}
        value={details}
        onChange={(change) => setDetails((now) => ({ ...now, ...change }))}
      />
      {account && !account.isSystem && (
        <SwitchRow
          label={translate("accounting.money.active")}
          hint={translate("accounting.money.activeHint")}
          checked={isActive}
          onChange={setActive}
        />
      )}
    </FormDialog>
  );
}
