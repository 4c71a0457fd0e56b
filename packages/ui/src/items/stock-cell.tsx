/*
 * Shows an item's stock in a list: the figure with its short unit, and a badge before it when the
 * stock is low or out. Badge and colour both follow stockStatus, which is taken as given and not
 * worked out from the figure.
 */
import type { ItemStockStatus } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";

/** Colours a stock figure where someone has to act on it. */
export const STOCK_TONE_CLASSES: Readonly<Record<ItemStockStatus, string>> = {
  in: "",
  low: "text-warning-ink",
  out: "text-danger-ink",
};

/**
 * Has no entry for "in", so that status must be ruled out before the lookup.
 */
const BADGES = {
  low: { tone: "warning", labelKey: "inventory.list.stockLow" },
  out: { tone: "error", labelKey: "inventory.list.stockOut" },
} as const;

interface StockCellProps {
  currentStock: string | null;
  stockStatus: ItemStockStatus | null;
  uom: string;
}

export function StockCell({ currentStock, stockStatus, uom }: StockCellProps) {
  // A missing figure or status gives a bare dash without a unit. A stock of "0" is a string, not
  // null, and is shown.
  if (currentStock === null || stockStatus === null) return <span className="text-ink-3">-</span>;
  const badge = stockStatus === "in" ? null : BADGES[stockStatus];
  return (
    <span className="inline-flex items-center gap-1">
      {badge && <ToneBadge tone={badge.tone}>{translate(badge.labelKey)}</ToneBadge>}
      <span className={classList("font-medium", STOCK_TONE_CLASSES[stockStatus])}>
        {formatQty(currentStock)}
      </span>
      <span className="text-label text-ink-3">{unitShortLabel(uom)}</span>
    </span>
  );
}
