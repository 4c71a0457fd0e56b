import { TAKES_SCANS } from "#ui/goods/use-scanner.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { ItemTextField } from "./form-fields.tsx";
import type { ItemForm } from "./use-item-form.ts";

export function IdentificationSection({ form }: { form: ItemForm }) {
  const { isNew, typesItemCode } = form.situation;
  const getsCode = isNew && (!typesItemCode || !form.values.itemCode.trim());
  return (
    <SectionCard
      title={translate("inventory.form.identification")}
      subtitle={translate("inventory.form.identificationHint")}
      density="default"
    >
      <FieldGrid cols={2}>
        <ItemTextField
          form={form}
          name="itemCode"
          label={translate("inventory.form.itemCode")}
          badge={
            getsCode && (
              <ToneBadge tone="success" className="-my-1">
                {translate("inventory.form.autoBadge")}
              </ToneBadge>
            )
          }
          placeholder={translate(
            typesItemCode ? "inventory.form.itemCodeAuto" : "inventory.form.itemCodeOnSave",
          )}
          disabled={isNew && !typesItemCode}
          readOnly={!isNew}
          mono
          guide="inventory.item-form.item-code-input"
        />
        <ItemTextField
          form={form}
          name="aliasCode"
          label={translate("inventory.form.aliasCode")}
          note={translate("inventory.form.fastBilling")}
          mono
        />
        <ItemTextField
          form={form}
          name="barcode"
          label={translate("inventory.form.barcode")}
          mono
          guide="inventory.item-form.barcode-input"
          {...TAKES_SCANS}
        />
        <ItemTextField
          form={form}
          name="hsnCode"
          label={translate("inventory.form.hsnCode")}
          mono
          inputMode="numeric"
        />
      </FieldGrid>
    </SectionCard>
  );
}
