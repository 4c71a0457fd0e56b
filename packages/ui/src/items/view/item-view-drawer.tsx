/*
 * Shows one item in a dialog with a tab each for its overview, stock ledger, prices and activity.
 * The drawer reads the item and chooses between the item, a placeholder and a failure; ItemView
 * holds the chosen tab, and TabBody draws it. Arrow keys step through the list behind as long as
 * the focus is in the head, which is why the tab strip takes the focus when it appears. With a
 * stale record only the overview is open.
 */
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { ActivityPanel } from "#ui/activity/activity-panel.tsx";
import { useItemView } from "#ui/data/items.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { FieldBones } from "#ui/kit/record/field-bones.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { useCategoryName } from "../use-category-name.ts";
import { ItemOverview } from "./item-overview.tsx";
import { ItemViewHeader } from "./item-view-header.tsx";
import { PriceHistory } from "./price-history.tsx";
import { StockLayers } from "./stock-layers.tsx";
import { StockLedger } from "./stock-ledger.tsx";

/**
 * A new tab needs its name here, a row in TABS and a case in TabBody, which has no default.
 */
type ItemViewTab = "overview" | "ledger" | "prices" | "activity";

interface ItemViewDrawerProps {
  itemId: string;
  onClose: () => void;
  canManage: boolean;
  canSeeCost: boolean;
  /**
   * Read once, when the item's view is mounted; a later change has no effect on the tab shown.
   */
  initialTab?: ItemViewTab;
  /** Replaces the way to the item's form. */
  onEdit?: () => void;
  /** Before it closes for good. */
  onDeleted?: () => void;
  /** On to the next item of the list that it was opened from, or back. */
  onStep?: (by: 1 | -1) => void;
}

/** Everything about one item, also while the server is away. */
export function ItemViewDrawer({ itemId, onClose, onStep, ...view }: ItemViewDrawerProps) {
  const { data: read, isPending, error, refetch } = useAnswer(null, useItemView(itemId));
  // Names the dialog while there is no item to name it, and is the title of a failure.
  const unread = isPending ? "common.loading" : "inventory.form.loadError";
  const step = (event: KeyboardEvent<HTMLElement>) => {
    // Null for other keys. Both 1 and -1 are truthy, so the check below drops only those.
    const by = event.key === "ArrowDown" ? 1 : event.key === "ArrowUp" ? -1 : null;
    // React passes events on from dialogs opened inside this one, even if their elements lie
    // elsewhere in the page. Hence the target must also be contained in this element.
    const target = event.target instanceof HTMLElement ? event.target : null;
    // Below the tabs the same keys scroll, and dialogs above this one have their own use for them.
    const isOnTop = target?.closest("[data-item-head]") && event.currentTarget.contains(target);
    if (!by || !isOnTop || event.defaultPrevented || !onStep) return;
    // Only once a step is certain: in other cases the key keeps what the browser does with it.
    event.preventDefault();
    onStep(by);
  };
  // An error counts only if nothing was read: a record that is there, even a stale one, stays in
  // view.
  return (
    <Modal
      bare
      onClose={onClose}
      ariaLabel={read ? read.data.displayName || read.data.name : translate(unread)}
      panelClassName="h-140 w-[min(53.75rem,calc(100vw-2rem))] overflow-hidden"
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the controls inside. */}
      <div className="flex h-full flex-col" onKeyDown={step}>
        {read && <ItemView {...view} item={read.data} isOffline={read.stale} onClose={onClose} />}
        {isPending && <FieldBones />}
        {!read && !isPending && (
          <LoadFailed title={translate(unread)} error={error} refetch={refetch}>
            <Button variant="ghost" onClick={onClose}>
              {translate("common.close")}
            </Button>
          </LoadFailed>
        )}
      </div>
    </Modal>
  );
}

/**
 * The record stands in for the id, and stepping stays with the drawer, which catches the keys.
 */
interface ItemViewProps extends Omit<ItemViewDrawerProps, "itemId" | "onStep"> {
  item: ItemWithCostResponse;
  isOffline: boolean;
}

