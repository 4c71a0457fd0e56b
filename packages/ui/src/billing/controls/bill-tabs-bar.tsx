/*
 * Draws the strip of open bills: a way back, the tabs, a button for a new bill and the corner
 * controls. It keeps no record of the bills itself; the tabs and the active id come in as props,
 * and a click goes out through a callback, after which the parent passes the new state down. The
 * label read out to screen readers is taken when activeId changes and then held, so that adding
 * goods to the bill in front doesn't announce it again. With a single tab nothing is announced.
 */
import { useEffect, useMemo, useRef } from "react";
import { useNavigate } from "react-router";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { BillingCornerControls } from "./billing-corner-controls.tsx";
import type { BillingModeSwitchProps } from "./billing-mode-switch.tsx";
import "./bill-tabs.css";

export interface OpenBillTab {
  /**
   * Serves as React key, as DOM id of the tab button and as an entry in the space-separated
   * aria-owns list, so it must be unique in the page and hold no spaces.
   */
  id: string;
  label: string;
  /** Laid aside with goods on it. */
  held: boolean;
  /** In front, with goods on it. */
  dirty: boolean;
  /** Its save goes on beside the next bills: it opens again when the server has answered. */
  isSaving?: boolean;
}

interface BillTabsBarProps extends BillingModeSwitchProps {
  tabs: readonly OpenBillTab[];
  activeId: string;
  onActivate: (id: string) => void;
  onNewBill: () => void;
  onCloseTab: (id: string) => void;
  /**
   * Counts as true when left out. False greys the new-bill button but leaves it in place.
   */
  canAddTab?: boolean;
  /**
   * Counts as true when left out. False takes away the tabs and the new-bill button together,
   * while the back button and the corner controls stay.
   */
  showTabs?: boolean;
}

/** The open bills along the upper edge of the screen. */
export function BillTabsBar(props: BillTabsBarProps) {
  const { tabs, activeId, onActivate, onCloseTab, showTabs = true, mode, billId } = props;
  const navigate = useNavigate();
  const back = translate("billing.tabs.back");
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once for each bill, not for each item on it.
  const broughtForward = useMemo(() => tabs.find(({ id }) => id === activeId)?.label, [activeId]);
  return (
    <div className="flex h-(--strip) flex-none items-stretch border-b border-line bg-chrome">
      <button
        type="button"
        title={back}
        aria-label={back}
        className={classList(ICON_BUTTON_CLASS, "mx-2 self-center")}
        onClick={() => void navigate(-1)}
        {...guideId("billing.tabs.back-btn")}
      >
        <Icon name="back" />
      </button>
      {showTabs && (
        <div className="bill-tabs">
          {/* Owns the tabs alone: their close buttons stand among them. */}
          <div role="tablist" aria-owns={tabs.map(({ id }) => id).join(" ")} />
          {/* The keys that change the bill leave the focus in the search. */}
          <span role="status" className="sr-only">
            {tabs.length > 1 && broughtForward}
          </span>
          {tabs.map((tab) => (
            <BillTab
              key={tab.id}
              tab={tab}
              active={tab.id === activeId}
              onActivate={onActivate}
              onClose={onCloseTab}
            />
          ))}
          <NewTabButton enabled={props.canAddTab ?? true} onNewBill={props.onNewBill} />
        </div>
      )}
      <BillingCornerControls mode={mode} billId={billId} />
    </div>
  );
}

interface BillTabProps {
  tab: OpenBillTab;
  active: boolean;
  onActivate: (id: string) => void;
  onClose: (id: string) => void;
}

function BillTab({ tab, active, onActivate, onClose }: BillTabProps) {
  const { id, label, held, dirty } = tab;
  const tabRef = useRef<HTMLDivElement>(null);
  // Runs on mount and when active changes, so a tab brought forward by a key or opened beyond the
  // edge comes into view. With "nearest" a tab that is already in full view doesn't move.
  useEffect(() => {
    if (active) tabRef.current?.scrollIntoView({ block: "nearest", inline: "nearest" });
  }, [active]);
  return (
    <div
      ref={tabRef}
      title={held ? translate("billing.tabs.onHoldTitle") : undefined}
      className={classList("bill-tab", active && "bill-tab-active", held && "bill-tab-held")}
    >
      <button
        type="button"
        role="tab"
        id={id}
        aria-selected={active}
        className="flex h-full min-w-0 items-center gap-1.5 pl-3"
        onClick={() => {
          // A click on the tab in front is dropped here, so onActivate is not called for the bill
          // that is already active.
          if (!active) onActivate(id);
        }}
        {...guideId("billing.tabs.bill-tab")}
      >
        <Icon name="receipt" />
        {(held || dirty) && <span className="size-1.5 flex-none rounded-full bg-current text-warning-ink" />}
        <span className="max-w-44 truncate">{label}</span>
      </button>
      <button
        type="button"
        aria-label={`${translate("common.close")} - ${label}`}
        className="bill-tab-close"
        onClick={() => onClose(id)}
        {...guideId("billing.tabs.close-tab")}
      >
        <Icon name="close" size={12} />
      </button>
    </div>
  );
}

/**
 * Marked with aria-disabled and not with disabled, so the button can still take the focus and its
 * title can tell that the tab limit is reached. Clicks therefore still arrive, and the handler has
 * to check enabled itself.
 */
function NewTabButton({ enabled, onNewBill }: { enabled: boolean; onNewBill: () => void }) {
  return (
    <button
      type="button"
      title={translate(enabled ? "billing.tabs.newBill" : "billing.tabs.tabLimit")}
      aria-label={translate("billing.tabs.newBill")}
      aria-disabled={!enabled || undefined}
      className={classList(ICON_BUTTON_CLASS, "mx-1 self-center", !enabled && "text-ink-off")}
      onClick={() => {
        if (enabled) onNewBill();
      }}
      {...guideId("billing.tabs.new-tab")}
    >
      <Icon name="plus" />
    </button>
  );
}
