import { usePrefetchQuery } from "@tanstack/react-query";
import { Outlet } from "react-router";
import { errorText } from "#ui/api/errors.ts";
import { priceTiersQuery } from "#ui/data/price-tiers.ts";
import { Settings, useReadSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { SessionSpinner } from "#ui/session/session-spinner.tsx";

/** Inside, the shop's settings are known: no screen works with rules that nobody has set. */
export function SettingsGate() {
  const { settings, error, refetch } = useReadSettings();
  // The first bill of the day waits for them.
  usePrefetchQuery(priceTiersQuery(usePlatform()));
  if (!settings && !error) return <SessionSpinner />;
  if (!settings) {
    return (
      <ListNotice failed title={errorText(error)}>
        <Button variant="ghost" onClick={() => void refetch()}>
          {translate("common.retry")}
        </Button>
      </ListNotice>
    );
  }
  return (
    <Settings value={settings}>
      <Outlet />
    </Settings>
  );
}
