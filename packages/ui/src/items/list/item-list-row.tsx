/*
 * Draws one item as a table row: checkbox, avatar, the chosen columns and the action buttons. A
 * click on the row focuses it and reports the item's id through onOpen, while ticking and the
 * stock, archive and delete actions go up through their own callbacks. Editing, duplicating and
 * printing labels navigate from here directly. The row keeps no state, so selection and the
 * current mark come from the parent.
 */
import { type ComponentProps, memo } from "react";
import { useNavigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { ColumnCells } from "#ui/kit/list/columns.tsx";
import { focusKeyboardRow, walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import type { MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ItemAvatar } from "../item-avatar.tsx";
import { itemNameOf, type ListedItem } from "./columns.tsx";

/** What is done with one item over the list. */
export type ItemActionKind = "in" | "out" | "archive" | "delete";

/**
 * The memo below compares these props one by one by identity. The parent must therefore pass the
 * same columns array and the same callbacks from render to render; a new arrow function each time
 * would redraw all the rows.
 */
interface ItemListRowProps extends ListedItem {
  columns: ComponentProps<typeof ColumnCells<ListedItem>>["columns"];
  canManage: boolean;
  isOffline: boolean;
  isSelected: boolean;
  onSelect: (item: ItemWithCostResponse) => void;
  /** The item that was opened last. */
  isCurrent: boolean;
  onOpen: (id: string) => void;
  onAction: (action: ItemActionKind, item: ItemWithCostResponse) => void;
}

/** Drawn again only when something of its own changes: a list may have grown to thousands. */
export const ItemListRow = memo(function ItemListRow(props: ItemListRowProps) {
  const { item, columns, categoryName, branch, isOffline, isSelected, onSelect, isCurrent, onOpen } = props;
  const name = itemNameOf(item);
  // The checkbox cell stops its click from bubbling. Without that, ticking an item would also run
  // the row's onClick and open it.
  return (
    <TableRow
      selected={isSelected}
      current={isCurrent}
      className="group cursor-default"
      onClick={(event) => {
        // Focus moves to the row before the item opens, so that later key presses start at this
        // row and reach walkFromRow.
        focusKeyboardRow(event.currentTarget);
        onOpen(item.id);
      }}
      onKeyDown={walkFromRow}
    >
      <TableCell className="pr-0!" onClick={(event) => event.stopPropagation()}>
        <CheckboxInput
          aria-label={`${translate("inventory.list.selectItem")} - ${name}`}
          className="align-middle"
          checked={isSelected}
          onChange={() => onSelect(item)}
        />
      </TableCell>
      <TableCell>
        <ItemAvatar name={name} imageUrl={item.imageUrl} />
      </TableCell>
      <ColumnCells columns={columns} row={{ item, categoryName, branch }} />
      <RowActionsCell of={name}>
        <NeedsConnection active={isOffline}>
          <RowActions {...props} />
        </NeedsConnection>
      </RowActionsCell>
    </TableRow>
  );
});

function RowActions({ item, canManage, onAction }: ItemListRowProps) {
  const navigate = useNavigate();
  // Adjusting stock is a right apart from canManage: someone with only this right gets the two
  // stock buttons, but no edit button and no manage entries. Items that don't track inventory have
  // no stock buttons for anyone.
  const mayAdjust = usePermission("inventory.stock.adjust");
  // Archive is left out for an item that is already archived, so that item has three entries here,
  // separator included, and others have four.
  const manage: MenuEntry[] = [
    {
      label: translate("common.rowDuplicate"),
      icon: "duplicate",
      // Only the id travels in the router state; the form has to get the item's data by itself.
      onSelect: () => void navigate(ITEM_ROUTES.new, { state: { duplicateOf: item.id } }),
    },
    { kind: "separator" },
    {
      label: translate("common.delete"),
      icon: "trash",
      danger: true,
      // Nothing is deleted here: the parent receives the action and the item and decides what
      // follows.
      onSelect: () => onAction("delete", item),
    },
    ...(item.status === "archived"
      ? []
      : [
          {
            label: translate("common.rowArchive"),
            icon: "inventory",
            onSelect: () => onAction("archive", item),
          } as const,
        ]),
  ];
  return (
    <>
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
            // The labels route takes a list of ids, so a single item goes as a list of one.
            onSelect: () => void navigate(ITEM_ROUTES.labels, { state: { itemIds: [item.id] } }),
          },
          ...(canManage ? manage : []),
        ]}
      />
    </>
  );
}
