import { useNavigate } from "react-router";
import { gstSlabOf, isTaxableCategory } from "#shared/money/gst.ts";
import { asPrintedOnRoll, hasForeignLetters } from "#shared/printing/roll-text.ts";
import { ITEM_TYPES } from "#shared/settings/inventory.ts";
import { useBrands, useCategories } from "#ui/data/properties.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ItemCustomFieldsBlock } from "./custom-fields.tsx";
import { ItemTextField } from "./form-fields.tsx";
import { BrandCombo, CategoryCombo } from "./name-combo.tsx";
import { ItemPhotoTile } from "./photo-tile.tsx";
import { ItemTagPicker } from "./tag-picker.tsx";
import type { ItemForm } from "./use-item-form.ts";
import type { ItemPhoto } from "./use-item-photo.ts";

/** What a receipt makes of a name in a script that its printer does not have. */
const receiptHint = (name: string) =>
  hasForeignLetters(name) &&
  fillPlaceholders(translate("inventory.form.onReceipt"), { name: asPrintedOnRoll(name) });

export function BasicInfoSection({ form, photo }: { form: ItemForm; photo: ItemPhoto }) {
  const { values, change, errorOf, situation } = form;
  const { fields } = situation;
  const navigate = useNavigate();
  const managesFields = usePermission("settings.global");
  const hasPhotos = useEditionCapability("cloudFiles") && fields.isShown("imageKey");
  const { data: categories = [] } = useCategories();
  const { data: brands = [] } = useBrands();

  /** Of a new item, until somebody has chosen a rate. */
  const rateOf = (categoryId: string) => {
    const rate = categories.find(({ id }) => id === categoryId)?.defaultGstRate;
    return situation.isNew && rate && !form.isFilled("gstRate") && isTaxableCategory(values.taxCategory)
      ? { gstRate: gstSlabOf(rate) }
      : {};
  };

  return (
    <SectionCard
      title={translate("inventory.form.basicInfo")}
      density="default"
      action={
        managesFields && (
          <button
            type="button"
            className="text-label text-accent-ink hover:underline"
            onClick={() => navigate(ITEM_ROUTES.itemFields)}
            {...guideId("inventory.item-form.manage-fields-link")}
          >
            {translate("inventory.form.manageFields")}
          </button>
        )
      }
    >
      <div className="flex gap-3">
        <div className="flex min-w-0 flex-1 flex-col gap-3">
          <FormField label={translate("inventory.form.name")} required error={errorOf("name")}>
            {(field) => (
              <TextInput
                {...field}
                {...form.text("name")}
                inputSize="lg"
                autoComplete="off"
                {...guideId("inventory.item-form.name-input")}
              />
            )}
          </FormField>
          <FieldGrid cols={2}>
            <ItemTextField
              form={form}
              name="displayName"
              label={translate("inventory.form.displayName")}
              note={translate("inventory.form.onInvoice")}
              hint={receiptHint(values.displayName || values.name)}
            />
            <FormField label={translate("inventory.form.tags")}>
              {(field) => (
                <ItemTagPicker
                  {...field}
                  value={values.tagIds}
                  onAdd={(id) => change(({ tagIds }) => ({ tagIds: [...new Set([...tagIds, id])] }))}
                  onRemove={(id) => change(({ tagIds }) => ({ tagIds: tagIds.filter((tag) => tag !== id) }))}
                />
              )}
            </FormField>
          </FieldGrid>
        </div>
        {hasPhotos && (
          <div className="pt-5">
            <ItemPhotoTile {...photo} />
          </div>
        )}
      </div>
      <FieldGrid cols={2}>
        {fields.isShown("categoryId") && (
          <FormField
            label={translate("inventory.form.category")}
            required={fields.isRequired("categoryId")}
            error={errorOf("categoryId")}
          >
            {(field) => (
              <CategoryCombo
                {...field}
                name="categoryId"
                categories={categories}
                value={values.categoryId}
                onChange={(categoryId) => change({ categoryId, ...rateOf(categoryId) })}
                required={fields.isRequired("categoryId")}
              />
            )}
          </FormField>
        )}
        {fields.isShown("itemType") && (
          <SelectField
            label={translate("inventory.form.itemType")}
            required={fields.isRequired("itemType")}
            name="itemType"
            value={values.itemType}
            onChange={(picked) => {
              const itemType = ITEM_TYPES.find((type) => type === picked) ?? "product";
              change({ itemType, trackInventory: itemType === "product" });
            }}
          >
            {ITEM_TYPES.map((type) => (
              <option key={type} value={type}>
                {translate(`inventory.form.itemTypes.${type}`)}
              </option>
            ))}
          </SelectField>
        )}
        {fields.isShown("brand") && (
          <FormField
            label={translate("inventory.form.brand")}
            required={fields.isRequired("brand")}
            error={errorOf("brandId")}
          >
            {(field) => (
              <BrandCombo
                {...field}
                name="brandId"
                brands={brands}
                value={values.brandId}
                onChange={(brandId) => change({ brandId })}
                required={fields.isRequired("brand")}
              />
            )}
          </FormField>
        )}
        <ItemTextField
          form={form}
          name="model"
          label={translate("inventory.form.model")}
          placeholder={translate("inventory.form.modelPlaceholder")}
        />
        <ItemTextField
          form={form}
          name="rackLocation"
          label={translate("inventory.form.rackLocation")}
          placeholder={translate("inventory.form.rackPlaceholder")}
        />
        <ItemTextField
          form={form}
          name="internalNotes"
          label={translate("inventory.form.internalNotes")}
          placeholder={translate("inventory.form.notesPlaceholder")}
        />
      </FieldGrid>
      <ItemCustomFieldsBlock
        values={values.customFields}
        onChange={(key, value) =>
          change(({ customFields }) => ({ customFields: { ...customFields, [key]: value } }))
        }
      />
    </SectionCard>
  );
}
