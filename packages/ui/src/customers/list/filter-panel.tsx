/*
 * Draws the customer list's filter panel and turns a set of filters into label and value pairs for
 * the export. Choices are edited in the draft that `useListFilterDraft` holds: the outstanding,
 * city and tag rows read from it and hand changes back through `choose`. The status and tier rows
 * are inert and leave the draft alone. `DUE_BANDS` feeds both the panel row and the export names,
 * so a band carries the same label in both places.
 */
import { useCustomerFacets } from "#ui/data/customers.ts";
import type { NamedFilter } from "#ui/export/list-export-button.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { chosenLabel, PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { PARTY_LISTS } from "#ui/parties/sections.ts";
import { CUSTOMER_LIST_FILTER_DEFAULTS, type CustomerListFilters } from "./columns.ts";

const { guide: GUIDE } = PARTY_LISTS.customers;

const ALL = { value: "all", label: translate("customers.filter.all") } as const;
const DUE_BANDS = [
  ALL,
  { value: "has-due", label: translate("customers.filter.hasDues") },
  { value: "overdue", label: translate("customers.filter.overdue"), inert: true },
  { value: "no-due", label: translate("customers.filter.fullyPaid") },
] as const;
/** Shown, and still to come. */
const PENDING = {
  status: ["active", "inactive", "archived"],
  tier: ["platinum", "gold", "silver", "noTier"],
} as const;

/**
 * A filter that narrows nothing keeps its pair: no cities give an empty string, while "Kochi" and
 * "Thane" give "Kochi, Thane".
 */
export const customerFilterNames = ({ dueBand, cities, tags }: CustomerListFilters): NamedFilter[] => [
  [translate("customers.filter.outstanding"), chosenLabel(DUE_BANDS, dueBand)],
  [translate("customers.filter.city"), cities.join(", ")],
  [translate("customers.filter.tag"), tags.join(", ")],
];

export function CustomerFilterPanel(props: ListFilterProps<CustomerListFilters>) {
  const { draft, choose, panel } = useListFilterDraft(props, {
    empty: CUSTOMER_LIST_FILTER_DEFAULTS,
    keepsOnClose: true,
  });
  // Until the facets have come `data` is undefined and both lists are empty, so the rows still
  // draw with the names that the draft holds.
  const { cities = [], tags = [] } = useCustomerFacets(props.open).data ?? {};

  const pendingRow = (id: keyof typeof PENDING) => (
    <PickOneRow
      id={id}
      label={translate(`customers.filter.${id}`)}
      options={[
        ALL,
        ...PENDING[id].map((value) => ({
          value,
          label: translate(`customers.filter.${value}`),
          inert: true,
        })),
      ]}
      chosen="all"
      onChange={() => {}}
      inert
      guide={GUIDE}
    />
  );

  // `field` is the key in the draft and `id` the singular in text keys and guides, so "cities"
  // must go with "city". The set puts known names first and drops repeats: Kochi known, with Kochi
  // and Thane chosen, gives Kochi, Thane.
  const anyOf = (
    field: "cities" | "tags",
    id: "city" | "tag",
    names: readonly string[],
    searchLabel: string,
  ) => (
    <PickManyRow
      id={id}
      label={translate(`customers.filter.${id}`)}
      // A saved filter may name what no customer has any more: it can still be taken away.
      source={[...new Set([...names, ...draft[field]])].map((name) => ({ id: name, name }))}
      chosen={draft[field]}
      onChange={(chosen) => choose({ [field]: chosen })}
      searchLabel={searchLabel}
      noneLabel={translate("customers.filter.noneSelected")}
      guide={`${GUIDE}.filter-row-${id}`}
      listGuide={`${GUIDE}.filter-${id}-list`}
    />
  );

  return (
    <FilterPanel
      {...panel}
      title={translate("customers.filter.title")}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
    >
      {pendingRow("status")}
      {pendingRow("tier")}
      <PickOneRow
        id="outstanding"
        label={translate("customers.filter.outstanding")}
        options={DUE_BANDS}
        chosen={draft.dueBand}
        onChange={(dueBand) => {
          // The option is inert; were it reported all the same, the draft would keep the band it
          // had. The check also narrows the type of what reaches `choose`.
          if (dueBand !== "overdue") choose({ dueBand });
        }}
        guide={GUIDE}
      />
      {anyOf("cities", "city", cities, translate("customers.filter.searchCities"))}
      {anyOf(
        "tags",
        "tag",
        tags.map(({ name }) => name),
        translate("customers.filter.searchTags"),
      )}
    </FilterPanel>
  );
}
