/*
 * Puts a header over a month of days and swaps the days for a choice of months or years. Calendar
 * holds no more than the current view; the month is the caller's and comes back through props
 * after onMonthChange. Picking a year leads on to the months, and picking a month to the days.
 * After each change of view an effect looks after the focus, for which the views mark a button
 * with data-start. The header and grid parts are exported for use on their own.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { MONTH_NUMBERS, monthLongName, monthShortOf, shiftYearMonth, yearOptions } from "./calendar-days.ts";
import { CalendarMonthDays, type CalendarMonthDaysProps } from "./calendar-month-days.tsx";

/** Room for six weeks, so that the popup keeps its size from month to month. */
export const CALENDAR_MIN_HEIGHT_CLASS = "min-h-[12.625rem]";

/**
 * The props go on whole to CalendarMonthDays. That is unmounted in the other views, so the day its
 * keys had reached is forgotten on the way back.
 */
export function Calendar(props: CalendarMonthDaysProps) {
  const { month, onMonthChange } = props;
  const bodyRef = useRef<HTMLDivElement>(null);
  const [view, setView] = useState<"days" | "months" | "years">("days");
  // "2024-05" gives "2024" and "05"; both stay texts, so they can be joined again without padding.
  const [year = "", number = ""] = month.split("-");
  // Pressing the toggle of the view that is open leads back to the days.
  const toggleView = (other: "months" | "years") => setView(view === other ? "days" : other);

  // A choice takes its own button away: the focus goes on to the view that follows. Loaded late, the calendar finds it
  // on its panel.
  // biome-ignore lint/correctness/useExhaustiveDependencies: looks after each change of the view.
  useLayoutEffect(() => {
    // True when the focus lies on something around the calendar: on the body, where it falls once
    // the pressed choice is gone, or on a panel that holds it. A header toggle does not contain
    // the grid, so pressing one leaves the focus there.
    if (document.activeElement?.contains(bodyRef.current)) {
      // Finds the selected month or year, or the day that takes Tab. A year outside the ones on
      // offer has no such button, and the focus stays where it is.
      bodyRef.current?.querySelector<HTMLElement>("[data-start]")?.focus();
    }
  }, [view]);

  return (
    <div>
      <div className="flex h-7 items-center">
        <CalendarViewToggle
          active={view === "months"}
          onClick={() => toggleView("months")}
          aria-label={`${monthLongName(Number(number))}, ${translate("common.dateRange.selectMonth")}`}
        >
          {monthLongName(Number(number))}
        </CalendarViewToggle>
        <CalendarViewToggle
          active={view === "years"}
          onClick={() => toggleView("years")}
          aria-label={`${year}, ${translate("common.dateRange.selectYear")}`}
        >
          {year}
        </CalendarViewToggle>
        {view === "days" && (
          <span className="ml-auto flex">
            <CalendarStepButton dir="prev" onClick={() => onMonthChange(shiftYearMonth(month, -1))} />
            <CalendarStepButton dir="next" onClick={() => onMonthChange(shiftYearMonth(month, 1))} />
          </span>
        )}
      </div>
      <div ref={bodyRef} className={classList("mt-1", CALENDAR_MIN_HEIGHT_CLASS)}>
        {view === "days" && <CalendarMonthDays {...props} />}
        {view === "months" && (
          <CalendarChoiceGrid
            options={MONTH_NUMBERS.map((option) => ({
              key: String(option).padStart(2, "0"),
              label: monthShortOf(option),
              selected: option === Number(number),
            }))}
            onPick={(key) => {
              // The key is already padded, 5 being "05", so the result keeps the "YYYY-MM" form
              // that the day grid relies on.
              onMonthChange(`${year}-${key}`);
              setView("days");
            }}
          />
        )}
        {view === "years" && (
          <CalendarChoiceGrid
            options={yearOptions().map((option) => ({
              key: String(option),
              label: String(option),
              selected: String(option) === year,
            }))}
            onPick={(key) => {
              // The month number is carried over: 2023 picked while "2024-05" is shown gives
              // "2023-05". The months come next, so both can be changed in one go.
              onMonthChange(`${key}-${number}`);
              setView("months");
            }}
          />
        )}
      </div>
    </div>
  );
}

interface CalendarViewToggleProps {
  active: boolean;
  onClick: () => void;
  "aria-label": string;
  children: ReactNode;
}

/**
 * The label arrives with the rest props and replaces the visible text for screen readers, so it
 * has to contain that text too, as Calendar's labels do.
 */
export function CalendarViewToggle({ active, children, ...rest }: CalendarViewToggleProps) {
  return (
    <PlainButton
      aria-expanded={active}
      className="inline-flex h-6.5 items-center gap-0.5 rounded-(--radius-sm) px-1 font-semibold hover:bg-press"
      {...rest}
    >
      {children}
      <Icon name={active ? "chevronUp" : "chevronDown"} size={12} className="text-ink-3" />
    </PlainButton>
  );
}

interface CalendarChoiceGridProps {
  /**
   * The key is also what onPick hands back, so it must be unique and in the form the caller wants
   * to receive.
   */
  options: readonly { key: string; label: string; selected: boolean }[];
  onPick: (key: string) => void;
}

/**
 * The 3 given to the arrow keys is the number of columns in the class; change one and the other
 * must follow, or up and down land in the wrong column.
 */
export function CalendarChoiceGrid({ options, onPick }: CalendarChoiceGridProps) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside are what is worked.
    <div className="grid grid-cols-3 gap-1" onKeyDown={(event) => moveFocusByArrows(event, 3)}>
      {options.map(({ key, label, selected }) => (
        <PlainButton
          key={key}
          aria-pressed={selected}
          data-start={selected || undefined}
          className={classList(
            "h-8 rounded-(--radius-sm)",
            selected ? "bg-accent text-on-accent" : "hover:bg-press",
          )}
          onClick={() => onPick(key)}
        >
          {label}
        </PlainButton>
      ))}
    </div>
  );
}

/**
 * The direction picks the icon and the label alone; the step itself is whatever onClick does.
 */
export function CalendarStepButton({ dir, onClick }: { dir: "prev" | "next"; onClick: () => void }) {
  return (
    <IconButton
      icon={dir === "prev" ? "chevronLeftThick" : "chevronRight"}
      label={translate(dir === "prev" ? "common.dateRange.prevMonth" : "common.dateRange.nextMonth")}
      onClick={onClick}
    />
  );
}
