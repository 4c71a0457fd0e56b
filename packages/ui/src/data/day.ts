import { useState, useSyncExternalStore } from "react";
import { businessToday } from "#shared/rules/business-date.ts";
import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";

const LOOK_EVERY_MS = 1_000;

function lookAgain(tell: () => void) {
  const timer = setInterval(tell, LOOK_EVERY_MS);
  return () => clearInterval(timer);
}

/** The shop's day, also on a screen that stands open over midnight. */
export const useToday = () => useSyncExternalStore(lookAgain, businessToday, businessToday);

/** The first and the last day of a period; "today" is another one after midnight. */
export const useDateRange = (period: DateRangeValue) => resolveDateRange(period, useToday());

export interface Day {
  /** What the screen shows, and what is saved. */
  shown: string;
  /** Null as long as nobody has said. */
  chosen: string | null;
  choose: (date: string | null) => void;
}

/** The date of what is being typed. One that nobody chose is that of the day on which it is saved. */
export function useDay(first: string | null = null): Day {
  const [chosen, choose] = useState(first);
  const today = useToday();
  return { shown: chosen ?? today, chosen, choose };
}
