import { useState } from "react";
import type { CategoryResponse } from "#shared/commerce/categories.ts";
import { useNewCategory, useUpdateCategory } from "#ui/data/properties.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { PropertyDialog } from "../property-dialog.tsx";
import { RequiredTextField, useRequiredText } from "../required-text.tsx";
import { useWriteEnd } from "../use-write-end.ts";
import { type CategoryTask, categoryForm } from "./category-form.ts";
import { GstDefaultSelect } from "./gst-default-select.tsx";
import { CategoryIconPicker } from "./icon-picker.tsx";

interface CategoryDialogProps {
  task: CategoryTask;
  /** The categories that a sub-category can belong to. */
  parents: readonly CategoryResponse[];
  onClose: () => void;
  /** Gets the top-level category to show: the new one, or that of the sub-category. */
  onSaved: (topLevelId: string) => void;
}

/** Adds or edits a category or a sub-category. Draw it while it is open. */
export function CategoryDialog({ task, parents, onClose, onSaved }: CategoryDialogProps) {
  const [form, setForm] = useState(() => categoryForm(task));
  const name = useRequiredText(form.name);
  const create = useNewCategory();
  const update = useUpdateCategory();
  const end = useWriteEnd();
  const isSub = form.parentId !== null;
  const isNew = task.kind === "create";

  function save() {
    const typed = name.take();
    if (!typed) return;
    const { parentId, defaultGstRate, icon } = form;
    const input = { name: typed, defaultGstRate, ...(icon && { icon }) };
    const then = end(translate("inventory.properties.saved"), ({ id }: CategoryResponse) => {
      if (parentId) onSaved(parentId);
      else if (isNew) onSaved(id);
      onClose();
    });
    if (isNew) create.mutate({ ...input, parentId }, then);
    else update.mutate({ id: task.category.id, input: { ...input, ...(parentId && { parentId }) } }, then);
  }

  return (
    <PropertyDialog
      title={dialogTitle(task)}
      onClose={onClose}
      onSave={save}
      isSaving={create.isPending || update.isPending}
      saveGuide="inventory.properties.save-btn"
    >
      <RequiredTextField
        label={translate(isSub ? "inventory.properties.subNameLabel" : "inventory.properties.nameLabel")}
        placeholder={translate(
          isSub ? "inventory.properties.subNamePlaceholder" : "inventory.properties.namePlaceholder",
        )}
        text={name}
        maxLength={120}
        guide="inventory.properties.name-input"
      />
      <FormField label={translate("inventory.properties.iconLabel")}>
        {(field) => (
          <CategoryIconPicker
            {...field}
            value={form.icon}
            name={name.value}
            onChange={(icon) => setForm({ ...form, icon })}
            allowAuto={isNew}
          />
        )}
      </FormField>
      {isSub ? (
        <FormField label={translate("inventory.properties.parentLabel")}>
          {(field) => (
            <SelectInput
              {...field}
              value={form.parentId ?? ""}
              onChange={({ target }) => setForm({ ...form, parentId: target.value })}
              {...guideId("inventory.properties.parent-select")}
            >
              {parents.map((parent) => (
                <option key={parent.id} value={parent.id}>
                  {parent.name}
                </option>
              ))}
            </SelectInput>
          )}
        </FormField>
      ) : (
        <>
          <AccountField
            label={translate("inventory.form.saleAccountLabel")}
            hint={translate("nav.comingSoon")}
          />
          <AccountField
            label={translate("inventory.form.cogsAccountLabel")}
            hint={translate("inventory.properties.accountsHint")}
          />
          <GstDefaultSelect
            label={translate("inventory.properties.defaultGstLabel")}
            value={form.defaultGstRate}
            onChange={(defaultGstRate) => setForm({ ...form, defaultGstRate })}
            guide="inventory.properties.default-gst-select"
          />
        </>
      )}
    </PropertyDialog>
  );
}

function dialogTitle(task: CategoryTask): string {
  if (task.kind === "edit") return `${translate("common.edit")} · ${task.category.name}`;
  return translate(task.parentId ? "inventory.properties.newSub" : "inventory.properties.newCategory");
}

function AccountField({ label, hint }: { label: string; hint: string }) {
  return (
    <FormField label={label} hint={hint}>
      {(field) => (
        <SelectInput {...field} disabled>
          <option>{translate("inventory.form.businessDefault")}</option>
        </SelectInput>
      )}
    </FormField>
  );
}
