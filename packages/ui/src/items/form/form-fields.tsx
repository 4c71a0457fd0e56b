import type { ReactNode } from "react";
import type { ConfigurableItemField } from "#shared/commerce/items.ts";
import { CreateItemSchema } from "#shared/commerce/items.ts";
import { guideId } from "#ui/guides/registry.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import type { ItemForm, TextFieldName } from "./use-item-form.ts";

interface ItemTextFieldProps
  extends Pick<TextInputProps, "placeholder" | "mono" | "inputMode" | "disabled" | "readOnly" | "maxLength"> {
  form: ItemForm;
  name: TextFieldName & ConfigurableItemField;
  label: string;
  note?: string;
  badge?: ReactNode;
  hint?: ReactNode;
  guide?: string;
}

/** A text that the shop may ask for or hide. */
export function ItemTextField(props: ItemTextFieldProps) {
  const { form, name, label, note, badge, hint, guide, ...input } = props;
  const { fields } = form.situation;
  if (!fields.isShown(name)) return null;
  return (
    <FormField
      label={label}
      required={fields.isRequired(name)}
      error={form.errorOf(name)}
      optionalNote={note}
      labelBadge={badge}
      hint={hint}
    >
      {(field) => (
        <TextInput
          {...field}
          {...form.text(name)}
          maxLength={textLimit(CreateItemSchema, name)}
          {...input}
          autoComplete="off"
          {...guideId(guide)}
        />
      )}
    </FormField>
  );
}

interface AmountFieldProps {
  form: ItemForm;
  name: string;
  label: string;
  value: string;
  onChange: (text: string) => void;
  required?: boolean;
  hint?: ReactNode;
  placeholder?: string;
  guide?: string;
  /** After the field's own handling. */
  onLeave?: () => void;
  /** Stands on the line of the input. */
  beside?: ReactNode;
}

export function AmountField(props: AmountFieldProps) {
  const { form, name, label, value, onChange, required, hint, placeholder, guide, onLeave, beside } = props;
  const binding = form.decimal(name, value, onChange);
  return (
    <FormField label={label} required={required} error={form.errorOf(name)} hint={hint}>
      {(field) => (
        <div className="flex items-center gap-2">
          <TextInput
            {...field}
            {...binding}
            onBlur={() => {
              binding.onBlur();
              onLeave?.();
            }}
            mono
            inputMode="decimal"
            autoComplete="off"
            placeholder={placeholder}
            {...guideId(guide)}
          />
          {beside}
        </div>
      )}
    </FormField>
  );
}
