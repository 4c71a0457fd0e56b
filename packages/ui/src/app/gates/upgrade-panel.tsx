import { useEffect, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { DOWNLOAD_LINK } from "#ui/lib/brand.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { useUpdateStatus } from "./update-status.ts";

/** In the place of the whole application, until it starts again in a newer version. */
export function UpgradePanel() {
  const { updates } = usePlatform();
  const status = useUpdateStatus(updates);
  const [isAsked, setAsked] = useState(false);
  const isReady = status?.state === "ready";
  const canUpdateItself =
    updates.supported && (status === null || (status.supported && (isReady || status.state === "checking")));

  useEffect(() => {
    // The main process then ends and opens the new build.
    if (isAsked && isReady) updates.install().catch(() => setAsked(false));
  }, [isAsked, isReady, updates]);

  return (
    <div
      role="alertdialog"
      aria-labelledby="upgrade-title"
      className="fixed inset-0 z-(--z-toast) flex items-center justify-center bg-surface p-6"
      {...guideId("setup.upgrade.panel")}
    >
      <div className="flex max-w-110 flex-col items-start gap-3">
        <Icon name="alertCircle" size={24} className="text-warning-ink" />
        <h1 id="upgrade-title" className="text-figure font-semibold">
          {translate("upgrade.title")}
        </h1>
        <p className="text-read text-ink-2">{translate("upgrade.body")}</p>
        {canUpdateItself ? (
          <>
            <Button
              size="commitSave"
              disabled={isAsked && !isReady}
              onClick={() => setAsked(true)}
              guide="setup.upgrade.restart"
            >
              {translate("upgrade.updateNow")}
            </Button>
            <p role="status" className="flex items-center gap-2 text-ink-2">
              {isAsked && !isReady && <Spinner size="sm" />}
              {translate(isAsked && !isReady ? "upgrade.downloading" : "upgrade.updateNowNote")}
            </p>
          </>
        ) : (
          <ManualDownload />
        )}
      </div>
    </div>
  );
}

function ManualDownload() {
  return (
    <>
      <p className="text-read">{translate("upgrade.manual")}</p>
      {DOWNLOAD_LINK && (
        <a
          href={DOWNLOAD_LINK}
          target="_blank"
          rel="noopener noreferrer"
          className="button button-primary button-commitSave"
          {...guideId("setup.upgrade.download")}
        >
          {translate("upgrade.download")}
        </a>
      )}
    </>
  );
}
