import { useId, useState } from "react";
import {
  MONEY_ACCOUNT_KINDS,
  type MoneyAccountKind,
  type MoneyAccountResponse,
} from "#shared/accounting/money-accounts.ts";
import { errorText } from "#ui/api/errors.ts";
import { useCreateMoneyAccount, useUpdateMoneyAccount } from "#ui/data/money-accounts.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { DialogForm } from "../dialog-form.tsx";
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
  const [kind, setKind] = useState<MoneyAccountKind>(account?.kind ?? "bank");
  const [typedName, setName] = useState(account?.name ?? "");
  const [details, setDetails] = useState(() => bankDetailsFrom(account ?? undefined));
  const [isActive, setActive] = useState(account?.isActive ?? true);
  const create = useCreateMoneyAccount();
  const update = useUpdateMoneyAccount();
  const busy = create.isPending || update.isPending;
  const failure = create.error ?? update.error;
  const name = typedName.trim();
  const formId = useId();

  function save() {
    const payload = { name, ...moneyAccountPayload(kind, details) };
    if (!account) return create.mutate({ kind, ...payload }, { onSuccess: onClose });
    const before = { name: account.name, ...moneyAccountPayload(kind, bankDetailsFrom(account)) };
    const input = changedFields(
      { ...before, isActive: account.isActive },
      { ...payload, isActive: account.isSystem ? account.isActive : isActive },
    );
    update.mutate({ id: account.id, input }, { onSuccess: onClose });
  }

  return (
    <Modal
      open
      holdsTyped
      onClose={() => busy || onClose()}
      size="md"
      title={translate(account ? "accounting.money.editTitle" : "accounting.money.addTitle")}
      guide="accounting.money.form-modal"
      footer={
        <>
          <Button type="button" variant="ghost" disabled={busy} onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            form={formId}
            disabled={name === "" || !bankDetailsComplete(kind, details)}
            loading={busy}
            {...guideId("accounting.money.form-save")}
          >
            {translate(account ? "common.save" : "accounting.money.create")}
          </Button>
        </>
      }
    >
      <DialogForm id={formId} onSubmit={save}>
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
          autoComplete="off"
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
        {failure && <Note tone="danger">{errorText(failure)}</Note>}
      </DialogForm>
    </Modal>
  );
}
