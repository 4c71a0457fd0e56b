/*
 * Draws the filter panel of the supplier list and names the chosen filters for the export. The
 * chip arrays serve both: the panel offers them as options, and supplierFilterNames finds the
 * chosen label in them. A choice goes from a row into the draft that useListFilterDraft holds, and
 * the row shows the draft's value back.
 */
import type { NamedFilter } from "#ui/export/list-export-button.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import type { ChipOption } from "#ui/kit/filters/option-chips.tsx";
import { chosenLabel, PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { PARTY_LISTS } from "#ui/parties/sections.ts";
import { SUPPLIER_CATEGORY_LABELS } from "../labels.ts";
import { SUPPLIER_LIST_FILTER_DEFAULTS, type SupplierListFilters } from "./columns.ts";

/**
 * The guide name is the prefix for the panel's and the button's own guide names, and is passed
 * unchanged to the rows.
 */
const { guide: GUIDE } = PARTY_LISTS.suppliers;

/**
 * Shared by the three chip lists. The "as const" keeps the value as the literal "all", which the
 * status and category types demand.
 */
const ALL = { value: "all", label: translate("suppliers.filter.all") } as const;
/**
 * Typed by the filter's own status, so a chip with a value the filter cannot hold does not
 * compile.
 */
const STATUSES: readonly ChipOption<SupplierListFilters["status"]>[] = [
  ALL,
  { value: "active", label: translate("suppliers.filter.active"), dot: "var(--success-ink)" },
  { value: "inactive", label: translate("suppliers.filter.inactive"), dot: "var(--ink-3)" },
];
/**
 * The values must be category codes as the server knows them, since a chosen one is sent on
 * unchanged by the query; only the label is translated.
 */
const CATEGORIES: readonly ChipOption<SupplierListFilters["category"]>[] = [
  ALL,
  { value: "fmcg", label: translate(SUPPLIER_CATEGORY_LABELS.fmcg) },
  { value: "food_beverage", label: translate(SUPPLIER_CATEGORY_LABELS.food_beverage) },
  { value: "personal_care", label: translate(SUPPLIER_CATEGORY_LABELS.personal_care) },
  { value: "healthcare", label: translate(SUPPLIER_CATEGORY_LABELS.healthcare) },
];
/** Shown, and still to come. */
const TERMS: readonly ChipOption<string>[] = [
  ALL,
  { value: "cod", label: translate("suppliers.filter.termsCod"), inert: true },
  { value: "7", label: translate("suppliers.filter.terms7"), inert: true },
  { value: "15", label: translate("suppliers.filter.terms15"), inert: true },
  { value: "30", label: translate("suppliers.filter.terms30"), inert: true },
  { value: "45", label: translate("suppliers.filter.terms45"), inert: true },
];

/**
 * Gives a pair of filter name and chosen label for status and category. A filter left on "all" is
 * still listed, with the ALL chip as its match.
 */
export const supplierFilterNames = ({ status, category }: SupplierListFilters): NamedFilter[] => [
  [translate("suppliers.filter.status"), chosenLabel(STATUSES, status)],
  [translate("suppliers.filter.category"), chosenLabel(CATEGORIES, category)],
];

export function SupplierFilterPanel(props: ListFilterProps<SupplierListFilters>) {
  // The defaults serve as the draft's empty state, so they must hold a value for each filter.
  const { draft, choose, panel } = useListFilterDraft(props, {
    empty: SUPPLIER_LIST_FILTER_DEFAULTS,
    keepsOnClose: true,
  });

  // The status and category rows pass choose just the key that changed. The payment terms row is
  // not tied to the draft: it stays on "all", its change handler does nothing, and no terms value
  // can reach the filters from here.
  return (
    <FilterPanel
      {...panel}
      title={translate("suppliers.filter.title")}
      applyLabel={translate("suppliers.filter.apply")}
      guide={`${GUIDE}.filter-panel`}
      buttonGuide={`${GUIDE}.filter`}
      initialOpenRow="status"
    >
      <PickOneRow
        id="status"
        label={translate("suppliers.filter.status")}
        options={STATUSES}
        chosen={draft.status}
        onChange={(status) => choose({ status })}
        guide={GUIDE}
      />
      <PickOneRow
        id="category"
        label={translate("suppliers.filter.category")}
        options={CATEGORIES}
        chosen={draft.category}
        onChange={(category) => choose({ category })}
        guide={GUIDE}
      />
      <PickOneRow
        id="terms"
        label={translate("suppliers.filter.paymentTerms")}
        options={TERMS}
        chosen="all"
        onChange={() => {}}
        inert
        guide={GUIDE}
      />
    </FilterPanel>
  );
}
