import { useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { DateRangePicker } from "#ui/kit/dates/date-range-picker.tsx";
import type { DateRangePreset, DateRangeValue } from "#ui/kit/dates/range.ts";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";

interface PeriodButtonProps {
  value: DateRangeValue;
  onChange: (value: DateRangeValue) => void;
  presets?: readonly DateRangePreset[];
  guide: string;
}

/** Says which period is shown, and opens the choice. */
export function PeriodButton({ value, onChange, presets, guide }: PeriodButtonProps) {
  const chipRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const { preset } = value;
  return (
    <>
      <FilterChip
        ref={chipRef}
        icon="calendar"
        label={translate(preset === "custom" ? "common.dateRange.customRange" : `common.dateRange.${preset}`)}
        active={open}
        onClick={() => setOpen(!open)}
        guide={guide}
      />
      <DateRangePicker
        anchorRef={chipRef}
        open={open}
        value={value}
        onChange={onChange}
        onClose={() => setOpen(false)}
        presets={presets}
        guide={guide}
      />
    </>
  );
}
