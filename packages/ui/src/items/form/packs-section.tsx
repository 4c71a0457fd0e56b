/*
 * Edits the packs of an item, each a unit, the quantity it holds and the unit of that quantity,
 * with a price and a barcode where the shop shows them. The section keeps no copy of the rows:
 * changes go through form.change, and the rows are drawn from form.values again. A row is known by
 * its position, in field names such as itemUnits.2.barcode. Taking out a pack therefore has to
 * move the names in form.unread as well as the rows.
 */
import type { MouseEvent } from "react";
import { flushSync } from "react-dom";
import { derivedPackPrice, resolveUnitBasis, unitChoices } from "#shared/commerce/units.ts";
import { useUnits } from "#ui/data/properties.ts";
import { useSettings } from "#ui/data/settings.ts";
import { TAKES_SCANS } from "#ui/goods/use-scanner.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Field } from "#ui/kit/record/fields.tsx";
import { SectionCard } from "#ui/kit/record/sections.tsx";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { focusField } from "./field-places.ts";
import { AmountField, decimalInput } from "./form-fields.tsx";
import { activeUnits, withChosenUnit } from "./unit-lists.ts";
import type { ItemForm } from "./use-item-form.ts";
import { BLANK_PACK, type PackValues } from "./values.ts";

/**
 * From this number on the add button is disabled. Rows beyond it would still be shown and could be
 * edited.
 */
const MOST_PACKS = 40;

/** The packs that the item is bought and sold in. */
export function ItemPacksSection({ form }: { form: ItemForm }) {
  const { itemUnits, packsOnly, unitId, contentQty, contentUnitId } = form.values;
  const { data: units = [] } = useUnits();
  const { stock } = resolveUnitBasis(units, unitId, contentQty, contentUnitId);
  // Where the settings do not allow loose sale, the switch is left out and packsOnly keeps the
  // value it has.
  const { allowLooseSale } = useSettings().inventory;

  const add = ({ currentTarget: button }: MouseEvent<HTMLButtonElement>) => {
    // flushSync puts the new row on the page before focusField looks for it. The itemUnits used
    // for the focus is still the list from before the click: with 2 packs its length, 2, is the
    // index of the new row. The pack starts out holding the stock unit of the basis or, if there
    // is none, the unit of the item.
    flushSync(() =>
      form.change((values) => ({
        itemUnits: [...values.itemUnits, { ...BLANK_PACK, containsUnitId: stock?.id ?? unitId }],
      })),
    );
    // The new row stands before the button: Tab would lead away from it.
    focusField(button.form, `itemUnits.${itemUnits.length}.unitId`);
  };

  return (
    <SectionCard
      title={translate("inventory.form.packs")}
      subtitle={translate("inventory.form.packsHint")}
      density="default"
    >
      <p className="text-label text-ink-2">{translate("inventory.form.packsNote")}</p>
      {itemUnits.map((pack, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a new pack has no id yet; its fields hold no state of their own.
        <PackRow key={index} form={form} pack={pack} index={index} />
      ))}
      <div>
        <Button
          variant="ghost"
          disabled={itemUnits.length >= MOST_PACKS}
          icon="plus"
          onClick={add}
          guide="inventory.item-form.uom-mapping-add"
        >
          {translate("inventory.form.packAdd")}
        </Button>
      </div>
      {allowLooseSale && (
        <div className="flex items-start justify-between gap-4 border-t border-line-soft pt-3">
          <div>
            <p className="font-medium">{translate("inventory.form.packsOnly")}</p>
            <p className="text-label text-ink-3">{translate("inventory.form.packsOnlyHint")}</p>
          </div>
          <ToggleSwitch
            checked={packsOnly}
            onChange={(on) => form.change({ packsOnly: on })}
            ariaLabel={translate("inventory.form.packsOnly")}
            guide="inventory.item-form.packs-only"
          />
        </div>
      )}
    </SectionCard>
  );
}

/** Those below the pack that was taken out move up. */
function placeWithoutPack(place: string, removed: number): string | null {
  // With pack 1 removed, itemUnits.0.barcode stays, itemUnits.1.barcode gives null, and
  // itemUnits.2.barcode becomes itemUnits.1.barcode. A place outside the packs comes back
  // unchanged, before its missing number is used.
  const [field, number, part] = place.split(".");
  if (field !== "itemUnits" || Number(number) < removed) return place;
  return Number(number) === removed ? null : `${field}.${Number(number) - 1}.${part}`;
}

/**
 * The line below the fields appears once both the unit and the quantity are filled: a box with 10
 * kg gives it the name of the box, 10 and the label of kg. A pack unit that is not in the list is
 * shown as a dash.
 */
