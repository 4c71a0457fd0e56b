import { type Dispatch, type SetStateAction, useRef, useState } from "react";
import { useNavigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { SelectionBar } from "#ui/kit/list/selection-bar.tsx";
import { type MenuEntry, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useMayOpen } from "#ui/session/places.ts";
import { useBulkWrite } from "./bulk-write.tsx";

interface ItemBulkBarProps {
  selected: readonly ItemWithCostResponse[];
  onSelect: Dispatch<SetStateAction<readonly ItemWithCostResponse[]>>;
  isOffline: boolean;
}

/** What can be done with the ticked items. */
export function ItemBulkBar({ selected, onSelect, isOffline }: ItemBulkBarProps) {
  const navigate = useNavigate();
  const canManage = usePermission("inventory.item.manage");
  const mayEdit = useMayOpen(ITEM_ROUTES.bulkEdit);
  const mayAdjust = useMayOpen(ITEM_ROUTES.bulkStock);
  const moreRef = useRef<HTMLButtonElement>(null);
  const [isMenuOpen, setMenuOpen] = useState(false);
  const writeAll = useBulkWrite((gone) => onSelect((items) => items.filter(({ id }) => !gone.includes(id))));
  const goTo = (path: string) => () =>
    void navigate(path, { state: { itemIds: selected.map(({ id }) => id) } });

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
  return (
    <SelectionBar
      count={selected.length}
      label={translate("inventory.list.selected")}
      onClear={() => onSelect([])}
      clearLabel={translate("inventory.list.clearSelection")}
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
          <Button
            ref={moreRef}
            variant="ghost"
            aria-haspopup="menu"
            aria-expanded={isMenuOpen}
            onClick={() => setMenuOpen(!isMenuOpen)}
            guide="inventory.item-list.bulk-more"
          >
            {translate("inventory.list.bulkMore")}
            <Icon name="chevronUp" size={12} />
          </Button>
        )}
      </NeedsConnection>
      <MenuPopover
        anchorRef={moreRef}
        open={isMenuOpen}
        onClose={() => setMenuOpen(false)}
        label={translate("inventory.list.bulkMore")}
        items={more}
      />
    </SelectionBar>
  );
}
