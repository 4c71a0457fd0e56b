import { MONEY_BANK_ACCOUNT_TYPES, type MoneyAccountKind } from "#shared/accounting/money-accounts.ts";
import { useBranches, useHasMultipleBranches } from "#ui/data/branches.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import type { MoneyDetails } from "./details.ts";
import { SwitchRow } from "./switch-row.tsx";

interface MoneyDetailFieldsProps {
  kind: MoneyAccountKind;
  value: MoneyDetails;
  onChange: (change: Partial<MoneyDetails>) => void;
}

type TextDetail = "bankName" | "accountName" | "accountNumber" | "ifsc" | "upiId";

/** What the shop knows of a money account, beside its name. */
export function MoneyDetailFields({ kind, value, onChange }: MoneyDetailFieldsProps) {
  const branches = useBranches().data?.branches.filter((branch) => branch.isActive) ?? [];
  const hasBranches = useHasMultipleBranches();

  const text = (
    name: TextDetail,
    label: string,
    guide: string,
    { hint, required, ...input }: TextInputProps & { hint?: string } = {},
  ) => (
    <FormField label={label} hint={hint} required={required}>
      {(field) => (
        <TextInput
          {...field}
          autoComplete="off"
          value={value[name]}
          onChange={(event) => onChange({ [name]: event.target.value })}
          {...input}
          {...guideId(`accounting.money.form-${guide}`)}
        />
      )}
    </FormField>
  );

  return (
    <>
      {kind === "bank" && (
        <div className="grid grid-cols-2 items-start gap-3">
          {text("bankName", translate("accounting.money.bankName"), "bank-name", { maxLength: 80 })}
          {text("accountName", translate("accounting.money.holder"), "holder", { maxLength: 120 })}
          {text("accountNumber", translate("accounting.money.number"), "number", {
            inputMode: "numeric",
            maxLength: 30,
            required: value.showOnInvoice,
          })}
          {text("ifsc", translate("accounting.money.ifsc"), "ifsc", {
            maxLength: 11,
            onChange: (event) => onChange({ ifsc: event.target.value.toUpperCase() }),
          })}
          <FormField label={translate("accounting.money.type")}>
            {(field) => (
              <SelectInput
                {...field}
                value={value.bankAccountType}
                onChange={(event) => {
                  const chosen = MONEY_BANK_ACCOUNT_TYPES.find((type) => type === event.target.value);
                  if (chosen) onChange({ bankAccountType: chosen });
                }}
                {...guideId("accounting.money.form-type")}
              >
                {MONEY_BANK_ACCOUNT_TYPES.map((type) => (
                  <option key={type} value={type}>
                    {translate(`accounting.money.typeLabel.${type}`)}
                  </option>
                ))}
              </SelectInput>
            )}
          </FormField>
        </div>
      )}
      {(kind === "clearing" || kind === "wallet") &&
        text("accountNumber", translate("accounting.money.merchantId"), "reference", {
          maxLength: 30,
          hint: translate("accounting.money.merchantIdHint"),
        })}
      {kind !== "cash" &&
        text("upiId", translate("accounting.money.upiId"), "upi", {
          maxLength: 80,
          hint: translate("accounting.money.upiIdHint"),
        })}
      {hasBranches && (
        <FormField
          label={translate("accounting.money.branch")}
          hint={translate("accounting.money.branchHint")}
        >
          {(field) => (
            <SelectInput
              {...field}
              value={value.branchId}
              onChange={(event) => onChange({ branchId: event.target.value })}
              {...guideId("accounting.money.form-branch")}
            >
              <option value="">{translate("accounting.money.everyBranch")}</option>
              {branches.map(({ id, name }) => (
                <option key={id} value={id}>
                  {name}
                </option>
              ))}
            </SelectInput>
          )}
        </FormField>
      )}
      {kind === "bank" && (
        <SwitchRow
          label={translate("accounting.money.showOnInvoice")}
          hint={translate("accounting.money.showOnInvoiceHint")}
          checked={value.showOnInvoice}
          onChange={(showOnInvoice) => onChange({ showOnInvoice })}
          guide="accounting.money.form-show-on-invoice"
        />
      )}
      {kind === "bank" && value.showOnInvoice && (
        <SwitchRow
          label={translate("accounting.money.isInvoiceDefault")}
          hint={translate("accounting.money.isInvoiceDefaultHint")}
          checked={value.isInvoiceDefault}
          onChange={(isInvoiceDefault) => onChange({ isInvoiceDefault })}
          guide="accounting.money.form-invoice-default"
        />
      )}
    </>
  );
}
