import { Link } from "react-router";
import { useDevice } from "#ui/data/device-state.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { AUTH_PATHS } from "#ui/paths/session.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { useServerSetUp } from "./first-run-gate.tsx";

const ConfirmServer = onDemand(async () => (await import("#ui/setup/confirm-server.tsx")).ConfirmServer);

/** Above every sign-in: why the shop's server counts as away though one answers, and what can be done about it. */
export function StrangerNote() {
  const stranger = useDevice(({ stranger }) => stranger);
  if (!stranger) return null;
  return (
    <Note tone="warning">
      <p>
        {translate(stranger === "another" ? "devices.again.strangerTitle" : "devices.again.notSetUpTitle")}
      </p>
      <div className="mt-2">{stranger === "another" ? <ConfirmServer /> : <SetUpLink />}</div>
    </Note>
  );
}

function SetUpLink() {
  const hasPhoneAuth = useEditionCapability("phoneAuth");
  const text = translate("devices.again.notSetUpAction");
  if (hasPhoneAuth) return <Link to={AUTH_PATHS.signup}>{text}</Link>;
  return <LinkButton onClick={() => useServerSetUp.getState().setOpen(true)}>{text}</LinkButton>;
}
