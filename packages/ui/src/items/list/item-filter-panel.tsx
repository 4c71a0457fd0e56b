/*
 * Draws the filter panel of the item list and names the chosen filters for its exported file. The
 * panel edits a draft: the built-in filters and the rows for custom fields both report their
 * changes through `choose`. The names are built from the filters handed in, not from that draft.
 */
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { useBrands, useCategoriesByPath } from "#ui/data/properties.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { type FilterKinds, FilterRows, filterNames } from "#ui/lists/filters.tsx";
import { useCategoryName } from "../use-category-name.ts";
import { CustomFieldFilterRows, conditionWords } from "./custom-field-rows.tsx";
import {
  GST_RATE_FILTER_OPTIONS,
  ITEM_LIST_FILTER_DEFAULTS,
  ITEM_STATUS_FILTER_OPTIONS,
  type ItemListFilter,
  STOCK_STATUS_FILTER_OPTIONS,
} from "./filters.ts";

interface ItemFilterPanelProps extends ListFilterProps<ItemListFilter> {
  customFields: readonly CustomFieldDefResponse[];
}

const GUIDE = "inventory.item-list";

/** Room for two dates side by side. */
const PANEL_WIDTH = 324;

/**
 * The keys are those of ItemListFilter, under which the rows find their values in the draft.
 * `satisfies` checks the shape but keeps the exact keys, which the destructuring below needs.
 */
const ITEM_FILTERS = {
  status: { label: translate("inventory.filter.status"), options: ITEM_STATUS_FILTER_OPTIONS },
  stockStatus: {
    id: "stock",
    label: translate("inventory.filter.stockStatus"),
    options: STOCK_STATUS_FILTER_OPTIONS,
  },
  gstRate: { id: "gst", label: translate("inventory.filter.gstSlab"), options: GST_RATE_FILTER_OPTIONS },
  categoryIds: {
    id: "category",
    label: translate("inventory.filter.category"),
    useChoices: useCategoriesByPath,
    searchLabel: translate("inventory.filter.searchCategories"),
    listGuide: "category-search",
  },
  brandIds: {
    id: "brand",
    label: translate("inventory.filter.brand"),
    // A hook, so it may be called only while a component renders. It offers no brands until they
    // have loaded, and shows the item count after the name, as in "Name (12)".
    useChoices: () =>
      (useBrands().data ?? []).map(({ id, name, itemCount }) => ({ id, name: `${name} (${itemCount})` })),
    searchLabel: translate("inventory.filter.searchBrands"),
    listGuide: "brand-search",
  },
} satisfies FilterKinds;

/**
 * Leaves the kinds with fixed options; categories and brands need their names looked up.
 */
const { categoryIds: _, brandIds: __, ...CHIPS } = ITEM_FILTERS;

/** Draw it as long as the list is shown: what was chosen in it stays when it is closed from outside. */
export function ItemFilterPanel({ customFields, ...list }: ItemFilterPanelProps) {
  const { draft, choose, panel } = useListFilterDraft(list, {
    empty: ITEM_LIST_FILTER_DEFAULTS,
    keepsOnClose: true,
  });
  return (
    <FilterPanel
      {...panel}
      title={translate("inventory.filter.title")}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
      width={PANEL_WIDTH}
    >
      <FilterRows kinds={ITEM_FILTERS} chosen={draft} onChange={choose} guide={`${GUIDE}.filter`} />
      <CustomFieldFilterRows
        fields={customFields}
        value={draft.custom}
        onChange={(custom) => choose({ custom })}
      />
    </FilterPanel>
  );
}

/** What the list is narrowed to, as its file says it. */
export function useItemFilterNames(filters: ItemListFilter, customFields: readonly CustomFieldDefResponse[]) {
  const { categoryIds, brandIds, custom } = filters;
  const categoryName = useCategoryName();
  // Ids are matched against the loaded brands, so the names follow the order of that data and are
  // missing until it arrives.
  const brands = useBrands().data?.filter(({ id }) => brandIds.includes(id)) ?? [];
  // Pairs of label and words. Categories, brands and custom fields keep their pair when nothing is
  // set, with empty words.
  return [
    ...filterNames(CHIPS, filters),
    [ITEM_FILTERS.categoryIds.label, categoryIds.map(categoryName).join(", ")],
    [ITEM_FILTERS.brandIds.label, brands.map(({ name }) => name).join(", ")],
    ...customFields.map((field) => [field.label, conditionWords(field, custom[field.key])] as const),
  ] as const;
}
