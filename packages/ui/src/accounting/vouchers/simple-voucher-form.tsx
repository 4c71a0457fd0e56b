/*
 * Draws the simple entry of a voucher, with fields that depend on its type. Receipts and payments
 * ask who is on the other side and then show party fields or two accounts. A contra moves money
 * between two money accounts, with fee fields where the source is a clearing account, and other
 * types get a debit and a credit side. The form lives with the caller: each field reads from it
 * and reports a partial change through onChange. A choice that makes other fields stale resets
 * them in the same call.
 */
import { type VoucherRoleAccounts, voucherAccountAllowed } from "#shared/accounting/voucher-grid.ts";
import type { VoucherType } from "#shared/accounting/vouchers.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { PartyPicker } from "../party-picker.tsx";
import { DecimalAmountInput } from "./amount-input.tsx";
import { ChartAccountSelect } from "./chart-account-select.tsx";
import { PartyFields } from "./party-fields.tsx";
import type { PartyMode, SimpleForm } from "./simple-form.ts";

interface SimpleVoucherFormProps {
  type: VoucherType;
  form: SimpleForm;
  /**
   * Receives only the fields that changed, so the caller has to merge them into the form and not
   * replace it.
   */
  onChange: (change: Partial<SimpleForm>) => void;
  chart: readonly AccountWithBalance[];
  roles: VoucherRoleAccounts;
}

/**
 * The form's keys that hold an account id, which lets one helper read and write any of them by
 * name.
 */
type AccountField =
  "counterAccountId" | "moneyAccountId" | "fromAccountId" | "debitAccountId" | "creditAccountId";

