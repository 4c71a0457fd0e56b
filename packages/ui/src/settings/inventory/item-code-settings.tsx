/*
 * Draws the section that sets how item codes are made: the mode, the prefix, the number of digits
 * and the barcode format. It keeps no state of its own; values come from the inventory draft it is
 * given and go back through `set`, so saving is up to the owner of that draft. The import from the
 * panel is of a type alone and adds no dependency at runtime.
 */
import { BARCODE_FORMATS } from "#shared/commerce/barcodes.ts";
import { ITEM_CODE_DIGITS, ITEM_CODE_MODES } from "#shared/settings/inventory.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SettingsInput, SettingsPillChoice } from "../kit/controls.tsx";
import { choiceOf } from "../kit/draft.ts";
import { SettingsFieldRow, SettingsPillRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import type { InventoryDraft } from "./inventory-panel.tsx";

/**
 * Strings, to match the `value` given to the pill choice; `onChange` makes a number of the choice
 * before it reaches the draft.
 */
const DIGIT_OPTIONS = ITEM_CODE_DIGITS.map((digits) => ({ value: String(digits), label: String(digits) }));

/** The first code that the shop's rule gives: "ITM-0001". */
const firstItemCode = (prefix: string, digits: number) =>
  prefix.trim().toUpperCase() + "1".padStart(digits, "0");

/**
 * The example is worked out from the draft in each render: the prefix "ab" with 4 digits reads
 * "AB0001", saved or not.
 */
export function ItemCodeSettings({ inventory }: { inventory: InventoryDraft }) {
  const { draft, set } = inventory;
  // Locks the prefix and the digits without clearing them. The mode row stays usable, or there
  // would be no way back.
  const isManual = draft.itemCodeMode === "manual";
  return (
    <SettingsSection title="settings.inventory.itemCode" layout="inline">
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
