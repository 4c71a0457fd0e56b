import type { DeviceState, OutboxStats } from "#shared/sync/device-state.ts";
import { useServerSearch } from "#ui/app/gates/find-server.tsx";
import { useDeviceState } from "#ui/data/device-state.ts";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useIsElsewhere } from "#ui/session/own-shop.ts";
import { SwitchUser } from "#ui/session/switch-user.tsx";
import { ActivationForm } from "./activation-form.tsx";
import { FirstDownload } from "./first-download.tsx";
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
    </ActivationForm>
  );
}

/** What becomes of a counter that comes from another shop, and the way back for one that should not have left it. */
function OtherShop({ waiting: { pending, quarantined } }: { waiting: OutboxStats }) {
  const server = usePairedServer().data;
  const count = pending + quarantined;
  return (
    <Note tone="warning">
      <p>{translate("devices.again.otherShop")}</p>
      {count > 0 && <p>{fillPlaceholders(translate("devices.again.otherShopWaiting"), { count })}</p>}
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
