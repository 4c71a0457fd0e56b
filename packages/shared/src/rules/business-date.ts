export const BUSINESS_UTC_OFFSET_MINUTES = 330;
export const BUSINESS_TIME_ZONE = "Asia/Kolkata";

export type Instant = Date | string | number;

/** So far the shop's time is ahead of this computer's clock. */
let aheadMs = 0;

/** For the page: its counter has heard from the shop's server what time it is. */
export function setShopClock(ahead: number): void {
  aheadMs = ahead;
}

/** The shop's time now, or at a moment that this computer's clock told. */
export const shopTime = (computer = Date.now()) => new Date(computer + aheadMs);

/** The shop's date at an instant: always Indian time, whatever zone the computer is set to. */
export function businessDate(at: Instant = shopTime()): string {
  return new Date(new Date(at).getTime() + BUSINESS_UTC_OFFSET_MINUTES * 60_000).toISOString().slice(0, 10);
}

/** The year of the April in which the financial year of a date began; no setting moves it. */
export function financialYearStartYear(date: string): number {
  const year = Number(date.slice(0, 4));
  return Number(date.slice(5, 7)) >= 4 ? year : year - 1;
}

/** "2627" for 1 April 2026 to 31 March 2027. */
export function financialYearOf(at: Instant): string {
  const start = financialYearStartYear(businessDate(at));
  return twoDigits(start % 100) + twoDigits((start + 1) % 100);
}

export function businessToday(): string {
  return businessDate();
}

export function businessDateOfTimestamp(text: string): string {
  return Number.isNaN(Date.parse(text)) ? "" : businessDate(text);
}

/** When a shop's day begins, in milliseconds. */
export const shopDayStart = (date: string) =>
  Date.parse(`${date}T00:00:00Z`) - BUSINESS_UTC_OFFSET_MINUTES * 60_000;

export function addDays(date: string, days: number): string {
  const moved = new Date(`${date}T00:00:00Z`);
  moved.setUTCDate(moved.getUTCDate() + days);
  return moved.toISOString().slice(0, 10);
}

const MONTHS = ["Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"];

export function monthShortName(index: number): string {
  return MONTHS[index] ?? "";
}

/** "05 Sep 2026", or nothing for a text that is no date. */
export function formatDayMonthYear(text: string | null | undefined): string {
  if (!text) return "";
  const date = /^\d{4}-\d{2}-\d{2}$/.test(text) ? text : businessDateOfTimestamp(text);
  const day = new Date(`${date}T00:00:00Z`);
  if (Number.isNaN(day.getTime())) return "";
  return `${twoDigits(day.getUTCDate())} ${monthShortName(day.getUTCMonth())} ${day.getUTCFullYear()}`;
}

/** The platform's date format, on the shop's clock, with one spelling of each short month: en-IN alone prints "Sept". */
export function formatDateIN(
  date: Date | number,
  parts: Intl.DateTimeFormatOptions,
  locale = "en-IN",
): string {
  const options = { timeZone: BUSINESS_TIME_ZONE, ...parts };
  const formatter = dateFormatter(locale, options);
  if (options.month !== "short") return formatter.format(date);
  const month = dateFormatter("en-US", { month: "numeric", timeZone: options.timeZone }).format(date);
  return formatter
    .formatToParts(date)
    .map((part) =>
      part.type === "month" ? monthShortName(Number(month) - 1) : part.value.replaceAll("\u202F", " "),
    )
    .join("");
}

const formatters = new Map<string, Intl.DateTimeFormat>();

// Making a formatter takes far longer than using one, and lists format a date in every row.
function dateFormatter(locale: string, options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = `${locale} ${JSON.stringify(options)}`;
  const known = formatters.get(key);
  if (known) return known;
  const made = new Intl.DateTimeFormat(locale, options);
  formatters.set(key, made);
  return made;
}

export function twoDigits(value: number): string {
  return String(value).padStart(2, "0");
}
