/*
 * Renders the inputs for a money account's details, choosing them by the account's kind. It keeps
 * no copy of the values: each input reports a partial change, and the parent merges it and passes
 * the whole back. The only state here is which text fields have been left, so that a fault isn't
 * shown while its field is first being typed in. Faults come from the same rules that decide
 * whether the dialog can save.
 */
import { type ComponentProps, useState } from "react";
import { MONEY_BANK_ACCOUNT_TYPES, type MoneyAccountKind } from "#shared/accounting/money-accounts.ts";
import { useOpenBranches } from "#ui/data/current-branch.ts";
import { translate } from "#ui/i18n/translate.ts";
import { NamedOptions, Options, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { gstinText } from "#ui/kit/fields/text-readers.ts";
import { bankDetailFaults, type MoneyDetails } from "./details.ts";
import { SwitchRow } from "./switch-row.tsx";

interface MoneyDetailFieldsProps {
  /**
   * Changing it swaps the inputs but clears nothing: what was typed for another kind stays in
   * `value` and is left out only when the payload is built.
   */
  kind: MoneyAccountKind;
  value: MoneyDetails;
  /**
   * Carries just the changed fields. The parent has to merge them into what it holds, or the other
   * details would be lost.
   */
  onChange: (change: Partial<MoneyDetails>) => void;
}

/**
 * The details typed as free text, which can therefore be half written. Account type and branch are
 * picked from lists and show no fault here.
 */
type TextDetail = "bankName" | "accountName" | "accountNumber" | "ifsc" | "upiId";

/** What the shop knows of a money account, beside its name. */
export function MoneyDetailFields({ kind, value, onChange }: MoneyDetailFieldsProps) {
  const { branches } = useOpenBranches();
  // A name is added at every blur, so it may stand here twice; only its presence is asked for. It
  // outlives a change of kind: a number left under "bank" can show its fault at once under
  // "wallet", where the same field holds the merchant id.
  const [left, setLeft] = useState<readonly TextDetail[]>([]);
  // Worked out anew at each render from what would be sent, so a field this kind doesn't have
  // raises no fault even if it holds text.
  const faults = bankDetailFaults(kind, value);

  // Builds one text input bound to the detail called `name`. The extra `input` props are spread
  // last on purpose, so a caller can replace any default above them, `onChange` included.
  const text = (
    name: TextDetail,
    label: string,
    guide: string,
    input: Partial<ComponentProps<typeof TextField>>,
  ) => (
    <TextField
      label={label}
      error={left.includes(name) ? faults[name] : undefined}
      onBlur={() => setLeft([...left, name])}
      value={value[name]}
      onChange={(text) => onChange({ [name]: text })}
      guide={`accounting.money.form-${guide}`}
      {...input}
    />
  );

  // What is shown has to match what `moneyAccountPayload` keeps for the kind, otherwise a visible
  // value would be dropped without a word. Cash gets at most the branch. The default-on-invoices
  // switch appears only while the account is shown on invoices, and the number is marked as
  // required on the same condition. The empty branch option stands for every branch and is sent as
  // null.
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
            // Takes the place of the default handler, so the code passes through `gstinText`
            // before it is kept.
            onChange: (ifsc) => onChange({ ifsc: gstinText(ifsc) }),
          })}
          <SelectField
            label={translate("accounting.money.type")}
            value={value.bankAccountType}
            onChange={(picked) => {
              // The select hands back a plain string. Looking it up in the list narrows it to the
              // type without a cast, and a value not in the list changes nothing.
              const chosen = MONEY_BANK_ACCOUNT_TYPES.find((type) => type === picked);
              if (chosen) onChange({ bankAccountType: chosen });
            }}
            guide="accounting.money.form-type"
          >
            <Options
              of={MONEY_BANK_ACCOUNT_TYPES}
              text={(type) => translate(`accounting.money.typeLabel.${type}`)}
            />
          </SelectField>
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
      {branches.length > 1 && (
        <SelectField
          label={translate("accounting.money.branch")}
          hint={translate("accounting.money.branchHint")}
          value={value.branchId}
          onChange={(branchId) => onChange({ branchId })}
          guide="accounting.money.form-branch"
        >
          <option value="">{translate("accounting.money.everyBranch")}</option>
          <NamedOptions of={branches} />
        </SelectField>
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
