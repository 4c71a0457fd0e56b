/*
 * Draws the last tab of the item form: sections that are announced but cannot be used yet, the
 * note printed on an invoice, and the archiving of an item. Input goes into the shared form
 * object, which holds the values for every tab, so nothing is saved from here.
 */
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import type { ItemForm } from "./use-item-form.ts";

/**
 * Archiving only sets the status in the form's values through form.change; it sends nothing
 * itself. The button is drawn for an existing item alone, and is disabled as soon as the status
 * reads "archived", whether that was just clicked or was so before.
 */
export function ItemAdvancedTab({ form }: { form: ItemForm }) {
  // One text serves as the subtitle of both inert cards and as the hint under the two account
  // selects. Those are disabled and hold a single default option, so they write nothing to the
  // form.
  const comingSoon = translate("inventory.form.comingSoon");
  // The print note is the one field that tabOfField places on "advanced". If it moves to another
  // tab, that function must change with it, or its errors will point to the wrong tab.
  return (
    <>
      <SectionCard title={translate("inventory.form.pricePresets")} subtitle={comingSoon} inert />
      <SectionCard title={translate("inventory.form.kits")} subtitle={comingSoon} inert />
      <SectionCard title={translate("inventory.form.accounting")} density="default">
        <FieldGrid cols={2}>
          {(["saleAccount", "cogsAccount"] as const).map((account) => (
            <FormField
              key={account}
              label={translate(`inventory.form.${account}`)}
              optionalNote={translate(`inventory.form.${account}Note`)}
              hint={comingSoon}
            >
              {(field) => (
                <SelectInput {...field} disabled>
                  <option>{translate(`inventory.form.${account}Default`)}</option>
                </SelectInput>
              )}
            </FormField>
          ))}
        </FieldGrid>
        <p className="text-label text-ink-3">{translate("inventory.form.accountsHint")}</p>
      </SectionCard>
      <SectionCard title={translate("inventory.form.invoice")} density="default">
        <Text
          {...form.field("printNote")}
          optionalNote={translate("inventory.form.onInvoice")}
          hint={translate("inventory.form.printNoteHint")}
          placeholder={translate("inventory.form.printNotePlaceholder")}
        />
        {!form.situation.isNew && (
          <div className="flex items-start justify-between gap-4 border-t border-line-soft pt-3">
            <div>
              <p className="font-medium text-danger-ink">{translate("inventory.form.archive")}</p>
              <p className="text-label text-ink-3">{translate("inventory.form.archiveHint")}</p>
            </div>
            <Button
              variant="danger"
              size="sm"
              className="flex-none"
              disabled={form.values.status === "archived"}
              onClick={() => form.change({ status: "archived" })}
              guide="inventory.item-form.archive-btn"
            >
              {translate("inventory.form.archive")}
            </Button>
          </div>
        )}
      </SectionCard>
    </>
  );
}
