import { Link } from "react-router";
import type { IdentifierKind } from "#shared/session/one-time-codes.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Note } from "#ui/kit/overlay/note.tsx";
import { AUTH_PATHS } from "#ui/paths/session.ts";

interface NoAccountAlertProps {
  kind: IdentifierKind;
  local: boolean;
  /** As typed: it need not be typed again. */
  phone?: string | undefined;
}

/** In the place of the button that would sign in. `local`: accounts are made by the shop's owner alone. */
export function NoAccountAlert({ kind, local, phone }: NoAccountAlertProps) {
  return (
    <Note tone="danger">
      <strong className="font-semibold">{translate(`auth.login.noAccountFor_${kind}`)}</strong>
      <p>{translate(local ? "auth.login.noAccountHintLocal" : "auth.login.noAccountHint")}</p>
      {!local && (
        <Link
          to={AUTH_PATHS.signup}
          state={phone}
          className="button button-ghost button-md mt-2 text-ink!"
          {...guideId("auth.login.create-shop-link")}
        >
          {translate("auth.login.goCreateAccount")}
        </Link>
      )}
    </Note>
  );
}
