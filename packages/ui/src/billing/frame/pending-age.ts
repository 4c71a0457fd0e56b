import { shopTime } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";

const HOUR_MS = 3_600_000;

interface PendingAge {
  hours: number;
  /** "5h ago", "2d ago" */
  label: string;
}

/** For how long the oldest document has been waiting for the server. */
export function pendingAge(since: string | null, now = shopTime().getTime()): PendingAge | null {
  const time = Date.parse(since ?? "");
  if (Number.isNaN(time)) return null;
  const hours = Math.max(0, Math.floor((now - time) / HOUR_MS));
  const [text, count] =
    hours < 24
      ? (["billing.offline.badge.sinceHours", hours] as const)
      : (["billing.offline.badge.sinceDays", Math.floor(hours / 24)] as const);
  return { hours, label: translate(text, { count }) };
}
