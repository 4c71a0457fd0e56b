import { useMutation, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import type { ApprovalQuestion, ManagerApproval } from "#shared/staff/manager-approval.ts";
import { mainErrorText } from "#ui/api/errors.ts";
import { useDeviceState, useEnrolDevice, useRunSync } from "#ui/data/device-state.ts";
import { pairedServerKey, usePairedServer } from "#ui/data/paired-server.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { ActivationForm } from "./activation-form.tsx";
import { ManagerApprovalForm } from "./manager-approval.tsx";

export const UnknownCounter = () => (
  <Strip title={translate("devices.again.unknownTitle")} body={translate("devices.again.unknownBody")}>
    <ActivateAgainButton />
  </Strip>
);

/** It becomes another counter, perhaps in another branch. */
export function RevokedCounter() {
  const mayActivate = usePermission("devices.manage");
  const [isOpen, setOpen] = useState(false);
  return (
    <Strip title={translate("devices.again.revokedTitle")} body={translate("devices.again.revokedBody")}>
      {mayActivate ? (
        <Button type="button" onClick={() => setOpen(true)}>
          {translate("devices.activate.submit")}
        </Button>
      ) : (
        <p className="flex-none">{translate("devices.again.askManager")}</p>
      )}
      <Modal
        open={isOpen}
        size="form"
        title={translate("devices.activate.title")}
        onClose={() => setOpen(false)}
      >
        <ActivationForm />
      </Modal>
    </Strip>
  );
}

/** The counter keeps its name. */
function ActivateAgainButton() {
  const mayActivate = usePermission("devices.manage");
  const name = useDeviceState().data?.displayName;
  const enrol = useEnrolDevice();
  if (!mayActivate) return <p>{translate("devices.again.askManager")}</p>;
  return (
    <div className="flex flex-wrap items-center gap-3">
      <Button
        type="button"
        loading={enrol.isPending}
        onClick={() => enrol.mutate({ displayName: name || translate("devices.activate.namePlaceholder") })}
        {...guideId("devices.activate.submit-btn")}
      >
        {translate("devices.activate.submit")}
      </Button>
      <ErrorLine error={enrol.error && mainErrorText(enrol.error)} />
    </div>
  );
}

/** For whoever stands there: the counter asks for somebody who may manage the shop, and nobody has to sign in before. */
export function ServerOnTrial() {
  const { discovery } = usePlatform();
  const queryClient = useQueryClient();
  const origin = usePairedServer().data?.origin ?? "";
  const { mutate: sendWaiting } = useRunSync();
  const [question, setQuestion] = useState<ApprovalQuestion | null>(null);
  const confirm = useMutation({
    mutationFn: (given: [] | [ManagerApproval]) => discovery.use(origin, ...given),
    onSuccess(answer) {
      setQuestion(typeof answer === "object" ? answer : null);
      if (answer === true) sendWaiting();
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: pairedServerKey }),
  });
  /** The counter knows nobody's password yet, and whoever is signed in may not decide it. */
  const isUndecided = confirm.data === true;
  const approvalTitle = fillPlaceholders(translate("devices.again.newServerApproveTitle"), {
    server: origin,
  });
  return (
    <Strip title={translate("devices.again.newServerTitle")} body={translate("devices.again.newServerBody")}>
      {isUndecided ? (
        <p className="flex-none">{translate("devices.again.askManager")}</p>
      ) : (
        <Button
          type="button"
          loading={confirm.isPending}
          onClick={() => confirm.mutate([])}
          {...guideId("setup.server.confirm")}
        >
          {translate("devices.again.newServerConfirm")}
        </Button>
      )}
      <Modal
        bare
        open={question !== null}
        onClose={() => setQuestion(null)}
        ariaLabel={approvalTitle}
        panelClassName="flex w-full max-w-110 flex-col gap-5 p-6"
      >
        {question && (
          <ManagerApprovalForm
            title={approvalTitle}
            body={translate("devices.again.newServerApproveBody")}
            question={question}
            onApprove={(approval) => confirm.mutateAsync([approval])}
            onBack={() => setQuestion(null)}
          />
        )}
      </Modal>
    </Strip>
  );
}

/** Above every screen: work goes on meanwhile. */
const Strip = ({ title, body, children }: { title: string; body: string; children: ReactNode }) => (
  <div
    role="status"
    // Its button is busy at times, which is no reason to read all of it again.
    aria-atomic="false"
    className="flex flex-none items-start gap-2 bg-warning-soft px-4 py-2 text-warning-ink"
  >
    <Icon name="alertCircle" className="mt-0.5" />
    <p className="min-w-0 flex-1">
      <strong className="font-semibold">{title}</strong> {body}
    </p>
    {children}
  </div>
);
