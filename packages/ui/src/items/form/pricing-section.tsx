import { useEffect, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { resolveUnitBasis, unitChoices } from "#shared/commerce/units.ts";
import { usePriceTiers } from "#ui/data/price-tiers.ts";
import { useUnits } from "#ui/data/properties.ts";
import { useSettings, useTaxPolicy } from "#ui/data/settings.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { formatAmount } from "#ui/lib/money-format.ts";
import { isSameValue } from "#ui/lib/same-value.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { AmountField } from "./form-fields.tsx";
import { GST_TYPE_OPTIONS, GstFields } from "./gst-fields.tsx";
import { costBasis, formMargin, suggestedSellingPrice } from "./pricing.ts";
import { withChosenUnit } from "./unit-lists.ts";
import type { ItemForm } from "./use-item-form.ts";

const COST_FIELDS = ["purchasePrice", "costPriceType", "gstRate"] as const;

interface PricingSectionProps {
  form: ItemForm;
  /** The stored item. */
  item?: ItemWithCostResponse | undefined;
  /** Leads to a field of any tab. */
  onGoTo: (name: string) => void;
}

export function PricingSection({ form, item, onGoTo }: PricingSectionProps) {
  const { field, values, baseline, change, situation } = form;
  const { fields, seesCost } = situation;
  const { data: units = [] } = useUnits();
  const { defaultMarginPct, minMarginPct, defaultCostPriceType } = useSettings().inventory;
  const costType = values.costPriceType || defaultCostPriceType;
  const rules = { costPriceType: costType, taxPolicy: useTaxPolicy(), units };
  // The books know better what the goods cost that lie on the shelf.
  const isCostTyped = COST_FIELDS.some((name) => values[name] !== baseline[name]);
  const basis = (!isCostTyped && item?.costBasis) || costBasis(values, rules);
  const showsCost = seesCost && fields.isShown("purchasePrice");
  const warning = seesCost && lowMarginWarning(formMargin(values, basis, rules), minMarginPct);
  // Beside the price stand only units that the item's own can be reckoned into.
  const wayToUnit = situation.isNew && values.unitId === baseline.unitId && (
    <LinkButton onClick={() => onGoTo("unitId")}>{translate("inventory.form.otherUnit")}</LinkButton>
  );

  const [suggested, setSuggested] = useState("");
  const suggestSellingPrice = (known = values) => {
    const purchasePrice = stripTrailingZeros(known.purchasePrice);
    const sellingPrice = suggestedSellingPrice({ ...known, purchasePrice }, defaultMarginPct, rules);
    if (!sellingPrice) return;
    setSuggested(sellingPrice);
    change({ sellingPrice });
    form.markFilled("sellingPrice");
  };
  // On a slow line the shop's margin turns out to be another one than the counter knew.
  // biome-ignore lint/correctness/useExhaustiveDependencies: follows the rules alone.
  useEffect(() => {
    if (suggested && values.sellingPrice === suggested) suggestSellingPrice({ ...values, sellingPrice: "" });
  }, [defaultMarginPct, defaultCostPriceType]);

  return (
    <SectionCard title={translate("inventory.form.pricing")} density="default">
      <FieldGrid cols={2}>
        <AmountField
          {...field("sellingPrice")}
          required
          hint={warning || wayToUnit}
          beside={<PriceUnitPicker form={form} />}
          guide="inventory.item-form.selling-price-input"
        />
        <AmountField {...field("mrp")} />
        <AmountField {...field("minSellingPrice")} />
        {showsCost && (
          <AmountField
            {...field("purchasePrice")}
            onLeave={() => suggestSellingPrice()}
            beside={
              <span className="whitespace-nowrap text-ink-3">
                {translate("inventory.form.per")} {unitShortLabel(values.unitCode)}
              </span>
            }
            guide="inventory.item-form.purchase-price-input"
          />
        )}
      </FieldGrid>
      {showsCost && (
        <FormField label={translate("inventory.form.costType")}>
          {() => (
            // Beside the choice: below it, the fields would move while the price is typed.
            <div className="flex items-center gap-3">
              <SegmentedControl
                value={costType}
                onChange={(costPriceType) => change({ costPriceType })}
                options={GST_TYPE_OPTIONS}
                ariaLabel={translate("inventory.form.costType")}
                guide="inventory.item-form.cost-type-seg"
              />
              {basis && (
                <span className="text-label text-ink-3">
                  {translate("inventory.form.costBasis", {
                    entered: formatAmount(values.purchasePrice),
                    basis: formatAmount(basis),
                  })}
                </span>
              )}
            </div>
          )}
        </FormField>
      )}
      <TierPriceFields form={form} />
      <BranchPriceFields form={form} />
      <GstFields form={form} />
    </SectionCard>
  );
}

function lowMarginWarning(margin: number | null, min: number) {
  if (margin === null || margin >= min) return null;
  const text = translate("inventory.form.lowMarginWarning");
  return (
    <span className="text-warning-ink">{fillPlaceholders(text, { margin: margin.toFixed(1), min })}</span>
  );
}

/** Of which unit the prices are; plain text where there is nothing to choose. */
function PriceUnitPicker({ form }: { form: ItemForm }) {
  const { unitId, contentQty, contentUnitId, priceUnitId } = form.values;
  const { data: units = [] } = useUnits();
  const basis = resolveUnitBasis(units, unitId, contentQty, contentUnitId);
  const choices = withChosenUnit(unitChoices(units, basis), units, priceUnitId);
  const per = <span className="text-ink-3">{translate("inventory.form.per")}</span>;

  if (choices.length < 2) {
    const unit = units.find(({ id }) => id === (priceUnitId || unitId));
    if (!unit?.code) return null;
    return (
      <span className="whitespace-nowrap text-ink-3">
        {per} {unitShortLabel(unit.code)}
      </span>
    );
  }
  return (
    <>
      {per}
      <SelectInput
        wrapperClassName="w-20! flex-none"
        aria-label={translate("inventory.form.priceUnit")}
        title={translate("inventory.form.priceUnit")}
        value={priceUnitId === unitId ? "" : priceUnitId}
        onChange={(event) => form.change({ priceUnitId: event.target.value })}
        guide="inventory.item-form.price-unit"
      >
        {choices.map(({ id, code }) => (
          <option key={id} value={id === unitId ? "" : id}>
            {unitShortLabel(code)}
          </option>
        ))}
      </SelectInput>
    </>
  );
}

const priceLabel = (name: string) => translate("inventory.form.priceOf", { name });

function TierPriceFields({ form }: { form: ItemForm }) {
  const { tierPrices, sellingPrice } = form.values;
  const { data: tiers = [] } = usePriceTiers();
  const { data: all = [] } = usePriceTiers(false);
  // The prices are saved as a whole, and the server tells only those of the tiers that are switched on.
  const lost = all.filter(({ isActive, itemPriceCount }) => !isActive && itemPriceCount > 0);
  const isChanged = !isSameValue(tierPrices, form.baseline.tierPrices);
  const names = lost.map(({ name }) => name).join(", ");
  return (
    <FieldGrid cols={2}>
      {lost.length > 0 && isChanged && !form.situation.isNew && (
        <Note tone="warning" className="col-span-full">
          {translate("inventory.form.tiersLost", { names })}
        </Note>
      )}
      {tiers.map(({ id, name, isDefault }) => (
        <AmountField
          key={id}
          {...form.part(`tierPrices.${id}`, tierPrices[id] ?? "", (price) =>
            form.change((now) => ({ tierPrices: { ...now.tierPrices, [id]: price } })),
          )}
          label={priceLabel(name)}
          hint={translate(isDefault ? "inventory.form.defaultTierHint" : "inventory.form.tierHint")}
          placeholder={sellingPrice || "0.00"}
          guide="inventory.item-form.tier-price-input"
        />
      ))}
    </FieldGrid>
  );
}

function BranchPriceFields({ form }: { form: ItemForm }) {
  const { branchPrices, sellingPrice } = form.values;
  return (
    <FieldGrid cols={2}>
      {form.situation.branches.map(({ id, name }) => (
        <AmountField
          key={id}
          {...form.part(`branchPrices.${id}`, branchPrices[id] ?? "", (price) =>
            form.change((now) => ({ branchPrices: { ...now.branchPrices, [id]: price } })),
          )}
          label={priceLabel(name)}
          hint={translate("inventory.form.branchPriceHint")}
          placeholder={sellingPrice || "0.00"}
          guide="inventory.item-form.branch-price-input"
        />
      ))}
    </FieldGrid>
  );
}
