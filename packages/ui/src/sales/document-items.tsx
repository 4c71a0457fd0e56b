import { translate } from "#ui/i18n/translate.ts";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";

interface SoldGoods {
  id: string;
  itemName: string;
  itemCode?: string | null;
  quantity: string;
  uom: string;
  lineTotal: string;
}

interface DocumentItemsProps {
  items: readonly SoldGoods[];
  charges: readonly { id: string; label: string; total: string }[];
}

/** The lines of a bill or an estimate at a glance, and what was charged besides the goods. */
export const DocumentItems = ({ items, charges }: DocumentItemsProps) => (
  <DetailBlock label={`${translate("billing.bills.items")} (${items.length})`}>
    {items.map((line) => (
      <DocumentItem key={line.id} line={line} note={line.itemCode} />
    ))}
    {charges.map(({ id, label, total }) => (
      <div key={id} className="flex gap-3 border-b border-line-soft py-1 last:border-b-0">
        <span className="min-w-0 flex-1 truncate">{label}</span>
        <span className="w-22 text-right">{formatRupees(total)}</span>
      </div>
    ))}
  </DetailBlock>
);

interface DocumentItemProps {
  line: SoldGoods;
  /** Stands under the name. */
  note: string | null | undefined;
}

export const DocumentItem = ({ line: { itemName, quantity, uom, lineTotal }, note }: DocumentItemProps) => (
  <div className="flex gap-3 border-b border-line-soft py-1 last:border-b-0">
    <span className="min-w-0 flex-1">
      <span title={itemName} className="block truncate">
        {itemName}
      </span>
      {note && <span className="block text-label text-ink-3">{note}</span>}
    </span>
    <span className="text-ink-2">
      {formatQty(quantity)} {unitShortLabel(uom)}
    </span>
    <span className="w-22 text-right">{formatRupees(lineTotal)}</span>
  </div>
);
