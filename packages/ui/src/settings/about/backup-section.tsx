/*
 * Shows how the backups of the server are doing, or why there are none. BackupSection splits on
 * the state: "running" leads to the rows and the button that makes a backup now, and the other
 * states lead to one line of text. The rows draw on the BackupHealth handed in and fetch nothing
 * themselves; the button is the one place that writes.
 */
import { useState } from "react";
import type { BackupHealth } from "#shared/server/status.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useWrite } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatMoment } from "#ui/lib/date-format.ts";
import { SettingsSection } from "../kit/section.tsx";
import { SupportInfoRow } from "../support/parts.tsx";

const timeOrNever = (at: string | null) => (at ? formatMoment(at) : translate("support.never"));

/**
 * After the check for "running" the compiler knows that the remaining states are keys of
 * NO_BACKUP_TEXTS. A state added to BackupHealth therefore fails to compile until it has a text
 * there.
 */
export const BackupSection = ({ backups }: { backups: BackupHealth }) => (
  <SettingsSection layout="stacked" title="support.section.backups">
    {backups.state === "running" ? <RunningBackups backups={backups} /> : <NoBackups state={backups.state} />}
  </SettingsSection>
);

const NO_BACKUP_TEXTS = {
  "not-standalone": "support.backupCloud",
  "no-directory": "support.backupNoDirectory",
  "no-passphrase": "support.backupNoPassphrase",
} as const;

/**
 * "not-standalone" carries the success tick, while a missing directory or passphrase stands as
 * plain text.
 */
const NoBackups = ({ state }: { state: keyof typeof NO_BACKUP_TEXTS }) => (
  <p className="flex items-center gap-1.5 py-3">
    {state === "not-standalone" && <Icon name="check" className="text-success-ink" />}
    {translate(NO_BACKUP_TEXTS[state])}
  </p>
);

/**
 * A verify error takes the place of the time of the last verification, so an older success does
 * not hide a failure after it.
 */
function RunningBackups({ backups }: { backups: BackupHealth }) {
  const showToast = useToast();
  const backUp = useWrite(api.support.backupNow, "settings");
  return (
    <>
      <dl>
        <SupportInfoRow label={translate("support.lastBackup")}>
          {timeOrNever(backups.lastLocalAt)}
        </SupportInfoRow>
        <SupportInfoRow label={translate("support.lastVerified")}>
          {backups.lastVerifyError ? (
            <span className="text-danger-ink">{translate("support.verifyFailed")}</span>
          ) : (
            timeOrNever(backups.lastVerifiedAt)
          )}
        </SupportInfoRow>
        <SupportInfoRow label={translate("support.copiesHere")}>{backups.localCount}</SupportInfoRow>
        <SupportInfoRow label={translate("support.backupFolder")}>
          <span className="input-mono wrap-anywhere">{backups.directory ?? "-"}</span>
        </SupportInfoRow>
        <SupportInfoRow label={translate("support.secondCopy")}>
          <SecondCopy backups={backups} />
        </SupportInfoRow>
        {backups.recoveryKey && <RecoveryKeyRow recoveryKey={backups.recoveryKey} />}
      </dl>
      <Button
        variant="ghost"
        className="my-2 self-start"
        loading={backUp.isPending}
        onClick={() =>
          backUp.mutate(undefined, {
            // The request can succeed without a backup having been made, which the answer tells by
            // ran. That case needs its own message, since onError is not called for it; a backup
            // that did run shows no toast.
            onSuccess: ({ ran }) => {
              if (!ran) showToast({ tone: "error", message: translate("support.backupNotMade") });
            },
            onError: (error) => showToast({ tone: "error", message: errorText(error) }),
          })
        }
        guide="support.panel.backup-now"
      >
        {translate(backUp.isPending ? "support.backingUp" : "support.backupNow")}
      </Button>
    </>
  );
}

/**
 * The order of the checks matters. Without a second directory nothing else counts, not even an old
 * error. Then an error outranks the time: with lastSecondAt filled and lastSecondError set, the
 * row says that the copy is failing. With neither of the two it reads "never".
 */
function SecondCopy({ backups }: { backups: BackupHealth }) {
  if (!backups.secondDirectory) return translate("support.secondCopyNone");
  if (!backups.lastSecondError) return timeOrNever(backups.lastSecondAt);
  return <span className="text-warning-ink">{translate("support.secondCopyFailing")}</span>;
}

/** Hidden again whenever the panel is opened anew. */
function RecoveryKeyRow({ recoveryKey }: { recoveryKey: string }) {
  // Nothing sets this back to false, so the key stays in view until the row is unmounted and its
  // state is lost.
  const [shown, setShown] = useState(false);
  return (
    <SupportInfoRow label={translate("support.recoveryKey")} note={translate("support.recoveryKeyNote")}>
      {shown ? (
        <span className="input-mono font-medium wrap-anywhere">{recoveryKey}</span>
      ) : (
        <Button
          variant="ghost"
          size="sm"
          onClick={() => setShown(true)}
          guide="support.panel.reveal-recovery-key"
        >
          {translate("support.recoveryKeyShow")}
        </Button>
      )}
    </SupportInfoRow>
  );
}
