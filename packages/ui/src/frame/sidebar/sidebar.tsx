/*
 * Puts the sidebar together: header, home link, the groups of `navTree`, templates, footer and
 * flyout. The path decides which group is active, while a separate state holds which one is open,
 * so a person can look into another group without leaving the screen. Width comes from a shared
 * store, and the flyout hook supplies what the groups show on hover while the sidebar is narrow.
 */
import { useRef, useState } from "react";
import { useLocation } from "react-router";
import { useSidebarCollapsed, useSidebarRoom, useSidebarStore } from "#ui/frame/sidebar-store.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { BrandLogo } from "#ui/kit/icons/brand-logo.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { brandInfo } from "#ui/lib/brand.ts";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { useHomePath, usePermission } from "#ui/session/permissions.ts";
import { isAtOrBelow } from "#ui/session/places.ts";
import { NavGroup } from "./nav-group.tsx";
import { NavLinkRow } from "./nav-row.tsx";
import { activeNavGroup } from "./nav-rules.ts";
import { navTree } from "./nav-tree.ts";
import { SidebarFlyout } from "./sidebar-flyout.tsx";
import { SidebarFooter } from "./sidebar-footer.tsx";
import { useFlyout } from "./use-flyout.ts";
import { useWhenChanged } from "./use-when-changed.ts";
import "./sidebar.css";

export function Sidebar() {
  // The flyout hook measures this element's right edge to know where its panel starts.
  const sidebarRef = useRef<HTMLElement>(null);
  useSidebarRoom();
  const collapsed = useSidebarCollapsed();
  // True once the person has chosen a width themselves; it adds a class for the style sheet.
  const isMoved = useSidebarStore((state) => state.override !== null);
  const toggleSidebar = useSidebarStore((state) => state.toggleSidebar);
  const { pathname } = useLocation();
  const homePath = useHomePath();
  // Guards the templates link alone. Groups and entries state their needs in the tree.
  const canSetUp = usePermission("settings.view");
  const flyout = useFlyout(sidebarRef, collapsed);

  // Worked out from the path on each render, so the highlight cannot drift from the screen shown.
  const activeGroup = activeNavGroup(pathname, navTree);
  // Starts with the group of the first screen open; later presses may change it or set it to null.
  const [openGroup, setOpenGroup] = useState(activeGroup);
  // Moving to a screen of another group opens that group. Where the path belongs to none, the
  // `group &&` check keeps the open one as it is.
  useWhenChanged(activeGroup, (group) => group && setOpenGroup(group));

  // A press means two things: in the wide sidebar it opens or closes the group, in the narrow one
  // it widens the sidebar and shows the group.
  function toggleGroup(id: string) {
    // Hovering has usually opened the flyout by the time of the click, so it is closed here before
    // the same entries appear in the sidebar.
    flyout.close();
    if (collapsed) toggleSidebar();
    // `collapsed` still holds this render's value after the toggle above. So for an already open
    // group, a press while narrow keeps its id, and the same press while wide gives null.
    setOpenGroup(openGroup === id && !collapsed ? null : id);
  }

  return (
    <aside
      ref={sidebarRef}
      className={classList("sidebar", collapsed && "sidebar-narrow", isMoved && "sidebar-moved")}
    >
      <Header collapsed={collapsed} onToggle={toggleSidebar} />
      <nav aria-label="Main" className="sidebar-places">
        <NavLinkRow
          to={homePath}
          icon="dashboard"
          labelKey="nav.dashboard"
          guide="nav.sidebar.dashboard"
          current={isAtOrBelow(pathname, homePath)}
          collapsed={collapsed}
        />
        {navTree.map((group) => (
          <NavGroup
            key={group.id}
            group={group}
            collapsed={collapsed}
            open={openGroup === group.id}
            active={activeGroup === group.id}
            onToggle={() => toggleGroup(group.id)}
            onHover={flyout.show}
            onHoverEnd={flyout.closeSoon}
          />
        ))}
        {canSetUp && (
          <NavLinkRow
            to={SETTINGS_PATHS.templates}
            icon="docTemplates"
            labelKey="nav.templates"
            guide="nav.sidebar.templates"
            current={isAtOrBelow(pathname, SETTINGS_PATHS.templates)}
            collapsed={collapsed}
          />
        )}
      </nav>
      <SidebarFooter collapsed={collapsed} />
      <SidebarFlyout
        anchor={flyout.anchor}
        onEnter={flyout.stay}
        onLeave={flyout.closeSoon}
        onNavigate={flyout.close}
      />
    </aside>
  );
}

/**
 * While narrow, the logo moves into the button and gives way to the collapse icon on hover or
 * keyboard focus. While wide, the icon shows all the time.
 */
function Header({ collapsed, onToggle }: { collapsed: boolean; onToggle: () => void }) {
  // Names what a press will do, not the present state, and serves as both tooltip and accessible
  // name.
  const action = translate(collapsed ? "nav.expandSidebar" : "nav.collapseSidebar");
  return (
    <header className="flex h-12.5 flex-none items-center px-(--inset)">
      {!collapsed && (
        <span className="flex flex-1 items-center gap-2 pl-1.5 text-read font-semibold">
          <BrandLogo className="size-5" />
          {brandInfo.appName}
        </span>
      )}
      <PlainButton
        title={action}
        aria-label={action}
        aria-pressed={collapsed}
        className={classList(
          "group flex h-7 flex-none items-center justify-center rounded-(--radius) text-ink-2 hover:bg-press",
          collapsed ? "w-9" : "w-7",
        )}
        onClick={onToggle}
        guide="nav.sidebar.collapse-toggle"
      >
        {collapsed && <BrandLogo className="size-5 group-hover:hidden group-focus-visible:hidden" />}
        <span className={classList("flex", collapsed && "not-group-hover:not-group-focus-visible:hidden")}>
          <Icon name="sidebarCollapse" />
        </span>
      </PlainButton>
    </header>
  );
}
