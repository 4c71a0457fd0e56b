import { type ReactNode, useRef, useState } from "react";
import type { BillSort } from "#shared/commerce/bills.ts";
import { useNewBill } from "#ui/billing/handoff/new-bill.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import type { ListState } from "#ui/kit/list/list-state.ts";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import { type MenuEntry, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import {
  BILL_COLUMN_LABELS,
  BILL_INERT_COLUMNS,
  BILL_SORT_OPTIONS,
  type BillColumn,
  NEW_BILL_TYPES,
} from "./columns.ts";
import type { BillFilter } from "./filters.ts";
import { BillFilters } from "./list-filters.tsx";

const GUIDES = { range: "date-range-btn", rangePanel: "date-range-panel" };

interface BillsListToolbarProps {
  summary: ReactNode;
  state: ListState<BillFilter, BillSort>;
  columns: ColumnPrefsControl<BillColumn>;
  isOffline: boolean;
}

export function BillsListToolbar({ summary, state, columns, isOffline }: BillsListToolbarProps) {
  return (
    <>
      <ListTabBar>
        {summary}
        <NewBillButton />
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

/** Bills on the shop's own screen; its caret offers the others. */
function NewBillButton() {
  const { canBill, defaultScreen, newBill, newBillOn } = useNewBill();
  const groupRef = useRef<HTMLDivElement>(null);
  const [open, setOpen] = useState(false);
  if (!canBill) return null;
  const types: MenuEntry[] = NEW_BILL_TYPES.map(({ screen, labelKey }) => ({
    label: translate(labelKey),
    icon: screen === defaultScreen ? "check" : undefined,
    onSelect: () => void newBillOn(screen),
  }));
  return (
    <>
      <ListCreateButton
        ref={groupRef}
        label={translate("billing.bills.newBill")}
        onClick={newBill}
        guide="billing.bills.new-bill-btn"
        caret={{
          label: translate("billing.bills.newBillTypePick"),
          expanded: open,
          onClick: () => setOpen(!open),
          guide: "billing.bills.new-bill-type-btn",
        }}
      />
      <MenuPopover
        anchorRef={groupRef}
        open={open}
        onClose={() => setOpen(false)}
        label={translate("billing.bills.newBillTypePick")}
        guide="billing.bills.new-bill-type-menu"
        items={types}
      />
    </>
  );
}
