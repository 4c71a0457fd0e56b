import { useMutation, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import type { ApprovalQuestion, ManagerApproval } from "#shared/staff/manager-approval.ts";
import { useRunSync } from "#ui/data/device-state.ts";
import { pairedServerKey, usePairedServer } from "#ui/data/paired-server.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { ManagerApprovalForm } from "./manager-approval.tsx";

/** For whoever stands there: the counter asks for somebody who may manage the shop, and nobody has to sign in before. */
export function ConfirmServer(): ReactNode {
  const { auth, discovery } = usePlatform();
  const queryClient = useQueryClient();
  const { origin = "", formerOrigin = "", formerAnswers } = usePairedServer().data ?? {};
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
  const goBack = useMutation({
    async mutationFn() {
      // Gone again meanwhile, it leaves the question as it was.
      if ((await discovery.use(formerOrigin)) !== true) return confirm.reset();
      if (auth.supported) await auth.signOutLocal().catch(() => {});
      // Every request begins anew with that server.
      location.replace("/");
    },
  });
  /** The counter knows nobody's password yet, and whoever is signed in may not decide it. */
  const isUndecided = confirm.data === true;
  const approvalTitle = translate("devices.again.newServerApproveTitle", { server: origin });
  return (
    <>
      {isUndecided && formerAnswers && (
        <div className="flex max-w-100 flex-none flex-col items-start gap-2">
          <p>{translate("devices.again.formerAnswers", { former: formerOrigin })}</p>
          <Button loading={goBack.isPending} onClick={() => goBack.mutate()}>
            {translate("devices.again.formerReturn")}
          </Button>
        </div>
      )}
      {isUndecided && !formerAnswers && <p className="flex-none">{translate("devices.again.askManager")}</p>}
      {!isUndecided && (
        <Button loading={confirm.isPending} onClick={() => confirm.mutate([])} guide="setup.server.confirm">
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
    </>
  );
}
