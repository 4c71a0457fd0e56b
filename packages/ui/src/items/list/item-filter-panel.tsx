import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { useBrands, useCategoriesByPath } from "#ui/data/properties.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import type { ChipOption } from "#ui/kit/filters/option-chips.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { chosenLabel, PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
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

/** Draw it as long as the list is shown: what was chosen in it stays when it is closed from outside. */
export function ItemFilterPanel({ customFields, ...list }: ItemFilterPanelProps) {
  const { draft, choose, panel } = useListFilterDraft(list, {
    empty: ITEM_LIST_FILTER_DEFAULTS,
    keepsOnClose: true,
  });
  const categories = useCategoriesByPath();
  const { data: brands = [] } = useBrands();

  /** A row with one choice out of a few. */
  const oneOf = <Name extends "status" | "stockStatus" | "gstRate">(
    name: Name,
    id: string,
    label: string,
    options: readonly ChipOption<ItemListFilter[Name]>[],
  ) => (
    <PickOneRow
      id={id}
      label={label}
      options={options}
      chosen={draft[name]}
      onChange={(value) => choose({ [name]: value })}
      guide={GUIDE}
    />
  );

  /** A row with any number of choices. */
  const anyOf = (
    name: "categoryIds" | "brandIds",
    id: string,
    label: string,
    items: readonly { id: string; name: string }[],
    searchPlaceholder: string,
  ) => (
    <PickManyRow
      id={id}
      label={label}
      source={items}
      chosen={draft[name]}
      onChange={(ids) => choose({ [name]: ids })}
      searchLabel={searchPlaceholder}
      noneLabel={translate("inventory.filter.noneSelected")}
      guide={`${GUIDE}.filter-row-${id}`}
      listGuide={`${GUIDE}.filter-${id}-search`}
    />
  );

  return (
    <FilterPanel
      {...panel}
      title={translate("inventory.filter.title")}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
      width={PANEL_WIDTH}
    >
      {oneOf("status", "status", translate("inventory.filter.status"), ITEM_STATUS_FILTER_OPTIONS)}
      {oneOf("stockStatus", "stock", translate("inventory.filter.stockStatus"), STOCK_STATUS_FILTER_OPTIONS)}
      {oneOf("gstRate", "gst", translate("inventory.filter.gstSlab"), GST_RATE_FILTER_OPTIONS)}
      {anyOf(
        "categoryIds",
        "category",
        translate("inventory.filter.category"),
        categories,
        translate("inventory.filter.searchCategories"),
      )}
      {anyOf(
        "brandIds",
        "brand",
        translate("inventory.filter.brand"),
        brands.map(({ id, name, itemCount }) => ({ id, name: `${name} (${itemCount})` })),
        translate("inventory.filter.searchBrands"),
      )}
      <CustomFieldFilterRows
        fields={customFields}
        value={draft.custom}
        onChange={(custom) => choose({ custom })}
      />
    </FilterPanel>
  );
}

/** What the list is narrowed to, as its file says it. */
export function useItemFilterNames(
  { status, stockStatus, gstRate, categoryIds, brandIds, custom }: ItemListFilter,
  customFields: readonly CustomFieldDefResponse[],
) {
  const categoryName = useCategoryName();
  const brands = useBrands().data?.filter(({ id }) => brandIds.includes(id)) ?? [];
  return [
    [translate("inventory.filter.status"), chosenLabel(ITEM_STATUS_FILTER_OPTIONS, status)],
    [translate("inventory.filter.stockStatus"), chosenLabel(STOCK_STATUS_FILTER_OPTIONS, stockStatus)],
    [translate("inventory.filter.gstSlab"), chosenLabel(GST_RATE_FILTER_OPTIONS, gstRate)],
    [translate("inventory.filter.category"), categoryIds.map(categoryName).join(", ")],
    [translate("inventory.filter.brand"), brands.map(({ name }) => name).join(", ")],
    ...customFields.map((field) => [field.label, conditionWords(field, custom[field.key])] as const),
  ] as const;
}
