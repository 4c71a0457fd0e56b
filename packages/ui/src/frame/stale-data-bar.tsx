import { useEffect, useState } from "react";
import { shopTime } from "#shared/rules/business-date.ts";
import type { DeviceState } from "#shared/sync/device-state.ts";
import { useDevice } from "#ui/data/device-state.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRecentTime } from "#ui/kit/dates/shown-dates.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { useOfflineNoticeStore } from "./offline-notice.ts";

export const STALE_READS_AFTER_MS = 600_000;
export const STALE_READS_TICK_MS = 60_000;

/** When the counter last had the shop's data whole, if that is too long ago. */
function staleSince(lastCompletedAt: string | null | undefined, now: number): Date | null {
  const completed = Date.parse(lastCompletedAt ?? "");
  return now - completed >= STALE_READS_AFTER_MS ? new Date(completed) : null;
}

/** "Till 2 (B)" */
function counterName({ displayName, seriesCode }: Pick<DeviceState, "displayName" | "seriesCode">) {
  if (!displayName) return translate("common.staleReads.thisCounter");
  return seriesCode ? `${displayName} (${seriesCode})` : displayName;
}

function useClock(tickMs: number): number {
  const [now, setNow] = useState(() => shopTime().getTime());
  useEffect(() => {
    const timer = setInterval(() => setNow(shopTime().getTime()), tickMs);
    return () => clearInterval(timer);
  }, [tickMs]);
  return now;
}

/** Warns that prices and stock may have changed since the counter last heard from the server. */
export function StaleDataBar() {
  const { db } = usePlatform();
  const isWanted = useOfflineNoticeStore((state) => state.shown);
  const device = useDevice(({ displayName, seriesCode, sync }) => ({
    displayName,
    seriesCode,
    lastCompletedAt: sync.lastCompletedAt,
  }));
  const since = staleSince(device?.lastCompletedAt, useClock(STALE_READS_TICK_MS));
  if (!db.supported || !isWanted || !device || !since) return null;
  const time = formatRecentTime(since.toISOString());
  return (
    <div
      role="status"
      className="flex flex-none items-start gap-2 bg-warning-soft px-4 py-2 text-warning-ink"
      {...guideId("nav.chrome.stale-reads-bar")}
    >
      <Icon name="wifiOff" className="mt-0.5" />
      <span>
        <strong className="font-semibold">
          {translate("common.staleReads.title", { counter: counterName(device), since: time })}
        </strong>
        {" - "}
        {translate("common.staleReads.body")}
      </span>
    </div>
  );
}
