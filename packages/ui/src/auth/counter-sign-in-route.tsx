/*
 * Decides whether the counter's own sign-in may be shown, and fills it with what is known about
 * the counter. Platforms without it go to the login page, and people already in a shop to their
 * start page.
 */
import { Navigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { AUTH_PATHS } from "#ui/paths/session.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { useCounterContext } from "#ui/session/counter-queries.ts";
import { useSessionRecord } from "#ui/session/guards.tsx";
import { startPathOf } from "#ui/session/permissions.ts";
import { SessionSpinner } from "#ui/session/session-spinner.tsx";
import { hasCounterSignIn } from "#ui/session/sign-in-path.ts";
import { CounterSignInScreen } from "./counter-sign-in-screen.tsx";
import { useGoHome } from "./go-home.ts";
import { counterLabelOf } from "./staff.ts";

export function CounterSignInRoute() {
  const { session, isFirstLoad } = useSessionRecord();
  const { data: context, isPending } = useCounterContext();
  const goHome = useGoHome();
  if (!hasCounterSignIn(usePlatform())) return <Navigate to={AUTH_PATHS.login} replace />;
  // The session must be known before the screen below mounts, because mounting it signs out
  // whoever was signed in.
  if (isFirstLoad || isPending) return <SessionSpinner />;
  if (session?.tenantId) return <Navigate to={startPathOf(session)} replace />;
  // Without a context the screen still opens, with substitutes for the missing values.
  return (
    <CounterSignInScreen
      shopName={context?.shopName || translate("auth.counterSignIn.unknownShop")}
      counterLabel={counterLabelOf(context?.seriesCode ?? null, context?.displayName ?? null)}
      daysUntilCutoff={context?.daysUntilCutoff ?? null}
      pinLength={context?.pinLength}
      onSignedIn={goHome}
    />
  );
}
