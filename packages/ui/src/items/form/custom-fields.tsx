import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { type FieldAttributes, FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { FieldGrid } from "#ui/kit/record/sections.tsx";
import type { ItemForm } from "./use-item-form.ts";

interface CustomFieldsProps {
  form: ItemForm;
  /** Undefined takes the value away. */
  onChange: (key: string, value: unknown) => void;
}

/** The item fields that the shop has made itself. Whether a required one is filled, the server says. */
export function ItemCustomFieldsBlock({ form, onChange }: CustomFieldsProps) {
  const definitions = useItemFieldConfig().data?.customFields ?? [];
  if (definitions.length === 0) return null;
  return (
    <>
      <hr className="border-line-soft" />
      <FieldGrid cols={2}>
        {definitions.map((definition) => (
          <FormField
            key={definition.id}
            label={definition.label}
            optionalNote={translate("inventory.form.customNote")}
            required={definition.isRequired}
            error={form.errorOf(nameOf(definition))}
          >
            {(field) => (
              <CustomFieldControl
                definition={definition}
                field={field}
                value={form.values.customFields[definition.key]}
                onChange={(value) => onChange(definition.key, value)}
                onUnfinished={form.watchDate(nameOf(definition))}
              />
            )}
          </FormField>
        ))}
      </FieldGrid>
    </>
  );
}

const nameOf = ({ key }: CustomFieldDefResponse) => `customFields.${key}`;

interface ControlProps {
  definition: CustomFieldDefResponse;
  field: FieldAttributes;
  value: unknown;
  onChange: (value: unknown) => void;
  onUnfinished: (isUnfinished: boolean) => void;
}

function CustomFieldControl({ definition, field, value, onChange, onUnfinished }: ControlProps) {
  const text = typeof value === "string" || typeof value === "number" ? String(value) : "";
  const write = (typed: string) => onChange(typed || undefined);
  switch (definition.fieldType) {
    case "formula":
      return (
        <TextInput
          {...field}
          readOnly
          value={(typeof value === "string" && value) || translate("inventory.form.formulaValue")}
        />
      );
    case "boolean":
      return (
        <ToggleSwitch
          {...field}
          checked={value === true}
          onChange={onChange}
          label={translate(value === true ? "common.yes" : "common.no")}
          className="h-8"
        />
      );
    case "select":
      return (
        <SelectInput {...field} value={text} onChange={(event) => write(event.target.value)}>
          <option value="">{translate("common.select")}</option>
          {definition.options?.map((option) => (
            <option key={option}>{option}</option>
          ))}
        </SelectInput>
      );
    case "date":
      return (
        // The form finds its fields by their names, and a date is made of several.
        <fieldset name={nameOf(definition)} className="contents">
          <DateInput
            {...field}
            value={text}
            onChange={write}
            onUnfinished={onUnfinished}
            ariaLabel={definition.label}
          />
        </fieldset>
      );
    default:
      return (
        <TextInput
          {...field}
          inputMode={definition.fieldType === "number" ? "decimal" : undefined}
          autoComplete="off"
          value={text}
          onChange={(event) => write(event.target.value)}
        />
      );
  }
}
