import { useEffect, useMemo, useRef } from "react";
import { useNavigate } from "react-router";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { BillingCornerControls } from "../frame/billing-corner-controls.tsx";
import type { BillStrip } from "./use-bill-strip.ts";
import { WaitingSales } from "./waiting-sales.tsx";
import "./bill-tabs.css";

interface BillTabsBarProps {
  strip: BillStrip;
  showTabs: boolean;
}

/** The open bills along the upper edge of the screen. */
export function BillTabsBar({ strip, showTabs }: BillTabsBarProps) {
  const { tabs, activeId, canAddTab } = strip;
  const navigate = useNavigate();
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once for each bill, not for each item on it.
  const broughtForward = useMemo(() => tabs.find(({ id }) => id === activeId)?.label, [activeId]);
  return (
    <div className="flex h-(--strip) flex-none items-stretch border-b border-line bg-chrome">
      <IconButton
        icon="back"
        label={translate("billing.tabs.back")}
        guide="billing.tabs.back-btn"
        className="mx-2 self-center"
        onClick={() => void navigate(-1)}
      />
      {!showTabs && (
        <div className="flex min-w-0 items-center">
          <WaitingSales screen="pos" />
        </div>
      )}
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
              onActivate={strip.activate}
              onClose={strip.closeTab}
            />
          ))}
          <IconButton
            icon="plus"
            label={translate("billing.tabs.newBill")}
            title={translate(canAddTab ? "billing.tabs.newBill" : "billing.tabs.tabLimit")}
            guide="billing.tabs.new-tab"
            aria-disabled={!canAddTab || undefined}
            className={classList("mx-1 self-center", !canAddTab && "text-ink-off")}
            onClick={strip.newTab}
          />
        </div>
      )}
      <BillingCornerControls mode="pos" billId={activeId} />
    </div>
  );
}

interface BillTabProps {
  tab: BillStrip["tabs"][number];
  active: boolean;
  onActivate: (id: string) => void;
  onClose: (id: string) => void;
}

function BillTab({ tab, active, onActivate, onClose }: BillTabProps) {
  const { id, label, held, dirty } = tab;
  const tabRef = useRef<HTMLDivElement>(null);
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
