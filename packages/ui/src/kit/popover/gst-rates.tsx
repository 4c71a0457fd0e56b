import { COMMON_GST_SLABS, type GstRate, MORE_GST_SLABS } from "#shared/money/gst.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { SelectOption } from "./options.ts";

type RateLabel = (rate: GstRate) => string;

const percentLabel: RateLabel = (rate) => `${rate}%`;

/** The GST rates of a `SelectDropdown`, the less used ones folded. */
export function gstRateOptions(label = percentLabel): SelectOption[] {
  const group = translate("common.gstAdditionalRates");
  return [
    ...COMMON_GST_SLABS.map((rate) => ({ value: rate, label: label(rate) })),
    ...MORE_GST_SLABS.map((rate) => ({ value: rate, label: label(rate), more: true, group })),
  ];
}

interface GstRateOptionElementsProps {
  label?: RateLabel;
  omit?: readonly GstRate[];
}

/** The same rates for a native select. */
export function GstRateOptionElements({ label = percentLabel, omit = [] }: GstRateOptionElementsProps) {
  const option = (rate: GstRate) =>
    !omit.includes(rate) && (
      <option key={rate} value={rate}>
        {label(rate)}
      </option>
    );
  return (
    <>
      {COMMON_GST_SLABS.map(option)}
      <optgroup label={translate("common.gstAdditionalRates")} data-more="">
        {MORE_GST_SLABS.map(option)}
      </optgroup>
    </>
  );
}
