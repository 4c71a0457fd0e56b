import { useRef, useState } from "react";
import type { EstimateSort, EstimateStatus } from "#shared/commerce/estimates.ts";
import { useNewBill } from "#ui/billing/handoff/new-bill.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import type { ListState } from "#ui/kit/list/list-state.ts";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import type { ListFilter } from "../list-filter.ts";
import { ListFilterPanel } from "../list-filter-panel.tsx";
import {
  ESTIMATE_COLUMN_LABELS,
  ESTIMATE_INERT_COLUMNS,
  ESTIMATE_SORT_OPTIONS,
  ESTIMATE_STATUS_FILTER_OPTIONS,
  type EstimateColumn,
  NEW_ESTIMATE_SCREENS,
} from "./columns.ts";

const GUIDE = "estimates.estimate-list";
const GUIDES = { range: "range-btn", rangePanel: "range-panel", filter: "filters-btn" };

interface EstimatesToolbarProps {
  state: ListState<ListFilter<EstimateStatus>, EstimateSort>;
  columns: ColumnPrefsControl<EstimateColumn>;
}

export function EstimatesToolbar({ state, columns }: EstimatesToolbarProps) {
  return (
    <>
      <ListTabBar>
        <NewEstimateButton />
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

/** Estimates are raised on the shop's own billing screen; the caret offers the others. */
function NewEstimateButton() {
  const { canBill, defaultScreen, newBillOn } = useNewBill();
  const groupRef = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(false);
  if (!canBill) return null;

  const raiseOn = (screen: typeof defaultScreen) => void newBillOn(screen, "estimate");
  return (
    <>
      <ListCreateButton
        ref={groupRef}
        label={translate("estimates.list.newEstimate")}
        onClick={() => raiseOn(defaultScreen)}
        guide={`${GUIDE}.new-estimate-btn`}
        caret={{
          label: translate("estimates.list.newEstimateTypePick"),
          expanded: open,
          onClick: () => setOpen(!open),
          guide: `${GUIDE}.new-estimate-type-btn`,
        }}
      />
      <MenuPopover
        anchorRef={groupRef}
        open={open}
        onClose={() => setOpen(false)}
        label={translate("estimates.list.newEstimateTypePick")}
        guide={`${GUIDE}.new-estimate-type-menu`}
        items={NEW_ESTIMATE_SCREENS.map(({ screen, labelKey }) => ({
          label: screen === defaultScreen ? `${translate(labelKey)} •` : translate(labelKey),
          onSelect: () => raiseOn(screen),
        }))}
      />
    </>
  );
}
