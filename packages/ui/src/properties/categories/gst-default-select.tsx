/*
 * Offers the GST rates in a select, with an extra option for having no default.
 */
import { type GstRate, GstRateSchema } from "#shared/money/gst.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectField } from "#ui/kit/fields/select-field.tsx";
import { GstRateOptionElements } from "#ui/kit/popover/gst-rates.tsx";

interface GstDefaultSelectProps {
  label: string;
  value: GstRate | null;
  onChange: (rate: GstRate | null) => void;
  guide: string;
}

export function GstDefaultSelect({ label, value, onChange, guide }: GstDefaultSelectProps) {
  // The select works with strings, so null is shown as the empty option. On the way back, a value
  // that GstRateSchema rejects has no data and becomes null instead of throwing.
  return (
    <SelectField
      label={label}
      value={value ?? ""}
      onChange={(picked) => onChange(GstRateSchema.safeParse(picked).data ?? null)}
      guide={guide}
    >
      <option value="">{translate("inventory.properties.noDefaultGst")}</option>
      <GstRateOptionElements />
    </SelectField>
  );
}
