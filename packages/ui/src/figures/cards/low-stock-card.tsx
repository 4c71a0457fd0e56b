/*
 * Shows a short list of stock that is running out, with optional links to the full list and to a
 * new purchase order. `LowStockCard` draws the frame at once, while `LowStockRows` reads the
 * alerts and settles between error, loading, nothing to order and the rows. With no rows,
 * `NothingToOrder` tells a shop without items from one with enough stock.
 */
import { useNavigate } from "react-router";
import type { StockAlertItem } from "#shared/commerce/stock.ts";
import { api } from "#ui/api/endpoints.ts";
import { useActiveItemCount } from "#ui/data/items.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { useMayOpen, useWayTo } from "#ui/session/places.ts";
import { CardSection, DetailsLink, SectionNote, TextLink } from "../card-section.tsx";
import { LOW_STOCK_CARD_LIMIT, stockToOrder } from "../short-lists.ts";

interface LowStockCardProps {
  title: string;
  meta?: string;
  guide: string;
  /** Leads to the whole list, and to an order: nothing for who stands at the counter. */
  details?: { onOpen: () => void; guide: string };
}

/** What to order first. */
export function LowStockCard({ details, ...section }: LowStockCardProps) {
  // When no way to the new order page is given, that link is left out and the details link stays.
  // Both need `details`.
  const order = useWayTo()(PURCHASE_ORDER_ROUTES.new);
  return (
    <CardSection
      {...section}
      link={
        details && (
          <>
            {order && (
              <TextLink
                label={translate("dashboard.orderStock")}
                onOpen={order}
                guide="dashboard.home.order-stock"
              />
            )}
            <DetailsLink {...details} />
          </>
        )
      }
    >
      <LowStockRows />
    </CardSection>
  );
}

function LowStockRows() {
  const { data, isError } = useRead(api.stock.alerts);
  // The error is tested first, so it replaces the list even if `data` is present.
  if (isError) return <SectionNote failed>{translate("common.errorGeneric")}</SectionNote>;
  if (!data) return <SectionNote>{translate("common.loading")}</SectionNote>;
  // The cut comes after `stockToOrder` has worked on both lists, so its order decides which items
  // are kept.
  const rows = stockToOrder(data.outOfStock, data.lowStock).slice(0, LOW_STOCK_CARD_LIMIT);
  if (rows.length === 0) return <NothingToOrder />;
  return (
    <ul>
      {rows.map(({ item, isOut }) => (
        <LowStockRow key={item.itemId} item={item} isOut={isOut} />
      ))}
    </ul>
  );
}

/** A shop without items has none that is above its level either: it is led to the first one. */
function NothingToOrder() {
  const navigate = useNavigate();
  const mayAdd = useMayOpen(ITEM_ROUTES.new);
  // Compared with 0 exactly: while the count is undefined the shop is not taken for empty, and the
  // plain note is shown without a link to add items.
  const isEmptyShop = useActiveItemCount().data === 0;
  return (
    <>
      <SectionNote>{translate(isEmptyShop ? "inventory.list.empty" : "dashboard.lowStockNone")}</SectionNote>
      {isEmptyShop && mayAdd && (
        <TextLink
          label={translate("inventory.list.emptyAdd")}
          onOpen={() => void navigate(ITEM_ROUTES.new)}
        />
      )}
    </>
  );
}

/**
 * An unknown stock is written as 0. The alert level follows after a slash, and only null hides it,
 * so a level of 0 is shown.
 */
const LowStockRow = ({ item, isOut }: { item: StockAlertItem; isOut: boolean }) => (
  <li className="flex h-6.5 items-center gap-2">
    <span className="min-w-0 flex-1 truncate" title={item.name}>
      {item.name}
    </span>
    <span className={classList("flex-none font-medium", isOut ? "text-danger-ink" : "text-warning-ink")}>
      {formatQty(item.currentStock ?? 0)} {translate("dashboard.lowStockLeft")}
    </span>
    {item.lowStockAlertQty !== null && (
      <span className="flex-none text-label text-ink-3">/ {formatQty(item.lowStockAlertQty)}</span>
    )}
  </li>
);
