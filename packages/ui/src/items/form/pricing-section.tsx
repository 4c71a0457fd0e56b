/*
 * Draws the price part of the item form: selling price, MRP, minimum price, cost, tier and branch
 * prices, and the GST fields. The inputs read from and write to the shared `form`, so a change to
 * one value renews the notes beside the others. The cost is worked out first, from the stored item
 * or from what was typed, and feeds both the margin warning and the cost line. The helpers below
 * decide which note the selling price gets, which units it can be quoted in, and when a hidden MRP
 * must come back into view.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import { resolveUnitBasis, unitChoices } from "#shared/commerce/units.ts";
import { isAboveMrp } from "#shared/money/paise.ts";
import { usePriceTiers, useUsualTier } from "#ui/data/price-tiers.ts";
import { useUnits } from "#ui/data/properties.ts";
import { useSettings, useTaxPolicy } from "#ui/data/settings.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { formatAmount } from "#ui/lib/money-format.ts";
import { isSameValue } from "#ui/lib/same-value.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { tillChargesNote } from "../till-price.ts";
import { AmountField } from "./form-fields.tsx";
import { GST_TYPE_OPTIONS, GstFields } from "./gst-fields.tsx";
import { costBasis, formMargin } from "./pricing.ts";
import { withChosenUnit } from "./unit-lists.ts";
import type { ItemForm } from "./use-item-form.ts";
import { isMoneyText } from "./validate.ts";

/**
 * If one of these differs from its baseline, the stored cost basis no longer applies. The GST rate
 * counts too, because the same purchase price gives another cost at another rate. Typing the old
 * value back brings the stored basis into use again.
 */
const COST_FIELDS = ["purchasePrice", "costPriceType", "gstRate"] as const;

interface PricingSectionProps {
  form: ItemForm;
  /** The stored item. */
  item?: ItemWithCostResponse | undefined;
  /** Once a cost was typed. */
  onCost: () => void;
  /** Leads to a field of any tab. */
  onGoTo: (name: string) => void;
}

