/*
 * Lists the lines of a bill or an estimate in a titled block, followed by the extra charges.
 * DocumentItems gathers the notes of a line from its item code and its details and hands them to
 * DocumentItem, which leaves it to LineNotes to drop gaps and repeats. The two smaller components
 * are exported too, so a caller can draw a line with a model and notes of its own.
 */
import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { lineDetails } from "#ui/documents/bill-details.ts";
import { GoodsName } from "#ui/goods/model-note.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";

interface SoldGoods {
  id: string;
  itemName: string;
  itemCode?: string | null;
  /**
   * A string, like lineTotal, and formatted only when it is drawn.
   */
  quantity: string;
  uom: string;
  lineTotal: string;
  description?: string | null;
  customFields?: readonly DocumentCustomField[];
}

interface DocumentItemsProps {
  /**
   * Their number stands in the block's label, without quantities or charges: two lines of 5 pieces
   * each and one charge show "(2)".
   */
  items: readonly SoldGoods[];
  charges: readonly { id: string; label: string; total: string }[];
}

/** The lines of a bill or an estimate at a glance, and what was charged besides the goods. */
export const DocumentItems = ({ items, charges }: DocumentItemsProps) => (
  <DetailBlock label={`${translate("words.items")} (${items.length})`}>
    {items.map((line) => (
      <DocumentItem
        key={line.id}
        line={line}
        notes={[line.itemCode, ...lineDetails(line, formatDayMonthYear)]}
      />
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
  /**
   * Passed on to GoodsName; DocumentItems leaves it out.
   */
  model?: string | null | undefined;
  notes: LineNotesProps["notes"];
}

interface LineNotesProps {
  /**
   * May hold gaps and repeats: "A1", null, "A1", "Blue" draws A1 and Blue. Repeats have to go
   * because the text itself is the React key.
   */
  notes: readonly (string | null | undefined)[];
}

/** What stands under the name of the goods. */
export const LineNotes = ({ notes }: LineNotesProps) =>
  [...new Set(notes)].filter(Boolean).map((note) => (
    <span key={note} className="block whitespace-pre-line text-label text-ink-3 wrap-anywhere">
      {note}
    </span>
  ));

/**
 * The amount has the same fixed width as in the rows of charges, so the two line up.
 */
export const DocumentItem = ({ line, model, notes }: DocumentItemProps) => (
  <div className="flex gap-3 border-b border-line-soft py-1 last:border-b-0">
    <span className="min-w-0 flex-1">
      <GoodsName name={line.itemName} model={model} />
      <LineNotes notes={notes} />
    </span>
    <span className="text-ink-2">
      {formatQty(line.quantity)} {unitShortLabel(line.uom)}
    </span>
    <span className="w-22 text-right">{formatRupees(line.lineTotal)}</span>
  </div>
);
