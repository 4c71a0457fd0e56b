import { useMutation, useQueryClient } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { mainErrorText } from "#ui/api/errors.ts";
import { useDeviceState, useEnrolDevice, useRunSync } from "#ui/data/device-state.ts";
import { pairedServerKey, usePairedServer } from "#ui/data/paired-server.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { usePermission } from "#ui/session/permissions.ts";

export const UnknownCounter = () => (
  <Strip title={translate("devices.again.unknownTitle")} body={translate("devices.again.unknownBody")}>
    <ActivateAgainButton />
  </Strip>
);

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

export function ServerOnTrial() {
  const { discovery } = usePlatform();
  const queryClient = useQueryClient();
  const mayConfirm = usePermission("settings.global");
  const origin = usePairedServer().data?.origin ?? "";
  const { mutate: sendWaiting } = useRunSync();
  const confirm = useMutation({
    mutationFn: () => discovery.use(origin),
    onSuccess: () => sendWaiting(),
    onSettled: () => queryClient.invalidateQueries({ queryKey: pairedServerKey }),
  });
  return (
    <Strip title={translate("devices.again.newServerTitle")} body={translate("devices.again.newServerBody")}>
      {mayConfirm ? (
        <Button
          type="button"
          loading={confirm.isPending}
          onClick={() => confirm.mutate()}
          {...guideId("setup.server.confirm")}
        >
          {translate("devices.again.newServerConfirm")}
        </Button>
      ) : (
        <p className="flex-none">{translate("devices.again.askManager")}</p>
      )}
    </Strip>
  );
}

/** Above every screen: selling goes on meanwhile. */
const Strip = ({ title, body, children }: { title: string; body: string; children: ReactNode }) => (
  <div role="status" className="flex flex-none items-start gap-2 bg-warning-soft px-4 py-2 text-warning-ink">
    <Icon name="alertCircle" className="mt-0.5" />
    <p className="min-w-0 flex-1">
      <strong className="font-semibold">{title}</strong> {body}
    </p>
    {children}
  </div>
);
