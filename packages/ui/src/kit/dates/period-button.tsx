import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { DateRangePicker } from "./date-range-picker.tsx";
import type { DateRangePreset, DateRangeValue } from "./range.ts";
import { dateRangePresetLabel } from "./range-label.ts";

interface PeriodButtonProps {
  value: DateRangeValue;
  onChange: (value: DateRangeValue) => void;
  presets?: readonly DateRangePreset[];
  /** In place of the period's name. */
  label?: string;
  /** Marks the button while its panel is closed, too. */
  isMarked?: boolean;
  guide: string;
  panelGuide?: string;
}

/** Says which period is shown, and opens the choice. */
export function PeriodButton(props: PeriodButtonProps) {
  const { value, onChange, presets, label = dateRangePresetLabel(value), isMarked = false } = props;
  const { guide, panelGuide = guide } = props;
  const popover = usePopover();
  return (
    <>
      <FilterChip
        {...popover.chip}
        icon="calendar"
        label={label}
        active={popover.open || isMarked}
        guide={guide}
      />
      <DateRangePicker
        {...popover.panel}
        value={value}
        onChange={onChange}
        presets={presets}
        guide={panelGuide}
      />
    </>
  );
}
