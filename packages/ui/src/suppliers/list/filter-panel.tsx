import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import type { PartyFilterPanelPlace } from "#ui/parties/list-toolbar.tsx";
import { SUPPLIER_CATEGORY_LABELS } from "../labels.ts";
import { countSupplierFilters, SUPPLIER_LIST_FILTER_DEFAULTS, type SupplierListFilters } from "./columns.ts";

interface Option<Value extends string> {
  value: Value;
  labelKey: TextKey;
  dot?: string;
  inert?: boolean;
}

const ALL = { value: "all", labelKey: "suppliers.filter.all" } as const;
const STATUSES: readonly Option<SupplierListFilters["status"]>[] = [
  ALL,
  { value: "active", labelKey: "suppliers.filter.active", dot: "var(--success-ink)" },
  { value: "inactive", labelKey: "suppliers.filter.inactive", dot: "var(--ink-3)" },
];
const CATEGORIES: readonly Option<SupplierListFilters["category"]>[] = [
  ALL,
  { value: "fmcg", labelKey: SUPPLIER_CATEGORY_LABELS.fmcg },
  { value: "food_beverage", labelKey: SUPPLIER_CATEGORY_LABELS.food_beverage },
  { value: "personal_care", labelKey: SUPPLIER_CATEGORY_LABELS.personal_care },
  { value: "healthcare", labelKey: SUPPLIER_CATEGORY_LABELS.healthcare },
];
/** Shown, and still to come. */
const TERMS: readonly Option<string>[] = [
  ALL,
  { value: "cod", labelKey: "suppliers.filter.termsCod", inert: true },
  { value: "7", labelKey: "suppliers.filter.terms7", inert: true },
  { value: "15", labelKey: "suppliers.filter.terms15", inert: true },
  { value: "30", labelKey: "suppliers.filter.terms30", inert: true },
  { value: "45", labelKey: "suppliers.filter.terms45", inert: true },
];

interface SupplierFilterPanelProps extends PartyFilterPanelPlace {
  filters: SupplierListFilters;
  onApply: (filters: SupplierListFilters) => void;
  saved: SavedFilters<SupplierListFilters>;
  guide: string;
}

export function SupplierFilterPanel(props: SupplierFilterPanelProps) {
  const { anchorRef, open, onClose, filters, onApply, saved, guide } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: SUPPLIER_LIST_FILTER_DEFAULTS,
    onApply,
    onClose,
    keepsOnClose: true,
  });

  const row = <Value extends string>(
    id: "status" | "category" | "terms",
    labelKey: TextKey,
    options: readonly Option<Value>[],
    selected: Value,
    onSelect?: (value: Value) => void,
  ) => {
    const labelled = options.map((option) => ({ ...option, label: translate(option.labelKey) }));
    return (
      <FilterRow
        id={id}
        label={translate(labelKey)}
        value={labelled.find(({ value }) => value === selected)?.label ?? ""}
        isSet={selected !== "all"}
        inert={!onSelect}
        guide={`${guide}.filter-row-${id}`}
      >
        <OptionChips
          options={labelled}
          selected={selected}
          onSelect={(value) => onSelect?.(value)}
          guide={`${guide}.filter-chips-${id}`}
        />
      </FilterRow>
    );
  };

  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={translate("suppliers.filter.title")}
      applyLabel={translate("suppliers.filter.apply")}
      activeCount={countSupplierFilters(draft)}
      guide={`${guide}.filter-panel`}
      initialOpenRow="status"
      save={filterSaveState(saved, draft)}
    >
      {row("status", "suppliers.filter.status", STATUSES, draft.status, (status) => choose({ status }))}
      {row("category", "suppliers.filter.category", CATEGORIES, draft.category, (category) =>
        choose({ category }),
      )}
      {row("terms", "suppliers.filter.paymentTerms", TERMS, "all")}
    </FilterPanel>
  );
}
