/*
 * Supplies the pieces that the plan form is built from. planFields joins a form with the plan
 * schema and with the label and guide id known for each name, and its result is spread into the
 * controls here. An amount gets the full field frame around it, a choice stands alone as a
 * segmented control, and a limit pairs a checkbox with an amount.
 */
import { type ComponentProps, useId } from "react";
import { CommissionPlanFieldsSchema } from "#shared/commerce/commission-plans.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { PrefixedInput, RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { Field, type FieldProps, fieldsOf, type RecordForm } from "#ui/kit/record/fields.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import type { PlanFormValues } from "./plan-form.ts";

export const GUIDE = "commission.commission-plans";

/** What each field is called, and the last part of its guide id. */
const FIELDS: Readonly<Partial<Record<string, readonly [label: TextKey, guide: string]>>> = {
  name: ["commission.editor.planNameLabel", "plan-name-input"],
  flatAmount: ["commission.editor.flatAmountLabel", "flat-amount-input"],
  percentageRate: ["commission.editor.rateLabel", "rate-input"],
  tieredMetric: ["commission.editor.measureBy", "metric-toggle"],
  basisDiscount: ["commission.editor.basisDiscount", "basis-discount"],
  basisGst: ["words.gst", "basis-gst"],
};

/** The fields of a plan by their names. */
export const planFields = (form: RecordForm<PlanFormValues>) =>
  fieldsOf({
    form,
    record: CommissionPlanFieldsSchema,
    // A name without an entry, such as those of the limits, gets no label and no guide, since
    // CapToggle is given its own. The && keeps an absent guide undefined; joined to the prefix it
    // would become an id that ends in "undefined".
    textsOf(name) {
      const [label, guide] = FIELDS[name] ?? [];
      return { label: label && translate(label), guide: guide && `${GUIDE}.${guide}` };
    },
  });

type AmountFieldProps = FieldProps<string> &
  Pick<ComponentProps<typeof PrefixedInput>, "prefix" | "side" | "wrapperClassName">;

/** Rupees or per cent. */
export const AmountField = ({ prefix, side, wrapperClassName, ...field }: AmountFieldProps) => (
  <Field {...field} required>
    {(control) => (
      <PrefixedInput
        {...control}
        {...{ prefix, side, wrapperClassName }}
        inputMode="decimal"
        placeholder="0"
        className="text-right"
      />
    )}
  </Field>
);

interface ChoiceProps<Value extends string> extends FieldProps<Value> {
  options: readonly (readonly [value: Value, label: TextKey])[];
  /**
   * Still shows the current value, but cannot be clicked or focused.
   */
  isOff?: boolean;
}

/**
 * The label is not drawn here; it only names the control for assistive technology. A field used
 * with this needs an entry in FIELDS, as String would make the word "undefined" of a label that is
 * not there.
 */
export const Choice = <Value extends string>(props: ChoiceProps<Value>) => (
  <SegmentedControl
    size="sm"
    inert={props.isOff}
    ariaLabel={String(props.label)}
    value={props.value}
    onChange={props.onChange}
    options={props.options.map(([value, label]) => ({ value, label: translate(label) }))}
    guide={props.guide}
  />
);

interface CapToggleProps {
  label: string;
  hint: string;
  /**
   * The plan itself has one nullable amount for each limit. The form splits it in two, so that
   * unticking the box does not lose the number.
   */
  toggle: FieldProps<boolean>;
  amount: FieldProps<string>;
  /**
   * The start of two ids: "-toggle" is added for the checkbox and "-input" for the amount.
   */
  guide: string;
}

/** A limit, and whether there is one. */
export function CapToggle({ label, hint, toggle, amount, guide }: CapToggleProps) {
  // Links the amount to the text beside it. The editor can show two limits at once, so a fixed id
  // would clash.
  const hintId = useId();
  // A fault takes the place of the hint in the same paragraph, so the description that the input
  // points to is the text on show. The input is disabled while the box is unticked, but its value
  // stays.
  const { value, onChange, error } = amount;
  return (
    <div className="flex flex-col gap-2">
      <CheckboxInput
        label={label}
        checked={toggle.value}
        onChange={(event) => toggle.onChange(event.target.checked)}
        guide={`${guide}-toggle`}
      />
      <div className="flex items-center gap-3 pl-6">
        <RupeeInput
          aria-label={translate("commission.editor.capAmountAria")}
          placeholder="0"
          disabled={!toggle.value}
          invalid={error !== undefined}
          aria-describedby={hintId}
          wrapperClassName="w-30 flex-none"
          className="text-right"
          value={value}
          onChange={onChange}
          guide={`${guide}-input`}
        />
        <p id={hintId} className={classList("text-label", error ? "text-danger-ink" : "text-ink-3")}>
          {error ?? hint}
        </p>
      </div>
    </div>
  );
}
