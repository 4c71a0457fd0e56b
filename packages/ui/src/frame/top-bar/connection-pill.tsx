import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { useOnline } from "#ui/lib/online.ts";

/** Whether the shop's server answers. */
export function ConnectionPill({ guide }: { guide?: string }) {
  const isOnline = useOnline();
  return (
    <span
      role="status"
      title={translate(isOnline ? "common.onlineHint" : "common.offlineHint")}
      {...guideId(guide)}
    >
      <ToneBadge dot tone={isOnline ? "success" : "warning"}>
        {translate(isOnline ? "common.online" : "common.offline")}
      </ToneBadge>
    </span>
  );
}
