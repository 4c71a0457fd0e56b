/*
 * Lets the user choose a period in a popover, either as a named preset or as two days. A preset is
 * reported and the panel closes at once. A custom range is first a draft inside CustomRange,
 * filled by typing or by calendar clicks, and reaches the caller only when it is applied.
 * Cancelling or closing the panel therefore leaves the caller's value as it was.
 */
import { type RefObject, useState } from "react";
import { businessToday } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import { MenuDivider, MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { Calendar } from "./calendar.tsx";
import { yearMonthOf } from "./calendar-days.ts";
import { CALENDAR_WIDTH } from "./date-input.tsx";
import { DATE_BOX_CLASS, DatePartsInput } from "./date-parts-input.tsx";
import { DATE_RANGE_DEFAULT_PRESETS, type DateRangePreset, type DateRangeValue } from "./range.ts";

/**
 * Added to the calendar's own width: 244 + 20 makes a panel 264 wide.
 */
const PANEL_PADDING = 20;
/**
 * PopoverPanel is told its height, so this figure has to follow what the custom view shows.
 */
const CUSTOM_HEIGHT = 354;
/**
 * The same for any number of presets: a longer list passed in does not raise it.
 */
const PRESETS_HEIGHT = 250;

interface DateRangePickerProps {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  value: DateRangeValue;
  onChange: (value: DateRangeValue) => void;
  onClose: () => void;
  guide: string;
  presets?: readonly DateRangePreset[];
}

/** A period by its name, or from one day to another. */
export function DateRangePicker({ open, ...picker }: DateRangePickerProps) {
  // Closing unmounts OpenPicker and drops its state, so the next opening starts again from the
  // caller's value and not from an abandoned draft.
  return open ? <OpenPicker {...picker} /> : null;
}

function OpenPicker(props: Omit<DateRangePickerProps, "open">) {
  const { anchorRef, value, onChange, onClose, guide, presets = DATE_RANGE_DEFAULT_PRESETS } = props;
  // Read once per opening: a saved custom range opens on its two dates, a preset on the list of
  // presets.
  const [custom, setCustom] = useState(value.preset === "custom");
  const choose = (range: DateRangeValue) => {
    onChange(range);
    onClose();
  };
  return (
    <PopoverPanel
      anchorRef={anchorRef}
      open
      onClose={onClose}
      label={translate("common.dateRange.title")}
      guide={guide}
      width={CALENDAR_WIDTH + PANEL_PADDING}
      height={custom ? CUSTOM_HEIGHT : PRESETS_HEIGHT}
      watch={custom}
      className="p-2"
    >
      {!custom && (
        <>
          <MenuSectionLabel>{translate("common.dateRange.quickSelect")}</MenuSectionLabel>
          {/* biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside are what is worked. */}
          <div className="grid grid-cols-3 gap-1" onKeyDown={(event) => moveFocusByArrows(event, 3)}>
            {presets.map((preset) => (
              <PlainButton
                key={preset}
                aria-pressed={value.preset === preset}
                data-start={value.preset === preset || undefined}
                className={classList(
                  "h-7 rounded-(--radius-sm) text-label",
                  value.preset === preset ? "bg-accent-soft font-medium text-accent-ink" : "hover:bg-hover",
                )}
                onClick={() => choose({ preset })}
                guide={`${guide}.preset-${preset}`}
              >
                {translate(`common.dateRange.${preset}`)}
              </PlainButton>
            ))}
          </div>
          <MenuDivider />
        </>
      )}
      <PlainButton
        aria-expanded={custom}
        className="menu-row"
        onClick={() => setCustom(!custom)}
        guide={`${guide}.custom-toggle`}
      >
        <Icon name="calendar" className="text-ink-2" />
        <span className="flex-1">{translate("common.dateRange.customRange")}</span>
        <Icon name={custom ? "close" : "chevronDown"} className="text-ink-3" />
      </PlainButton>
      {custom && <CustomRange value={value} onApply={choose} onCancel={onClose} guide={guide} />}
    </PopoverPanel>
  );
}

interface CustomRangeProps {
  value: DateRangeValue;
  onApply: (range: DateRangeValue) => void;
  onCancel: () => void;
  guide: string;
}

function CustomRange({ value, onApply, onCancel, guide }: CustomRangeProps) {
  // Only a custom value carries days of its own. Coming from a preset, both ends start empty and
  // Apply stays disabled until both are filled.
  const [{ from, to }, setRange] = useState(value.preset === "custom" ? value : { from: "", to: "" });
  // Starts at the month of the first day, or at the current business month. Dates typed later do
  // not move the calendar.
  const [month, setMonth] = useState(() => yearMonthOf(from || businessToday()));

  // Without a first day, or with both ends set, a click begins a new range; otherwise it completes
  // the one begun. With 1 to 2 March set, clicking 20 leaves only 20 as the first day, and
  // clicking 5 then gives 5 to 20. Dates are compared as text, which is right for YYYY-MM-DD. The
  // same day clicked twice makes a range of one day.
  const pick = (date: string) => {
    if (!from || to) setRange({ from: date, to: "" });
    else setRange(date < from ? { from: date, to: from } : { from, to: date });
  };
  // Needs both ends: the button is disabled and Enter has no handler while either is "".
  const apply = () => {
    // Typed the wrong way round, a range would hold no day at all.
    const [first, last] = from <= to ? [from, to] : [to, from];
    onApply({ preset: "custom", from: first, to: last });
  };

  return (
    <>
      <div className="mt-1 mb-2 flex items-center justify-between text-ink-3">
        <DateRangeInputBox
          value={from}
          onChange={(date) => setRange({ from: date, to })}
          guide={`${guide}.from`}
        />
        →
        <DateRangeInputBox
          value={to}
          onChange={(date) => setRange({ from, to: date })}
          onEnter={from && to ? apply : undefined}
          guide={`${guide}.to`}
        />
      </div>
      <Calendar
        month={month}
        onMonthChange={setMonth}
        selection={{ kind: "range", from, to }}
        onPick={pick}
      />
      <div className="mt-2 flex justify-end gap-2">
        <Button variant="ghost" onClick={onCancel} guide={`${guide}.cancel`}>
          {translate("common.cancel")}
        </Button>
        <Button data-enter-submit="" disabled={!from || !to} onClick={apply} guide={`${guide}.apply`}>
          {translate("common.apply")}
        </Button>
      </div>
    </>
  );
}

interface DateRangeInputBoxProps {
  value: string;
  onChange: (date: string) => void;
  /**
   * Given only to the second box, and only while both dates are whole.
   */
  onEnter?: (() => void) | undefined;
  guide?: string;
}

/**
 * The key handler sits on the box because Enter bubbles up from whichever of the three parts has
 * the focus.
 */
function DateRangeInputBox({ value, onChange, onEnter, guide }: DateRangeInputBoxProps) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the key belongs to the fields inside.
    <div
      onKeyDown={(event) => {
        // A key held down counts once. Without onEnter the event goes on untouched, so Enter in
        // the first box is not swallowed here.
        if (event.key !== "Enter" || event.repeat || !onEnter) return;
        event.preventDefault();
        onEnter();
      }}
      data-enter-group={value ? "" : undefined}
      className={classList(DATE_BOX_CLASS, "h-7 px-1.5!")}
      {...guideId(guide)}
    >
      <DatePartsInput value={value} onChange={onChange} dense />
    </div>
  );
}
