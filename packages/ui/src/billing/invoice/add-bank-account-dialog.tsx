import { useState } from "react";
import {
  type CreateMoneyAccount,
  CreateMoneyAccountSchema,
  MONEY_BANK_ACCOUNT_TYPES,
  type MoneyAccountBundle,
  MoneyBankAccountTypeSchema,
} from "#shared/accounting/money-accounts.ts";
import { errorText } from "#ui/api/errors.ts";
import { useCreateMoneyAccount } from "#ui/data/money-accounts.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { gstinText } from "#ui/kit/fields/text-readers.ts";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { faultsOf } from "#ui/kit/record/changes.ts";
import { useIsGone } from "#ui/lib/is-gone.ts";

interface AddBankAccountDialogProps {
  /** The accounts that invoices can name already. */
  existing: readonly MoneyAccountBundle[];
  onClose: () => void;
  onAdded: (id: string) => void;
}

const blankAccount = { bankName: "", accountName: "", accountNumber: "", ifsc: "", type: "current" };

/** Adds a bank account without leaving the invoice. */
export function AddBankAccountDialog({ existing, onClose, onAdded }: AddBankAccountDialogProps) {
  const [form, setForm] = useState(blankAccount);
  const [error, setError] = useState("");
  const [faults, setFaults] = useState<Readonly<Record<string, string>>>({});
  const { mutateAsync: create, isPending } = useCreateMoneyAccount();
  const isGone = useIsGone();
  const field = (name: keyof typeof blankAccount) => ({
    value: form[name],
    error: faults[name],
    maxLength: textLimit(CreateMoneyAccountSchema, name),
    autoComplete: "off",
    onChange: (text: string) => setForm({ ...form, [name]: text }),
  });

  async function save() {
    const bankName = form.bankName.trim();
    const accountName = form.accountName.trim();
    const accountNumber = form.accountNumber.trim();
    const ifsc = gstinText(form.ifsc);
    if (!bankName || !accountNumber || !ifsc) return setError(translate("billing.invoice.bankIncomplete"));
    const account: CreateMoneyAccount = {
      kind: "bank",
      name: bankName,
      bankName,
      ...(accountName && { accountName }),
      accountNumber,
      ifsc,
      bankAccountType: MoneyBankAccountTypeSchema.parse(form.type),
      showOnInvoice: true,
      isInvoiceDefault: existing.length === 0,
    };
    const found = faultsOf(CreateMoneyAccountSchema, account);
    setFaults(found);
    setError("");
    if (Object.keys(found).length > 0) return;
    try {
      const added = await create(account);
      if (!isGone.current) onAdded(added.id);
    } catch (refusal) {
      setError(errorText(refusal));
    }
  }

  return (
    <FormDialog
      title={translate("billing.invoice.addBank")}
      onClose={onClose}
      onSave={() => void save()}
      saveGuide="billing.invoice.bank-save"
      saving={isPending}
      failure={error}
    >
      <div className="grid grid-cols-2 gap-3">
        <TextField
          {...field("bankName")}
          label={translate("billing.invoice.bankName")}
          guide="billing.invoice.bank-name-input"
          className="col-span-2"
        />
        <TextField
          {...field("accountName")}
          label={translate("billing.invoice.accountName")}
          guide="billing.invoice.bank-holder-input"
          className="col-span-2"
        />
        <TextField
          {...field("accountNumber")}
          label={translate("billing.invoice.accountNumber")}
          guide="billing.invoice.bank-number-input"
          className="col-span-2"
        />
        <TextField
          {...field("ifsc")}
          label={translate("billing.invoice.ifsc")}
          guide="billing.invoice.bank-ifsc-input"
        />
        <FormField label={translate("billing.invoice.accountType")}>
          {(attributes) => (
            <SelectInput
              {...attributes}
              value={form.type}
              onChange={(event) => setForm({ ...form, type: event.target.value })}
              {...guideId("billing.invoice.bank-type-select")}
            >
              <Options
                of={MONEY_BANK_ACCOUNT_TYPES}
                text={(type) => translate(`billing.invoice.acctType.${type}`)}
              />
            </SelectInput>
          )}
        </FormField>
      </div>
    </FormDialog>
  );
}
