import { Link } from "react-router";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";

interface NavLinkRowProps {
  to: string;
  icon: IconName;
  labelKey: TextKey;
  guide: string;
  current: boolean;
  collapsed: boolean;
  needsConnection?: boolean;
}

/** A place with a picture of its own. */
export function NavLinkRow({
  to,
  icon,
  labelKey,
  guide,
  current,
  collapsed,
  needsConnection = false,
}: NavLinkRowProps) {
  return (
    <NeedsConnection active={needsConnection} className="w-full">
      <Link
        to={to}
        className="nav-row"
        aria-current={current ? "page" : undefined}
        {...narrowName(translate(labelKey), collapsed)}
        {...guideId(guide)}
      >
        <Icon name={icon} />
        {!collapsed && translate(labelKey)}
      </Link>
    </NeedsConnection>
  );
}

/** Where only the picture shows, the name is in the tooltip. */
export const narrowName = (name: string, collapsed: boolean) =>
  collapsed && { title: name, "aria-label": name };
