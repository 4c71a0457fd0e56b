import { type ReactNode, useEffect, useState } from "react";
import { AuthColumn } from "#ui/auth/auth-column.tsx";
import { AuthShell } from "#ui/auth/auth-shell.tsx";
import { SubmitButton } from "#ui/auth/submit-button.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { FullScreenSpinner } from "#ui/session/full-screen-spinner.tsx";
import { useFirstRunStatus } from "#ui/session/modules.ts";
import { FirstRunFlow } from "#ui/setup/first-run-flow.tsx";

/** A shop's own server waits for its owner's account; that one is made on the computer of the server. */
export function FirstRunGate({ children }: { children: ReactNode }) {
  const { discovery, edition } = usePlatform();
  const applies = edition === "standalone" && discovery.supported;
  const status = useFirstRunStatus(applies);
  const [isServerHost, setServerHost] = useState<boolean | null>(null);

  useEffect(() => {
    if (!applies) return;
    discovery.paired().then(
      (server) => setServerHost(server?.serverHost === true),
      () => setServerHost(false),
    );
  }, [applies, discovery]);

  if (!applies) return children;
  if (status.isLoading || isServerHost === null) return <FullScreenSpinner />;
  if (!status.data || status.data.stage === "done") return children;
  if (isServerHost) return <FirstRunFlow status={status.data} />;
  return (
    <AuthShell variant="setup">
      <AuthColumn
        heading="firstRun.counterHeading"
        guide="first-run.counter.panel"
        text={translate("firstRun.counterBody")}
      >
        <SubmitButton
          type="button"
          loading={status.isFetching}
          onClick={() => status.refetch()}
          guide="first-run.counter.retry-btn"
        >
          {translate("firstRun.retry")}
        </SubmitButton>
      </AuthColumn>
    </AuthShell>
  );
}
