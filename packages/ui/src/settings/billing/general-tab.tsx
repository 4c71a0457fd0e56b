/*
 * Builds the general part of the billing settings: defaults, the billing screen, the cart's
 * columns, saved charges and an inert print section. Values come from the `billing` draft through
 * the helpers of the settings kit, and changes go back into that draft. The price tier row joins
 * the draft with tiers loaded from data, and the cart editor turns drags and switches into a whole
 * new set of column preferences.
 */
import {
  type CartColumnPrefs,
  DEFAULT_BILLING_SCREENS,
  GST_MODES,
  ITEM_CLICK_ACTIONS,
} from "#shared/settings/billing.ts";
import { useBillLineFields } from "#ui/billing/rows/use-line-fields.ts";
import { usePriceTiers } from "#ui/data/price-tiers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ColumnPickerRow } from "#ui/kit/list/column-picker.tsx";
import { movedColumn, toggledColumn } from "#ui/kit/list/column-prefs.ts";
import { useDragReorder } from "#ui/kit/list/drag-reorder.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { choiceOf, fieldOf, switchOf } from "../kit/draft.ts";
import { useCanEdit } from "../kit/panel.tsx";
import { SettingsMenuRow, SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { BillingTabProps } from "./billing-draft.ts";
import { currentCartColumns, inOrder } from "./cart-columns.ts";
import { ChargePresetsEditor } from "./charge-presets-editor.tsx";

/**
 * Props after a spread win, so invoice series show as on while the draft has no value for them; an
 * explicit false still shows as off, because `??` gives way for null and undefined alone.
 */
export const GeneralTab = ({ billing }: BillingTabProps) => (
  <>
    <SettingsSection title="settings.billing.defaults">
      <SettingsPillRow {...choiceOf(billing, "defaultBillingScreen", DEFAULT_BILLING_SCREENS, "screen_")} />
      <DefaultPriceTier billing={billing} />
      <SettingsPillRow {...choiceOf(billing, "defaultGstMode", GST_MODES, "gst_")} />
      <SettingsToggleRow
        {...switchOf(billing, "invoiceSeriesEnabled")}
        checked={billing.draft.invoiceSeriesEnabled ?? true}
      />
    </SettingsSection>
    <SettingsSection title="settings.billing.billingScreen">
      <SettingsToggleRow {...switchOf(billing, "showWhatsappToggle")} />
      <SettingsToggleRow {...switchOf(billing, "showPosTabs")} />
      <SettingsToggleRow {...switchOf(billing, "keepLastTotal")} />
      <SettingsPillRow {...choiceOf(billing, "itemClickAction", ITEM_CLICK_ACTIONS, "itemClick_")} />
      <SettingsToggleRow
        {...switchOf(billing, "allowLinePriceEdit")}
        guide="settings.billing.allow-price-edit"
      />
      <SettingsToggleRow {...switchOf(billing, "posLineDescriptions")} />
    </SettingsSection>
    <SettingsSection
      layout="stacked"
      title="settings.billing.cartColumns"
      desc="settings.billing.cartColumnsIntro"
    >
      <CartColumnsEditor {...fieldOf(billing, "cartColumns")} />
    </SettingsSection>
    <SettingsSection
      layout="stacked"
      title="settings.billing.savedCharges"
      desc="settings.billing.savedChargesIntro"
    >
      <ChargePresetsEditor {...fieldOf(billing, "chargePresets")} />
    </SettingsSection>
    <PrintDefaults />
  </>
);

/** Nothing to choose for a shop without price tiers. */
function DefaultPriceTier({ billing }: BillingTabProps) {
  // Empty until the tiers have loaded, which leaves nothing chosen below and so renders no row.
  const { data: all = [] } = usePriceTiers(false);
  // One that was switched off since stays in sight: another one shown in its place could not be chosen.
  const tiers = all.filter(({ id, isActive }) => isActive || id === billing.draft.defaultPriceTierId);
  // What the draft names comes first, then the tier marked as default, then the first one left. If
  // the draft holds t3 and t3 is gone from the list, the default tier is shown, but the draft
  // keeps t3 until something is picked.
  const chosen =
    tiers.find(({ id }) => id === billing.draft.defaultPriceTierId) ??
    tiers.find(({ isDefault }) => isDefault) ??
    tiers[0];
  if (!chosen) return null;
  return (
    <SettingsMenuRow
      label="settings.billing.defaultPriceTier"
      value={chosen.id}
      onChange={(id) => billing.set("defaultPriceTierId", id)}
      options={tiers.map(({ id, name, isActive }) => ({
        value: id,
        label: isActive ? name : `${name} · ${translate("settings.priceTiers.off")}`,
      }))}
    />
  );
}

/** Still to come. */
const PrintDefaults = () => (
  <SettingsSection title="settings.share.printSection">
    <SettingsPillRow
      label="settings.share.printFlow"
      value="previewFirst"
      options={textOptions(["previewFirst", "directPrint"], "settings.share.")}
      inert
    />
    <SettingsMenuRow
      label="settings.share.printFormat"
      value="thermal80"
      options={textOptions(["a4", "thermal80", "thermal58", "b5"], "settings.share.")}
      inert
    />
  </SettingsSection>
);

interface CartColumnsEditorProps {
  value: CartColumnPrefs;
  /**
   * Gets the complete preferences, order and visibility together, not just the column that
   * changed.
   */
  onChange: (columns: CartColumnPrefs) => void;
}

function CartColumnsEditor({ value, onChange }: CartColumnsEditorProps) {
  const canEdit = useCanEdit();
  const { columnIds, label } = useBillLineFields();
  // Dragging, switching and drawing start from this result and not from the raw `value`, so an
  // index below is a place in `columns.order`.
  const columns = currentCartColumns(value, columnIds);
  // `from` and `to` are places in the full order, hidden columns included, since those are what
  // the rows and handles are given.
  const { dragIndex, rowProps, handleProps } = useDragReorder((from, to) =>
    onChange(inOrder(movedColumn(columns, from, to))),
  );
  // The place in the full order is noted before the list is split, because the split changes where
  // a row stands. With the order a, b, c and b off, the screen shows a, c, b, while their indexes
  // stay 0, 2, 1.
  const places = columns.order.map((id, index) => ({ id, index, on: columns.visible.includes(id) }));
  const shown = places.filter((place) => place.on);
  const hidden = places.filter((place) => !place.on);

  // The handle's step targets come from the neighbouring visible columns. With a, c, b on screen
  // as above, c steps up to index 0 and not to 1, the place of the hidden b, where nothing would
  // seem to move. At either end the row's own index stands in for the missing neighbour. The
  // dividing line goes above the first hidden row and is left out if no column is visible.
  return (
    <div className="py-3" {...guideId("settings.billing.cart-columns")}>
      <p className="pb-2 text-ink-2">
        {translate("settings.billing.cartColumnsFixed", {
          item: translate("settings.billing.cartColumnItem"),
          qty: translate("settings.billing.cartColumnQty"),
          total: translate("settings.billing.cartColumnTotal"),
        })}
      </p>
      {[...shown, ...hidden].map(({ id, index, on }, position) => (
        <div
          key={id}
          className={classList(
            // Its switches begin where those of the other rows do.
            "w-82.5",
            !on && canEdit && "[&_.menu-row]:text-ink-3!",
            position === shown.length && position > 0 && "border-t border-line",
          )}
        >
          <ColumnPickerRow
            item={{ key: id, label: label(id), inert: !canEdit }}
            on={on}
            draggable={on && canEdit}
            dragging={dragIndex === index}
            onToggle={() => onChange(inOrder(toggledColumn(columns, id)))}
            rowProps={rowProps(index, on && canEdit)}
            // Past the columns that are off: they stand below the others.
            handleProps={handleProps(
              index,
              shown[position - 1]?.index ?? index,
              shown[position + 1]?.index ?? index,
            )}
          />
        </div>
      ))}
    </div>
  );
}
