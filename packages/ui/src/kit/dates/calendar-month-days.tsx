/*
 * Draws one month as a table of day buttons, marks the chosen day or range in it and lets the
 * keyboard walk through it. The month and the selection belong to the caller, who hears of changes
 * through onMonthChange and onPick; kept here are just the day pointed at and the day the keys
 * last reached. Dates are compared as "YYYY-MM-DD" texts throughout, so the bounds, the swapped
 * ends and the marks need no Date objects.
 */
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from "react";
import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { monthGrid, monthLongName, monthsBefore, yearMonthOf } from "./calendar-days.ts";

/** What is marked in a calendar; "" is not chosen yet. */
export type CalendarSelection =
  { kind: "single"; value: string } | { kind: "range"; from: string; to: string };

export interface CalendarMonthDaysProps {
  month: string;
  /** The arrow keys, too, lead on into the months beside this one. */
  onMonthChange: (month: string) => void;
  selection: CalendarSelection;
  onPick: (date: string) => void;
  /**
   * Both bounds are themselves still open to choice. Days beyond them are shown but disabled.
   */
  min?: string;
  max?: string;
}

const WEEKDAYS = ["su", "mo", "tu", "we", "th", "fr", "sa"] as const;
/**
 * In days: up and down move by a week, which keeps the column.
 */
const DAY_STEPS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 };

export function CalendarMonthDays(props: CalendarMonthDaysProps) {
  // The defaults leave both sides open: "" sorts before every date, and "9999-12-31" after any
  // other with a four-digit year.
  const { month, onMonthChange, selection, onPick, min = "", max = "9999-12-31" } = props;
  const tableRef = useRef<HTMLTableElement>(null);
  const [pointed, setPointed] = useState("");
  const [walkedTo, setWalkedTo] = useState("");
  // Runs after the table is in the page. A step into another month sets month and walkedTo in the
  // same event, so the new month's button can be found by then.
  useLayoutEffect(() => {
    if (walkedTo) tableRef.current?.querySelector<HTMLElement>(`[data-date="${walkedTo}"]`)?.focus();
  }, [walkedTo]);

  const today = businessToday();
  // A single day is treated as a range whose ends are the same, so it is never pending.
  const [start, last] =
    selection.kind === "single" ? [selection.value, selection.value] : [selection.from, selection.to];
  const isPending = start !== "" && last === "";
  // While the second end is missing, the day pointed at stands in for it. With a start of
  // 2024-05-10 and the pointer on 2024-05-06 the ends swap, and the 6th to the 10th is previewed.
  const end = isPending ? pointed : last;
  const [from, to] = end && end < start ? [end, start] : [start, end];

  const cells = monthGrid(month);
  const days = cells.filter((date) => date !== "" && date >= min && date <= max);
  // One stop for Tab; the arrow keys do the rest.
  const stop = [walkedTo, from, to, today].find((date) => days.includes(date)) ?? days[0];

  const walk = (event: KeyboardEvent, date: string) => {
    const target =
      event.key in DAY_STEPS ? addDays(date, DAY_STEPS[event.key] ?? 0) : monthBeside(event.key, date);
    // Other keys, such as Enter and Tab, keep their usual effect.
    if (!target) return;
    // Comes before the check of the bounds, so that the page does not scroll when a step is
    // refused at the edge.
    event.preventDefault();
    if (target < min || target > max) return;
    // ArrowRight on 2024-05-31 gives 2024-06-01, so the caller is asked for "2024-06" before the
    // focus moves.
    if (yearMonthOf(target) !== month) onMonthChange(yearMonthOf(target));
    setWalkedTo(target);
  };

  return (
    <table
      ref={tableRef}
      aria-label={`${monthLongName(Number(month.slice(5)))} ${month.slice(0, 4)}`}
      className="w-full table-fixed border-separate border-spacing-y-px"
      onMouseLeave={() => setPointed("")}
    >
      <thead>
        <tr>
          {WEEKDAYS.map((day) => (
            <th key={day} className="h-6 text-label font-medium text-ink-3">
              {translate(`common.dateRange.dow.${day}`)}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {weeksOf(cells).map((week) => (
          <tr key={week.join()}>
            {week.map((date, weekday) => {
              // Blank days have no date to tell them apart, so their column serves as the key.
              if (!date) return <td key={WEEKDAYS[weekday]} />;
              // While pending, just the start counts as an end; the day pointed at gets a ring
              // instead.
              const isEnd = date === start || (!isPending && (date === from || date === to));
              const isBetween = !isEnd && from !== "" && date >= from && date <= to;
              return (
                <td key={date} className="p-0">
                  <PlainButton
                    data-date={date}
                    data-start={date === stop || undefined}
                    tabIndex={date === stop ? 0 : -1}
                    aria-pressed={isEnd}
                    aria-current={date === today ? "date" : undefined}
                    disabled={date < min || date > max}
                    className={classList(
                      "flex h-6.5 w-full items-center justify-center -outline-offset-1 disabled:text-ink-off",
                      isEnd && "rounded-(--radius-sm) bg-accent text-on-accent",
                      isBetween && "bg-accent-soft",
                      !isEnd && !isBetween && "rounded-(--radius-sm) enabled:hover:bg-press",
                      !isEnd && date === today && "font-semibold text-accent-ink",
                      isPending && date === pointed && !isEnd && "ring-1 ring-accent ring-inset",
                    )}
                    onClick={() => onPick(date)}
                    onKeyDown={(event) => walk(event, date)}
                    onMouseEnter={() => setPointed(date)}
                    onFocus={() => setPointed(date)}
                  >
                    {Number(date.slice(8))}
                  </PlainButton>
                </td>
              );
            })}
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/**
 * monthGrid fills its cells up to a multiple of 7, so the division leaves no remainder.
 */
function weeksOf(cells: readonly string[]): string[][] {
  return Array.from({ length: cells.length / 7 }, (_, week) => cells.slice(week * 7, week * 7 + 7));
}

/**
 * PageDown asks for minus one month before, which is one later: 2024-01-31 leads to 2024-02-29, as
 * the day is cut to the shorter month.
 */
function monthBeside(key: string, date: string): string | null {
  if (key !== "PageUp" && key !== "PageDown") return null;
  return monthsBefore(date, key === "PageUp" ? 1 : -1);
}
