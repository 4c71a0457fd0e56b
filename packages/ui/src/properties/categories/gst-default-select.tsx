import { type GstRate, GstRateSchema } from "#shared/money/gst.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { GstRateOptionElements } from "#ui/kit/popover/gst-rates.tsx";

interface GstDefaultSelectProps {
  label: string;
  value: GstRate | null;
  onChange: (rate: GstRate | null) => void;
  guide: string;
}

export function GstDefaultSelect({ label, value, onChange, guide }: GstDefaultSelectProps) {
  return (
    <FormField label={label}>
      {(field) => (
        <SelectInput
          {...field}
          value={value ?? ""}
          onChange={({ target }) => onChange(GstRateSchema.safeParse(target.value).data ?? null)}
          {...guideId(guide)}
        >
          <option value="">{translate("inventory.properties.noDefaultGst")}</option>
          <GstRateOptionElements />
        </SelectInput>
      )}
    </FormField>
  );
}
