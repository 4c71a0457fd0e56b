/*
 * Draws the filter panel of a sales list, with a row each for status, customers and the people who
 * created the documents. The rows show a draft and report changes through `choose`, one field at a
 * time. The two rows for people are exported, so that other panels can use them with a draft of
 * their own.
 */
import { CUSTOMER_CHOICES } from "#ui/data/choices.ts";
import { useStaffMemberOptions } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { LIST_FILTER_EMPTY, type ListFilter, type StatusOptions } from "./list-filter.ts";

/**
 * Adds the statuses, title and guide ids to the general filter props, which are passed on whole to
 * `useListFilterDraft`.
 */
interface ListFilterPanelProps<Status extends string> extends ListFilterProps<ListFilter<Status>> {
  statuses: StatusOptions<Status>;
  title?: string;
  /** "estimates.estimate-list" */
  guide: string;
}

export function ListFilterPanel<Status extends string>(props: ListFilterPanelProps<Status>) {
  const { statuses, title, guide } = props;
  // The rows work on `draft`, not on the saved filter. `panel` carries what the surrounding
  // `FilterPanel` needs to work with that same draft.
  const { draft, choose, panel } = useListFilterDraft(props, { empty: LIST_FILTER_EMPTY });

  return (
    <FilterPanel {...panel} title={title} guide={`${guide}.filter-panel`}>
      <PickOneRow
        id="status"
        label={translate("billing.bills.statusLabel")}
        options={statuses}
        chosen={draft.status}
        onChange={(status) => choose({ status })}
        guide={guide}
      />
      <CustomersRow draft={draft} choose={choose} guide={guide} />
      <CreatedByRow draft={draft} choose={choose} guide={guide} />
    </FilterPanel>
  );
}

/**
 * Generic over the field's name, so that a row asks for no more than the field it changes.
 * `CustomersRow` accepts any draft with `customerIds`, even one that has no `createdByIds`.
 */
interface PeopleRowProps<Name extends string> {
  draft: Readonly<Record<Name, readonly string[]>>;
  choose: (change: Record<Name, string[]>) => void;
  guide: string;
}

/**
 * With the guide "estimates.estimate-list", the row's id becomes
 * "estimates.estimate-list.filter-row-customer".
 */
export const CustomersRow = ({ draft, choose, guide }: PeopleRowProps<"customerIds">) => (
  <PickManyRow
    id="customer"
    label={translate("billing.pos.customer")}
    source={CUSTOMER_CHOICES}
    chosen={draft.customerIds}
    onChange={(customerIds) => choose({ customerIds })}
    searchLabel={translate("billing.bills.filterSearchCustomers")}
    noneLabel={translate("billing.bills.filterNoCustomers")}
    guide={`${guide}.filter-row-customer`}
    listGuide={`${guide}.filter-multi-customer`}
  />
);

/**
 * Its choices come from a hook, whereas the customers are a constant source. It must therefore be
 * rendered as a component, not called as a plain function under a condition.
 */
export const CreatedByRow = ({ draft, choose, guide }: PeopleRowProps<"createdByIds">) => (
  <PickManyRow
    id="created-by"
    label={translate("common.filters.createdBy")}
    source={useStaffMemberOptions()}
    chosen={draft.createdByIds}
    onChange={(createdByIds) => choose({ createdByIds })}
    searchLabel={translate("common.filters.searchPeople")}
    noneLabel={translate("common.filters.noPeople")}
    guide={`${guide}.filter-row-created-by`}
    listGuide={`${guide}.filter-multi-created-by`}
  />
);
