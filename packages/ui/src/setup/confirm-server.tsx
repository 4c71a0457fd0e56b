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
  const approvalTitle = translate("devices.again.newServerApproveTitle", { server: origin });
  return (
    <>
      {isUndecided ? (
        <p className="flex-none">{translate("devices.again.askManager")}</p>
      ) : (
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