function ItemView({ item, isOffline, initialTab = "overview", canSeeCost, ...header }: ItemViewProps) {
  // Not tied to the item: while this component stays mounted, a step to the next item keeps the
  // tab. The panel below is keyed by the item, so its body and scroll position start afresh.
  const [chosen, setChosen] = useState(initialTab);
  // The choice is overruled, not forgotten: whoever had the ledger open sees the overview while
  // offline, and the ledger again afterwards.
  const tab = isOffline ? "overview" : chosen;
  return (
    <>
      <div data-item-head="" className="flex-none">
        <ItemViewHeader {...header} item={item} isOffline={isOffline} />
        <ItemViewTabs tab={tab} onTab={setChosen} isOffline={isOffline} />
      </div>
      <div key={item.id} role="tabpanel" className="flex min-h-0 flex-1 flex-col overflow-y-auto">
        <TabBody tab={tab} item={item} canSeeCost={canSeeCost} isOffline={isOffline} />
      </div>
    </>
  );
}

/**
 * In the order of the strip. The literal types let each row's tab be passed on as an ItemViewTab.
 */
const TABS = [
  { tab: "overview", labelKey: "inventory.view.tabOverview" },
  { tab: "ledger", labelKey: "inventory.ledger.title" },
  { tab: "prices", labelKey: "inventory.view.tabPrices" },
  { tab: "activity", labelKey: "inventory.view.tabActivity" },
] as const;

interface ItemViewTabsProps {
  tab: ItemViewTab;
  onTab: (tab: ItemViewTab) => void;
  isOffline: boolean;
}

function ItemViewTabs({ tab: shown, onTab, isOffline }: ItemViewTabsProps) {
  const seesActivity = usePermission("activity.view");
  // Serves to find the selected tab, which takes the focus on mount. That puts the focus inside
  // the head, where the arrow keys step from the start.
  const stripRef = useRef<HTMLDivElement>(null);
  // Not on the first button, which changes the stock.
  useLayoutEffect(() => stripRef.current?.querySelector<HTMLElement>('[aria-selected="true"]')?.focus(), []);
  // Activity is left out without the permission. Offline, the tabs other than the overview are
  // marked as needing a connection, in line with the tab that ItemView forces.
  return (
    <div ref={stripRef} role="tablist" className="flex h-10 border-b border-line px-4">
      {TABS.filter(({ tab }) => tab !== "activity" || seesActivity).map(({ tab, labelKey }) => (
        <NeedsConnection key={tab} active={isOffline && tab !== "overview"}>
          <TabPill
            label={translate(labelKey)}
            active={tab === shown}
            onClick={() => onTab(tab)}
            guide={`inventory.item-view.tab-${tab}`}
          />
        </NeedsConnection>
      ))}
    </div>
  );
}

interface TabBodyProps {
  tab: ItemViewTab;
  item: ItemWithCostResponse;
  canSeeCost: boolean;
  isOffline: boolean;
}

function TabBody({ tab, item, canSeeCost, isOffline }: TabBodyProps) {
  // Used by the overview alone, but a hook can't be called inside a case.
  const categoryName = useCategoryName();
  switch (tab) {
    case "overview":
      return (
        <ItemOverview
          item={item}
          categoryName={categoryName(item.categoryId)}
          canSeeCost={canSeeCost}
          offline={isOffline}
        />
      );
    case "ledger":
      // An empty display name falls back to the plain name too, as it does in the dialog's label.
      return (
        <StockLedger
          itemId={item.id}
          itemName={item.displayName || item.name}
          uom={item.uom}
          trackInventory={item.trackInventory}
        />
      );
    case "prices":
      return (
        <>
          <StockLayers item={item} />
          <h3 className="mt-4 border-t border-line px-4 pt-4 pb-2 font-semibold">
            {translate("inventory.priceHistory.title")}
          </h3>
          <PriceHistory item={item} />
        </>
      );
    case "activity":
      return <ActivityPanel entityType="item" entityId={item.id} />;
  }
}
