import { onTestFinished } from "vitest";
import { businessToday, setShopClock } from "./business-date.ts";

/** For tests that compare days: it is noon in the shop, so that no midnight comes between. Gives the day. */
export function itIsNoon(day = businessToday()): string {
  setShopClock(Date.parse(`${day}T12:00:00+05:30`) - Date.now());
  onTestFinished(() => setShopClock(0));
  return day;
}
