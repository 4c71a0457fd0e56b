/*
 * Draws the sidebar's lower end: quick create, help, the settings link and the user's card. One
 * state value holds the name of the open menu, and `menu(name)` turns it into the props each
 * button needs. `FooterMenu` pairs a button with its popover, and `UserCard` is that same pair
 * filled with the person's name, role and own menu.
 */
import { type ReactNode, useRef, useState } from "react";
import { useLocation, useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { MenuDivider, MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { initialsOf } from "#ui/lib/avatar.ts";
import { PROFILE_PATH } from "#ui/paths/session.ts";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { useMe } from "#ui/session/me.ts";
import { isAtOrBelow } from "#ui/session/places.ts";
import { useSignOut } from "#ui/session/sign-out.ts";
import { NavLinkRow, narrowName } from "./nav-row.tsx";
import { QuickCreateMenu, SidebarMenuItem, useCanCreate } from "./quick-create-menu.tsx";
import { SidebarPopover } from "./sidebar-popover.tsx";
import { hasSupportContact, SupportContactLinks } from "./support-contact.tsx";
import { useWhenChanged } from "./use-when-changed.ts";

/**
 * The settings are missing here because they are a plain link and open no menu.
 */
type Menu = "create" | "help" | "user";

/** What is at hand everywhere: making something, help, the settings, and who is signed in. */
export function SidebarFooter({ collapsed }: { collapsed: boolean }) {
  const { pathname } = useLocation();
  const canCreate = useCanCreate();
  // A single value, so opening one menu closes whichever was open.
  const [openMenu, setOpenMenu] = useState<Menu | null>(null);
  const close = () => setOpenMenu(null);
  // Both values are joined into one string, so a change of either closes the menu. A popover left
  // open across a collapse would belong to the other layout.
  useWhenChanged(`${pathname} ${collapsed}`, close);
  // Builds the props shared by the three menus. With `help` open, `menu("help").open` is true and
  // the other two are false.
  const menu = (name: Menu) => ({
    collapsed,
    open: openMenu === name,
    // Pressing the button of the open menu closes it; pressing another one switches straight to
    // that menu.
    onToggle: () => setOpenMenu(openMenu === name ? null : name),
    onClose: close,
  });

  return (
    <footer className="flex flex-none flex-col gap-px px-(--inset) pb-2">
      <hr className="mb-2 border-line" />
      {canCreate && (
        <FooterMenu
          {...menu("create")}
          label={translate("nav.quickCreate")}
          guide="nav.sidebar.quick-create"
          width={208}
          face={
            <span className="-mx-0.5 flex size-5 items-center justify-center rounded-(--radius-sm) bg-button text-ink ring-1 ring-line-strong">
              <Icon name="plus" size={12} />
            </span>
          }
        >
          <QuickCreateMenu onDone={close} />
        </FooterMenu>
      )}
      {hasSupportContact && (
        <FooterMenu
          {...menu("help")}
          label={translate("nav.helpSupport")}
          guide="nav.sidebar.help-support"
          width={232}
          face={<Icon name="support" />}
        >
          <MenuSectionLabel>{translate("support.contact.title")}</MenuSectionLabel>
          <SupportContactLinks guide="support.menu" />
        </FooterMenu>
      )}
      <NavLinkRow
        to={SETTINGS_PATHS.home}
        icon="settings"
        labelKey="nav.settings"
        guide="nav.sidebar.settings"
        current={isAtOrBelow(pathname, SETTINGS_PATHS.home)}
        collapsed={collapsed}
      />
      <UserCard {...menu("user")} />
    </footer>
  );
}

/**
 * What the footer passes down to each menu. The menus keep no open state of their own, so the
 * footer can close them from outside.
 */
interface MenuState {
  collapsed: boolean;
  open: boolean;
  onToggle: () => void;
  onClose: () => void;
}

interface FooterMenuProps extends MenuState {
  /** Also the tooltip where the sidebar is narrow. */
  label: string;
  guide: string;
  /**
   * In pixels at the default text size; the popover converts it with `rem`.
   */
  width: number;
  face: ReactNode;
  /** In place of the label. */
  text?: ReactNode;
  className?: string;
  children: ReactNode;
}

function FooterMenu(props: FooterMenuProps) {
  // `text` falls back to the label. The user's card replaces it with two lines, while its label
  // stays the plain name for the tooltip and the popover.
  const { collapsed, open, onToggle, onClose, label, guide, width, face, text = label, className } = props;
  // Handed on to the popover, which measures the button to place itself, leaves presses on it to
  // the button, and returns focus to it.
  const triggerRef = useRef<HTMLButtonElement>(null);
  return (
    <>
      <PlainButton
        ref={triggerRef}
        aria-haspopup="menu"
        aria-expanded={open}
        className={classList("nav-row", className)}
        onClick={onToggle}
        {...narrowName(label, collapsed)}
        guide={guide}
      >
        {face}
        {!collapsed && text}
      </PlainButton>
      {open && (
        <SidebarPopover
          onClose={onClose}
          collapsed={collapsed}
          triggerRef={triggerRef}
          width={width}
          label={label}
        >
          {props.children}
        </SidebarPopover>
      )}
    </>
  );
}

/**
 * Takes the menu state whole and spreads it into `FooterMenu`, keeping `menu.onClose` at hand for
 * its own rows.
 */
function UserCard(menu: MenuState) {
  const navigate = useNavigate();
  const signOut = useSignOut();
  // Undefined until the answer is there, hence the optional chaining below. Meanwhile the name is
  // an empty string and the role line is blank.
  const me = useMe().data;
  // The circle shows "U" whenever `initialsOf` yields an empty string for this name.
  const name = me?.user.name ?? "";
  return (
    <FooterMenu
      {...menu}
      label={name}
      guide="nav.sidebar.user-card"
      width={192}
      className="mt-1 h-10"
      face={
        <span
          aria-hidden="true"
          className="-mx-1.5 flex size-7 flex-none items-center justify-center rounded-full bg-surface text-label font-semibold text-ink ring-1 ring-line"
        >
          {initialsOf(name) || "U"}
        </span>
      }
      text={
        <span className="flex min-w-0 flex-col pl-1">
          <span className="truncate font-medium text-ink">{name}</span>
          <span className="truncate text-label text-ink-3">{me?.roleName}</span>
        </span>
      }
    >
      <SidebarMenuItem
        icon="user"
        label={translate("nav.myProfile")}
        guide="nav.sidebar.my-profile"
        onClick={() => {
          // Needed when the profile is already open: the pathname then stays the same, and the
          // footer's own closing on a path change would not happen.
          menu.onClose();
          void navigate(PROFILE_PATH);
        }}
      />
      <MenuDivider />
      <SidebarMenuItem
        icon="signOut"
        label={translate("common.signOut")}
        guide="nav.topbar.sign-out-btn"
        onClick={() => signOut.mutate()}
      />
    </FooterMenu>
  );
}
