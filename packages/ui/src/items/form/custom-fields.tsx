/*
 * Draws an input for each field that the shop has defined for its items, and hands edits up by the
 * key of the field. The definitions come from the field configuration and the values from the
 * parent, which keeps them as unknown because their kind depends on the definition. One control
 * chooses the input by the field's type and brings the stored value into a form that this input
 * can show.
 */
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { type FieldAttributes, FormField } from "#ui/kit/fields/form-field.tsx";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { readSignedNumber } from "#ui/kit/fields/text-readers.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { UnreadAt } from "#ui/kit/fields/unread-texts.tsx";
import { FieldGrid } from "#ui/kit/record/sections.tsx";

interface CustomFieldsProps {
  values: Readonly<Record<string, unknown>>;
  /** Undefined takes the value away. */
  onChange: (key: string, value: unknown) => void;
}

/** The item fields that the shop has made itself. Whether a required one is filled, the server says. */
export function ItemCustomFieldsBlock({ values, onChange }: CustomFieldsProps) {
  // Until the configuration has been read there are no definitions, which looks the same as a shop
  // without fields of its own.
  const definitions = useItemFieldConfig().data?.customFields ?? [];
  // Leaves out the dividing line as well, which would otherwise stand above nothing.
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
          >
            {(field) => (
              <UnreadAt place={`customFields.${definition.key}`}>
                <CustomFieldControl
                  definition={definition}
                  field={field}
                  value={values[definition.key]}
                  onChange={(value) => onChange(definition.key, value)}
                />
              </UnreadAt>
            )}
          </FormField>
        ))}
      </FieldGrid>
    </>
  );
}

interface ControlProps {
  definition: CustomFieldDefResponse;
  field: FieldAttributes;
  value: unknown;
  onChange: (value: unknown) => void;
}

function CustomFieldControl({ definition, field, value, onChange }: ControlProps) {
  // Only texts and numbers can be shown as text: 12 becomes "12" and 0 becomes "0", while
  // undefined, null, a boolean or an object gives an empty input.
  const text = typeof value === "string" || typeof value === "number" ? String(value) : "";
  // An emptied input passes on undefined, which takes the value away instead of storing "". A
  // typed "0" is not empty and stays. Numbers are handed on as text too.
  const write = (typed: string) => onChange(typed || undefined);
  switch (definition.fieldType) {
    // Read only and without onChange, so a formula's value cannot be edited here. Unless there is
    // a text to show, a translated note takes its place.
    case "formula":
      return (
        <TextInput
          {...field}
          readOnly
          value={(typeof value === "string" && value) || translate("inventory.form.formulaValue")}
        />
      );
    // Only a real true counts as on; a value never set shows as "no". The switch calls onChange
    // directly, because write would turn false into undefined and so lose a deliberate "no".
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
    // With the options A and B and a stored C, the list offers A, B and C. A stored B is offered
    // once, thanks to the Set. The empty choice goes through write and takes the value away.
    case "select":
      return (
        <SelectInput {...field} value={text} onChange={(event) => write(event.target.value)}>
          <option value="">{translate("common.select")}</option>
          {/* The item may have one that the shop has taken out of its list since. */}
          <Options of={[...new Set([...(definition.options ?? []), ...(text ? [text] : [])])]} />
        </SelectInput>
      );
    case "date":
      return <DateInput {...field} value={text} onChange={write} ariaLabel={definition.label} />;
    // Takes numbers, plain texts and each type without a case of its own. Only a number gets the
    // decimal keyboard and the reader for signed numbers.
    default:
      return (
        <TextInput
          {...field}
          inputMode={definition.fieldType === "number" ? "decimal" : undefined}
          reads={definition.fieldType === "number" ? readSignedNumber : undefined}
          value={text}
          onChange={(event) => write(event.target.value)}
        />
      );
  }
}
