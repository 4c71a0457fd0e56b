import type { RefObject } from "react";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { useBrands, useCategories } from "#ui/data/properties.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { CustomFieldFilterRows, selectedSummary } from "./custom-field-rows.tsx";
import {
  activeItemFilterCount,
  type FilterOption,
  GST_RATE_FILTER_OPTIONS,
  ITEM_LIST_FILTER_DEFAULTS,
  ITEM_STATUS_FILTER_OPTIONS,
  type ItemListFilter,
  STOCK_STATUS_FILTER_OPTIONS,
} from "./filters.ts";

interface ItemFilterPanelProps {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
  applied: ItemListFilter;
  onApply: (filters: ItemListFilter) => void;
  saved: SavedFilters<ItemListFilter>;
  customFields: readonly CustomFieldDefResponse[];
}

const GUIDE = "inventory.item-list";

/** Room for two dates side by side. */
const PANEL_WIDTH = 324;

/** Draw it as long as the list is shown: what was chosen in it stays when it is closed from outside. */
export function ItemFilterPanel(props: ItemFilterPanelProps) {
  const { anchorRef, open, onClose, applied, onApply, saved, customFields } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied,
    empty: ITEM_LIST_FILTER_DEFAULTS,
    onApply,
    onClose,
    keepsOnClose: true,
  });
  const { data: categories = [] } = useCategories();
  const { data: brands = [] } = useBrands();

  /** A row with one choice out of a few. */
  const oneOf = <Name extends "status" | "stockStatus" | "gstRate">(
    name: Name,
    id: string,
    label: string,
    options: readonly FilterOption<ItemListFilter[Name]>[],
  ) => (
    <FilterRow
      id={id}
      label={label}
      value={options.find((option) => option.value === draft[name])?.label ?? ""}
      isSet={draft[name] !== ITEM_LIST_FILTER_DEFAULTS[name]}
      guide={`${GUIDE}.filter-row-${id}`}
    >
      <OptionChips
        options={options}
        selected={draft[name]}
        onSelect={(value) => choose({ [name]: value })}
        guide={`${GUIDE}.filter-chips-${id}`}
      />
    </FilterRow>
  );

  /** A row with any number of choices. */
  const anyOf = (
    name: "categoryIds" | "brandIds",
    id: string,
    label: string,
    items: readonly { id: string; name: string }[],
    searchPlaceholder: string,
  ) => {
    const chosen = draft[name];
    return (
      <FilterRow
        id={id}
        label={label}
        value={selectedSummary(chosen.length) || translate("inventory.filter.all")}
        isSet={chosen.length > 0}
        guide={`${GUIDE}.filter-row-${id}`}
      >
        <MultiSelectList
          items={items}
          selected={chosen}
          onToggle={(item) =>
            choose({
              [name]: chosen.includes(item) ? chosen.filter((other) => other !== item) : [...chosen, item],
            })
          }
          searchPlaceholder={searchPlaceholder}
          noneLabel={translate("inventory.filter.noneSelected")}
          guide={`${GUIDE}.filter-${id}-search`}
        />
      </FilterRow>
    );
  };

  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={translate("inventory.filter.title")}
      activeCount={activeItemFilterCount(draft)}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
      width={PANEL_WIDTH}
      save={filterSaveState(saved, draft)}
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
