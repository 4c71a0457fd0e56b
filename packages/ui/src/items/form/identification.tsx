/*
 * Draws the codes by which an item is found: its item code, alias, barcode and HSN code. The item
 * code is the special one, since the form's situation decides whether it can be typed, while the
 * others are plain inputs on the shared form.
 */
import { TAKES_SCANS } from "#ui/goods/use-scanner.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Field, Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import type { ItemForm } from "./use-item-form.ts";

export function IdentificationSection({ form }: { form: ItemForm }) {
  const { field } = form;
  const { isNew, typesItemCode } = form.situation;
  // Decides on the "auto" badge. It shows for a new item if codes are not typed by hand, or as
  // long as the input is blank; a few spaces count as blank, and typing "A1" takes the badge away.
  const getsCode = isNew && (!typesItemCode || !form.values.itemCode.trim());
  const itemCodeLabel = (
    <>
      {translate("inventory.form.itemCode")}
      {getsCode && (
        <ToneBadge tone="success" className="-my-1">
          {translate("inventory.form.autoBadge")}
        </ToneBadge>
      )}
    </>
  );
  // The item code can be edited only for a new item in a shop that types its codes. A new item
  // elsewhere has it disabled, and an existing item shows it read only.
  return (
    <SectionCard
      title={translate("inventory.form.identification")}
      subtitle={translate("inventory.form.identificationHint")}
      density="default"
    >
      <FieldGrid cols={2}>
        <Field {...field("itemCode")} label={itemCodeLabel}>
          {(control) => (
            <TextInput
              {...control}
              placeholder={translate(
                typesItemCode ? "inventory.form.itemCodeAuto" : "inventory.form.itemCodeOnSave",
              )}
              disabled={isNew && !typesItemCode}
              readOnly={!isNew}
              mono
              guide="inventory.item-form.item-code-input"
            />
          )}
        </Field>
        <Text {...field("aliasCode")} optionalNote={translate("inventory.form.fastBilling")} mono />
        <Field {...field("barcode")}>
          {(control) => (
            <TextInput {...control} mono guide="inventory.item-form.barcode-input" {...TAKES_SCANS} />
          )}
        </Field>
        <Text {...field("hsnCode")} mono inputMode="numeric" />
      </FieldGrid>
    </SectionCard>
  );
}
