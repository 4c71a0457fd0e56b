/*
 * Draws the stock side of the item form: the unit, what one unit holds, opening or current stock,
 * packs and batches. Edits go into the shared form object, while units and stock layers are read
 * from the server. Two things shape the tab: whether an item is being edited, and whether its
 * stock is tracked. Corrections of existing stock do not go through the form but through a dialog
 * of their own.
 */
import { useState } from "react";
import type { ItemResponse } from "#shared/commerce/items.ts";
import { isCountableUnit, type UnitResponse } from "#shared/commerce/units.ts";
import { api } from "#ui/api/endpoints.ts";
import { useUnits } from "#ui/data/properties.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Field } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { StockAdjustDialog } from "../stock-adjust-dialog.tsx";
import { ItemViewDrawer } from "../view/item-view-drawer.tsx";
import { StockLayers } from "../view/stock-layers.tsx";
import { decimalInput } from "./form-fields.tsx";
import { ItemPacksSection } from "./packs-section.tsx";
import { activeUnits, withChosenUnit } from "./unit-lists.ts";
import type { ItemForm } from "./use-item-form.ts";

const unitOption = (unit: UnitResponse) => (
  <option key={unit.id} value={unit.id}>
    {`${unitShortLabel(unit.code)} (${unit.name})`}
  </option>
);

/** `item` is there when one is edited. */
export function ItemInventoryTab({ form, item }: { form: ItemForm; item?: ItemResponse }) {
  const { values, change, situation } = form;
  // Empty until the units have been read, so the code below must cope with a primary unit that is
  // not found.
  const { data: units = [] } = useUnits();
  const active = activeUnits(units);
  // Looked up among all units and not just the active ones, so that an item whose unit is no
  // longer active still has its label and its content field.
  const primary = units.find((unit) => unit.id === values.unitId);
  const unit = unitShortLabel(primary?.code);

  // Only someone who sees costs, in a shop that shows the purchase price, can do something about a
  // missing cost. Others get the ordinary hint.
  const canGiveCost = situation.seesCost && situation.fields.isShown("purchasePrice");
  // An opening stock of "10" with a blank purchase price changes the hint to the one about missing
  // cost. A stock of "" or "0" does not, as both count as 0, and a typed price of "0" is not
  // blank. It is only a hint and blocks nothing here.
  const lacksCost = canGiveCost && Number(values.openingStock) > 0 && !values.purchasePrice.trim();

  // Shared by the two quantities, which differ in name, guide and hint. The input shows the short
  // label of the primary unit in front, and drops trailing zeros when it is left.
  const quantityField = (name: "openingStock" | "lowStockAlertQty", guide: string, hint?: string) => (
    <Field {...form.field(name)} hint={hint} guide={guide}>
      {(control) => <PrefixedInput {...decimalInput(control)} prefix={unit} />}
    </Field>
  );

  // The opening stock is asked for only while the item is new and tracked; later the current stock
  // stands in its place. The batches have three states: an edited, tracked item shows its layers,
  // an edited item without tracking says that they need stock, and a new one says that they come
  // after a delivery.
  return (
    <>
      <SectionCard title={translate("inventory.form.unitsAndStock")} density="default">
        <FieldGrid cols={2}>
          <FormField label={translate("inventory.form.primaryUnit")} required>
            {(field) => (
              <SelectInput
                {...field}
                name="unitId"
                value={values.unitId}
                onChange={({ target }) => {
                  // Searched among all units, because the select may also offer the item's present
                  // unit when that is not active.
                  const chosen = units.find(({ id }) => id === target.value);
                  // What the unit holds can stay only if the new unit is countable and is not
                  // itself the content unit. With 50 kg in a bag, a change to a countable box
                  // keeps the 50 kg, while a change to kg drops it, as a unit cannot hold itself.
                  const hasContent = isCountableUnit(chosen) && values.contentUnitId !== target.value;
                  // Id, code and content change in one step. The content field is not drawn for a
                  // unit that is not countable, so a quantity left behind would stay in the values
                  // without the user seeing it.
                  change({
                    unitId: target.value,
                    unitCode: chosen?.code ?? "",
                    ...(!hasContent && { contentQty: "", contentUnitId: "" }),
                  });
                }}
                guide="inventory.item-form.uom-select"
              >
                {withChosenUnit(active, units, values.unitId).map(unitOption)}
              </SelectInput>
            )}
          </FormField>
          {isCountableUnit(primary) && <ContentField form={form} unit={unit} units={units} />}
          {values.trackInventory &&
            situation.isNew &&
            quantityField(
              "openingStock",
              "inventory.item-form.opening-stock-input",
              translate(
                lacksCost ? "inventory.form.openingStockWithoutCost" : "inventory.form.openingStockHint",
              ),
            )}
          {values.trackInventory && quantityField("lowStockAlertQty", "inventory.item-form.low-stock-input")}
        </FieldGrid>
        {values.trackInventory ? (
          item && <CurrentStock item={item} seesCost={situation.seesCost} />
        ) : (
          <div className="rounded-(--radius) bg-sunken px-3 py-2">
            <p className="font-medium">{translate("inventory.form.untracked")}</p>
            <p className="text-label text-ink-2">{translate("inventory.form.untrackedHint")}</p>
          </div>
        )}
      </SectionCard>
      <ItemPacksSection form={form} />
      {item && values.trackInventory ? (
        <SectionCard
          title={translate("inventory.form.batches")}
          subtitle={translate("inventory.form.batchesOnShelf")}
        >
          <StockLayers item={item} padded={false} />
        </SectionCard>
      ) : (
        <SectionCard
          title={translate("inventory.form.batches")}
          subtitle={translate(
            item ? "inventory.form.batchesNeedStock" : "inventory.form.batchesAfterDelivery",
          )}
          inert
        />
      )}
    </>
  );
}

