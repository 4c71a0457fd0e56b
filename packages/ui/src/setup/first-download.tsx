import type { SyncStatus } from "#shared/sync/device-state.ts";
import { useRunSync } from "#ui/data/device-state.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { formatCount } from "#ui/lib/money-format.ts";

/** How far the first copy of the shop's data is. */
export function FirstDownload({ sync }: { sync: SyncStatus }) {
  return (
    <section className="flex flex-col gap-2" {...guideId("devices.activate.sync-panel")}>
      <Progress sync={sync} />
    </section>
  );
}

function Progress({ sync }: { sync: SyncStatus }) {
  if (sync.phase === "syncing") return <Copying sync={sync} />;
  if (sync.phase === "error") {
    return (
      <Stopped
        text={translate("devices.activate.syncFailed")}
        reason={sync.error}
        guide="devices.activate.retry-sync-btn"
      />
    );
  }
  if (sync.lastCompletedAt !== null) {
    return (
      <p className="flex gap-1.5 text-success-ink">
        <Icon name="check" className="mt-0.5" />
        {translate("devices.activate.syncDone")}
      </p>
    );
  }
  return <Stopped text={translate("devices.activate.syncPending")} guide="devices.activate.start-sync-btn" />;
}

function Copying({ sync }: { sync: SyncStatus }) {
  const total = sync.tableCount || 1;
  const step = Math.min(sync.tableIndex + 1, total);
  const percent = Math.round((Math.min(sync.tableIndex, total) / total) * 100);
  const title = translate("devices.activate.syncingTitle");
  return (
    <>
      <p className="flex items-center gap-2 font-medium">
        <Spinner size="sm" />
        {title}
        <span className="ml-auto font-normal text-ink-3">
          {fillPlaceholders(translate("devices.activate.syncStep"), { step, total })}
        </span>
      </p>
      <div
        role="progressbar"
        aria-label={title}
        aria-valuenow={percent}
        className="h-1.5 overflow-hidden rounded-full bg-press"
      >
        <div className="h-full bg-accent" style={{ width: `${percent}%` }} />
      </div>
      <p className="text-label text-ink-3">
        {fillPlaceholders(translate("devices.activate.syncRows"), {
          rows: formatCount(sync.rows),
        })}
      </p>
    </>
  );
}

function Stopped({ text, reason, guide }: { text: string; reason?: string | null; guide: string }) {
  const runSync = useRunSync();
  return (
    <div role="status" className="flex gap-2 rounded-(--radius) bg-warning-soft px-3 py-2 text-warning-ink">
      <Icon name="alertCircle" className="mt-0.5" />
      <div className="flex flex-col items-start gap-2">
        <p>
          {text}
          {reason && <span className="block">{reason}</span>}
        </p>
        <Button
          variant="ghost"
          size="sm"
          loading={runSync.isPending}
          onClick={() => runSync.mutate()}
          guide={guide}
        >
          {translate("devices.activate.retrySync")}
        </Button>
      </div>
    </div>
  );
}
