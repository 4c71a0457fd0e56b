import { useId, useRef, useState } from "react";
import { businessToday } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { type FieldAttributes, fieldLabelId } from "#ui/kit/fields/form-field.tsx";
import { useUnreadText } from "#ui/kit/fields/unread-texts.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { yearMonthOf } from "./calendar-days.ts";
import { DATE_BOX_CLASS, DatePartsInput } from "./date-parts-input.tsx";
import { useLikelyYear } from "./use-likely-year.ts";
import { useTaxedDay } from "./use-taxed-day.ts";

const DateCalendar = onDemand(async () => (await import("./date-calendar.tsx")).DateCalendar);

export const CALENDAR_WIDTH = 244;
const PANEL_HEIGHT = 278;

interface DateInputProps extends Partial<FieldAttributes> {
  /** "YYYY-MM-DD", or "" for none and for half a date, which no save gets past. */
  value: string;
  onChange: (date: string) => void;
  disabled?: boolean;
  invalid?: boolean;
  dense?: boolean;
  /**
   * Goods, money or tax are booked on this day: a wrong year is asked about before it is saved. "taxed": so is a day on which the
   * new document would have borne GST, and now bears none.
   */
  books?: boolean | "taxed";
  /** When goods expire: month and year are enough, as on the pack. */
  isExpiry?: boolean;
  /** What stands in a new document until somebody enters another day, be it before this field was there. */
  usual?: string | undefined;
  guide?: string;
  /** The days that the calendar offers; typed dates are passed on as typed. */
  min?: string;
  max?: string;
  ariaLabel?: string;
  className?: string;
}

/** A date to type, with a calendar beside it. */
export function DateInput(props: DateInputProps) {
  const { value, disabled = false, invalid = false, dense = false, guide, ariaLabel } = props;
  const { id, min, max, className, books = false, usual } = props;
  const boxRef = useRef<HTMLDivElement>(null);
  const entered = { field: boxRef, value, onChange: props.onChange, books: books !== false, usual };
  const onChange = useLikelyYear(entered);
  useTaxedDay(boxRef, value, books === "taxed");
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const [month, setMonth] = useState("");
  const unread = useUnreadText();
  const [clearings, setClearings] = useState(0);

  const toggle = () => {
    setMonth(yearMonthOf(value || businessToday()));
    setOpen(!open);
  };
  const choose = (date: string) => {
    onChange(date);
    setOpen(false);
  };

  const buttonId = useId();
  const labelId = !ariaLabel && id ? fieldLabelId(id) : undefined;
  const group = { role: "group", "aria-label": ariaLabel, "aria-labelledby": labelId } as const;
  return (
    <div
      ref={boxRef}
      {...group}
      // Enter passes a whole date in one step, and goes from part to part of one that is being typed.
      data-enter-group={value ? "" : undefined}
      className={classList(
        DATE_BOX_CLASS,
        "justify-between gap-1 pr-0.5!",
        dense ? "h-7 pl-1!" : "h-8",
        disabled && "is-off",
        className,
      )}
      {...guideId(guide)}
    >
      <DatePartsInput
        key={clearings}
        value={value}
        onChange={onChange}
        disabled={disabled}
        id={id}
        describedBy={props["aria-describedby"]}
        invalid={invalid || props["aria-invalid"]}
        dense={dense}
        isExpiry={props.isExpiry ?? false}
      />
      <PlainButton
        ref={buttonRef}
        disabled={disabled}
        title={translate("common.date.openCalendar")}
        // Two dates of a form have two calendars.
        id={buttonId}
        aria-label={[translate("common.date.openCalendar"), ariaLabel].filter(Boolean).join(" - ")}
        aria-labelledby={labelId && `${buttonId} ${labelId}`}
        aria-expanded={open}
        className="inline-flex size-6 flex-none items-center justify-center rounded-(--radius-sm) text-ink-3 enabled:hover:bg-press enabled:hover:text-ink"
        onClick={toggle}
      >
        <Icon name="calendar" />
      </PlainButton>
      <PopoverPanel
        anchorRef={boxRef}
        openerRef={buttonRef}
        open={open && !disabled}
        onClose={() => setOpen(false)}
        label={translate("common.date.calendarTitle")}
        guide={guide ? `${guide}.calendar` : "common.date-field.calendar"}
        width={CALENDAR_WIDTH}
        height={PANEL_HEIGHT}
        className="p-2"
      >
        <DateCalendar
          month={month}
          onMonthChange={setMonth}
          value={value}
          onPick={choose}
          onClear={() => {
            choose("");
            unread.keep(null);
            // Half a date goes too: its value was "" already.
            setClearings(clearings + 1);
          }}
          min={min}
          max={max}
        />
      </PopoverPanel>
    </div>
  );
}
