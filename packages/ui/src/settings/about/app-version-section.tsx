/*
 * Shows the version of the application beside that of the server and, where the platform supports
 * updates, the state of the update with a button to check or to restart. The state comes from a
 * polled query on the platform's updates object. A check does not hand its result to the screen:
 * it invalidates that query, and the new status flows down from AppVersionSection to Updates.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import type { ReactNode } from "react";
import type { ServerStatus } from "#shared/server/status.ts";
import type { UpdateState, UpdateStatus } from "#shared/server/updates.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { isMacPlatform } from "#ui/kit/shortcuts/platform.ts";
import { formatMoment } from "#ui/lib/date-format.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { SupportInfoRow } from "../support/parts.tsx";
import { SUPPORT_POLL_MS, SUPPORT_QUERY_KEYS } from "../support/queries.ts";

/**
 * Where the platform has no updates the query does not run, so no status arrives through it.
 * Elsewhere it repeats at the support interval, and with a stale time of 0 a new mount asks again
 * instead of resting on the cache.
 */
function useUpdateStatus() {
  const { updates } = usePlatform();
  return useQuery({
    queryKey: SUPPORT_QUERY_KEYS.updates,
    queryFn: () => updates.status(),
    enabled: updates.supported,
    refetchInterval: SUPPORT_POLL_MS,
    staleTime: 0,
  });
}

/**
 * The version of the application waits for the update status, while that of the server comes with
 * the props and stands at once.
 */
export function AppVersionSection({ server }: { server: ServerStatus }) {
  const { updates } = usePlatform();
  const status = useUpdateStatus().data;
  return (
    <SettingsSection layout="stacked" title="support.section.about">
      <dl>
        {status && (
          <SupportInfoRow label={translate("support.appVersion")}>{status.appVersion}</SupportInfoRow>
        )}
        <SupportInfoRow label={translate("support.serverVersion")}>{server.appVersion}</SupportInfoRow>
        {updates.supported && (
          <SupportInfoRow label={translate("support.updates")}>
            <Updates status={status} />
          </SupportInfoRow>
        )}
      </dl>
    </SettingsSection>
  );
}

/**
 * The Record makes the compiler ask for a text for each UpdateState, so a new state cannot be
 * forgotten here. The mark may be missing, as for "unconfigured".
 */
const STATES: Readonly<Record<UpdateState, { text: TextKey; mark?: ReactNode }>> = {
  checking: { text: "support.updateChecking", mark: <Spinner /> },
  ready: { text: "support.updateReady", mark: <Icon name="importTray" /> },
  error: { text: "support.updateFailed", mark: <Icon name="alertCircle" className="text-danger-ink" /> },
  unconfigured: { text: "support.updateUnconfigured" },
  "up-to-date": { text: "support.updateCurrent", mark: <Icon name="check" className="text-success-ink" /> },
};

/**
 * A ready update names its version; "ready" without a readyVersion falls through to the time of
 * the last check, and without that time to the text for not checked.
 */
function updateNote({ state, readyVersion, lastCheckedAt }: UpdateStatus): string {
  if (state === "ready" && readyVersion) {
    return translate("support.updateReadyNote", { version: readyVersion });
  }
  return lastCheckedAt
    ? `${translate("support.lastChecked")}: ${formatMoment(lastCheckedAt)}`
    : translate("support.notChecked");
}

/**
 * Two flags are at work: updates.supported decides in the parent whether this row exists, and
 * status.supported decides here about the check button and the note on a Mac.
 */
function Updates({ status }: { status: UpdateStatus | undefined }) {
  const { updates } = usePlatform();
  const queryClient = useQueryClient();
  const install = useMutation({ mutationFn: () => updates.install() });
  const check = useMutation({
    mutationFn: () => updates.check(),
    // Returning the promise keeps the check pending until the status has been read again, so the
    // button stays disabled until then.
    onSuccess: () => queryClient.invalidateQueries({ queryKey: SUPPORT_QUERY_KEYS.updates }),
  });
  // Before the first status arrives the row reads as "checking", with its spinner. The check
  // button shows as well, because undefined is not false.
  const { text, mark } = STATES[status?.state ?? "checking"];
  return (
    <div className="flex flex-col items-start gap-1">
      <div className="-my-0.5 flex items-center gap-2">
        {mark}
        {translate(text)}
        {status?.state === "ready" ? (
          <Button variant="ghost" size="sm" onClick={() => install.mutate()} guide="support.about.restart">
            {translate("support.updateRestart")}
          </Button>
        ) : (
          status?.supported !== false && (
            <Button
              variant="ghost"
              size="sm"
              disabled={check.isPending}
              onClick={() => check.mutate()}
              guide="support.about.check"
            >
              {translate("support.updateCheck")}
            </Button>
          )
        )}
      </div>
      {status && <span className="text-label text-ink-3">{updateNote(status)}</span>}
      {status?.state === "error" && status.error && (
        <span className="input-mono text-label text-ink-2">{status.error}</span>
      )}
      {status?.supported === false && isMacPlatform() && (
        <Note tone="warning">{translate("support.updateMacUnsigned")}</Note>
      )}
    </div>
  );
}
