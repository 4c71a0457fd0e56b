/*
 * Draws the strip at the top of an item's view, with its name, code, status and the actions open
 * to this user. Adjusting stock depends on a permission and on the item being tracked, while
 * editing and deleting depend on what the parent passes in. The parent may swap the item without
 * unmounting the header, so the dialog state and the abort signal are both tied to the item's id.
 * Deleting goes through `putAway`, and the parent hears of it once that has come back with a yes.
 */
import { useEffect, useRef, useState } from "react";
import { useNavigate } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ItemAvatar } from "../item-avatar.tsx";
import { putAway } from "../put-away.tsx";
import { StockAdjustDialog } from "../stock-adjust-dialog.tsx";

interface ItemViewHeaderProps {
  item: ItemWithCostResponse;
  isOffline: boolean;
  canManage: boolean;
  /**
   * When given, it takes the place of the route to the edit page, and it makes the edit button
   * show even without `canManage`.
   */
  onEdit?: () => void;
  onDeleted?: () => void;
  onClose: () => void;
}

/** Which item it is, and what can be done with it. */
export function ItemViewHeader(props: ItemViewHeaderProps) {
  const { item, isOffline, canManage, onEdit, onDeleted, onClose } = props;
  const navigate = useNavigate();
  const mayAdjust = usePermission("inventory.stock.adjust");
  // The next item may come in below an open question or dialog, which is not about that one.
  const [adjustedId, setAdjustedId] = useState<string | null>(null);
  // Lets `askDelete` pick up, at the moment of the click, the signal that belongs to the item then
  // on screen.
  const shown = useRef<AbortController>(null);
  // An aborted signal cannot be used again, so each id gets a controller of its own. The cleanup
  // runs when the id changes and on unmount. If sugar gives way to salt, sugar's signal is aborted
  // with sugar's id as the reason, and salt starts with a fresh one.
  useEffect(() => {
    const controller = new AbortController();
    shown.current = controller;
    return () => controller.abort(item.id);
  }, [item.id]);
  const askDelete = async () => {
    const isGone = await putAway({
      way: "delete",
      item,
      guide: "inventory.item-view.confirm-delete-btn",
      until: shown.current?.signal,
    });
    // Without a deletion the view stays open and neither callback runs.
    if (!isGone) return;
    onDeleted?.();
    onClose();
  };
  // An empty display name falls back to the plain name as well, which `??` would not do.
  const name = item.displayName || item.name;
  const isActive = item.status === "active";

  return (
    <header className="flex h-15.5 items-center gap-2 border-b border-line pr-3 pl-4">
      <ItemAvatar
        name={name}
        imageUrl={item.imageUrl}
        className="size-10 rounded-(--radius)"
        icon="itemBox"
      />
      <div className="mr-2 min-w-0 flex-1">
        <h2 title={name} className="truncate text-title font-semibold">
          {name}
        </h2>
        <div className="flex items-center gap-2">
          <span className="input-mono truncate text-label text-ink-3">{item.itemCode}</span>
          <ToneBadge dot tone={isActive ? "success" : "neutral"} className="h-4!">
            {translate(isActive ? "words.active" : "words.inactive")}
          </ToneBadge>
        </div>
      </div>
      {mayAdjust && item.trackInventory && (
        <NeedsConnection active={isOffline}>
          <Button
            variant="ghost"
            onClick={() => setAdjustedId(item.id)}
            guide="inventory.item-view.adjust-stock-btn"
          >
            {translate("inventory.view.updateStock")}
          </Button>
        </NeedsConnection>
      )}
      <Button
        variant="ghost"
        onClick={() => {
          // The view is closed before the route changes. The label page receives the item as a
          // list of one id in the route state.
          onClose();
          void navigate(ITEM_ROUTES.labels, { state: { itemIds: [item.id] } });
        }}
        guide="inventory.item-view.print-label-btn"
      >
        {translate("inventory.view.printLabel")}
      </Button>
      {(canManage || onEdit) && (
        <NeedsConnection active={isOffline}>
          <Button
            variant="ghost"
            icon="edit"
            onClick={onEdit ?? (() => void navigate(ITEM_ROUTES.edit(item.id)))}
            guide="inventory.item-view.edit-btn"
          >
            {translate("inventory.form.editTitle")}
          </Button>
        </NeedsConnection>
      )}
      {canManage && (
        <NeedsConnection active={isOffline}>
          <Button variant="danger" onClick={() => void askDelete()} guide="inventory.item-view.delete-btn">
            {translate("common.delete")}
          </Button>
        </NeedsConnection>
      )}
      <PlainButton
        aria-label={translate("common.close")}
        title={translate("common.close")}
        className="close-button"
        onClick={onClose}
        guide="inventory.item-view.close-btn"
      >
        <Icon name="close" />
      </PlainButton>
      {adjustedId === item.id && <StockAdjustDialog item={item} onClose={() => setAdjustedId(null)} />}
    </header>
  );
}
