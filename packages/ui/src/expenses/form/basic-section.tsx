import { useExpenseCategories } from "#ui/data/expenses.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { NamedOptions } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TagInput } from "#ui/kit/fields/tag-input.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { DateField, Field, Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import type { ExpenseFields, ExpenseFormControl } from "./fields.ts";
import { FirstCategory } from "./first-category.tsx";

const GUIDE = "expenses.expense-form";

interface BasicSectionProps {
  form: ExpenseFormControl;
  field: ExpenseFields;
  reference: string;
  isReferencePending: boolean;
  /** That of the edited expense, which may no longer be in use. */
  category: { id: string; name: string } | null;
  isLocked: boolean;
}

export function BasicSection(props: BasicSectionProps) {
  const { form, field, reference, isReferencePending, category, isLocked } = props;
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
        <DateField
          {...field("expenseDate")}
          required
          books
          disabled={isLocked}
          guide={`${GUIDE}.expense-date`}
        />
        <Field {...field("status")}>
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
        </Field>
      </FieldGrid>
      <Text {...field("description")} required autoFocus />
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
        <Field {...field("categoryId")} required>
          {(control) => (
            <SelectInput {...control} disabled={isLocked}>
              <option value="">{translate("common.select")}</option>
              {!isOffered && <option value={category.id}>{category.name}</option>}
              <NamedOptions of={categories} />
            </SelectInput>
          )}
        </Field>
        <Field {...field("tags")} optionalNote={translate("common.optionalNote")}>
          {({ id, ...control }) => <TagInput {...control} matchCase inputId={id} guide={`${GUIDE}.tags`} />}
        </Field>
      </FieldGrid>
    </SectionCard>
  );
}
