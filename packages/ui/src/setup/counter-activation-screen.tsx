import { type FormEvent, useEffect, useState } from "react";
import { DEVICE_DISPLAY_NAME_MAX } from "#shared/server/devices.ts";
import type { ApprovalQuestion, ManagerApproval } from "#shared/staff/manager-approval.ts";
import type { DeviceState, OutboxStats } from "#shared/sync/device-state.ts";
import { mainErrorText } from "#ui/api/errors.ts";
import { useServerSearch } from "#ui/app/gates/find-server.tsx";
import { useBranches, useHasMultipleBranches } from "#ui/data/branches.ts";
import { useDeviceState, useEnrolDevice } from "#ui/data/device-state.ts";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useIsElsewhere } from "#ui/session/own-shop.ts";
import { SwitchUser } from "#ui/session/switch-user.tsx";
import { FirstDownload } from "./first-download.tsx";
import { ManagerApprovalForm } from "./manager-approval.tsx";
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
  const [name, setName] = useState(state?.displayName ?? "");
  const enrol = useEnrolDevice();

  const [question, setQuestion] = useState<ApprovalQuestion | null>(null);

  async function activate(approval?: ManagerApproval) {
    const displayName = name.trim();
    if (!displayName) return;
    // The form shows the error.
    const answer = await enrol.mutateAsync({ displayName, ...(approval && { approval }) }).catch(() => null);
    setQuestion(answer && "approvers" in answer ? answer : null);
  }

  function submit(event: FormEvent) {
    event.preventDefault();
    if (!enrol.isPending) void activate();
  }

  if (question) {
    return (
      <ManagerApprovalForm
        title={translate("devices.again.leaveTitle")}
        body={translate("devices.again.leaveBody")}
        question={question}
        onApprove={activate}
        onBack={() => setQuestion(null)}
      />
    );
  }

  return (
    <>
      <Heading title={translate("devices.activate.title")} text={translate("devices.activate.body")} />
      {state?.activateAgain === "copied" && <Note tone="warning">{translate("devices.again.copied")}</Note>}
      {state?.enrolled && <OtherShop waiting={state.sync.outbox} />}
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
  const severalBranches = useHasMultipleBranches();
  const branch = useBranches().data?.branches.find(({ id }) => id === state.branchId);
  const belongsTo =
    severalBranches && branch
      ? fillPlaceholders(translate("devices.activate.branch"), { branch: branch.name })
      : null;
  useStaysToBeRead(belongsTo);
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
      {belongsTo && <Note tone="warning">{belongsTo}</Note>}
      <FirstDownload sync={state.sync} />
    </>
  );
}

/** A small shop is copied in a moment: what this screen has to say then goes on beside the next one. */
function useStaysToBeRead(message: string | null) {
  const toast = useToast();
  useEffect(() => {
    if (message) return () => toast({ tone: "warning", message, duration: 0 });
  }, [message, toast]);
}

function Heading({ title, text }: { title: string; text: string }) {
  return (
    <header className="flex flex-col gap-1">
      <h1 className="text-figure font-semibold">{title}</h1>
      <p className="text-ink-2">{text}</p>
    </header>
  );
}
