/*
 * Adapts the bulk names dialog to categories: one version creates top-level ones with a common GST
 * rate, the other creates sub-categories under a common parent. The shared choice is kept here and
 * read by the create callback, while the list of existing names decides which typed names count as
 * taken. Both versions use the same mutation and differ in the parent and rate they give it.
 */
import { useState } from "react";
import type { CategoryResponse } from "#shared/commerce/categories.ts";
import type { GstRate } from "#shared/money/gst.ts";
import { useCreateCategory } from "#ui/data/properties.ts";
import { translate } from "#ui/i18n/translate.ts";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { BulkNamesDialog } from "../bulk-names/bulk-names-dialog.tsx";
import { GstDefaultSelect } from "./gst-default-select.tsx";
import { subCategoriesOf, topLevel } from "./levels.ts";

const nameOf = ({ id, name }: CategoryResponse) => ({ id, label: name });

interface BulkCategoriesDialogProps {
  categories: readonly CategoryResponse[];
  onClose: () => void;
}

export function BulkCategoriesDialog({ categories, onClose }: BulkCategoriesDialogProps) {
  const { mutateAsync } = useCreateCategory();
  // Stays null until a rate is picked, and null is then sent with each name.
  const [defaultGstRate, setGstRate] = useState<GstRate | null>(null);
  // Names are compared with the topLevel() entries alone, since the new ones get parentId null and
  // stand beside those.
  return (
    <BulkNamesDialog
      title={translate("inventory.properties.bulk.addCategories")}
      label={translate("inventory.properties.bulk.categoryNamesLabel")}
      placeholder={translate("inventory.properties.bulk.categoriesPlaceholder")}
      existing={topLevel(categories).map(nameOf)}
      longest={120}
      create={(name) => mutateAsync({ name, parentId: null, defaultGstRate })}
      onClose={onClose}
      guide="inventory.properties"
    >
      <GstDefaultSelect
        label={translate("inventory.properties.bulk.gstAppliesToAll")}
        value={defaultGstRate}
        onChange={setGstRate}
        guide="inventory.properties.bulk-gst-select"
      />
    </BulkNamesDialog>
  );
}

interface BulkSubCategoriesDialogProps extends BulkCategoriesDialogProps {
  /** The category that is open. */
  openedId: string;
}

export function BulkSubCategoriesDialog({ categories, openedId, onClose }: BulkSubCategoriesDialogProps) {
  const { mutateAsync } = useCreateCategory();
  // openedId is just the starting value: a later change of the prop does not move the select.
  const [parentId, setParentId] = useState(openedId);
  // existing follows the chosen parent, so switching it classifies the typed names anew; a name
  // taken under one parent may be new under another.
  return (
    <BulkNamesDialog
      title={translate("inventory.properties.bulk.addSubs")}
      label={translate("inventory.properties.bulk.subNamesLabel")}
      placeholder={translate("inventory.properties.bulk.subsPlaceholder")}
      existing={subCategoriesOf(parentId, categories).map(nameOf)}
      longest={120}
      create={(name) => mutateAsync({ name, parentId, defaultGstRate: null })}
      onClose={onClose}
      guide="inventory.properties"
    >
      <SelectField
        label={translate("inventory.properties.bulk.parentAppliesToAll")}
        value={parentId}
        onChange={setParentId}
        guide="inventory.properties.bulk-parent-select"
      >
        <NamedOptions of={topLevel(categories)} />
      </SelectField>
    </BulkNamesDialog>
  );
}
