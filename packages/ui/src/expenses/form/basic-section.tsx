/*
 * Lays out the expense's reference, date, status, description, category and tags, and lets a shop
 * with no categories make one without leaving the form. Most inputs get their value and change
 * handler from the field function, so the values live in the caller's form and this section holds
 * none of them. The categories come from a query whose result decides between a load error, the
 * maker of a first category and the plain select. A category made here is written straight into
 * the form as the chosen one.
 */
import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { useCreateExpenseCategory, useExpenseCategories } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { NamedOptions } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TagInput } from "#ui/kit/fields/tag-input.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { DateField, Field, Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { EXPENSE_CATEGORY_COLORS } from "../categories/colors.ts";
import type { ExpenseFields, ExpenseFormControl } from "./fields.ts";

const GUIDE = "expenses.expense-form";

interface BasicSectionProps {
  form: ExpenseFormControl;
  field: ExpenseFields;
  reference: string;
  /**
   * Chooses between the loading and the auto-assigned placeholder while the reference is still
   * empty.
   */
  isReferencePending: boolean;
  /** That of the edited expense, which may no longer be in use. */
  category: { id: string; name: string } | null;
  /**
   * Disables date, status and category. Description and tags stay open, because a posted expense
   * may still change those words.
   */
  isLocked: boolean;
}

export function BasicSection(props: BasicSectionProps) {
  const { form, field, reference, isReferencePending, category, isLocked } = props;
  const read = useExpenseCategories();
  // The empty list is for the select alone. The test for a shop without categories reads the
  // query's own data, where undefined means not loaded, so nobody is asked for a first category
  // during loading or after a failed load.
  const categories = read.data ?? [];
  // False when the expense's category is absent from the list, either because it is no longer
  // offered or because the list has yet to load. The select then gets an extra option built from
  // the expense itself; without it the stored id would match no option. A new expense has no
  // category and counts as offered.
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
          books={category ? true : "taxed"}
          disabled={isLocked}
          guide={`${GUIDE}.expense-date`}
        />
        <Field {...field("status")}>
          {({ value, onChange }) => (
            <SegmentedControl
              ariaLabel={translate("words.status")}
              className="self-start"
              inert={isLocked}
              value={value}
              onChange={onChange}
              options={[
                { value: "paid", label: translate("expenses.status.paid") },
                { value: "pending", label: translate("expenses.status.pending") },
              ]}
              guide={`${GUIDE}.status-seg`}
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

/** A shop without categories makes its first one here: what is typed of the expense stays. */
function FirstCategory({ onMade }: { onMade: (id: string) => void }) {
  // All hooks run before the early return below, so their order stays the same if the permission
  // changes between renders.
  const canManage = usePermission("expenses.category.manage");
  const create = useCreateExpenseCategory();
  const [typed, setName] = useState("");
  if (!canManage) return <Note tone="warning">{translate("expenses.form.noCategories")}</Note>;

  // Trimmed once for the button, the check and the request: three spaces count as empty, and "
  // Rent " is sent as "Rent".
  const name = typed.trim();
  const label = translate("expenses.form.firstCategory");
  // Enter gets here without passing the disabled button, so the empty name is refused here as
  // well. The parent learns the id from the server's answer; a failure leaves the typed name
  // standing, with the error below it.
  function add() {
    if (name === "") return;
    create.mutate({ name, color: EXPENSE_CATEGORY_COLORS[0] }, { onSuccess: ({ id }) => onMade(id) });
  }
  return (
    <div className="flex flex-col gap-1">
      <p className="text-label text-ink-2">{label}</p>
      <div className="flex gap-2">
        <TextInput
          aria-label={label}
          maxLength={80}
          value={typed}
          placeholder={translate("expenses.form.firstCategoryPlaceholder")}
          onChange={(event) => setName(event.target.value)}
          onKeyDown={(event) => {
            if (event.key !== "Enter") return;
            // This input stands inside the expense's own form, where Enter would otherwise submit
            // the whole expense.
            event.preventDefault();
            add();
          }}
        />
        <Button variant="ghost" disabled={name === ""} loading={create.isPending} onClick={add}>
          {translate("expenses.form.addCategory")}
        </Button>
      </div>
      {create.error && <Note tone="danger">{errorText(create.error)}</Note>}
    </div>
  );
}
