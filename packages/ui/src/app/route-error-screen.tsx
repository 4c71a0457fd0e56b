import { useEffect } from "react";
import { useNavigate, useRouteError } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { CrashScreen } from "#ui/kit/overlay/crash.tsx";

/** Stands in for a screen that failed to load or to draw. */
export function RouteErrorScreen() {
  const error = useRouteError();
  const navigate = useNavigate();
  useEffect(() => console.error("[crash] route error", error), [error]);

  const reopen = { label: translate("common.crash.reload"), onClick: () => location.reload() };
  // The router numbers the entries of this window's history from 0.
  const cameFromAnotherScreen = (history.state?.idx ?? 0) > 0;
  if (!cameFromAnotherScreen) return <CrashScreen action={reopen} />;
  return (
    <CrashScreen
      action={{ label: translate("common.crash.back"), onClick: () => navigate(-1) }}
      secondary={reopen}
    />
  );
}
