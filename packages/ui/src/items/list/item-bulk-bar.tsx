/*
 * Shows a bar of actions while items are ticked. The ticks live in a store that holds ids; `seen`
 * turns them back into items for archiving and deleting, while labels and bulk edits get the bare
 * ids through the router state. Permissions decide which entries the menu has, and being offline
 * is passed to the wrapper around the buttons.
 */
import { useNavigate } from "react-router";
import { useStore } from "zustand";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { SelectionBar } from "#ui/kit/list/selection-bar.tsx";
import { type Ticks, untick } from "#ui/kit/list/ticks.tsx";
import { type MenuEntry, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useMayOpen } from "#ui/session/places.ts";
import { useBulkWrite } from "./bulk-write.tsx";

interface ItemBulkBarProps {
  ticks: Ticks;
  /** By their ids, all that the list has shown: the next search may have left out what is ticked. */
  seen: ReadonlyMap<string, ItemWithCostResponse>;
  isOffline: boolean;
}

/** What can be done with the ticked items. */
export function ItemBulkBar({ ticks, seen, isOffline }: ItemBulkBarProps) {
  const ids = useStore(ticks);
  const navigate = useNavigate();
  const canManage = usePermission("inventory.item.manage");
  const mayEdit = useMayOpen(ITEM_ROUTES.bulkEdit);
  const mayAdjust = useMayOpen(ITEM_ROUTES.bulkStock);
  const menu = usePopover();
  // Is handed the ids that are gone and unticks them, so the bar disappears once none is left.
  const writeAll = useBulkWrite((gone) => gone.forEach((id) => void untick(ticks, id)));
  // Stands after the hooks, which must run in the same order on every render.
  if (ids.length === 0) return null;
  // An id that `seen` lacks gives an empty array, which `flatMap` drops, so `selected` can be
  // shorter than `ids`.
  const selected = ids.flatMap((id) => seen.get(id) ?? []);
  const goTo = (path: string) => () => void navigate(path, { state: { itemIds: ids } });

  // Takes several entries at once, so the separator comes and goes with the two actions below it.
  const offered = (isOffered: boolean, ...entries: MenuEntry[]) => (isOffered ? entries : []);
  const more: MenuEntry[] = [
    ...offered(mayEdit, {
      label: translate("inventory.list.bulkEdit"),
      icon: "edit",
      onSelect: goTo(ITEM_ROUTES.bulkEdit),
    }),
    ...offered(mayAdjust, {
      label: translate("inventory.list.bulkStock"),
      icon: "item",
      onSelect: goTo(ITEM_ROUTES.bulkStock),
    }),
    ...offered(
      canManage,
      { kind: "separator" },
      {
        label: translate("common.record.archive"),
        icon: "inventory",
        onSelect: () => void writeAll("archive", selected),
      },
      {
        label: translate("common.delete"),
        icon: "trash",
        danger: true,
        onSelect: () => void writeAll("delete", selected),
      },
    ),
  ];
  // Clearing passes true to replace the state; otherwise zustand would merge the empty array into
  // the old ids and they would stay.
  return (
    <SelectionBar
      count={ids.length}
      onClear={() => ticks.setState([], true)}
      guide="inventory.item-list.bulk-pill"
      clearGuide="inventory.item-list.bulk-close"
    >
      <NeedsConnection active={isOffline} className="gap-2">
        <Button
          variant="ghost"
          icon="tag"
          onClick={goTo(ITEM_ROUTES.labels)}
          guide="inventory.item-list.bulk-print-labels"
        >
          {translate("inventory.list.printLabels")}
        </Button>
        {more.length > 0 && (
          <Button {...menu.button} variant="ghost" aria-haspopup="menu" guide="inventory.item-list.bulk-more">
            {translate("inventory.list.bulkMore")}
            <Icon name="chevronUp" size={12} />
          </Button>
        )}
      </NeedsConnection>
      <MenuPopover {...menu.panel} label={translate("inventory.list.bulkMore")} items={more} />
    </SelectionBar>
  );
}
