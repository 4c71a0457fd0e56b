import { type FormEvent, type ReactNode, useState } from "react";
import { DEVICE_DISPLAY_NAME_MAX } from "#shared/server/devices.ts";
import type { ApprovalQuestion, ManagerApproval } from "#shared/staff/manager-approval.ts";
import { mainErrorText } from "#ui/api/errors.ts";
import { useOpenBranches } from "#ui/data/current-branch.ts";
import { useDeviceState, useEnrolDevice } from "#ui/data/device-state.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { ManagerApprovalForm } from "./manager-approval.tsx";

/** Makes this machine a counter of the shop. What stands above its fields gives way to a question. */
export function ActivationForm({ children }: { children?: ReactNode }) {
  const { data: state } = useDeviceState();
  const [name, setName] = useState(state?.displayName ?? "");
  const branch = useStandsIn(state?.branchId);
  const enrol = useEnrolDevice();
  const mayActivate = usePermission("devices.manage");
  const [question, setQuestion] = useState<ApprovalQuestion | null>(null);

  async function activate(approval?: ManagerApproval) {
    const displayName = name.trim();
    if (!displayName) return;
    const activation = {
      displayName,
      ...(approval && { approval }),
      ...(branch.id && { branchId: branch.id }),
    };
    // The form shows the error.
    const answer = await enrol.mutateAsync(activation).catch(() => null);
    setQuestion(answer && "approvers" in answer ? answer : null);
    if (answer && "branchId" in answer) branch.warnIfElsewhere(answer.branchId);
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
    <div className="flex flex-col gap-4">
      {children}
      {/* Outside the form: one of a single field is sent by Enter. */}
      {branch.options.length > 1 && (
        <SelectField
          label={translate("words.branch")}
          hint={translate("devices.activate.branchHint")}
          required
          value={branch.id}
          onChange={branch.choose}
          guide="devices.activate.branch"
        >
          <NamedOptions of={branch.options} />
        </SelectField>
      )}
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
        {(state?.activateAgain || state?.enrolled) && (
          <p className="text-ink-2">{translate("devices.again.signInOnce")}</p>
        )}
        {!mayActivate && <p className="text-ink-2">{translate("devices.again.askManager")}</p>}
        <ErrorLine error={enrol.error && mainErrorText(enrol.error)} />
        <SubmitButton loading={enrol.isPending} disabled={!name.trim()} guide="devices.activate.submit-btn">
          {translate("devices.activate.title")}
        </SubmitButton>
      </form>
    </div>
  );
}

/** The branch of this machine: until somebody chooses, the one where it was, or the first. A head office has no counters. */
function useStandsIn(before: string | null | undefined) {
  const { branches, own } = useOpenBranches();
  const options = own.filter(({ isTrading }) => isTrading);
  const [chosen, choose] = useState<string>();
  const id = (options.find((branch) => branch.id === (chosen ?? before)) ?? options[0])?.id;
  const toast = useToast();
  return {
    options,
    id,
    choose,
    /** The shop's server has the last word. */
    warnIfElsewhere(branchId: string | null) {
      const branch = branchId !== id && branches.find((other) => other.id === branchId);
      if (!branch) return;
      const message = translate("devices.activate.branch", { branch: branch.name });
      toast({ tone: "warning", message, duration: 0 });
    },
  };
}
