import { translate } from "#ui/i18n/translate.ts";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";

interface DocumentItemsProps {
  items: readonly {
    id: string;
    itemName: string;
    itemCode?: string | null;
    quantity: string;
    uom: string;
    lineTotal: string;
  }[];
  charges: readonly { id: string; label: string; total: string }[];
}

/** The lines of a bill or an estimate at a glance, and what was charged besides the goods. */
export const DocumentItems = ({ items, charges }: DocumentItemsProps) => (
  <DetailBlock label={`${translate("billing.bills.items")} (${items.length})`}>
    {items.map(({ id, itemName, itemCode, quantity, uom, lineTotal }) => (
      <div key={id} className="flex gap-3 border-b border-line-soft py-1 last:border-b-0">
        <span className="min-w-0 flex-1">
          <span title={itemName} className="block truncate">
            {itemName}
          </span>
          {itemCode && <span className="block text-label text-ink-3">{itemCode}</span>}
        </span>
        <span className="text-ink-2">
          {formatQty(quantity)} {unitShortLabel(uom)}
        </span>
        <span className="w-22 text-right">{formatRupees(lineTotal)}</span>
      </div>
    ))}
    {charges.map(({ id, label, total }) => (
      <div key={id} className="flex gap-3 border-b border-line-soft py-1 last:border-b-0">
        <span className="min-w-0 flex-1 truncate">{label}</span>
        <span className="w-22 text-right">{formatRupees(total)}</span>
      </div>
    ))}
  </DetailBlock>
);
