/*
 * Tells the user why the list of bills is empty and offers a way on, by what narrowed it.
 */
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";

interface BillsEmptyStateProps {
  /** "today" as the list opens: nobody has narrowed it. */
  narrowedBy: "nothing" | "today" | "choice";
  /**
   * Serves both the button that shows every day and the one that clears the filters. With
   * "nothing" neither is drawn, so it is not called.
   */
  onClear: () => void;
}

/** No bills: none at all, none yet today, or none that the filters let through. */
export function BillsEmptyState({ narrowedBy, onClear }: BillsEmptyStateProps) {
  // "nothing" and "today" share a notice that offers to make a first record; only "today" adds the
  // way out to other days.
  if (narrowedBy !== "choice") {
    const isToday = narrowedBy === "today";
    return (
      <ListNotice
        icon="receipt"
        title={translate(isToday ? "billing.bills.emptyToday" : "billing.bills.emptyTitle")}
        hint={translate("billing.bills.emptyHint")}
      >
        <FirstRecordButton />
        {isToday && (
          <Button variant="ghost" onClick={onClear}>
            {translate("billing.bills.showEveryDay")}
          </Button>
        )}
      </ListNotice>
    );
  }
  // Here bills may well exist outside the filters, so no first record is offered.
  return (
    <ListNotice
      title={translate("billing.bills.emptyFilteredTitle")}
      hint={translate("billing.bills.emptyFilteredHint")}
    >
      <Button variant="ghost" onClick={onClear} guide="billing.bills.clear-filters-btn">
        {translate("billing.bills.clearFilters")}
      </Button>
    </ListNotice>
  );
}
