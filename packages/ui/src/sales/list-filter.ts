import type { ChipOption } from "#ui/kit/filters/option-chips.tsx";

/** What a list of estimates or returns can be narrowed by, as its user saves it. */
export interface ListFilter<Status extends string = string> {
  status: "all" | Status;
  customerIds: readonly string[];
  createdByIds: readonly string[];
}

export type StatusOptions<Status extends string> = readonly ChipOption<"all" | Status>[];

export const LIST_FILTER_EMPTY: ListFilter<never> = { status: "all", customerIds: [], createdByIds: [] };

/** What the server is asked for. */
export const listFilterQuery = <Status extends string>(filter: ListFilter<Status>) => ({
  status: filter.status === "all" ? null : filter.status,
  customerIds: [...filter.customerIds],
  createdByIds: [...filter.createdByIds],
});
