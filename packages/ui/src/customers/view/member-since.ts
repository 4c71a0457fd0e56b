/*
 * Turns a start date into a length of membership in years and months, rounded to the nearest
 * average month; a date in the future counts as zero.
 */
import { shopTime } from "#shared/rules/business-date.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";

/**
 * 30.44 days of 86,400,000 ms.
 */
const MONTH_MS = 2_630_016_000;

/** "5 months", "1 yr", "2 yrs 1 month" */
export function memberSinceText(since: string, now = shopTime().getTime()): string {
  const months = Math.max(0, Math.round((now - new Date(since).getTime()) / MONTH_MS));
  const years = Math.floor(months / 12);
  const rest = months % 12;
  // Zero months are named only when there are no years either.
  return [
    years > 0 && pluralize(years, translate("customers.viewModal.yr"), translate("customers.viewModal.yrs")),
    (years === 0 || rest > 0) &&
      pluralize(rest, translate("customers.viewModal.month"), translate("customers.viewModal.months")),
  ]
    .filter(Boolean)
    .join(" ");
}
