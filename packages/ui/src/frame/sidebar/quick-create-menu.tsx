/*
 * Draws the menu for making something new and tells the footer whether there is anything to put in
 * it. Both questions go through the same filtered blocks plus `canBill`, so the button and the
 * menu's content agree. A new bill is handled apart from the other choices, because it starts
 * through `newBill` and not by a fixed path.
 */
import { Fragment } from "react";
import { useLocation, useNavigate } from "react-router";
import { useNewBill } from "#ui/billing/opening/new-bill.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { MenuDivider, MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { isNavItemVisible } from "./nav-rules.ts";
import { quickCreateItems } from "./nav-tree.ts";
import { useNavAccess } from "./use-nav-access.ts";

function useQuickCreateGroups() {
  const access = useNavAccess();
  // Filters inside each block first and drops emptied blocks after, so no divider is drawn around
  // a block with nothing in it.
  return quickCreateItems
    .map((items) => items.filter((item) => isNavItemVisible(item, access)))
    .filter((items) => items.length > 0);
}

/** Somebody who only looks things up has nothing to make. */
export function useCanCreate(): boolean {
  const { canBill } = useNewBill();
  // The hook stands left of `||` so that it runs on every render; after `canBill` it would be
  // skipped at times, which breaks React's rule on hook order.
  return useQuickCreateGroups().length > 0 || canBill;
}

/** What the person may make, from wherever they are. */
export function QuickCreateMenu({ onDone }: { onDone: () => void }) {
  const navigate = useNavigate();
  const { pathname } = useLocation();
  const { canBill, label, newBill } = useNewBill();
  const groups = useQuickCreateGroups();
  return (
    <>
      <MenuSectionLabel>{translate("nav.create")}</MenuSectionLabel>
      {canBill && (
        <SidebarMenuItem
          icon="sales"
          label={label}
          guide="nav.sidebar.quick-create-bill"
          onClick={() => {
            onDone();
            newBill();
          }}
        />
      )}
      {groups.map((items, index) => (
        <Fragment key={items[0]?.key}>
          {index > 0 && <MenuDivider />}
          {items.map(({ key, labelKey, icon, to }) => (
            <SidebarMenuItem
              key={key}
              icon={icon}
              label={translate(labelKey)}
              guide={`nav.sidebar.quick-create-${key}`}
              onClick={() => {
                // Closes the menu explicitly, since going to the path already shown changes no
                // pathname for the footer to react to.
                onDone();
                // Opened twice, a form that leads back after its save would lead to itself.
                void navigate(to, { replace: to === pathname });
              }}
            />
          ))}
        </Fragment>
      ))}
    </>
  );
}

interface SidebarMenuItemProps {
  icon: IconName;
  label: string;
  guide: string;
  onClick: () => void;
}

export const SidebarMenuItem = ({ icon, label, guide, onClick }: SidebarMenuItemProps) => (
  <PlainButton role="menuitem" className="menu-row" onClick={onClick} guide={guide}>
    <Icon name={icon} className="text-ink-2" />
    {label}
  </PlainButton>
);
