import type { ReactNode } from "react";
import { Controller, type ControllerRenderProps, type UseFormReturn } from "react-hook-form";
import { CreateSupplierSchema } from "#shared/commerce/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type FieldAttributes, FormField } from "#ui/kit/fields/form-field.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import type { SupplierFormValues } from "./values.ts";

export type SupplierFormControl = UseFormReturn<SupplierFormValues>;

/** Lists of rows are no single field. */
type FieldName = Exclude<keyof SupplierFormValues, "contactPersons" | "customFields" | "status" | "category">;

interface SupplierFieldProps<Name extends FieldName> {
  form: SupplierFormControl;
  name: Name;
  required?: boolean;
  hint?: string;
  note?: string | undefined;
  /** The last part of the field's guide id. */
  guide?: string;
  children: (control: ControllerRenderProps<SupplierFormValues, Name> & FieldAttributes) => ReactNode;
}

/** A field with its label and what is wrong with it. */
export function SupplierField<Name extends FieldName>(props: SupplierFieldProps<Name>) {
  const { form, name, required, hint, note, guide, children } = props;
  const label: `suppliers.form.${FieldName}` = `suppliers.form.${name}`;
  return (
    <Controller
      control={form.control}
      name={name}
      render={({ field, fieldState }) => (
        <FormField
          label={translate(label)}
          required={required}
          error={fieldState.error?.message}
          hint={hint}
          optionalNote={note}
        >
          {(attributes) =>
            children({
              ...field,
              ...attributes,
              maxLength: textLimit(CreateSupplierSchema, name),
              ...(guide && guideId(`suppliers.supplier-form.${guide}`)),
            })
          }
        </FormField>
      )}
    />
  );
}
