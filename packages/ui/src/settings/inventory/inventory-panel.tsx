import { UOMS } from "#shared/commerce/units.ts";
import { DEFAULT_PURCHASE_TAX_TYPES } from "#shared/money/gst.ts";
import { ITEM_CLICK_ACTIONS } from "#shared/settings/billing.ts";
import {
  BATCH_PICK_POLICIES,
  type InventorySettings,
  ITEM_PRICE_TYPES,
  ITEM_TYPES,
  OUT_OF_STOCK_POLICIES,
} from "#shared/settings/inventory.ts";
import { translate } from "#ui/i18n/translate.ts";
import { choiceOf, fieldOf, type SettingsDraft, switchOf, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar } from "../kit/panel.tsx";
import { SettingsMenuRow, SettingsNumberRow, SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { SettingsPanelProps } from "../panels.ts";
import { ItemCodeSettings } from "./item-code-settings.tsx";

export type InventoryDraft = SettingsDraft<Required<InventorySettings>, "inventory">;
interface SectionProps {
  inventory: InventoryDraft;
}

/** How the shop's stock behaves, from a new item to the goods that arrive. */
export function InventorySettingsPanel({ settings, canEdit }: SettingsPanelProps) {
  const inventory = useSettingsDraft("inventory", settings.inventory);
  return (
    <>
      <SettingsSaveBar title={translate("settings.nav.inventory")} canEdit={canEdit} {...inventory.bar} />
      <SettingsContent canEdit={canEdit} discards={inventory.discards}>
        <ItemDefaults inventory={inventory} />
        <ItemCodeSettings inventory={inventory} />
        <Margins inventory={inventory} />
        <StockControls inventory={inventory} />
        <Batches inventory={inventory} />
        <ReceivingGoods inventory={inventory} />
        <PurchaseGst inventory={inventory} />
      </SettingsContent>
    </>
  );
}

const UNIT_TEXTS = "settings.inventory.uom_";

/** A shop may have chosen a unit of its own. */
const unitChoices = (chosen: string) => [
  ...textOptions<string>(UOMS, UNIT_TEXTS),
  ...(UOMS.some((unit) => unit === chosen) ? [] : [{ value: chosen, label: chosen }]),
];

const ItemDefaults = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.itemDefaults" layout="inline">
    <SettingsToggleRow {...switchOf(inventory, "allowLooseSale")} />
    <SettingsToggleRow
      {...switchOf(inventory, "allowDuplicateItemNames")}
      label="settings.inventory.allowDuplicateNames"
      guide="settings.inventory.allow-duplicate-names"
    />
    <SettingsPillRow {...choiceOf(inventory, "defaultItemType", ITEM_TYPES, "itemType_")} />
    <SettingsPillRow {...choiceOf(inventory, "defaultPriceType", ITEM_PRICE_TYPES, "priceType_")} />
    <SettingsPillRow {...choiceOf(inventory, "defaultCostPriceType", ITEM_PRICE_TYPES, "priceType_")} />
    <SettingsMenuRow
      {...fieldOf(inventory, "defaultUom")}
      options={unitChoices(inventory.draft.defaultUom)}
    />
  </SettingsSection>
);

export const clampPercent = (percent: number) => Math.min(100, Math.max(0, percent || 0));

function Margins({ inventory }: SectionProps) {
  const percentOf = (field: "defaultMarginPct" | "minMarginPct") => ({
    ...fieldOf(inventory, field),
    onChange: (percent: number) => inventory.set(field, clampPercent(percent)),
    fractions: true,
    min: 0,
    max: 100,
    unit: "%",
  });
  return (
    <SettingsSection title="settings.inventory.pricing" layout="inline">
      <SettingsNumberRow {...percentOf("defaultMarginPct")} />
      <SettingsNumberRow {...percentOf("minMarginPct")} />
      <SettingsToggleRow
        {...switchOf(inventory, "warnBelowPurchasePrice")}
        guide="settings.inventory.warn-below-cost"
      />
    </SettingsSection>
  );
}

const StockControls = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.stockControls" layout="inline">
    <SettingsMenuRow {...choiceOf(inventory, "outOfStockPolicy", OUT_OF_STOCK_POLICIES, "oos_")} />
    <SettingsNumberRow
      label="settings.inventory.globalLowStockQty"
      value={Number(inventory.draft.globalLowStockQty)}
      onChange={(quantity) => inventory.set("globalLowStockQty", String(Math.max(0, quantity)))}
      fractions
      min={0}
      unit={translate("settings.inventory.units")}
    />
  </SettingsSection>
);

const Batches = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.batches" layout="inline">
    <SettingsToggleRow {...switchOf(inventory, "batchPricing")} />
    <SettingsMenuRow
      {...choiceOf(inventory, "batchPickPolicy", BATCH_PICK_POLICIES, "batch_")}
      label="settings.inventory.batchPolicy"
      disabled={!inventory.draft.batchPricing}
    />
    <SettingsNumberRow
      {...fieldOf(inventory, "nearExpiryWarnDays")}
      label="settings.inventory.nearExpiry"
      min={0}
      max={365}
      unit={translate("settings.inventory.days")}
    />
  </SettingsSection>
);

const ReceivingGoods = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.receiving" layout="inline">
    <SettingsToggleRow {...switchOf(inventory, "updatePricesOnReceive")} />
    <SettingsToggleRow
      {...switchOf(inventory, "keepOldPriceOnReceive")}
      disabled={!inventory.draft.updatePricesOnReceive}
    />
    <SettingsToggleRow {...switchOf(inventory, "recordPaymentOnReceive")} />
    <SettingsToggleRow {...switchOf(inventory, "warnOverReceipt")} />
    <SettingsPillRow {...choiceOf(inventory, "purchaseItemClickAction", ITEM_CLICK_ACTIONS, "click_")} />
    <SettingsToggleRow {...switchOf(inventory, "captureBatchNo")} />
    <SettingsToggleRow {...switchOf(inventory, "captureExpiry")} />
  </SettingsSection>
);

const PurchaseGst = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.purchaseGst" layout="inline">
    <SettingsToggleRow {...switchOf(inventory, "showPurchaseTaxType")} />
    <SettingsPillRow
      {...choiceOf(inventory, "defaultPurchaseTaxType", DEFAULT_PURCHASE_TAX_TYPES, "purchaseTax_")}
    />
  </SettingsSection>
);
