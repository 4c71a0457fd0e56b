import { type ReactNode, useLayoutEffect, useRef } from "react";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { CloseButton } from "#ui/kit/overlay/close-button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { Avatar } from "./avatar.tsx";

interface RecordProfileProps<Tab extends string> {
  name: string;
  /** Under the name: phone and badges. */
  facts: ReactNode;
  actions: ReactNode;
  tabs: readonly { tab: Tab; label: string }[];
  tab: Tab;
  onTab: (tab: Tab) => void;
  /** Only the first tab can be shown. */
  isOffline?: boolean;
  onClose: () => void;
  /** On to the next record of the list behind, or back to the one before. */
  onStep?: ((by: 1 | -1) => void) | undefined;
  /** "customers.customer-modal" */
  guide: string;
  children: ReactNode;
}

/** A customer or supplier over the list or document that it was opened from. */
export function RecordProfile<Tab extends string>(props: RecordProfileProps<Tab>) {
  const { name, facts, actions, tabs, tab, onTab, isOffline = false, onClose, onStep } = props;
  const { guide, children } = props;
  return (
    <Modal
      bare
      onClose={onClose}
      ariaLabel={name}
      panelClassName="flex h-[min(35.5rem,calc(100vh-2rem))] w-[min(55rem,calc(100vw-2rem))] flex-col"
    >
      <header className="flex flex-none items-center gap-3 px-4 pt-3 pb-2">
        <Avatar name={name} />
        <div className="min-w-0 flex-1">
          <h2 className="truncate text-title font-semibold" title={name}>
            {name}
          </h2>
          <div className="flex items-center gap-2 text-label text-ink-3">{facts}</div>
        </div>
        <div className="flex flex-none items-center gap-1">{actions}</div>
        <CloseButton onClick={onClose} />
      </header>
      <RecordTabs onStep={onStep}>
        {tabs.map(({ tab: id, label }, index) => (
          <NeedsConnection key={id} active={isOffline && index > 0}>
            <TabPill
              label={label}
              active={tab === id}
              onClick={() => onTab(id)}
              guide={`${guide}.tab-${id}`}
            />
          </NeedsConnection>
        ))}
      </RecordTabs>
      <div className="flex min-h-0 flex-1 flex-col">{children}</div>
    </Modal>
  );
}

interface RecordTabsProps {
  onStep: ((by: 1 | -1) => void) | undefined;
  children: ReactNode;
}

/** The tabs of a record over its list, with the keys that leaf on to its neighbours. */
export function RecordTabs({ onStep, children }: RecordTabsProps) {
  const tabsRef = useRef<HTMLDivElement>(null);
  // Not on the first button above them, which would edit, pay or record with the next Enter.
  useLayoutEffect(() => tabsRef.current?.querySelector("button")?.focus(), []);
  return (
    <div
      ref={tabsRef}
      role="tablist"
      className="flex h-9.5 flex-none border-b border-line px-4"
      onKeyDown={(event) => {
        const by = event.key === "ArrowDown" ? 1 : event.key === "ArrowUp" ? -1 : null;
        if (by === null) return moveFocusByArrows(event);
        event.preventDefault();
        onStep?.(by);
      }}
    >
      {children}
    </div>
  );
}

/** What a tab says that has nothing to show. */
export const ProfileNote = ({ children }: { children: ReactNode }) => (
  <p className="p-4 text-ink-3">{children}</p>
);
