import type { ItemStockStatus } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { STOCK_BADGES, STOCK_TONE_CLASSES } from "./stock-look.ts";

interface StockCellProps {
  currentStock: string | null;
  stockStatus: ItemStockStatus | null;
  uom: string;
}

export function StockCell({ currentStock, stockStatus, uom }: StockCellProps) {
  if (currentStock === null || stockStatus === null) return <span className="text-ink-3">-</span>;
  const badge = stockStatus === "in" ? null : STOCK_BADGES[stockStatus];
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
