import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import type { PagedList } from "#ui/kit/list/load-more-footer.tsx";
import { SelectionBar } from "#ui/kit/list/selection-bar.tsx";

interface BillsBulkBarProps {
  count: number;
  list: PagedList;
  /** None while no ticked bill is in the list. */
  onPrint: (() => void) | undefined;
  isPrinting: boolean;
  onClear: () => void;
}

/** What can be done with the ticked bills. */
export function BillsBulkBar({ count, list, onPrint, isPrinting, onClear }: BillsBulkBarProps) {
  return (
    <SelectionBar
      count={count}
      label={translate("billing.bills.bulkSelected")}
      onClear={onClear}
      clearLabel={translate("billing.bills.bulkClear")}
      list={list}
    >
      <BulkBarButton
        labelKey="billing.bills.bulkPrint"
        icon="print"
        guide="billing.bills.bulk-print"
        loading={isPrinting}
        onClick={onPrint}
      />
      <BulkBarButton labelKey="billing.bills.bulkShare" icon="share" guide="billing.bills.bulk-share" />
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
    <Button
      type="button"
      variant="ghost"
      disabled={!onClick}
      loading={loading}
      leftIcon={<Icon name={icon} />}
      onClick={onClick}
      {...guideId(guide)}
    >
      {translate(labelKey)}
    </Button>
  );
}