export function PricingSection({ form, item, onCost, onGoTo }: PricingSectionProps) {
  const { field, values, baseline, change, situation } = form;
  const { fields, seesCost } = situation;
  const { data: units = [] } = useUnits();
  const { minMarginPct, defaultCostPriceType } = useSettings().inventory;
  const usualTier = useUsualTier();
  // An empty choice means the shop's default. The resolved type is used for the calculation as
  // well as for the control, so both agree even before anyone has chosen.
  const costType = values.costPriceType || defaultCostPriceType;
  const rules = { costPriceType: costType, taxPolicy: useTaxPolicy(), units };
  // The books know better what the goods cost that lie on the shelf.
  const isCostTyped = COST_FIELDS.some((name) => values[name] !== baseline[name]);
  // The stored basis wins while the cost fields are untouched. A new item, or one without a stored
  // basis, falls through to the calculation from the form, which gives null until the purchase
  // price is an amount.
  const basis = (!isCostTyped && item?.costBasis) || costBasis(values, rules);
  // Two conditions must hold: the user may see costs, and the field is switched on. The margin
  // warning needs only the first, so it can appear while the cost field is hidden.
  const showsCost = seesCost && fields.isShown("purchasePrice");
  const warning = seesCost && lowMarginWarning(formMargin(values, basis, rules), minMarginPct);
  // Beside the price stand only units that the item's own can be reckoned into.
  const wayToUnit = situation.isNew && values.unitId === baseline.unitId && (
    <LinkButton onClick={() => onGoTo("unitId")}>{translate("inventory.form.otherUnit")}</LinkButton>
  );

  // The selling price has room for one hint. The note on what the till charges comes first, then
  // the low margin, then the link to the unit.
  return (
    <SectionCard title={translate("inventory.form.pricing")} density="default">
      <FieldGrid cols={2}>
        <AmountField
          {...field("sellingPrice")}
          required
          hint={tillNote(form, item, usualTier) ?? (warning || wayToUnit)}
          beside={<PriceUnitPicker form={form} />}
          guide="inventory.item-form.selling-price-input"
        />
        <AmountField {...field("mrp")} isShown={fields.isShown("mrp") || isStoredMrpInTheWay(form)} />
        <AmountField {...field("minSellingPrice")} />
        {showsCost && (
          <AmountField
            {...field("purchasePrice")}
            onLeave={onCost}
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

/** The shop has switched MRPs off, and this item still has one that no bill goes above. */
function isStoredMrpInTheWay({ values, baseline }: ItemForm): boolean {
  // The prices are the ones now in the form, but the MRP is the baseline one. So the field does
  // not vanish while its content is being deleted, and it goes once no price is above the MRP it
  // started with.
  const { sellingPrice, tierPrices, branchPrices, gstRate, gstType } = values;
  // Tier and branch prices count as well: a single one above the MRP is enough to show the field,
  // even if the selling price itself is below.
  const prices = [sellingPrice, ...Object.values(tierPrices), ...Object.values(branchPrices)];
  return prices.some((price) => isAboveMrp(price, baseline.mrp, gstRate, gstType));
}

/** A new price reaches no bill while another one goes before it. */
function tillNote(
  { values, baseline }: ItemForm,
  item: ItemWithCostResponse | undefined,
  usualTier: PriceTierResponse | undefined,
) {
  // The tier prices come from the form and not from the item, so a tier price typed just now
  // already changes the note.
  const { sellingPrice, tierPrices } = values;
  // An unfinished or empty price gets no note, and undefined lets the caller go on to the margin
  // warning.
  if (!isMoneyText(sellingPrice)) return undefined;
  // The item does not say of which branch it is.
  const isKnown = isSameValue(values.branchPrices, baseline.branchPrices);
  // Once a branch price was edited, the item's `branchSellingPrice` may be outdated, and it cannot
  // be matched to one of the edited entries. Null is passed on instead of a price that may no
  // longer hold.
  const prices = { sellingPrice, branchSellingPrice: isKnown ? item?.branchSellingPrice : null };
  const text = tillChargesNote(prices, usualTier, (id) => tierPrices[id]?.trim());
  return text && <span className="text-warning-ink">{text}</span>;
}

/**
 * A margin of null means that it cannot be worked out yet, which is no reason to warn. A margin
 * equal to the minimum is enough: with a minimum of 20, 20 gives nothing, while 18.26 warns and is
 * shown as 18.3.
 */
function lowMarginWarning(margin: number | null, min: number) {
  if (margin === null || margin >= min) return null;
  const text = translate("inventory.form.lowMarginWarning");
  return (
    <span className="text-warning-ink">{fillPlaceholders(text, { margin: margin.toFixed(1), min })}</span>
  );
}

/** Of which unit the prices are; plain text where there is nothing to choose. */
function PriceUnitPicker({ form }: { form: ItemForm }) {
  // An empty `priceUnitId` stands for the item's own unit, both in the plain text and in the
  // select below.
  const { unitId, contentQty, contentUnitId, priceUnitId } = form.values;
  const { data: units = [] } = useUnits();
  const basis = resolveUnitBasis(units, unitId, contentQty, contentUnitId);
  // The unit already chosen is passed along with the ones reckoned from the basis, so that the
  // select can show the current value.
  const choices = withChosenUnit(unitChoices(units, basis), units, priceUnitId);
  const per = <span className="text-ink-3">{translate("inventory.form.per")}</span>;

  if (choices.length < 2) {
    // With fewer than two choices the unit is only named. While the units are loading, or if the
    // id is not among them, nothing is drawn.
    const unit = units.find(({ id }) => id === (priceUnitId || unitId));
    if (!unit?.code) return null;
    return (
      <span className="whitespace-nowrap text-ink-3">
        {per} {unitShortLabel(unit.code)}
      </span>
    );
  }
  // The option of the item's own unit has the value "", and an id equal to `unitId` is shown as ""
  // too. Stored that way, the price follows the item when its unit is changed later, instead of
  // staying with the former one.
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
  // The first list gives the fields to draw; the second also holds tiers that are switched off and
  // serves only the warning.
  const { data: tiers = [] } = usePriceTiers();
  const { data: all = [] } = usePriceTiers(false);
  // The prices are saved as a whole, and the server tells only those of the tiers that are switched on.
  const lost = all.filter(({ isActive, itemPriceCount }) => !isActive && itemPriceCount > 0);
  // The warning waits for a real change to the tier prices and is left out for a new item, which
  // has no stored prices to lose.
  const isChanged = !isSameValue(tierPrices, form.baseline.tierPrices);
  const names = lost.map(({ name }) => name).join(", ");
  // Each field writes through the updater form of `change`, which copies the latest `tierPrices`
  // and replaces one entry. Writing the copy from this render could undo a change made in between.
  // A tier without an entry reads as "", and its placeholder shows the selling price.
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
  // Works like the tier fields, with one entry per branch id. The path `branchPrices.<id>` names
  // the single field within the form, and an empty one shows the selling price as its placeholder.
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
