import { useExpenseCategories } from "#ui/data/expenses.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { aheadNote } from "#ui/kit/fields/faults.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { NamedOptions } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TagInput } from "#ui/kit/fields/tag-input.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { ExpenseDate, ExpenseField, type ExpenseFormControl } from "./field.tsx";
import { FirstCategory } from "./first-category.tsx";

const GUIDE = "expenses.expense-form";

interface BasicSectionProps {
  form: ExpenseFormControl;
  rules: FieldRules;
  reference: string;
  isReferencePending: boolean;
  /** That of the edited expense, which may no longer be in use. */
  category: { id: string; name: string } | null;
  isLocked: boolean;
}

export function BasicSection(props: BasicSectionProps) {
  const { form, rules, reference, isReferencePending, category, isLocked } = props;
  const read = useExpenseCategories();
  const categories = read.data ?? [];
  const isOffered = !category || categories.some(({ id }) => id === category.id);
  return (
    <SectionCard title={translate("expenses.form.basicInfo")} density="default">
      <FieldGrid cols={3}>
        <TextField
          label={translate("expenses.modal.reference")}
          optionalNote={translate("expenses.form.auto")}
          mono
          readOnly
          value={reference}
          placeholder={translate(isReferencePending ? "common.loading" : "expenses.form.autoAssigned")}
        />
        <ExpenseDate
          required
          form={form}
          name="expenseDate"
          label={translate("expenses.form.expenseDate")}
          hint={aheadNote(form.values.expenseDate)}
          disabled={isLocked}
          guide={`${GUIDE}.expense-date`}
        />
        <ExpenseField form={form} name="status" label={translate("expenses.list.colStatus")}>
          {({ value, onChange }) => (
            <SegmentedControl
              ariaLabel={translate("expenses.list.colStatus")}
              className="self-start"
              inert={isLocked}
              value={value}
              onChange={onChange}
              options={[
                { value: "paid", label: translate("expenses.status.paid") },
                { value: "pending", label: translate("expenses.status.pending") },
              ]}
              {...guideId(`${GUIDE}.status-seg`)}
            />
          )}
        </ExpenseField>
      </FieldGrid>
      <ExpenseField required form={form} name="description" label={translate("expenses.form.description")}>
        {(control) => (
          <TextInput {...control} autoFocus placeholder={translate("expenses.form.descriptionPlaceholder")} />
        )}
      </ExpenseField>
      {read.isLoadingError && (
        <LoadFailed
          title={translate("expenses.categories.loadError")}
          error={read.error}
          refetch={read.refetch}
        />
      )}
      {read.data?.length === 0 && isOffered && (
        <FirstCategory onMade={(id) => form.change({ categoryId: id })} />
      )}
      <FieldGrid cols={2}>
        <ExpenseField required form={form} name="categoryId" label={translate("expenses.filter.category")}>
          {(control) => (
            <SelectInput {...control} disabled={isLocked}>
              <option value="">{translate("common.select")}</option>
              {!isOffered && <option value={category.id}>{category.name}</option>}
              <NamedOptions of={categories} />
            </SelectInput>
          )}
        </ExpenseField>
        {rules.isShown("tags") && (
          <ExpenseField
            form={form}
            name="tags"
            label={translate("expenses.form.tags")}
            required={rules.isRequired("tags")}
            optionalNote={rules.isRequired("tags") ? undefined : translate("common.optionalNote")}
          >
            {({ id, value, onChange, ...attributes }) => (
              <TagInput
                matchCase
                aria-invalid={attributes["aria-invalid"]}
                aria-describedby={attributes["aria-describedby"]}
                inputId={id}
                value={value}
                onChange={onChange}
                guide={`${GUIDE}.tags`}
              />
            )}
          </ExpenseField>
        )}
      </FieldGrid>
    </SectionCard>
  );
}
