/*
 * Shows the form that adds or edits a category or sub-category inside PropertyDialog. The starting
 * values come from categoryForm; after that the name lives in its own text state, while the
 * parent, icon and GST default stay in the form state. On saving, read joins the two into one
 * input, and the create and update writes are both handed to the dialog with entry null for a new
 * category. The saved result is then turned into the id of the top-level category to show.
 */
import { useState } from "react";
import type { CategoryResponse } from "#shared/commerce/categories.ts";
import { api } from "#ui/api/endpoints.ts";
import { useNewCategory } from "#ui/data/properties.ts";
import { useUpdate } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { PropertyDialog } from "../property-dialog.tsx";
import { RequiredTextField, useRequiredText } from "../required-text.tsx";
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
  // The initializer runs on the first render only, so a different task passed to a mounted dialog
  // would leave the old values in the fields. Drawing it only while open gives each task a fresh
  // form.
  const [form, setForm] = useState(() => categoryForm(task));
  // The typed name is kept here and not in form, whose name stays at its starting value. Read
  // name.value or name.take() for the current text.
  const name = useRequiredText(form.name);
  const isSub = form.parentId !== null;
  const isNew = task.kind === "create";

  const read = () => {
    // A falsy result from take() is returned by read as it is, so no input is built without a
    // name.
    const typed = name.take();
    const { parentId, defaultGstRate, icon } = form;
    // Spreading a falsy value adds no key. A new top-level category sends parentId null, a
    // sub-category sends its parent's id, and an edited top-level category sends no parentId at
    // all.
    const parent = (isNew || parentId) && { parentId };
    // A null icon is left out, while a null GST rate is sent. For a sub-category the rate goes
    // along unchanged, since its select is drawn only at the top level.
    return typed && { name: typed, defaultGstRate, ...(icon && { icon }), ...parent };
  };

  return (
    <PropertyDialog
      title={dialogTitle(task)}
      entry={isNew ? null : task.category}
      read={read}
      create={useNewCategory()}
      update={useUpdate(api.categories.update)}
      done={translate("inventory.properties.saved")}
      onSaved={({ id }) => {
        // A sub-category reports the parent now in the form, so one moved from A to B shows B. A
        // new top-level category reports its own id, and an edited one reports nothing.
        if (form.parentId) onSaved(form.parentId);
        else if (isNew) onSaved(id);
      }}
      onClose={onClose}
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
        <SelectField
          label={translate("words.category")}
          value={form.parentId ?? ""}
          onChange={(parentId) => setForm({ ...form, parentId })}
          guide="inventory.properties.parent-select"
        >
          <NamedOptions of={parents} />
        </SelectField>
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

/**
 * Editing shows the stored name, so the title does not change while the user types.
 */
function dialogTitle(task: CategoryTask): string {
  if (task.kind === "edit") return `${translate("common.edit")} · ${task.category.name}`;
  return translate(
    task.parentId ? "inventory.properties.bulk.newSub" : "inventory.properties.bulk.newCategory",
  );
}

/**
 * A disabled select with a single option. It holds no state, and nothing from it reaches the saved
 * input.
 */
function AccountField({ label, hint }: { label: string; hint: string }) {
  return (
    <SelectField label={label} hint={hint} disabled>
      <option>{translate("inventory.form.businessDefault")}</option>
    </SelectField>
  );
}
