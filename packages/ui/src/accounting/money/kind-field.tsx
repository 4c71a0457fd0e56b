/*
 * Lets the user pick an account's kind from a segmented control whose hint explains the kind now
 * chosen.
 */
import type { MoneyAccountKind } from "#shared/accounting/money-accounts.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";

interface MoneyKindFieldProps {
  value: MoneyAccountKind;
  /**
   * Offered in the order given.
   */
  kinds: readonly MoneyAccountKind[];
  onChange: (kind: MoneyAccountKind) => void;
  guide: string;
}

/**
 * The props handed over by the form field are spread first, so the control's own value, label and
 * handler win if both set the same one.
 */
export const MoneyKindField = ({ value, kinds, onChange, guide }: MoneyKindFieldProps) => (
  <FormField
    label={translate("accounting.money.kind")}
    hint={translate(`accounting.money.kindHint.${value}`)}
  >
    {(field) => (
      <SegmentedControl
        {...field}
        className="self-start"
        ariaLabel={translate("accounting.money.kind")}
        value={value}
        onChange={onChange}
        options={kinds.map((kind) => ({
          value: kind,
          label: translate(`accounting.money.kindLabel.${kind}`),
        }))}
        guide={guide}
      />
    )}
  </FormField>
);
