/*
 * Lays out the search box, filter button, sort control and way to the categories for one tab of
 * expenses. The values and their setters come from outside in controls; the toolbar itself keeps
 * which panel is open. The filter panel is supplied as a function, which gets the button to hang
 * on, the open flag and a way to close.
 */
import { type ReactNode, type RefObject, useRef, useState } from "react";
import { useNavigate } from "react-router";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListFilterBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { SortControl, type SortOption } from "#ui/kit/list/sort-control.tsx";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import type { TabControls } from "./use-tab-controls.ts";

export interface FilterPanelPlace {
  /**
   * Its current value is null until the filter button is mounted.
   */
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
}

interface ExpenseToolbarProps<Sort extends string, Filters extends object> {
  controls: TabControls<Sort, Filters>;
  searchLabel: string;
  sorts: readonly SortOption<Sort>[];
  isFiltered: boolean;
  /**
   * Called on each render, also while closed, so the panel must heed the open flag itself.
   */
  filterPanel: (place: FilterPanelPlace) => ReactNode;
  /** Up to the name of the control: "expenses.expense-list.recurring-". */
  guide: string;
  /** After the way to the categories. */
  children?: ReactNode;
}

/** Search, filters and sort of one tab. */
export function ExpenseToolbar<Sort extends string, Filters extends object>(
  props: ExpenseToolbarProps<Sort, Filters>,
) {
  const { controls, searchLabel, sorts, isFiltered, filterPanel, guide, children } = props;
  const navigate = useNavigate();
  const filterRef = useRef<HTMLButtonElement>(null);
  // One value for both panels, so opening one closes the other.
  const [open, setOpen] = useState<"filter" | "sort" | null>(null);
  const close = () => setOpen(null);
  // The filter button stays marked after its panel closes as long as a filter is set. A second
  // click on it closes the panel, since the click toggles between "filter" and null.
  return (
    <ListFilterBar>
      <ListSearchBox
        value={controls.search}
        onChange={controls.setSearch}
        label={searchLabel}
        placeholder={searchLabel}
        guide={`${guide}search-input`}
      />
      <ToolbarDivider />
      <FilterChip
        ref={filterRef}
        icon="filter"
        label={translate("expenses.list.filter")}
        active={open === "filter" || isFiltered}
        dot={isFiltered}
        onClick={() => setOpen(open === "filter" ? null : "filter")}
        guide={`${guide}filter-btn`}
      />
      <SortControl
        options={sorts}
        sort={controls.sort}
        order={controls.order}
        onChange={(sort, order) => {
          // The panel is closed here by hand, since a changed order does not touch the open state.
          controls.sortBy(sort, order);
          close();
        }}
        open={open === "sort"}
        onOpenChange={(opens) => setOpen(opens ? "sort" : null)}
        guide={`${guide}sort-btn`}
        panelGuide={`${guide}sort-panel`}
      />
      <span className="flex-1" />
      <Button
        type="button"
        variant="subtle"
        leftIcon={<Icon name="tag" />}
        onClick={() => void navigate(EXPENSE_ROUTES.categories)}
        {...guideId(`${guide}categories-btn`)}
      >
        {translate("expenses.list.categories")}
      </Button>
      {children}
      {filterPanel({ anchorRef: filterRef, open: open === "filter", onClose: close })}
    </ListFilterBar>
  );
}
