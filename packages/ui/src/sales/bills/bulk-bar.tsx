import { useStore } from "zustand";
import { billPrintRef } from "#ui/data/bill-texts.ts";
import type { ListedBill } from "#ui/data/bills.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import type { PagedList } from "#ui/kit/list/load-more-footer.tsx";
import { SelectionBar } from "#ui/kit/list/selection-bar.tsx";
import { type Ticks, untick } from "#ui/kit/list/ticks.tsx";
import { usePrint } from "#ui/printing/use-print.ts";

interface BillsBulkBarProps {
  ticks: Ticks;
  list: PagedList & { rows: readonly ListedBill[] };
}

/** What can be done with the ticked bills. Those that the list no longer shows wait for it to show them again. */
export function BillsBulkBar({ ticks, list }: BillsBulkBarProps) {
  const ids = useStore(ticks);
  const printer = usePrint();
  const ticked = list.rows.filter(({ id }) => ids.includes(id));
  if (ticked.length === 0) return null;
  // On paper a cancelled invoice would look like a live one.
  const printable = ticked.filter(({ status }) => status !== "voided");

  async function print() {
    const sent = await printer.printMany(printable.map(billPrintRef));
    // What is still ticked is what the next press prints.
    if (sent < printable.length) for (const { id } of printable.slice(0, sent)) untick(ticks, id);
  }

  return (
    <SelectionBar count={ticked.length} onClear={() => ticks.setState([], true)} list={list}>
      <BulkBarButton
        labelKey="words.print"
        icon="print"
        guide="billing.bills.bulk-print"
        loading={printer.busy}
        onClick={printable.length > 0 ? () => void print() : undefined}
      />
      <BulkBarButton labelKey="words.share" icon="share" guide="billing.bills.bulk-share" />
      <BulkBarButton labelKey="billing.bills.bulkMore" icon="moreH" guide="billing.bills.bulk-more" />
    </SelectionBar>
  );
}

interface BulkBarButtonProps {
  labelKey: TextKey;
  icon: IconName;
  guide: string;
  loading?: boolean;
  /** Without one there is nothing to do, or the button is still to come. */
  onClick?: () => void;
}

export function BulkBarButton({ labelKey, icon, guide, loading, onClick }: BulkBarButtonProps) {
  return (
    <Button variant="ghost" disabled={!onClick} loading={loading} icon={icon} onClick={onClick} guide={guide}>
      {translate(labelKey)}
    </Button>
  );
}
