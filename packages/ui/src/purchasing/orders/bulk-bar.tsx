import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import type { PagedList } from "#ui/kit/list/load-more-footer.tsx";
import { SelectionBar } from "#ui/kit/list/selection-bar.tsx";

const GUIDE = "purchasing.purchase-orders";

interface PoBulkBarProps {
  count: number;
  list: PagedList;
  cancellableCount: number;
  onCancel: () => void;
  onClear: () => void;
}

export function PoBulkBar({ count, list, cancellableCount, onCancel, onClear }: PoBulkBarProps) {
  const label = translate("purchasing.list.bulkCancel");
  const isMixed = cancellableCount > 0 && cancellableCount !== count;
  return (
    <SelectionBar
      count={count}
      label={translate("purchasing.list.selected")}
      onClear={onClear}
      clearLabel={translate("purchasing.list.clearSelection")}
      clearGuide={`${GUIDE}.bulk-clear`}
      list={list}
      loadMoreGuide={`${GUIDE}.load-more`}
    >
      <Button
        variant="danger"
        disabled={cancellableCount === 0}
        title={cancellableCount > 0 ? label : translate("purchasing.list.bulkNoneOpen")}
        onClick={onCancel}
        guide={`${GUIDE}.bulk-cancel`}
      >
        {isMixed ? `${label} (${cancellableCount})` : label}
      </Button>
    </SelectionBar>
  );
}
