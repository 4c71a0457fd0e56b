import type { ReactNode } from "react";
import { ADDRESS_FIELDS } from "#shared/commerce/fields.ts";
import { CreateSalespersonSchema } from "#shared/commerce/salespersons.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import { type FieldControl, RecordField } from "#ui/kit/record/record-field.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import type { RecordForm } from "#ui/kit/record/use-record-form.ts";
import type { SalespersonFormValues } from "./values.ts";

const GUIDE = "salespersons.salesperson-form";
const SALESPERSON_NOTES_MIN_HEIGHT = 60;

export type SalespersonFormControl = RecordForm<SalespersonFormValues>;

type FieldName = Exclude<keyof SalespersonFormValues, "status" | "commissionPlanId" | "notes">;

interface DetailsSectionProps {
  form: SalespersonFormControl;
  rules: FieldRules;
}

export function SalespersonDetailsSection({ form, rules }: DetailsSectionProps) {
  /** Nothing where the shop has switched the field off. */
  const field = <Name extends FieldName>(
    name: Name,
    guide: string,
    draw: (control: FieldControl<SalespersonFormValues, Name>) => ReactNode,
    { hint, isRequired = rules.isRequired(name) }: { hint?: string; isRequired?: boolean } = {},
  ) => {
    if (!rules.isShown(name)) return null;
    const label: `salespersons.form.${FieldName}Label` = `salespersons.form.${name}Label`;
    return (
      <RecordField
        form={form}
        name={name}
        record={CreateSalespersonSchema}
        label={translate(label)}
        required={isRequired}
        hint={hint}
        optionalNote={name === "email" && !isRequired ? translate("common.optionalNote") : undefined}
        guide={`${GUIDE}.${guide}`}
      >
        {draw}
      </RecordField>
    );
  };
  const text = (name: FieldName, guide: string, look?: TextInputProps) =>
    field(name, guide, (control) => <TextInput {...control} {...look} />);
  const areNotesRequired = rules.isRequired("notes");
  const notesFault = form.faultOf("notes");

  return (
    <>
      <SectionCard title={translate("salespersons.form.sectionDetails")} density="default">
        <FieldGrid cols={3}>
          {field(
            "code",
            "code-input",
            (control) => (
              <TextInput
                {...control}
                mono
                inputSize="codeLg"
                placeholder={translate("salespersons.form.codePlaceholder")}
              />
            ),
            { hint: translate("salespersons.form.codeHint"), isRequired: true },
          )}
          {field(
            "name",
            "name-input",
            (control) => (
              <TextInput {...control} inputSize="lg" autoFocus />
            ),
            { isRequired: true },
          )}
          {field(
            "phone",
            "phone-input",
            (control) => (
              <PhoneInput {...control} />
            ),
            { isRequired: true },
          )}
        </FieldGrid>
        <FieldGrid cols={2}>
          {text("email", "email-input", { type: "email" })}
          {field("joiningDate", "joining-date-input", ({ name: _, onBlur: _onBlur, ...control }) => (
            <DateInput {...control} guide={`${GUIDE}.joining-date-input`} />
          ))}
        </FieldGrid>
      </SectionCard>
      {rules.anyShown(...ADDRESS_FIELDS) && (
        <SectionCard title={translate("salespersons.form.sectionAddress")} density="default">
          {text("addressLine1", "address1-input")}
          {text("addressLine2", "address2-input")}
          {text("area", "area-input", { placeholder: translate("salespersons.form.areaPlaceholder") })}
          <FieldGrid cols={3}>
            {text("city", "city-input")}
            {field("state", "state-input", ({ onChange, ...control }) => (
              <GstinStateSelect {...control} onValueChange={onChange} />
            ))}
            {text("pincode", "pincode-input", { inputMode: "numeric" })}
          </FieldGrid>
        </SectionCard>
      )}
      {rules.isShown("notes") && (
        <SectionCard
          title={`${translate("salespersons.form.sectionNotes")}${areNotesRequired ? " *" : ""}`}
          subtitle={translate("salespersons.form.notesSubtitle")}
          density="default"
        >
          <div className="flex flex-col gap-1">
            <TextArea
              value={form.values.notes}
              onChange={(event) => form.change({ notes: event.target.value })}
              onBlur={() => form.leave("notes")}
              aria-label={translate("salespersons.form.sectionNotes")}
              aria-required={areNotesRequired || undefined}
              invalid={notesFault !== undefined}
              minHeight={SALESPERSON_NOTES_MIN_HEIGHT}
              placeholder={translate("salespersons.form.notesPlaceholder")}
              {...guideId(`${GUIDE}.notes-input`)}
            />
            {notesFault && <p className="text-label text-danger-ink">{notesFault}</p>}
          </div>
        </SectionCard>
      )}
    </>
  );
}