/** A voucher in the words of the shop: from whom, to whom, how much. */
export function SimpleVoucherForm(props: SimpleVoucherFormProps) {
  const { type, form, onChange, chart, roles } = props;
  const isMoney = ({ id }: AccountWithBalance) => roles.moneyIds.has(id);
  // The accounts whose balance belongs to customers or suppliers. They are kept out of the counter
  // account, since money for a party is entered in party mode, where it settles what is owed.
  const isParty = ({ id }: AccountWithBalance) => id === roles.receivable || id === roles.payable;

  // Shared by the branches that show a bare amount. In party mode it is left out and PartyFields
  // gets the whole form instead.
  const amount = (
    <DecimalAmountInput
      label={translate("accounting.voucher.amount")}
      required
      value={form.amount}
      onChange={(typed) => onChange({ amount: typed })}
      guide="accounting.voucher.amount"
    />
  );
  // Builds one account select tied to the form field `name`. An account is offered only if the
  // voucher type allows it and the field's own filter accepts it. `also` gives further changes
  // that follow from the choice; they go out in the same onChange as the id, so the form does not
  // hold a new account beside values that belonged to the old one.
  const account = (
    name: AccountField,
    label: string,
    guide: string,
    filter: (account: AccountWithBalance) => boolean,
    also: (accountId: string) => Partial<SimpleForm> = () => ({}),
  ) => (
    <FormField label={label} required>
      {(field) => (
        <ChartAccountSelect
          {...field}
          chart={chart}
          filter={(one) => voucherAccountAllowed(type, one, roles, false) && filter(one)}
          value={form[name]}
          onChange={(id) => onChange({ [name]: id, ...also(id) })}
          ariaLabel={label}
          guide={`accounting.voucher.${guide}`}
        />
      )}
    </FormField>
  );

  if (type === "receipt" || type === "payment") {
    const isReceipt = type === "receipt";
    // Only a payment can go to a salesperson.
    const modes: PartyMode[] = isReceipt ? ["party", "account"] : ["party", "salesperson", "account"];
    const label = translate(isReceipt ? "accounting.voucher.receivedFrom" : "accounting.voucher.paidTo");
    const partyText = isReceipt ? "customer" : "supplier";
    // The form can hold a mode that this type does not offer, such as "salesperson" after a change
    // from payment to receipt. The control then shows "party", while form.partyMode keeps its
    // value until someone picks a mode.
    const mode = modes.includes(form.partyMode) ? form.partyMode : "party";
    // Changing the mode drops the chosen party as well, because the id of a supplier means nothing
    // among salespeople. In account mode the counter account may be neither a money account nor a
    // party account, so the money side is picked in its own field.
    return (
      <>
        <FormField label={label} className="col-span-2">
          {(field) => (
            <SegmentedControl
              {...field}
              className="self-start"
              ariaLabel={label}
              value={mode}
              onChange={(partyMode) => onChange({ partyMode, partyId: "", partyName: "" })}
              options={modes.map((value) => ({
                value,
                label: translate(`accounting.voucher.partyModes.${value === "party" ? partyText : value}`),
              }))}
              guide="accounting.voucher.party-mode"
            />
          )}
        </FormField>
        {mode === "account" ? (
          <>
            {amount}
            <span />
            {account(
              "counterAccountId",
              translate("accounting.voucher.counterAccount"),
              "counter-account",
              (one) => !isMoney(one) && !isParty(one),
            )}
            {account(
              "moneyAccountId",
              translate(isReceipt ? "accounting.voucher.into" : "accounting.voucher.from"),
              "money-account",
              isMoney,
            )}
          </>
        ) : (
          <PartyFields type={type} form={form} onChange={onChange} />
        )}
      </>
    );
  }

  if (type === "contra") {
    // Only a gateway keeps a fee.
    const withoutFee = (from: string) => (roles.clearingIds.has(from) ? {} : { fee: "", feeGst: "" });
    // The fee fields show only while the source is a clearing account. Moving from a gateway to a
    // bank hides them, and withoutFee resets both sums in the same change; otherwise a fee that
    // nobody sees any more would stay in the form from which the lines are made. Going from one
    // clearing account to another keeps them.
    return (
      <>
        {amount}
        <span />
        {account("fromAccountId", translate("accounting.voucher.from"), "contra-from", isMoney, withoutFee)}
        {account("moneyAccountId", translate("accounting.voucher.to"), "contra-to", isMoney)}
        {roles.clearingIds.has(form.fromAccountId) && <SettlementFields form={form} onChange={onChange} />}
      </>
    );
  }

  // Draws one side of a journal. The side's name is part of the form keys: "debit" reads
  // debitAccountId and writes debitParty.
  const journalSide = (side: "debit" | "credit") => {
    const accountId = form[`${side}AccountId`];
    const isReceivable = accountId === roles.receivable;
    // The receivable account needs a customer and the payable account a supplier; any other
    // account has no party and shows no picker.
    const kind = isReceivable ? "customer" : accountId === roles.payable ? "supplier" : null;
    const chooseLabel = translate(
      isReceivable ? "accounting.voucher.chooseCustomer" : "accounting.voucher.chooseSupplier",
    );
    // Another account resets the party of its side, since a customer would not fit the payable
    // account. The key on the picker makes React build a new one when the kind changes, so nothing
    // that it held for customers carries over to suppliers. The other side is not touched.
    return (
      <div className="grid gap-3">
        {account(
          `${side}AccountId`,
          translate(`accounting.voucher.line.${side}`),
          `journal-${side}`,
          () => true,
          () => ({ [`${side}Party`]: null }),
        )}
        {accountId && kind && (
          <PartyPicker
            key={kind}
            kind={kind}
            value={form[`${side}Party`]?.id ?? ""}
            onChange={(id) => onChange({ [`${side}Party`]: { kind, id } })}
            ariaLabel={chooseLabel}
            placeholder={chooseLabel}
            guide={`accounting.voucher.journal-${side}-party`}
          />
        )}
      </div>
    );
  };
  // Reached by every type that was not handled above.
  return (
    <>
      {amount}
      <span />
      {journalSide("debit")}
      {journalSide("credit")}
    </>
  );
}

/** What a card machine or gateway kept when it paid the bank. */
const SettlementFields = ({ form, onChange }: Pick<SimpleVoucherFormProps, "form" | "onChange">) => (
  <div
    className="col-span-2 grid grid-cols-2 gap-3 border-t border-line pt-3"
    {...guideId("accounting.voucher.settlement")}
  >
    <p className="col-span-2 text-label text-ink-3">{translate("accounting.voucher.settlementHint")}</p>
    <DecimalAmountInput
      label={translate("accounting.voucher.fee")}
      value={form.fee}
      onChange={(fee) => onChange({ fee })}
      guide="accounting.voucher.fee"
    />
    <DecimalAmountInput
      label={translate("accounting.voucher.feeGst")}
      value={form.feeGst}
      onChange={(feeGst) => onChange({ feeGst })}
      guide="accounting.voucher.fee-gst"
    />
    <SegmentedControl
      size="sm"
      className="justify-self-start"
      ariaLabel={translate("accounting.voucher.feeGstHead")}
      value={form.feeGstHead}
      onChange={(feeGstHead) => onChange({ feeGstHead })}
      options={(["igst", "cgst_sgst"] as const).map((value) => ({
        value,
        label: translate(`accounting.voucher.feeGstHeads.${value}`),
      }))}
      guide="accounting.voucher.fee-gst-head"
    />
  </div>
);
