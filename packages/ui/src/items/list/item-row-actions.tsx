/*
 * Draws the buttons at the end of one item's row and the menu beside them. Editing, duplicating
 * and printing a barcode lead to another page and are done here by navigating; stock in, stock
 * out, archive and delete are only reported through onAction, so the owner of the list must carry
 * them out. Two rights decide what is drawn: canManage comes from the parent, the right to adjust
 * stock is read here.
 */
import { useNavigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import type { MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";

/** What is done with one item over the list. */
export type ItemActionKind = "in" | "out" | "archive" | "delete";

interface ItemRowActionsProps {
  item: ItemWithCostResponse;
  canManage: boolean;
  isOffline: boolean;
  onAction: (action: ItemActionKind, item: ItemWithCostResponse) => void;
}

/** At the end of its row. */
export function ItemRowActions({ item, canManage, isOffline, onAction }: ItemRowActionsProps) {
  const navigate = useNavigate();
  const mayAdjust = usePermission("inventory.stock.adjust");
  // Built whether or not it is used: the spread into RowMenu below leaves it out without
  // canManage, so the menu then holds the barcode entry alone.
  const manage: MenuEntry[] = [
    {
      label: translate("common.rowDuplicate"),
      icon: "duplicate",
      // The id travels in the router's state, not in the address.
      onSelect: () => void navigate(ITEM_ROUTES.new, { state: { duplicateOf: item.id } }),
    },
    { kind: "separator" },
    {
      label: translate("common.delete"),
      icon: "trash",
      danger: true,
      onSelect: () => onAction("delete", item),
    },
    ...(item.status === "archived"
      ? []
      : [
          {
            label: translate("common.rowArchive"),
            icon: "inventory",
            // Reached only while the item is not archived; an archived one spreads an empty list
            // here, and its menu ends with delete.
            onSelect: () => onAction("archive", item),
          } as const,
        ]),
  ];
  return (
    <NeedsConnection active={isOffline}>
      {canManage && (
        <IconButton
          label={translate("common.rowEdit")}
          icon="edit"
          guide="inventory.item-list.row-edit-btn"
          onClick={() => void navigate(ITEM_ROUTES.edit(item.id))}
        />
      )}
      {mayAdjust && item.trackInventory && (
        <>
          <IconButton
            label={translate("inventory.adjust.in")}
            icon="stockIn"
            guide="inventory.item-list.row-stock-in-btn"
            onClick={() => onAction("in", item)}
          />
          <IconButton
            label={translate("inventory.adjust.out")}
            icon="stockOut"
            guide="inventory.item-list.row-stock-out-btn"
            onClick={() => onAction("out", item)}
          />
        </>
      )}
      <RowMenu
        guide="inventory.item-list.row-more-btn"
        items={[
          {
            label: translate("common.rowPrintBarcode"),
            icon: "barcode",
            // The state takes a list of ids, so a single item goes as a list of one.
            onSelect: () => void navigate(ITEM_ROUTES.labels, { state: { itemIds: [item.id] } }),
          },
          ...(canManage ? manage : []),
        ]}
      />
    </NeedsConnection>
  );
}
