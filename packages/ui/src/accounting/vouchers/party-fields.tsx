/*
 * Draws the part of the simple voucher form that records money received or paid out. The parent
 * owns the form, and each field reports only what it changes through onChange. The type sets the
 * direction: which party is picked, which methods and money accounts are offered, and how the debt
 * is worded. The partyMode then chooses between a salesperson with a commission balance and a
 * party picker with the owed amount as its hint. Amount, method, money account and reference
 * follow in both cases.
 */
import { MONEY_IN_METHODS, MONEY_OUT_METHODS } from "#shared/accounting/money-accounts.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCommissionBalance } from "#ui/data/commission.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { Options, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { MoneyAccountSelect } from "#ui/kit/payment/money-account-select.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { CommissionBalanceBox } from "#ui/sales-team/payout/balance-box.tsx";
import { SalespersonSelect } from "#ui/sales-team/payout/salesperson-select.tsx";
import { PartyPicker } from "../party-picker.tsx";
import { DecimalAmountInput } from "./amount-input.tsx";
import type { SimpleForm } from "./simple-form.ts";

interface PartyFieldsProps {
  type: "receipt" | "payment";
  form: SimpleForm;
  /**
   * Gets a partial form, which the parent has to merge into the rest.
   */
  onChange: (change: Partial<SimpleForm>) => void;
}

/** Money from a customer, or to a supplier or salesperson. */
export function PartyFields({ type, form, onChange }: PartyFieldsProps) {
  const isReceipt = type === "receipt";
  const methods = isReceipt ? MONEY_IN_METHODS : MONEY_OUT_METHODS;
  // In salesperson mode partyId holds a salesperson's id, so it must not be used to read a
  // customer or a supplier.
  const isParty = form.partyMode === "party";
  // This read and the next both run on every render to keep the order of hooks steady; the one
  // that does not apply gets null in place of an id.
  const owes = useRead(api.customers.get, isReceipt && isParty ? form.partyId : null).data?.balanceDue;
  const due = useRead(api.suppliers.summary, !isReceipt && isParty ? form.partyId : null).data?.payable;
  // Only one of the two reads gets an id at a time. While neither has an amount, the field has no
  // hint.
  const owed = owes ?? due;
  const owedText =
    owed === undefined
      ? undefined
      : translate(isReceipt ? "payments.new.owed" : "payments.new.due", { amount: formatRupees(owed) });
  return (
    <>
      {form.partyMode === "salesperson" ? (
        <SalespersonField form={form} onChange={onChange} />
      ) : (
        <FormField
          label={translate(isReceipt ? "accounting.voucher.customer" : "accounting.voucher.supplier")}
          required
          hint={owedText}
        >
          {(field) => (
            <PartyPicker
              {...field}
              kind={isReceipt ? "customer" : "supplier"}
              value={form.partyId}
              onChange={(partyId, partyName) => onChange({ partyId, partyName })}
              ariaLabel={translate(isReceipt ? "accounting.voucher.customer" : "accounting.voucher.supplier")}
              placeholder={translate(
                isReceipt ? "accounting.voucher.chooseCustomer" : "accounting.voucher.chooseSupplier",
              )}
              guide="accounting.voucher.party"
            />
          )}
        </FormField>
      )}
      <DecimalAmountInput
        label={translate("accounting.voucher.amount")}
        required
        value={form.amount}
        onChange={(amount) => onChange({ amount })}
        guide="accounting.voucher.amount"
      />
      <SelectField
        label={translate("accounting.voucher.method")}
        value={form.method}
        onChange={(picked) => {
          // The select hands back plain text. Looking it up in the offered methods gives it the
          // right type, and text that is not among them changes nothing.
          const method = methods.find((one) => one === picked);
          // The money account was chosen under the old method, so it is reset in the same change
          // and cannot stay behind with the new one.
          if (method) onChange({ method, partyMoneyAccountId: null });
        }}
        guide="accounting.voucher.method"
      >
        <Options of={methods} text={(method) => translate(`common.activity.method.${method}`)} />
      </SelectField>
      <MoneyAccountSelect
        direction={isReceipt ? "in" : "out"}
        method={form.method}
        value={form.partyMoneyAccountId}
        onChange={(partyMoneyAccountId) => onChange({ partyMoneyAccountId })}
        className="self-end pb-1.5 has-[select]:pb-0"
        guide="accounting.voucher.party-money"
      />
      <TextField
        label={translate("accounting.voucher.reference")}
        maxLength={120}
        placeholder={translate("accounting.voucher.referencePlaceholder")}
        value={form.reference}
        onChange={(reference) => onChange({ reference })}
        guide="accounting.voucher.reference"
      />
    </>
  );
}

function SalespersonField({ form, onChange }: Omit<PartyFieldsProps, "type">) {
  // The balance box below appears only once this has data, so the field can be used before that.
  const balance = useCommissionBalance(form.partyId).data;
  return (
    <div className="col-span-2 grid gap-2">
      <FormField label={translate("accounting.voucher.salesperson")} required>
        {(field) => (
          <SalespersonSelect
            {...field}
            value={form.partyId}
            onChange={(partyId) => onChange({ partyId })}
            guide="accounting.voucher.salesperson"
          />
        )}
      </FormField>
      {balance && <CommissionBalanceBox balance={balance} />}
    </div>
  );
}
