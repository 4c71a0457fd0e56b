import { type FormEvent, useState } from "react";
import { DEVICE_DISPLAY_NAME_MAX } from "#shared/server/devices.ts";
import type { DeviceState } from "#shared/sync/device-state.ts";
import { mainErrorText } from "#ui/api/errors.ts";
import { ErrorLine } from "#ui/auth/error-text.tsx";
import { SubmitButton } from "#ui/auth/submit-button.tsx";
import { SwitchUser } from "#ui/auth/switch-user.tsx";
import { useBranches, useHasMultipleBranches } from "#ui/data/branches.ts";
import { useDeviceState, useEnrolDevice } from "#ui/data/device-state.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { FirstDownload } from "./first-download.tsx";
import { SetupColumn } from "./setup-column.tsx";

/** Stands in the place of every screen until this counter can bill. */
export function CounterActivationScreen() {
  const { data: state } = useDeviceState();
  return (
    <SetupColumn>
      {state?.enrolled ? <SettingUp state={state} /> : <EnrolForm />}
      {/* Only an owner or manager can activate a counter. */}
      {state?.sync.phase !== "syncing" && <SwitchUser />}
    </SetupColumn>
  );
}

function EnrolForm() {
  const [name, setName] = useState("");
  const enrol = useEnrolDevice();

  function submit(event: FormEvent) {
    event.preventDefault();
    const displayName = name.trim();
    if (displayName && !enrol.isPending) enrol.mutate(displayName);
  }

  return (
    <>
      <Heading title={translate("devices.activate.title")} text={translate("devices.activate.body")} />
      <form noValidate className="flex flex-col gap-4" onSubmit={submit}>
        <TextField
          label={translate("devices.activate.nameLabel")}
          hint={translate("devices.activate.nameHint")}
          required
          inputSize="lg"
          autoFocus
          maxLength={DEVICE_DISPLAY_NAME_MAX}
          placeholder={translate("devices.activate.namePlaceholder")}
          value={name}
          onChange={setName}
          guide="devices.activate.name-input"
        />
        <ErrorLine error={enrol.error && mainErrorText(enrol.error)} />
        <SubmitButton loading={enrol.isPending} disabled={!name.trim()} guide="devices.activate.submit-btn">
          {translate("devices.activate.submit")}
        </SubmitButton>
      </form>
    </>
  );
}

function SettingUp({ state }: { state: DeviceState }) {
  const severalBranches = useHasMultipleBranches();
  const branch = useBranches().data?.branches.find(({ id }) => id === state.branchId);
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
      {severalBranches && branch && (
        <Note tone="warning">
          {fillPlaceholders(translate("devices.activate.branch"), { branch: branch.name })}
        </Note>
      )}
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
