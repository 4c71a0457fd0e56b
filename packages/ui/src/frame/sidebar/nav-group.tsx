import { useLocation } from "react-router";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { bringIntoView } from "#ui/lib/bring-into-view.ts";
import { NavLeaf } from "./nav-leaf.tsx";
import { NavLinkRow, narrowName } from "./nav-row.tsx";
import { isNavEntryCurrent, isNavGroupVisible } from "./nav-rules.ts";
import { type NavGroupEntry, OFFLINE_NAV_GROUPS } from "./nav-tree.ts";
import { useNavAccess } from "./use-nav-access.ts";

interface NavGroupProps {
  group: NavGroupEntry;
  collapsed: boolean;
  open: boolean;
  /** Holds the screen in front. */
  active: boolean;
  onToggle: () => void;
  onHover: (group: NavGroupEntry, button: Element) => void;
  onHoverEnd: () => void;
}

export function NavGroup(props: NavGroupProps) {
  const { group, collapsed } = props;
  const access = useNavAccess();
  const { pathname } = useLocation();
  const isOffline = useOfflineMode();
  if (!isNavGroupVisible(group, access)) return null;
  if (group.items.length > 0) return <Entries {...props} />;
  if (!group.to) return null;
  return (
    <NavLinkRow
      to={group.to}
      icon={group.icon}
      labelKey={group.labelKey}
      guide={`nav.sidebar.${group.id}`}
      current={isNavEntryCurrent(group, pathname)}
      collapsed={collapsed}
      needsConnection={isOffline && !OFFLINE_NAV_GROUPS.includes(group.id)}
    />
  );
}

function Entries({ group, collapsed, open, active, onToggle, onHover, onHoverEnd }: NavGroupProps) {
  const label = translate(group.labelKey);
  const isUnfolded = open && !collapsed;
  return (
    <>
      <PlainButton
        className={classList("nav-row", isUnfolded && "font-medium text-ink")}
        aria-expanded={collapsed ? undefined : open}
        // Folded away, the entry of the screen in front cannot be marked itself.
        data-here={active && !isUnfolded ? "" : undefined}
        onClick={onToggle}
        onPointerEnter={(event) => onHover(group, event.currentTarget)}
        onPointerLeave={onHoverEnd}
        {...narrowName(label, collapsed)}
        guide={`nav.sidebar.${group.id}`}
      >
        <Icon name={group.icon} />
        {!collapsed && (
          <>
            <span className="flex-1">{label}</span>
            <Icon
              name="chevronDown"
              className={classList(
                "text-ink-3 transition-transform duration-(--move)",
                !open && "-rotate-90",
              )}
            />
          </>
        )}
      </PlainButton>
      {isUnfolded && (
        // The edges lie outside, where the bar of the current entry stands.
        <div
          ref={bringIntoView}
          className="-mx-2 flex max-h-65 flex-none flex-col overflow-y-auto px-2 py-px"
        >
          {group.items.map((entry) => (
            <NavLeaf key={entry.key} entry={entry} />
          ))}
        </div>
      )}
    </>
  );
}
