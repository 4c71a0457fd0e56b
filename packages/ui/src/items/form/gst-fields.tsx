/*
 * Draws the tax fields of an item: its category, its rate and whether prices include the tax.
 * Category and rate depend on each other, so a change of category sets both, and the form object
 * remembers the last taxed rate for the way back. If the shop's tax policy is "none", the fields
 * stay visible but cannot be used, and a note says why.
 */
import { GST_SLABS, isTaxableCategory, TAX_CATEGORIES } from "#shared/money/gst.ts";
import { useTaxPolicy } from "#ui/data/settings.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { Options, SelectField } from "#ui/kit/fields/select-field.tsx";
import { GstRateOptionElements } from "#ui/kit/popover/gst-rates.tsx";
import { FieldGrid } from "#ui/kit/record/sections.tsx";
import type { ItemForm } from "./use-item-form.ts";

export function GstFields({ form }: { form: ItemForm }) {
  const { values, change, situation } = form;
  const isOff = useTaxPolicy() === "none";

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would not take part in the layout of its section.
    <div
      role="group"
      aria-label={translate("inventory.form.gstType")}
      title={isOff ? translate("inventory.form.gstNotRegistered") : undefined}
      {...guideId("inventory.item-form.gst-fields")}
    >
      <FieldGrid cols={3}>
        {situation.fields.isShown("taxCategory") && (
          <SelectField
            label={translate("inventory.form.taxCategoryLabel")}
            hint={translate("inventory.form.taxCategoryHint")}
            disabled={isOff}
            value={values.taxCategory}
            onChange={(picked) => {
              // A text that is not among the known categories counts as "taxable".
              const taxCategory = TAX_CATEGORIES.find((category) => category === picked) ?? "taxable";
              const { taxedRate } = form;
              // Remembers the rate only when leaving a taxable category. Without this condition, a
              // move between two untaxed categories would store their "0" and the real rate would
              // be lost.
              if (isTaxableCategory(values.taxCategory)) taxedRate.current = values.gstRate;
              // With a rate of "18", a change to an untaxed category stores "18" and sets "0"; the
              // change back finds "18" again. The "0" also matches the single option that the rate
              // select offers for an untaxed category.
              const gstRate = isTaxableCategory(taxCategory) ? taxedRate.current : "0";
              // Both go in one change, so the form does not hold an untaxed category with the old
              // rate in between.
              change({ taxCategory, gstRate });
            }}
            guide="inventory.item-form.tax-category-select"
          >
            <Options
              of={TAX_CATEGORIES}
              text={(category) => translate(`inventory.form.taxCategory.${category}`)}
            />
          </SelectField>
        )}
        <SelectField
          label={translate("inventory.form.gstRate")}
          required={!isOff}
          disabled={isOff}
          value={values.gstRate}
          onChange={(picked) => {
            // A picked text that is not one of the slabs leaves the rate as it was.
            change({ gstRate: GST_SLABS.find((slab) => slab === picked) ?? values.gstRate });
            form.markFilled("gstRate");
          }}
          guide="inventory.item-form.gst-rate-select"
        >
          {isTaxableCategory(values.taxCategory) ? <GstRateOptionElements /> : <option value="0">0%</option>}
        </SelectField>
        <FormField label={translate("inventory.form.gstType")} required={!isOff}>
          {() => (
            <SegmentedControl
              value={values.gstType}
              onChange={(gstType) => change({ gstType })}
              options={GST_TYPE_OPTIONS}
              ariaLabel={translate("inventory.form.gstType")}
              inert={isOff}
              guide="inventory.item-form.gst-type-seg"
            />
          )}
        </FormField>
      </FieldGrid>
      {isOff && (
        <p className="mt-1.5 text-label text-ink-2">{translate("inventory.form.gstNotRegistered")}</p>
      )}
    </div>
  );
}

/** How a price is meant: without GST or with it. */
export const GST_TYPE_OPTIONS = (["exclusive", "inclusive"] as const).map((value) => ({
  value,
  label: translate(`inventory.form.gstTypes.${value}`),
}));
