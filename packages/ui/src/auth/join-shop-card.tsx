import { type FormEvent, useState } from "react";
import type { PendingInvitation } from "#shared/staff/team.ts";
import { api } from "#ui/api/endpoints.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { AuthColumn } from "./auth-column.tsx";
import { ConsentText } from "./consent-text.tsx";
import { ErrorLine } from "./error-text.tsx";
import { SubmitButton } from "./submit-button.tsx";
import { useRequest } from "./use-request.ts";

interface JoinShopCardProps {
  invitation: PendingInvitation;
  /** False where the person has just accepted the terms on the form before. */
  requireConsent?: boolean;
  /** Reads the session again, which has the shop now, and opens it. */
  onJoined: () => Promise<void>;
}

/** Somebody who was invited joins that shop instead of opening an empty one. */
export function JoinShopCard({ invitation, requireConsent = true, onJoined }: JoinShopCardProps) {
  const { id, organizationName, roleName, invitedByName } = invitation;
  const [hasConsented, setConsented] = useState(false);
  const { error, setError, isBusy, run } = useRequest();

  async function join(event: FormEvent) {
    event.preventDefault();
    if (requireConsent && !hasConsented) return setError(translate("auth.signup.consentRequired"));
    await run(async () => {
      await api.users.acceptInvitation(id, { consent: true });
      await onJoined();
    });
  }

  const text = roleName
    ? fillPlaceholders(translate("auth.signup.joinBody"), { shop: organizationName, role: roleName })
    : fillPlaceholders(translate("auth.signup.joinBodyNoRole"), { shop: organizationName });
  return (
    <AuthColumn heading="auth.signup.joinHeading" text={text}>
      <form noValidate className="flex flex-col gap-4" onSubmit={join}>
        {invitedByName && (
          <p className="text-label text-ink-3">{`${translate("auth.signup.joinInvitedBy")} ${invitedByName}`}</p>
        )}
        {requireConsent && (
          <CheckboxInput
            className="items-start [&>input]:mt-0.5"
            label={<ConsentText guide="auth.join" />}
            autoFocus
            checked={hasConsented}
            onChange={(event) => {
              setConsented(event.target.checked);
              setError(null);
            }}
            {...guideId("auth.join.consent-checkbox")}
          />
        )}
        <ErrorLine error={error} />
        <SubmitButton autoFocus={!requireConsent} loading={isBusy} guide="auth.signup.join-shop-btn">
          {translate("auth.signup.joinSubmit")}
        </SubmitButton>
      </form>
    </AuthColumn>
  );
}
