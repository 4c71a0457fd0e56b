import { type ComponentProps, type ReactNode, type RefObject, useState } from "react";
import { createPortal } from "react-dom";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { useDialogFocus, useDialogKeys } from "#ui/kit/overlay/dialog-focus.ts";
import { useDrawer } from "#ui/kit/overlay/drawer.ts";
import { useScrimClicks } from "#ui/kit/overlay/scrim.ts";
import { type DetailTab, DetailTabs } from "./detail-tabs.tsx";
import { FieldBones } from "./field-bones.tsx";

interface RecordDrawerProps {
  title: string;
  badge?: ReactNode;
  /** Before the button that closes. */
  headAction?: ReactNode;
  onClose: () => void;
  /** Why there is no record to show. */
  problem?: ComponentProps<typeof LoadFailed> | null;
  /** The tabs' contents; none while the record is on its way. */
  panes: ({ summary: () => ReactNode } & Partial<Record<DetailTab, () => ReactNode>>) | null;
  /** At the end of the tabs. */
  tabAction?: ReactNode;
  banner?: ReactNode;
  footer?: ReactNode;
  /** Over another screen, in place of beside a list. */
  floats?: boolean;
  /** Where its owner opens a tab, too. */
  tabs?: { tab: DetailTab; setTab: (tab: DetailTab) => void };
  /** A record with a summary alone has no tabs. */
  guides: { panel?: string; close: string; tabs?: string };
}

/** One document. Beside a list it leaves the focus there: the arrow keys leaf from row to row. */
export function RecordDrawer(props: RecordDrawerProps) {
  const { title, badge, headAction, onClose, problem, panes, tabAction, banner, footer } = props;
  const { floats = false, guides } = props;
  const { panelProps, panelStyle, scrimStyle } = useDrawer<HTMLElement>(onClose);
  const scrimClicks = useScrimClicks(onClose);
  const [ownTab, setOwnTab] = useState<DetailTab>("summary");
  const { tab, setTab } = props.tabs ?? { tab: ownTab, setTab: setOwnTab };
  const closeLabel = translate("common.close");

  const panel = (
    <aside
      {...(floats ? panelProps : { ref: panelProps.ref })}
      aria-label={title}
      className={
        floats
          ? "fixed inset-y-0 right-0 flex w-90 flex-col bg-raised shadow-drawer"
          : "flex w-90 flex-none flex-col border-l border-line"
      }
      style={floats ? panelStyle : undefined}
      {...guideId(guides.panel)}
    >
      <header className="flex h-9.5 flex-none items-center gap-2 border-b border-line pr-2 pl-4">
        <h2 className="truncate text-title font-semibold">{title}</h2>
        {badge}
        <span className="flex-1" />
        {headAction}
        <IconButton icon="close" label={closeLabel} onClick={onClose} guide={guides.close} />
      </header>
      {guides.tabs && (
        <div className="flex h-10.5 flex-none items-center justify-between border-b border-line px-4">
          <DetailTabs tab={tab} onTab={setTab} guide={guides.tabs} />
          {tabAction}
        </div>
      )}
      {panes ? (
        <>
          {banner}
          <div className="min-h-0 flex-1 overflow-y-auto p-4">{(panes[tab] ?? panes.summary)()}</div>
          {footer && (
            <footer className="flex min-h-13 flex-none items-center gap-2 border-t border-line px-4">
              {footer}
            </footer>
          )}
        </>
      ) : problem ? (
        <LoadFailed {...problem} />
      ) : (
        <FieldBones />
      )}
    </aside>
  );
  if (!floats) return panel;
  return createPortal(
    <>
      <div className="fixed inset-0" style={scrimStyle} {...scrimClicks} />
      {panel}
      <DrawerKeys panelRef={panelProps.ref} onClose={onClose} />
    </>,
    document.body,
  );
}

/** Over another screen the record has the keys. Behind the panel, which has to be there first. */
function DrawerKeys({ panelRef, onClose }: { panelRef: RefObject<HTMLElement | null>; onClose: () => void }) {
  useDialogFocus(panelRef);
  useDialogKeys(panelRef, onClose);
  return null;
}
