import { Link, useLocation } from "react-router";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { isNavEntryCurrent, isNavItemVisible } from "./nav-rules.ts";
import { type NavEntry, OFFLINE_NAV_ENTRIES } from "./nav-tree.ts";
import { useNavAccess } from "./use-nav-access.ts";

/** An entry below its group. */
export function NavLeaf({ entry }: { entry: NavEntry }) {
  const access = useNavAccess();
  const { pathname } = useLocation();
  const isOffline = useOfflineMode();
  if (!isNavItemVisible(entry, access)) return null;
  const label = translate(entry.labelKey);
  if (!entry.to) {
    return (
      <span className="nav-row pl-8" aria-disabled="true" title={translate("nav.comingSoon")}>
        {label}
        {entry.comingSoon && <span className="badge badge-neutral h-4">{translate("nav.soonBadge")}</span>}
      </span>
    );
  }
  return (
    <NeedsConnection active={isOffline && !OFFLINE_NAV_ENTRIES.includes(entry.key)} className="w-full">
      <Link
        to={entry.to}
        className="nav-row pl-8"
        aria-current={isNavEntryCurrent(entry, pathname) ? "page" : undefined}
        {...guideId(`nav.sidebar.${entry.key}`)}
      >
        {label}
      </Link>
    </NeedsConnection>
  );
}
