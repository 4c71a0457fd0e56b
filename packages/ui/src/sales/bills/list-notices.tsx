import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";

/** No bills: none at all, or none that the filters let through. */
export function BillsEmptyState({ isFiltered, onClear }: { isFiltered: boolean; onClear: () => void }) {
  if (!isFiltered) {
    return (
      <ListNotice
        icon="receipt"
        title={translate("billing.bills.emptyTitle")}
        hint={translate("billing.bills.emptyHint")}
      />
    );
  }
  return (
    <ListNotice
      title={translate("billing.bills.emptyFilteredTitle")}
      hint={translate("billing.bills.emptyFilteredHint")}
    >
      <Button type="button" variant="ghost" onClick={onClear} {...guideId("billing.bills.clear-filters-btn")}>
        {translate("billing.bills.clearFilters")}
      </Button>
    </ListNotice>
  );
}