function PackRow({ form, pack, index }: { form: ItemForm; pack: PackValues; index: number }) {
  const { values, situation, errorOf } = form;
  const { data: units = [] } = useUnits();
  const basis = resolveUnitBasis(units, values.unitId, values.contentQty, values.contentUnitId);
  // Serves only as the placeholder of the price field and is not written to the pack. A price left
  // blank thus stays blank in the values, and null shows no placeholder.
  const derived = derivedPackPrice(units, basis, pack, values.sellingPrice, values.priceUnitId);
  // Errors, unread texts and the focus all go by this name, so its form has to agree with
  // placeWithoutPack and with the name that the add button focuses.
  const nameOf = (part: keyof PackValues) => `itemUnits.${index}.${part}`;

  // Works on the list that form.change hands over, not on the pack of this render, and replaces
  // only the row at this index. The other rows stay the same objects.
  const write = (changes: Partial<PackValues>) =>
    form.change(({ itemUnits }) => ({
      itemUnits: itemUnits.map((row, place) => (place === index ? { ...row, ...changes } : row)),
    }));
  // For the three fields that are typed into. The two selects have no half-typed text, so they
  // call write and errorOf directly.
  const part = (name: "containsQty" | "priceOverride" | "barcode") =>
    form.part(nameOf(name), pack[name], (text) => write({ [name]: text }));
  // The two steps belong together and use the same index. Without the second, what is kept for
  // itemUnits.2.containsQty would after the removal of pack 1 belong to the pack that was at 3.
  const remove = () => {
    form.change(({ itemUnits }) => ({ itemUnits: itemUnits.toSpliced(index, 1) }));
    form.unread.move((place) => placeWithoutPack(place, index));
  };

  return (
    <div>
      <div className="flex flex-wrap items-start gap-2">
        <SelectField
          label={translate("inventory.form.pack")}
          error={errorOf(nameOf("unitId"))}
          className="min-w-32 flex-1"
          name={nameOf("unitId")}
          value={pack.unitId}
          onChange={(unitId) => write({ unitId })}
          guide="inventory.item-form.uom-mapping-unit"
        >
          <option value="">{translate("inventory.form.packPlaceholder")}</option>
          <NamedOptions of={withChosenUnit(activeUnits(units), units, pack.unitId)} />
        </SelectField>
        <span className="mt-6.5 text-ink-3">{translate("inventory.form.packHolds")}</span>
        <Field
          {...part("containsQty")}
          label={translate("inventory.form.packQty")}
          className="w-20"
          placeholder="1"
          guide="inventory.item-form.uom-mapping-factor"
        >
          {(control) => <TextInput {...decimalInput(control)} />}
        </Field>
        <SelectField
          label={translate("inventory.form.packUnit")}
          error={errorOf(nameOf("containsUnitId"))}
          className="w-26"
          name={nameOf("containsUnitId")}
          value={pack.containsUnitId}
          onChange={(containsUnitId) => write({ containsUnitId })}
          guide="inventory.item-form.uom-mapping-holds-unit"
        >
          {withChosenUnit(unitChoices(units, basis), units, pack.containsUnitId).map(({ id, code }) => (
            <option key={id} value={id}>
              {unitShortLabel(code)}
            </option>
          ))}
        </SelectField>
        <AmountField
          {...part("priceOverride")}
          isShown={situation.fields.isShown("packPrice")}
          label={translate("inventory.form.packPrice")}
          className="w-35"
          placeholder={derived === null ? "" : `₹${tidyAmountText(String(derived))}`}
          guide="inventory.item-form.uom-mapping-price"
        />
        <Field
          {...part("barcode")}
          isShown={situation.fields.isShown("packBarcode")}
          label={translate("inventory.form.barcode")}
          className="w-35"
          guide="inventory.item-form.uom-mapping-barcode"
        >
          {(control) => <TextInput {...control} mono {...TAKES_SCANS} />}
        </Field>
        <Button
          variant="subtle"
          aria-label={translate("common.remove")}
          title={translate("common.remove")}
          className="mt-5.5 px-1.5!"
          onClick={remove}
          guide="inventory.item-form.uom-mapping-remove"
        >
          <Icon name="trash" />
        </Button>
      </div>
      {pack.unitId && pack.containsQty && (
        <p className="mt-1 text-label text-ink-3">
          {translate("inventory.form.uomMappingRowHint", {
            unit: units.find(({ id }) => id === pack.unitId)?.name ?? "-",
            qty: pack.containsQty,
            holds: unitShortLabel(units.find(({ id }) => id === pack.containsUnitId)?.code),
          })}
        </p>
      )}
    </div>
  );
}
