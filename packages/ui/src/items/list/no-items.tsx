/*
 * Tells why the item list is empty and offers the way on. A narrowed list gets a button that
 * clears what narrows it; otherwise the notice invites whoever may manage items to add the first
 * one, which needs a connection.
 */
import { useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import type { ItemRows } from "./use-item-rows.ts";

/** No items: none at all, or none that the search and the filters let through. */
export function NoItems({ list }: { list: ItemRows }) {
  const navigate = useNavigate();
  const canManage = usePermission("inventory.item.manage");
  // The search is trimmed before it is quoted, so one of spaces only leaves the hint empty.
  if (list.isNarrowed) {
    return (
      <ListNotice
        title={translate("inventory.list.noMatch")}
        hint={list.search.trim() && `“${list.search.trim()}”`}
      >
        <Button variant="ghost" onClick={list.showAll}>
          {translate("common.filters.clearAll")}
        </Button>
      </ListNotice>
    );
  }
  // Without the right to manage items the notice stays, but has no button.
  return (
    <ListNotice
      icon="itemBox"
      title={translate("inventory.list.empty")}
      hint={translate("inventory.list.emptyHint")}
    >
      {canManage && (
        <NeedsConnection active={list.isOffline}>
          <Button
            variant="ghost"
            icon="plus"
            onClick={() => void navigate(ITEM_ROUTES.new)}
            guide="inventory.item-list.empty-add-btn"
          >
            {translate("inventory.list.emptyAdd")}
          </Button>
        </NeedsConnection>
      )}
    </ListNotice>
  );
}
