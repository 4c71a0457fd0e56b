import { useState } from "react";
import type { PendingInvitation } from "#shared/staff/team.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRequest } from "#ui/data/use-request.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { useRefreshSession } from "#ui/session/me.ts";
import { SwitchUser } from "#ui/session/switch-user.tsx";
import { AuthForm } from "./auth-form.tsx";
import { ConsentText, hasLegalPages } from "./consent-text.tsx";

interface JoinShopCardProps {
  invitation: PendingInvitation;
  /** False where the person has just accepted the terms on the form before. */
  requireConsent?: boolean;
  /** Reads the session again, which has the shop now, and opens it. */
  onJoined: () => Promise<void>;
}

/** Somebody who was invited joins that shop instead of opening an empty one. */
export function JoinShopCard({ invitation, requireConsent = hasLegalPages, onJoined }: JoinShopCardProps) {
  const { id, organizationName, roleName, invitedByName } = invitation;
  const [hasConsented, setConsented] = useState(false);
  const request = useRequest();

  const refreshSession = useRefreshSession();

  async function join() {
    if (requireConsent && !hasConsented) return request.setError(translate("auth.signup.consentRequired"));
    await request.run(async () => {
      await api.users.acceptInvitation(id, { consent: true }).catch(async (failure) => {
        // The answer may have been lost: who has a shop by now has joined it.
        if (!(await refreshSession())?.tenantId) throw failure;
      });
      await onJoined();
    });
  }

  const text = roleName
    ? translate("auth.signup.joinBody", { shop: organizationName, role: roleName })
    : translate("auth.signup.joinBodyNoRole", { shop: organizationName });
  return (
    <AuthColumn heading="auth.signup.joinHeading" text={text}>
      <AuthForm
        request={request}
        onSubmit={join}
        submit={{
          autoFocus: !requireConsent,
          guide: "auth.signup.join-shop-btn",
          children: translate("auth.signup.joinSubmit"),
        }}
      >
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
              request.setError(null);
            }}
            guide="auth.join.consent-checkbox"
          />
        )}
      </AuthForm>
      <SwitchUser />
    </AuthColumn>
  );
}
