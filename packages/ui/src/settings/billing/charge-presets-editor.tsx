/*
 * Edits the list of preset extra charges, each with a name, an amount and a GST rate. The list
 * belongs to the caller: adding, changing and removing all build a new array and pass it to
 * onChange, leaving the old one untouched. Rows report only the fields that changed, and the list
 * merges them into the preset with the same id.
 */
import { type GstRate, GstRateSchema } from "#shared/money/gst.ts";
import { CHARGE_PRESET_MAX, type ChargePreset } from "#shared/settings/billing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { gstRateOptions } from "#ui/kit/popover/gst-rates.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { SettingsInput, SettingsPillButton } from "../kit/controls.tsx";
import { useCanEdit } from "../kit/panel.tsx";

interface ChargePresetsEditorProps {
  value: ChargePreset[];
  onChange: (presets: ChargePreset[]) => void;
}

/**
 * Handed to gstRateOptions as a function, so the options carry this screen's wording for each
 * rate.
 */
const gstLabel = (rate: GstRate) => translate("settings.billing.chargeGstRate", { rate });

export function ChargePresetsEditor({ value, onChange }: ChargePresetsEditorProps) {
  const canEdit = useCanEdit();
  // The random id is the React key and also what changes and removals match on, so it has to be
  // unique within the list. The blank label makes the new row ask for focus on its name. The
  // button calling this disappears once the list holds CHARGE_PRESET_MAX presets.
  const add = () =>
    onChange([...value, { id: crypto.randomUUID(), label: "", amount: "0.00", gstRate: "0" }]);
  return (
    <div className="flex flex-col items-start gap-2 py-2">
      {value.map((preset) => (
        <ChargePresetRow
          key={preset.id}
          preset={preset}
          onChange={(changed) =>
            onChange(value.map((known) => (known.id === preset.id ? { ...known, ...changed } : known)))
          }
          onRemove={() => onChange(value.filter(({ id }) => id !== preset.id))}
        />
      ))}
      {canEdit && value.length < CHARGE_PRESET_MAX && (
        <SettingsPillButton
          label={translate("settings.billing.chargeAdd")}
          onClick={add}
          guide="settings.billing.charge-preset-add"
        />
      )}
    </div>
  );
}

interface ChargePresetRowProps {
  preset: ChargePreset;
  /**
   * Carries just the edited field, for example { amount: "25.00" }; label and rate survive because
   * the list spreads the known preset first.
   */
  onChange: (changed: Partial<ChargePreset>) => void;
  onRemove: () => void;
}

/**
 * The amount stays a string all the way, as typed and read by readAmount, and is selected on focus
 * so that typing replaces the initial "0.00". The chosen rate passes through GstRateSchema,
 * because the dropdown's value has to become a GstRate before it enters the preset.
 */
function ChargePresetRow({ preset, onChange, onRemove }: ChargePresetRowProps) {
  const canEdit = useCanEdit();
  return (
    <div className="flex items-center gap-2">
      <SettingsInput
        ariaLabel={translate("settings.billing.chargeName")}
        value={preset.label}
        onChange={(label) => onChange({ label })}
        placeholder={translate("settings.billing.chargeNamePlaceholder")}
        autoFocus={preset.label === ""}
        maxLength={80}
        guide="settings.billing.charge-preset-name"
      />
      <SettingsInput
        ariaLabel={translate("settings.billing.chargeAmount")}
        value={preset.amount}
        onChange={(amount) => onChange({ amount })}
        onFocus={(event) => event.target.select()}
        placeholder="0"
        inputMode="decimal"
        reads={readAmount}
        width="amount"
        guide="settings.billing.charge-preset-amount"
      />
      <SelectDropdown
        ariaLabel={translate("settings.billing.chargeGst")}
        value={preset.gstRate}
        onChange={(rate) => onChange({ gstRate: GstRateSchema.parse(rate) })}
        options={gstRateOptions(gstLabel)}
        disabled={!canEdit}
        className="w-30!"
        guide="settings.billing.charge-preset-gst"
      />
      <IconButton
        icon="trash"
        label={translate("common.remove")}
        disabled={!canEdit}
        onClick={onRemove}
        guide="settings.billing.charge-preset-remove"
      />
    </div>
  );
}