/** What is on the shelf, with the ways to see why and to correct it. */
function CurrentStock({ item, seesCost }: { item: ItemResponse; seesCost: boolean }) {
  // One state for both overlays, so that at most one of them is open.
  const [opened, setOpened] = useState<"ledger" | "adjust" | null>(null);
  const close = () => setOpened(null);
  // Decides only on the button for corrections; the ledger can be opened without this permission.
  const mayAdjust = usePermission("inventory.stock.adjust");
  // Read here for its refetch alone, which runs after an adjustment. The stock figure itself comes
  // from the item prop, so it changes when the parent passes a newer item.
  const lots = useRead(api.stock.stockLayers, item.id);
  return (
    <div className="flex items-center gap-2 text-ink-2">
      <Icon name="item" />
      {translate("inventory.form.currentStock")}:
      <strong className="font-semibold text-ink">
        {formatQty(item.currentStock ?? "0")} {unitShortLabel(item.uom)}
      </strong>
      <Button
        variant="subtle"
        onClick={() => setOpened("ledger")}
        guide="inventory.item-form.view-ledger-btn"
      >
        {translate("inventory.form.viewLedger")}
        <Icon name="arrowRight" />
      </Button>
      {mayAdjust && (
        <Button
          variant="ghost"
          icon="edit"
          className="ml-auto"
          onClick={() => setOpened("adjust")}
          guide="inventory.item-form.adjust-stock-btn"
        >
          {translate("inventory.form.adjustStock")}
        </Button>
      )}
      {opened === "adjust" && (
        // The lots stand below this very figure.
        <StockAdjustDialog item={item} onClose={close} onAdjusted={() => void lots.refetch()} />
      )}
      {opened === "ledger" && (
        <ItemViewDrawer
          itemId={item.id}
          onClose={close}
          canManage={false}
          canSeeCost={seesCost}
          initialTab="ledger"
        />
      )}
    </div>
  );
}

interface ContentFieldProps {
  /**
   * The whole form is needed, since the quantity and its unit are two values that are changed
   * together.
   */
  form: ItemForm;
  /**
   * The short label of the primary unit, for the text of the label; it is not an id.
   */
  unit: string;
  /**
   * All units, including those no longer active, so that a content unit chosen earlier can still
   * be found.
   */
  units: readonly UnitResponse[];
}

/** What one bag, box or bottle holds, so that it can be sold loose. */
function ContentField({ form, unit, units }: ContentFieldProps) {
  const { values, change } = form;
  const label = translate("inventory.form.content", { unit });
  // The item's own unit is left out, which keeps the same rule as the change of the primary unit:
  // a bag does not hold bags.
  const others = activeUnits(units).filter(({ id }) => id !== values.unitId);
  // The unit comes first: the quantity is disabled until one is chosen. Going back to "none"
  // empties the quantity in the same change, or a 50 would stay in a disabled input where the user
  // could not remove it. The select has no visible label of its own, so it repeats the field's
  // label for screen readers.
  return (
    <Field {...form.field("contentQty")} label={label} hint={translate("inventory.form.contentHint")}>
      {(control) => (
        <div className="flex gap-2">
          <TextInput
            {...decimalInput(control)}
            placeholder="50"
            disabled={!values.contentUnitId}
            guide="inventory.item-form.content-qty"
          />
          <SelectInput
            aria-label={label}
            value={values.contentUnitId}
            onChange={({ target }) =>
              change({ contentUnitId: target.value, ...(!target.value && { contentQty: "" }) })
            }
            guide="inventory.item-form.content-unit"
          >
            <option value="">{translate("inventory.form.contentNone")}</option>
            {withChosenUnit(others, units, values.contentUnitId).map(unitOption)}
          </SelectInput>
        </div>
      )}
    </Field>
  );
}
