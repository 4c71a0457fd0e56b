import type { DeviceState, OutboxStats, SyncStatus } from "#shared/sync/device-state.ts";
import { useServerSearch } from "#ui/app/gates/find-server.tsx";
import { useDeviceState, useRunSync } from "#ui/data/device-state.ts";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { useMyInvitations } from "#ui/data/team.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { formatCount } from "#ui/lib/money-format.ts";
import { useIsElsewhere } from "#ui/session/own-shop.ts";
import { SwitchUser } from "#ui/session/switch-user.tsx";
import { ActivationForm } from "./activation-form.tsx";
import { SetupColumn } from "./setup-column.tsx";

/** Stands in the place of every screen until this counter can bill. */
export function CounterActivationScreen() {
  const { data: state } = useDeviceState();
  const isElsewhere = useIsElsewhere();
  return (
    <SetupColumn>
      {state?.enrolled && !isElsewhere ? <SettingUp state={state} /> : <EnrolForm />}
      {/* Only an owner or manager can activate a counter. */}
      {state?.sync.phase !== "syncing" && <SwitchUser />}
    </SetupColumn>
  );
}

function EnrolForm() {
  const { data: state } = useDeviceState();
  return (
    <ActivationForm>
      <Heading title={translate("devices.activate.title")} text={translate("devices.activate.body")} />
      {(state?.activateAgain === "copied" || state?.activateAgain === "damaged") && (
        <Note tone="warning">{translate(`devices.again.${state.activateAgain}`)}</Note>
      )}
      {state?.enrolled && <OtherShop waiting={state.sync.outbox} />}
      <InvitedElsewhere />
    </ActivationForm>
  );
}

/** An account works in one shop: whoever has opened one can't accept the invitation of another. */
function InvitedElsewhere() {
  const invitation = useMyInvitations().data?.items[0];
  if (!invitation) return null;
  const shop = invitation.organizationName;
  return <Note tone="warning">{translate("devices.activate.ownShop", { shop })}</Note>;
}

/** What becomes of a counter that comes from another shop, and the way back for one that should not have left it. */
function OtherShop({ waiting: { pending, quarantined } }: { waiting: OutboxStats }) {
  const server = usePairedServer().data;
  const count = pending + quarantined;
  return (
    <Note tone="warning">
      <p>{translate("devices.again.otherShop")}</p>
      {count > 0 && <p>{translate("devices.again.otherShopWaiting", { count })}</p>}
      {server && !server.serverHost && (
        <LinkButton onClick={() => useServerSearch.getState().setOpen(true)}>
          {translate("setup.title")}
        </LinkButton>
      )}
    </Note>
  );
}

function SettingUp({ state }: { state: DeviceState }) {
  return (
    <>
      <Heading
        title={translate("devices.activate.readyTitle")}
        text={translate("devices.activate.readyBody")}
      />
      <div className="flex items-center gap-4 rounded-(--radius) border border-line p-3">
        <p className="flex flex-none flex-col">
          <span className="text-label text-ink-2">{translate("devices.activate.counterCode")}</span>
          <strong className="text-total font-semibold">{state.seriesCode}</strong>
        </p>
        <p className="text-label text-ink-3">{translate("devices.activate.counterCodeHint")}</p>
      </div>
      <FirstDownload sync={state.sync} />
    </>
  );
}

function Heading({ title, text }: { title: string; text: string }) {
  return (
    <header className="flex flex-col gap-1">
      <h1 className="text-figure font-semibold">{title}</h1>
      <p className="text-ink-2">{text}</p>
    </header>
  );
}

/** How far the first copy of the shop's data is. */
function FirstDownload({ sync }: { sync: SyncStatus }) {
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
          {translate("devices.activate.syncStep", { step, total })}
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
        {translate("devices.activate.syncRows", { rows: formatCount(sync.rows) })}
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
