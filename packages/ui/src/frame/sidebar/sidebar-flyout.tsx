/*
 * Draws the entries of one group beside the narrow sidebar, at the place the flyout hook has
 * worked out. Entering the panel cancels the pending close and leaving it starts one, through the
 * callbacks passed in.
 */
import { useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { isNavItemVisible } from "./nav-rules.ts";
import type { NavEntry } from "./nav-tree.ts";
import type { FlyoutAnchor } from "./use-flyout.ts";
import { useNavAccess } from "./use-nav-access.ts";

interface SidebarFlyoutProps {
  anchor: FlyoutAnchor | null;
  onEnter: () => void;
  onLeave: () => void;
  onNavigate: () => void;
}

export function SidebarFlyout({ anchor, onEnter, onLeave, onNavigate }: SidebarFlyoutProps) {
  // A null anchor means no flyout is open.
  if (!anchor) return null;
  const { group, top, left } = anchor;
  const label = translate(group.labelKey);
  return (
    <fieldset
      aria-label={label}
      className="popup appear fixed z-(--z-popover) min-w-47 p-1"
      style={{ top, left }}
      onPointerEnter={onEnter}
      onPointerLeave={onLeave}
    >
      <MenuSectionLabel>{label}</MenuSectionLabel>
      {group.items.map((entry) => (
        <FlyoutLeaf key={entry.key} entry={entry} onNavigate={onNavigate} />
      ))}
    </fieldset>
  );
}

function FlyoutLeaf({ entry, onNavigate }: { entry: NavEntry; onNavigate: () => void }) {
  const navigate = useNavigate();
  const access = useNavAccess();
  const { to, key, labelKey } = entry;
  // Access is checked per row, so a group's hidden entries leave no gap, though its heading is
  // still drawn.
  if (!isNavItemVisible(entry, access)) return null;
  return (
    <PlainButton
      className="menu-row"
      disabled={!to}
      onClick={() => {
        // Closes the flyout before moving on, which also covers choosing the screen that is
        // already open.
        onNavigate();
        if (to) void navigate(to);
      }}
      guide={`nav.sidebar.flyout-${key}`}
    >
      {translate(labelKey)}
    </PlainButton>
  );
}
