/*
 * Draws the first section of the item form: names, tags, photo, category, type, brand, free texts
 * and the shop's own fields. Values are read from the shared form object and each edit goes back
 * through its change function, so the other tabs see it too. Which fields appear and which are
 * required comes from the shop's rules in the form's situation, and a permission and an edition
 * capability decide on the link and the photo.
 */
import { useNavigate } from "react-router";
import { asPrintedOnRoll, hasForeignLetters } from "#shared/printing/roll-text.ts";
import { ITEM_TYPES } from "#shared/settings/inventory.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { Options, SelectField } from "#ui/kit/fields/select-field.tsx";
import { UnreadAt } from "#ui/kit/fields/unread-texts.tsx";
import { Field, Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ItemCustomFieldsBlock } from "./custom-fields.tsx";
import { BrandCombo, CategoryCombo } from "./name-combo.tsx";
import { ItemPhotoTile } from "./photo-tile.tsx";
import { ItemTagPicker } from "./tag-picker.tsx";
import type { ItemForm } from "./use-item-form.ts";
import type { ItemPhoto } from "./use-item-photo.ts";

/** What a receipt makes of a name in a script that its printer does not have. */
const receiptHint = (name: string) =>
  hasForeignLetters(name) && translate("inventory.form.onReceipt", { name: asPrintedOnRoll(name) });

export function BasicInfoSection({ form, photo }: { form: ItemForm; photo: ItemPhoto }) {
  // The change function takes either a set of new values or a function of the current ones. Tags
  // and custom fields use the function, because their new value is built on the old one and must
  // not start from the list of an earlier render. Adding a tag goes through a Set, so [a, b] with
  // b added stays [a, b].
  const { field, values, change, situation } = form;
  // The rules know the brand as "brand", while its value stands under "brandId". That is why the
  // brand field is given isShown and required by hand, after the spread of its field properties.
  const { fields } = situation;
  const navigate = useNavigate();
  // Decides only whether the link to the field settings is drawn; the fields themselves do not
  // depend on it.
  const managesFields = usePermission("settings.global");
  // Both must hold: the edition can keep files in the cloud, and the shop has not hidden the photo
  // on its form. Otherwise the names take the whole width.
  const hasPhotos = useEditionCapability("cloudFiles") && fields.isShown("imageKey");

  // The hint below the display name is worked out from the name that would be shown: the display
  // name, or the item's name while that is empty. It appears only if the name has letters foreign
  // to the roll printer.
  return (
    <SectionCard
      title={translate("inventory.form.basicInfo")}
      density="default"
      action={
        managesFields && (
          <PlainButton
            className="text-label text-accent-ink hover:underline"
            onClick={() => navigate(ITEM_ROUTES.itemFields)}
            guide="inventory.item-form.manage-fields-link"
          >
            {translate("inventory.form.manageFields")}
          </PlainButton>
        )
      }
    >
      <div className="flex gap-3">
        <div className="flex min-w-0 flex-1 flex-col gap-3">
          <Text {...field("name")} required inputSize="lg" guide="inventory.item-form.name-input" />
          <FieldGrid cols={2}>
            <Text
              {...field("displayName")}
              optionalNote={translate("inventory.form.onInvoice")}
              hint={receiptHint(values.displayName || values.name)}
            />
            <FormField label={translate("inventory.form.tags")}>
              {(control) => (
                <UnreadAt place="tags">
                  <ItemTagPicker
                    {...control}
                    value={values.tagIds}
                    onAdd={(id) => change(({ tagIds }) => ({ tagIds: [...new Set([...tagIds, id])] }))}
                    onRemove={(id) =>
                      change(({ tagIds }) => ({ tagIds: tagIds.filter((tag) => tag !== id) }))
                    }
                  />
                </UnreadAt>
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
        <Field {...field("categoryId")}>
          {(control) => (
            <CategoryCombo
              {...control}
              onChange={(categoryId) => change({ categoryId })}
              required={fields.isRequired("categoryId")}
            />
          )}
        </Field>
        {fields.isShown("itemType") && (
          <SelectField
            label={translate("inventory.form.itemType")}
            required={fields.isRequired("itemType")}
            name="itemType"
            value={values.itemType}
            onChange={(picked) => {
              // The select hands back plain text. Looking it up in ITEM_TYPES gives it its narrow
              // type, and a text that is not in the list becomes "product".
              const itemType = ITEM_TYPES.find((type) => type === picked) ?? "product";
              // Type and stock tracking change together: "product" turns tracking on, each other
              // type turns it off. The inventory tab reads trackInventory to decide on its stock
              // fields, so setting the type alone would leave them as they were for the old type.
              change({ itemType, trackInventory: itemType === "product" });
            }}
          >
            <Options of={ITEM_TYPES} text={(type) => translate(`inventory.form.itemTypes.${type}`)} />
          </SelectField>
        )}
        <Field {...field("brandId")} isShown={fields.isShown("brand")} required={fields.isRequired("brand")}>
          {(control) => (
            <BrandCombo
              {...control}
              onChange={(brandId) => change({ brandId })}
              required={fields.isRequired("brand")}
            />
          )}
        </Field>
        <Text {...field("model")} placeholder={translate("inventory.form.modelPlaceholder")} />
        <Text {...field("rackLocation")} placeholder={translate("inventory.form.rackPlaceholder")} />
        <Text {...field("internalNotes")} placeholder={translate("inventory.form.notesPlaceholder")} />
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
