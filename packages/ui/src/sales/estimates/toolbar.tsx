/*
 * Draws what stands above the list of estimates: the button for a new one, then a bar with search,
 * period, filters, sort and the choice of columns. It keeps no state of its own. The caller's
 * `state` goes to the bar, and its `columns` to the popover.
 */
import type { EstimateSort, EstimateStatus } from "#shared/commerce/estimates.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import type { ListState } from "#ui/kit/list/list-state.ts";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import type { ListFilter } from "../list-filter.ts";
import { ListFilterPanel } from "../list-filter-panel.tsx";
import { NewDocumentButton } from "../new-document-button.tsx";
import {
  ESTIMATE_COLUMN_LABELS,
  ESTIMATE_INERT_COLUMNS,
  ESTIMATE_SORT_OPTIONS,
  ESTIMATE_STATUS_FILTER_OPTIONS,
  type EstimateColumn,
} from "./columns.ts";

/**
 * Start of the guide ids on this screen. The new-document button adds its own endings, so
 * `new-estimate` ends up as "estimates.estimate-list.new-estimate-btn".
 */
const GUIDE = "estimates.estimate-list";
/**
 * Names of single controls, handed to the bar beside `GUIDE`.
 */
const GUIDES = { range: "range-btn", rangePanel: "range-panel", filter: "filters-btn" };

interface EstimatesToolbarProps {
  state: ListState<ListFilter<EstimateStatus>, EstimateSort>;
  /**
   * Covers the columns that can be chosen. The number is not among them: the popover gets it
   * separately, as a fixed one.
   */
  columns: ColumnPrefsControl<EstimateColumn>;
  /**
   * Reaches the list bar only; the new-document button and the columns popover are not told of it.
   */
  isOffline: boolean;
}

export function EstimatesToolbar({ state, columns, isOffline }: EstimatesToolbarProps) {
  return (
    <>
      <ListTabBar>
        <NewDocumentButton
          docType="estimate"
          label={translate("estimates.list.newEstimate")}
          menuLabel={translate("estimates.list.newEstimateTypePick")}
          screens={["invoice", "pos", "quick"]}
          usual={(label) => ({ label: `${label} •` })}
          guide={`${GUIDE}.new-estimate`}
        />
      </ListTabBar>
      <ListBar
        state={state}
        searchLabel={translate("estimates.list.searchPlaceholder")}
        hasPeriod
        filterPanel={(panel) => (
          <ListFilterPanel {...panel} statuses={ESTIMATE_STATUS_FILTER_OPTIONS} guide={GUIDE} />
        )}
        sorts={ESTIMATE_SORT_OPTIONS}
        onSort={state.turn}
        guide={GUIDE}
        guides={GUIDES}
        isOffline={isOffline}
      >
        <ColumnsPopover
          columns={columns}
          labels={ESTIMATE_COLUMN_LABELS}
          title={translate("estimates.list.columnsTitle")}
          subtitle={translate("estimates.list.columnsSub")}
          fixed={[{ key: "number", label: translate("estimates.list.colNumber") }]}
          inert={ESTIMATE_INERT_COLUMNS}
          guide={GUIDE}
        />
      </ListBar>
    </>
  );
}
