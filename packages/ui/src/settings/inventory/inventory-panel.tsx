/*
 * Edits the inventory settings of a shop as one page of sections. `InventorySettingsPanel` makes a
 * single draft and passes it to each section; the sections read values from `draft` and write them
 * back with `set` or through the props of `switchOf`, `choiceOf` and `fieldOf`. The sections store
 * nothing themselves: the save bar gets its props from the same draft, so one save covers them
 * all.
 */
import { BARCODE_FORMATS } from "#shared/commerce/barcodes.ts";
import { UOMS } from "#shared/commerce/units.ts";
import { DEFAULT_PURCHASE_TAX_TYPES } from "#shared/money/gst.ts";
import { ITEM_CLICK_ACTIONS } from "#shared/settings/billing.ts";
import {
  BATCH_PICK_POLICIES,
  type InventorySettings,
  ITEM_CODE_DIGITS,
  ITEM_CODE_MODES,
  ITEM_PRICE_TYPES,
  ITEM_TYPES,
  OUT_OF_STOCK_POLICIES,
} from "#shared/settings/inventory.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SettingsInput, SettingsPillChoice } from "../kit/controls.tsx";
import { choiceOf, fieldOf, type SettingsDraft, switchOf, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar } from "../kit/panel.tsx";
import {
  SettingsFieldRow,
  SettingsMenuRow,
  SettingsNumberRow,
  SettingsPillRow,
  SettingsToggleRow,
} from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { SettingsPanelProps } from "../panels.ts";

/**
 * `Required` makes each setting present in the draft's type, so the sections read values without a
 * fallback.
 */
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

/**
 * Start of the translation keys for the units in `UOMS`. A chosen unit outside that list is added
 * with its own name as label, so the menu still has an entry for the current value.
 */
const UNIT_TEXTS = "settings.inventory.uom_";

/** A shop may have chosen a unit of its own. */
const unitChoices = (chosen: string) => [
  ...textOptions<string>(UOMS, UNIT_TEXTS),
  ...(UOMS.some((unit) => unit === chosen) ? [] : [{ value: chosen, label: chosen }]),
];

/**
 * Props written after a spread replace those it brings, so the row for duplicate names keeps its
 * own label and guide. The two price types share one list of choices and one set of texts.
 */
const ItemDefaults = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.itemDefaults">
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

/**
 * Brings a percentage into 0 to 100: 120 becomes 100 and -5 becomes 0. `|| 0` turns NaN into 0,
 * which `Math.min` and `Math.max` would otherwise pass on.
 */
export const clampPercent = (percent: number) => Math.min(100, Math.max(0, percent || 0));

function Margins({ inventory }: SectionProps) {
  const percentOf = (field: "defaultMarginPct" | "minMarginPct") => ({
    ...fieldOf(inventory, field),
    // Must come after the spread, or the handler from `fieldOf` would replace this one and the
    // clamp would be skipped.
    onChange: (percent: number) => inventory.set(field, clampPercent(percent)),
    fractions: true,
    min: 0,
    max: 100,
    unit: "%",
  });
  return (
    <SettingsSection title="settings.inventory.pricing">
      <SettingsNumberRow {...percentOf("defaultMarginPct")} />
      <SettingsNumberRow {...percentOf("minMarginPct")} />
      <SettingsToggleRow
        {...switchOf(inventory, "warnBelowPurchasePrice")}
        guide="settings.inventory.warn-below-cost"
      />
    </SettingsSection>
  );
}

/**
 * The low-stock quantity is text in the draft and a number in the row, so it is converted both
 * ways: "2.5" is shown as 2.5, and an entry of -3 goes into the draft as "0".
 */
const StockControls = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.stockControls">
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

/**
 * The pick policy can be changed only while batch pricing is on. Switching that off disables the
 * row, but nothing here clears the policy chosen before.
 */
const Batches = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.batches">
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

/**
 * Keeping the old price has a meaning only when prices are updated at all, so its switch is
 * disabled while `updatePricesOnReceive` is off; its value is not reset here.
 */
const ReceivingGoods = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.receiving">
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

/**
 * The two rows do not depend on each other: the default tax type can be chosen also while
 * `showPurchaseTaxType` is off.
 */
const PurchaseGst = ({ inventory }: SectionProps) => (
  <SettingsSection title="settings.inventory.purchaseGst">
    <SettingsToggleRow {...switchOf(inventory, "showPurchaseTaxType")} />
    <SettingsPillRow
      {...choiceOf(inventory, "defaultPurchaseTaxType", DEFAULT_PURCHASE_TAX_TYPES, "purchaseTax_")}
    />
  </SettingsSection>
);

/**
 * The pill choice is given text values, so the digit counts become strings here and a number again
 * in its `onChange`.
 */
const DIGIT_OPTIONS = ITEM_CODE_DIGITS.map((digits) => ({ value: String(digits), label: String(digits) }));

/** The first code that the shop's rule gives: "ITM-0001". */
const firstItemCode = (prefix: string, digits: number) =>
  prefix.trim().toUpperCase() + "1".padStart(digits, "0");

function ItemCodeSettings({ inventory }: { inventory: InventoryDraft }) {
  const { draft, set } = inventory;
  // Manual mode locks the prefix and the digits but keeps their values. The mode and the barcode
  // format stay open.
  const isManual = draft.itemCodeMode === "manual";
  // The prefix goes into the draft in capitals, while spaces at its ends are cut only for the
  // example: "itm-" with 4 digits shows "ITM-0001". The example follows the draft, so it changes
  // before anything is saved.
  return (
    <SettingsSection title="settings.inventory.itemCode">
      <SettingsPillRow {...choiceOf(inventory, "itemCodeMode", ITEM_CODE_MODES, "itemCodeMode_")} />
      <SettingsFieldRow label="settings.inventory.itemCodePrefix">
        <SettingsInput
          value={draft.itemCodePrefix}
          onChange={(prefix) => set("itemCodePrefix", prefix.toUpperCase())}
          placeholder={translate("settings.inventory.itemCodeNoPrefix")}
          maxLength={8}
          disabled={isManual}
          mono
          width="part"
        />
      </SettingsFieldRow>
      <SettingsFieldRow label="settings.inventory.itemCodeDigits">
        <div className="flex flex-col gap-1">
          <SettingsPillChoice
            value={String(draft.itemCodeDigits)}
            onChange={(digits) => set("itemCodeDigits", Number(digits))}
            options={DIGIT_OPTIONS}
            disabled={isManual}
            guide="settings.inventory.item-code-digits"
          />
          <p className="text-label text-ink-3">
            {translate("settings.inventory.itemCodeExample")}{" "}
            <span className="input-mono font-medium text-ink-2">
              {firstItemCode(draft.itemCodePrefix, draft.itemCodeDigits)}
            </span>
          </p>
        </div>
      </SettingsFieldRow>
      <SettingsPillRow {...choiceOf(inventory, "barcodeFormat", BARCODE_FORMATS, "barcodeFormat_")} />
    </SettingsSection>
  );
}
