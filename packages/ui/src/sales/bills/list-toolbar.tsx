/*
 * Puts together the two bars above the list of bills. The upper one holds the caller's summary and
 * the button for a new document; the lower one holds search, period, filters, sorting and the
 * choice of columns. BillsListToolbar keeps no state: filter and sort live in the ListState it is
 * given, and column choices in the control beside it.
 */
import type { ReactNode } from "react";
import type { BillSort } from "#shared/commerce/bills.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import type { ListState } from "#ui/kit/list/list-state.ts";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { NewDocumentButton } from "../new-document-button.tsx";
import { BILL_COLUMN_LABELS, BILL_INERT_COLUMNS, BILL_SORT_OPTIONS, type BillColumn } from "./columns.ts";
import type { BillFilter } from "./filters.ts";
import { BillFilters } from "./list-filters.tsx";

/**
 * Kept outside the component so that each render passes the same object.
 */
const GUIDES = { range: "date-range-btn", rangePanel: "date-range-panel" };

interface BillsListToolbarProps {
  summary: ReactNode;
  /**
   * Typed by BillFilter and BillSort, which ties it to the filter panel and sort options used
   * below.
   */
  state: ListState<BillFilter, BillSort>;
  columns: ColumnPrefsControl<BillColumn>;
  isOffline: boolean;
}

export function BillsListToolbar({ summary, state, columns, isOffline }: BillsListToolbarProps) {
  // BillFilters is mounted only while panel.open is true, so whatever state its hooks keep in the
  // component starts afresh at each opening.
  return (
    <>
      <ListTabBar>
        {summary}
        <NewDocumentButton
          label={translate("billing.bills.newBill")}
          menuLabel={translate("billing.bills.newBillTypePick")}
          screens={["pos", "quick", "invoice"]}
          usual={(label) => ({ label, icon: "check" })}
          guide="billing.bills.new-bill"
        />
      </ListTabBar>
      <ListBar
        state={state}
        searchLabel={translate("billing.bills.searchPlaceholder")}
        hasPeriod
        filterPanel={(panel) => panel.open && <BillFilters {...panel} />}
        sorts={BILL_SORT_OPTIONS}
        onSort={state.turn}
        guide="billing.bills"
        guides={GUIDES}
        isOffline={isOffline}
      >
        <ColumnsPopover
          columns={columns}
          labels={BILL_COLUMN_LABELS}
          subtitle={translate("billing.bills.columnsSub")}
          inert={BILL_INERT_COLUMNS}
          iconOnly={false}
          guide="billing.bills"
        />
      </ListBar>
    </>
  );
}
