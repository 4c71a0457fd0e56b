import { useDevice } from "#ui/data/device-state.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { useOnline } from "#ui/lib/online.ts";

function hintOf(isOnline: boolean, isSignInNeeded: boolean): TextKey {
  if (isOnline) return "common.onlineHint";
  return isSignInNeeded ? "common.signInNeededHint" : "common.offlineHint";
}

/** Whether the shop's server can be worked with. */
export function ConnectionPill({ guide }: { guide?: string }) {
  const isOnline = useOnline();
  const isSignInNeeded = useDevice(({ sync }) => sync.signInNeeded) ?? false;
  return (
    <span role="status" title={translate(hintOf(isOnline, isSignInNeeded))} {...guideId(guide)}>
      <ToneBadge dot tone={isOnline ? "success" : "warning"}>
        {translate(isOnline ? "common.online" : "common.offline")}
      </ToneBadge>
    </span>
  );
}
