import { type ReactNode, useState } from "react";
import { isOnTrial } from "#shared/server/candidates.ts";
import { mainErrorText } from "#ui/api/errors.ts";
import { useDevice, useEnrolDevice } from "#ui/data/device-state.ts";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { ActivationForm } from "./activation-form.tsx";
import { ConfirmServer } from "./confirm-server.tsx";

export const UnknownCounter = () => (
  <Strip title={translate("devices.again.unknownTitle")} body={translate("devices.again.unknownBody")}>
    <ActivateAgainButton />
  </Strip>
);

export const TwinCounter = () => (
  <Strip title={translate("devices.again.twinTitle")} body={translate("devices.again.twinBody")}>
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
        <Button onClick={() => setOpen(true)}>{translate("devices.activate.title")}</Button>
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
  const name = useDevice(({ displayName }) => displayName);
  const enrol = useEnrolDevice();
  if (!mayActivate) return <p>{translate("devices.again.askManager")}</p>;
  return (
    <div className="flex flex-wrap items-center gap-3">
      <p className="max-w-80">{translate("devices.again.signInOnce")}</p>
      <Button
        loading={enrol.isPending}
        onClick={() => enrol.mutate({ displayName: name || translate("devices.activate.namePlaceholder") })}
        guide="devices.activate.submit-btn"
      >
        {translate("devices.activate.title")}
      </Button>
      <ErrorLine error={enrol.error && mainErrorText(enrol.error)} />
    </div>
  );
}

const HOUR_MS = 3_600_000;

/** "5.5 hours", "2,557 days" */
function apartText(milliseconds: number): string {
  const hours = Math.round((2 * milliseconds) / HOUR_MS) / 2;
  const isDays = hours >= 48;
  const count = (isDays ? Math.round(hours / 24) : hours).toLocaleString("en-IN");
  return translate(isDays ? "common.clocks.days" : "common.clocks.hours", { count });
}

export const ClocksApart = ({ apartMs }: { apartMs: number }) => (
  <Strip
    title={translate("common.clocks.noticeTitle", { apart: apartText(apartMs) })}
    body={translate("common.clocks.notice")}
  />
);

/** Another server than before, at a new address or at the old one. */
export const NewServer = () => {
  const paired = usePairedServer().data;
  const title = translate(isOnTrial(paired) ? "devices.again.newServerTitle" : "devices.again.strangerTitle");
  return (
    <Strip title={title} body={translate("devices.again.newServerBody")}>
      <ConfirmServer />
    </Strip>
  );
};

/** Its set-up begins at the sign-in screen. */
export const ServerNotSetUp = () => (
  <Strip title={translate("devices.again.notSetUpTitle")} body={translate("devices.again.notSetUpBody")} />
);

/** Above every screen: work goes on meanwhile. */
export const Strip = ({
  title,
  body,
  children,
}: {
  title: string;
  body: ReactNode;
  children?: ReactNode;
}) => (
  <div
    role="status"
    // Its button is busy at times, which is no reason to read all of it again.
    aria-atomic="false"
    className="flex flex-none items-start gap-2 bg-warning-soft px-4 py-2 text-warning-ink"
  >
    <Icon name="alertCircle" className="mt-0.5" />
    <div className="min-w-0 flex-1">
      <strong className="font-semibold">{title}</strong> {body}
    </div>
    {children}
  </div>
);
