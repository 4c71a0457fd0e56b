/*
 * Draws the part of the expense form that takes the amount and, where the shop deals with GST, how
 * much of it is tax. It keeps no state: values come from the form, changes go back to it, and the
 * breakdown is worked out again on each render. The stored tax type decides whether rate, kind of
 * transaction and breakdown appear. It is set either by a select or by a simple switch, depending
 * on the shop's settings.
 */
import type { ReactNode } from "react";
import type { ExpenseTxType } from "#shared/accounting/expenses.ts";
import { splitInclusiveExpense } from "#shared/documents/money.ts";
import type { PurchaseTaxType } from "#shared/money/gst.ts";
import { useSgstLabel } from "#ui/data/sgst-label.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { GstRateOptionElements } from "#ui/kit/popover/gst-rates.tsx";
import { Field } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { PurchaseTaxTypeSelect } from "#ui/purchasing/tax-type.tsx";
import type { ExpenseFields, ExpenseFormControl } from "./fields.ts";

/**
 * Prefix of the guide ids in this section; each control adds its own ending.
 */
const GUIDE = "expenses.expense-form";

export interface ExpenseGst {
  /**
   * False hides the GST controls and the breakdown, but the values stay in the form as they were.
   */
  isShown: boolean;
  /** The shop lets people say whether the tax is claimed. */
  showsType: boolean;
  /** What an expense with GST is here. */
  usualType: PurchaseTaxType;
}

interface AmountSectionProps {
  form: ExpenseFormControl;
  field: ExpenseFields;
  gst: ExpenseGst;
  /**
   * Stops changes but hides nothing: the controls are disabled or inert, and the breakdown can
   * still be read.
   */
  isLocked: boolean;
}

/** What was paid, GST included, and how much of it is tax. */
export function AmountSection({ form, field, gst, isLocked }: AmountSectionProps) {
  const { taxType, gstRate, txType, totalAmount } = form.values;
  // Both conditions are needed, because a hidden section leaves the stored tax type alone and that
  // type may well stand for GST.
  const hasGst = gst.isShown && taxType !== "no_gst";
  // Changes the type alone and names neither rate nor kind of transaction, so turning the switch
  // off is not a request to clear them.
  const setTaxType = (type: PurchaseTaxType) => form.change({ taxType: type });
  // The select and the switch exclude each other through showsType. Turning the switch off and on
  // again writes the usual type, whichever one was stored before. A rate of 0 is left out of the
  // choices.
  return (
    <SectionCard
      title={translate("expenses.form.amountTitle")}
      subtitle={translate("expenses.form.amountSubtitle")}
      density="default"
    >
      {gst.isShown && gst.showsType && (
        <FieldGrid cols={2}>
          <PurchaseTaxTypeSelect
            value={taxType}
            forcedBy={null}
            onChange={setTaxType}
            disabled={isLocked}
            guide={`${GUIDE}.tax-type`}
          />
        </FieldGrid>
      )}
      {gst.isShown && !gst.showsType && (
        <ToggleSwitch
          label={translate("expenses.form.gstApplicable")}
          disabled={isLocked}
          checked={hasGst}
          onChange={(applies) => setTaxType(applies ? gst.usualType : "no_gst")}
          guide={`${GUIDE}.gst-toggle`}
        />
      )}
      <FieldGrid cols={2}>
        <Field
          {...field("totalAmount")}
          required
          hint={translate(hasGst ? "expenses.form.amountHintGst" : "expenses.form.amountHint")}
        >
          {(control) => (
            <RupeeInput {...control} placeholder="0.00" disabled={isLocked} className="text-right" />
          )}
        </Field>
        {hasGst && (
          <Field {...field("gstRate")}>
            {(control) => (
              <SelectInput {...control} disabled={isLocked} guide={`${GUIDE}.gst-rate-seg`}>
                <GstRateOptionElements omit={["0"]} />
              </SelectInput>
            )}
          </Field>
        )}
      </FieldGrid>
      {hasGst && (
        <>
          <Field {...field("txType")}>
            {({ value, onChange }) => (
              <SegmentedControl
                ariaLabel={translate("expenses.form.transactionType")}
                className="self-start"
                inert={isLocked}
                value={value}
                onChange={onChange}
                options={[
                  { value: "intra", label: translate("expenses.form.intrastate") },
                  { value: "inter", label: translate("expenses.form.interstate") },
                ]}
                guide={`${GUIDE}.tx-type-seg`}
              />
            )}
          </Field>
          <Breakdown amount={totalAmount} rate={gstRate} txType={txType} />
        </>
      )}
    </SectionCard>
  );
}

/** 18, 3.75, 0.125 */
const halfOf = (rate: string) => String(Number(rate) / 2);

/**
 * Works on the amount with tax included: 1180 at 18% gives a base of 1000, then either 180 of
 * IGST, or 90 of CGST and 90 of the state's share, each labelled 9%. The last row repeats the
 * total, so the rows above can be added up against it.
 */
function Breakdown({ amount, rate, txType }: { amount: string; rate: string; txType: ExpenseTxType }) {
  // Called before the kind of transaction is looked at, although an interstate breakdown does not
  // use it: a hook has to run on every render in the same order.
  const sgst = useSgstLabel("SGST");
  // Takes the text of the amount field as it stands, so it also runs while the field is empty or
  // half typed. The second argument can be constant because the section renders the breakdown only
  // where GST applies.
  const split = splitInclusiveExpense(amount, true, rate, txType);
  return (
    <dl
      className="rounded-(--radius) border border-line bg-sunken px-3 py-2"
      {...guideId(`${GUIDE}.gst-breakdown`)}
    >
      <BreakdownRow label={translate("expenses.modal.baseAmount")} amount={split.baseAmount} />
      {txType === "inter" ? (
        <BreakdownRow label={`IGST ${rate}%`} amount={split.igst} />
      ) : (
        <>
          <BreakdownRow label={`CGST ${halfOf(rate)}%`} amount={split.cgst} />
          <BreakdownRow label={`${sgst} ${halfOf(rate)}%`} amount={split.sgst} />
        </>
      )}
      <BreakdownRow strong label={translate("expenses.modal.totalPaid")} amount={split.total} />
    </dl>
  );
}

interface BreakdownRowProps {
  label: ReactNode;
  /**
   * Still a decimal string, as it comes from the split; it is turned into rupees when the row is
   * drawn.
   */
  amount: string;
  strong?: boolean;
}

/**
 * A strong row gets a line above it, which sets the total apart from the parts that make it up.
 */
const BreakdownRow = ({ label, amount, strong = false }: BreakdownRowProps) => (
  <div
    className={classList(
      "flex justify-between gap-4",
      strong ? "mt-1 border-t border-line pt-1 font-semibold" : "py-0.5 text-ink-2",
    )}
  >
    <dt>{label}</dt>
    <dd className={strong ? "text-read" : undefined}>{formatRupees(amount)}</dd>
  </div>
);
