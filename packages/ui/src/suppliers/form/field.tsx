import { CreateSupplierSchema } from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RecordField, type RecordFieldProps } from "#ui/kit/record/record-field.tsx";
import type { RecordForm } from "#ui/kit/record/use-record-form.ts";
import type { SupplierFormValues } from "./values.ts";

export type SupplierFormControl = RecordForm<SupplierFormValues>;

/** Lists of rows are no single field. */
type FieldName = Exclude<keyof SupplierFormValues, "contactPersons" | "customFields" | "status" | "category">;

interface SupplierFieldProps<Name extends FieldName>
  extends Omit<RecordFieldProps<SupplierFormValues, Name>, "record" | "label"> {
  /** The last part of the field's guide id. */
  guide?: string | undefined;
}

export function SupplierField<Name extends FieldName>({ guide, ...field }: SupplierFieldProps<Name>) {
  const label: `suppliers.form.${FieldName}` = `suppliers.form.${field.name}`;
  return (
    <RecordField
      {...field}
      record={CreateSupplierSchema}
      label={translate(label)}
      guide={guide && `suppliers.supplier-form.${guide}`}
    />
  );
}
