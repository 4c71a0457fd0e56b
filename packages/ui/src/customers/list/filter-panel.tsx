import { useCustomerFacets } from "#ui/data/customers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import type { PartyFilterPanelPlace } from "#ui/parties/list-toolbar.tsx";
import {
  CUSTOMER_LIST_FILTER_DEFAULTS,
  type CustomerListFilters,
  countCustomerFilters,
} from "../constants.ts";

const DUE_BANDS = [
  { value: "all", labelKey: "customers.filter.all" },
  { value: "has-due", labelKey: "customers.filter.hasDues" },
  { value: "overdue", labelKey: "customers.filter.overdue", inert: true },
  { value: "no-due", labelKey: "customers.filter.fullyPaid" },
] as const;
/** Shown, and still to come. */
const PENDING = {
  status: ["active", "inactive", "archived"],
  tier: ["platinum", "gold", "silver", "noTier"],
} as const;

interface CustomerFilterPanelProps extends PartyFilterPanelPlace {
  filters: CustomerListFilters;
  onApply: (filters: CustomerListFilters) => void;
  saved: SavedFilters<CustomerListFilters>;
  guide: string;
}

export function CustomerFilterPanel(props: CustomerFilterPanelProps) {
  const { anchorRef, open, onClose, filters, onApply, saved, guide } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: CUSTOMER_LIST_FILTER_DEFAULTS,
    onApply,
    onClose,
    keepsOnClose: true,
  });
  const facets = useCustomerFacets(open).data;
  const all = translate("customers.filter.all");
  const bands = DUE_BANDS.map(({ labelKey, ...band }) => ({ ...band, label: translate(labelKey) }));

  const pendingRow = (id: keyof typeof PENDING) => (
    <FilterRow
      id={id}
      label={translate(`customers.filter.${id}`)}
      value={all}
      isSet={false}
      inert
      guide={`${guide}.filter-row-${id}`}
    >
      <OptionChips
        options={[
          { value: "all", label: all },
          ...PENDING[id].map((value) => ({
            value,
            label: translate(`customers.filter.${value}`),
            inert: true,
          })),
        ]}
        selected="all"
        onSelect={() => {}}
        guide={`${guide}.filter-chips-${id}`}
      />
    </FilterRow>
  );

  const anyOf = (
    field: "cities" | "tags",
    id: "city" | "tag",
    names: readonly string[] = [],
    searchPlaceholder: string,
  ) => {
    const chosen = draft[field];
    return (
      <FilterRow
        id={id}
        label={translate(`customers.filter.${id}`)}
        value={chosen.length > 0 ? `${chosen.length} ${translate("common.filters.selectedCount")}` : all}
        isSet={chosen.length > 0}
        guide={`${guide}.filter-row-${id}`}
      >
        <MultiSelectList
          // A saved filter may name what no customer has any more: it can still be taken away.
          items={[...new Set([...names, ...chosen])].map((name) => ({ id: name, name }))}
          selected={chosen}
          onToggle={(name) =>
            choose({
              [field]: chosen.includes(name) ? chosen.filter((other) => other !== name) : [...chosen, name],
            })
          }
          searchPlaceholder={searchPlaceholder}
          noneLabel={translate("customers.filter.noneSelected")}
          guide={`${guide}.filter-${id}-list`}
        />
      </FilterRow>
    );
  };

  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={translate("customers.filter.title")}
      activeCount={countCustomerFilters(draft)}
      guide={`${guide}.filter-panel`}
      initialOpenRow="status"
      save={filterSaveState(saved, draft)}
    >
      {pendingRow("status")}
      {pendingRow("tier")}
      <FilterRow
        id="outstanding"
        label={translate("customers.filter.outstanding")}
        value={bands.find(({ value }) => value === draft.dueBand)?.label ?? all}
        isSet={draft.dueBand !== "all"}
        guide={`${guide}.filter-row-outstanding`}
      >
        <OptionChips
          options={bands}
          selected={draft.dueBand}
          onSelect={(dueBand) => {
            if (dueBand !== "overdue") choose({ dueBand });
          }}
          guide={`${guide}.filter-chips-outstanding`}
        />
      </FilterRow>
      {anyOf("cities", "city", facets?.cities, translate("customers.filter.searchCities"))}
      {anyOf(
        "tags",
        "tag",
        facets?.tags.map(({ name }) => name),
        translate("customers.filter.searchTags"),
      )}
    </FilterPanel>
  );
}
