import { useRef, useState } from "react";
import type { EstimateSort, EstimateStatus } from "#shared/commerce/estimates.ts";
import { useNewBill } from "#ui/billing/handoff/new-bill.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { ColumnPicker } from "#ui/kit/list/column-picker.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import type { ListControls } from "../list-controls.ts";
import { DocumentFilterBar } from "../list-filter-bar.tsx";
import {
  ESTIMATE_COLUMN_LABELS,
  ESTIMATE_INERT_COLUMNS,
  ESTIMATE_SORT_OPTIONS,
  ESTIMATE_STATUS_FILTER_OPTIONS,
  type EstimateColumn,
  NEW_ESTIMATE_SCREENS,
} from "./columns.ts";

const GUIDE = "estimates.estimate-list";
const GUIDES = {
  search: "search-input",
  range: "range-btn",
  rangePanel: "range-panel",
  filter: "filters-btn",
  sort: "sort-btn",
};

interface EstimatesToolbarProps {
  controls: ListControls<EstimateStatus, EstimateSort>;
  columns: ColumnPrefsControl<EstimateColumn>;
}

export function EstimatesToolbar({ controls, columns }: EstimatesToolbarProps) {
  return (
    <>
      <ListTabBar>
        <NewEstimateButton />
      </ListTabBar>
      <DocumentFilterBar
        controls={controls}
        searchLabel={translate("estimates.list.searchPlaceholder")}
        filterLabel={translate("estimates.list.filters")}
        statuses={ESTIMATE_STATUS_FILTER_OPTIONS}
        sorts={ESTIMATE_SORT_OPTIONS}
        guide={GUIDE}
        guides={GUIDES}
      >
        <EstimateColumns columns={columns} />
      </DocumentFilterBar>
    </>
  );
}

function EstimateColumns({ columns }: { columns: ColumnPrefsControl<EstimateColumn> }) {
  const chipRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  return (
    <>
      <FilterChip
        ref={chipRef}
        icon="columns"
        iconOnly
        label={translate("estimates.list.columns")}
        active={open}
        onClick={() => setOpen(!open)}
        guide={`${GUIDE}.columns-btn`}
      />
      <ColumnPicker
        anchorRef={chipRef}
        open={open}
        onClose={() => setOpen(false)}
        guide={`${GUIDE}.columns-panel`}
        title={translate("estimates.list.columnsTitle")}
        subtitle={translate("estimates.list.columnsSub")}
        fixedItems={[{ key: "number", label: translate("estimates.list.colNumber") }]}
        items={columns.order.map((key) => ({
          key,
          label: translate(ESTIMATE_COLUMN_LABELS[key]),
          inert: ESTIMATE_INERT_COLUMNS.includes(key),
        }))}
        visible={columns.visible}
        onToggle={columns.toggle}
        onMove={columns.move}
        onReset={columns.reset}
        resetGuide={`${GUIDE}.columns-reset`}
      />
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
