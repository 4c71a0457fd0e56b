/*
 * Draws the cards for a salesperson's own details, address and notes. Values and faults stay in
 * the form that the caller passes in, while the field rules decide whether the address and notes
 * cards appear. A single helper binds form, rules and schema, so most inputs need just a field
 * name. Notes is wired by hand in its own card.
 */
import { ADDRESS_FIELDS } from "#shared/commerce/fields.ts";
import { CreateSalespersonSchema } from "#shared/commerce/salespersons.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { findText, translate } from "#ui/i18n/translate.ts";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { DateField, Field, fieldsOf, type RecordForm, Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import type { SalespersonFormValues } from "./values.ts";

const GUIDE = "salespersons.salesperson-form";
const SALESPERSON_NOTES_MIN_HEIGHT = 60;

/**
 * The plan section takes this same type, so both sections edit one set of values.
 */
export type SalespersonFormControl = RecordForm<SalespersonFormValues>;

interface DetailsSectionProps {
  form: SalespersonFormControl;
  rules: FieldRules;
}

export function SalespersonDetailsSection({ form, rules }: DetailsSectionProps) {
  // Calling the result with a field name gives props to spread onto an input. Props written after
  // the spread win over it, as "required" does on code, name and phone.
  const field = fieldsOf({
    form,
    rules,
    record: CreateSalespersonSchema,
    // Texts are found by field name: "joiningDate" reads salespersons.form.joiningDateLabel and
    // joiningDatePlaceholder. The guide id is the kebab-cased name with "address-line" cut to
    // "address". Renaming a field therefore changes its text keys and its guide id too.
    textsOf: (name: string) => ({
      label: translate(`salespersons.form.${name}Label`),
      placeholder: findText(`salespersons.form.${name}Placeholder`),
      guide: `${GUIDE}.${kebabCase(name).replace("address-line", "address")}-input`,
    }),
  });
  // The star in the card title and aria-required both come from this. When notes are optional, "||
  // undefined" drops the attribute instead of writing it as false.
  const areNotesRequired = rules.isRequired("notes");
  const notesFault = form.faultOf("notes");

  // The address card goes as a whole once the rules show none of ADDRESS_FIELDS. Its state select
  // reports a choice through onValueChange, so onChange is taken out of the control props and
  // handed over under that name.
  return (
    <>
      <SectionCard title={translate("salespersons.form.sectionDetails")} density="default">
        <FieldGrid cols={3}>
          <Text
            {...field("code")}
            required
            mono
            inputSize="codeLg"
            hint={translate("salespersons.form.codeHint")}
          />
          <Text {...field("name")} required inputSize="lg" autoFocus />
          <Field {...field("phone")} required>
            {(control) => <PhoneInput {...control} />}
          </Field>
        </FieldGrid>
        <FieldGrid cols={2}>
          <Text {...field("email")} type="email" optionalNote={translate("common.optionalNote")} />
          <DateField {...field("joiningDate")} />
        </FieldGrid>
      </SectionCard>
      {rules.anyShown(...ADDRESS_FIELDS) && (
        <SectionCard title={translate("words.address")} density="default">
          <Text {...field("addressLine1")} />
          <Text {...field("addressLine2")} />
          <Text {...field("area")} />
          <FieldGrid cols={3}>
            <Text {...field("city")} />
            <Field {...field("state")}>
              {({ onChange, ...control }) => <GstinStateSelect {...control} onValueChange={onChange} />}
            </Field>
            <Text {...field("pincode")} inputMode="numeric" />
          </FieldGrid>
        </SectionCard>
      )}
      {rules.isShown("notes") && (
        <SectionCard
          title={`${translate("words.notes")}${areNotesRequired ? " *" : ""}`}
          subtitle={translate("salespersons.form.notesSubtitle")}
          density="default"
        >
          <div className="flex flex-col gap-1">
            <TextArea
              value={form.values.notes}
              onChange={(event) => form.change({ notes: event.target.value })}
              onBlur={() => form.leave("notes")}
              aria-label={translate("words.notes")}
              aria-required={areNotesRequired || undefined}
              invalid={notesFault !== undefined}
              minHeight={SALESPERSON_NOTES_MIN_HEIGHT}
              placeholder={translate("salespersons.form.notesPlaceholder")}
              guide={`${GUIDE}.notes-input`}
            />
            {notesFault && <p className="text-label text-danger-ink">{notesFault}</p>}
          </div>
        </SectionCard>
      )}
    </>
  );
}
