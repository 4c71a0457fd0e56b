/*
 * Sets a calendar for a single date above two buttons, Today and Clear. Today takes the same way
 * as a click on a day, through onPick, while clearing has a callback of its own.
 */
import { businessToday } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Calendar } from "./calendar.tsx";

interface DateCalendarProps {
  month: string;
  onMonthChange: (month: string) => void;
  /**
   * "" stands for no date, and then no day is marked.
   */
  value: string;
  onPick: (date: string) => void;
  onClear: () => void;
  /**
   * Has to be passed, but may be undefined; CalendarMonthDays then falls back on its open bounds.
   */
  min: string | undefined;
  max: string | undefined;
}

/** What opens beside a date that is typed. */
export const DateCalendar = ({ value, onPick, onClear, ...days }: DateCalendarProps) => (
  <>
    <Calendar {...days} selection={{ kind: "single", value }} onPick={onPick} />
    <div className="mt-1 flex justify-between">
      <Button variant="subtle" size="sm" onClick={() => onPick(businessToday())}>
        {translate("common.date.today")}
      </Button>
      <Button variant="subtle" size="sm" onClick={onClear}>
        {translate("common.date.clear")}
      </Button>
    </div>
  </>
);
