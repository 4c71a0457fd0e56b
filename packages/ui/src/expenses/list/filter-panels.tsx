import type { ReactNode } from "react";
import { EXPENSE_PAYMENT_METHODS, type ExpenseCategoryResponse } from "#shared/accounting/expenses.ts";
import { EXPENSE_PAYMENT_LABELS } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { RECURRENCE_FREQUENCY_LABELS } from "../labels.ts";
import {
  countFilters,
  EXPENSE_FILTER_DEFAULTS,
  type ExpenseListFilters,
  RECURRING_FILTER_DEFAULTS,
  type RecurringListFilters,
} from "./filters.ts";
import type { FilterPanelPlace } from "./toolbar.tsx";
import type { TabControls } from "./use-tab-controls.ts";

interface Option {
  value: string;
  label: string;
  /** A token's or a category's colour. */
  dot?: string;
}

interface ChoiceRowProps {
  id: string;
  label: string;
  options: readonly Option[];
  selected: string;
  onSelect: (value: string) => void;
  guide: string;
}

function ChoiceRow({ id, label, options, selected, onSelect, guide }: ChoiceRowProps) {
  const all = { value: "all", label: translate("expenses.filter.all") };
  return (
    <FilterRow
      id={id}
      label={label}
      value={options.find(({ value }) => value === selected)?.label ?? all.label}
      isSet={selected !== "all"}
      guide={`${guide}filter-row-${id}`}
    >
      <OptionChips
        options={[all, ...options]}
        selected={selected}
        onSelect={onSelect}
        guide={`${guide}filter-chips-${id}`}
      />
    </FilterRow>
  );
}

const categoryOptions = (categories: readonly ExpenseCategoryResponse[]): Option[] =>
  categories.map(({ id, name, color }) => ({ value: id, label: name, dot: color }));

interface PanelProps<Filters extends object> extends FilterPanelPlace {
  controls: Pick<TabControls<string, Filters>, "filters" | "setFilters" | "saved">;
  categories: readonly ExpenseCategoryResponse[];
  guide: string;
}

interface PanelFrameProps<Filters extends ExpenseListFilters | RecurringListFilters>
  extends PanelProps<Filters> {
  title: string;
  firstRow: string;
  empty: Filters;
  rows: (draft: Filters, choose: (change: Partial<Filters>) => void) => ReactNode;
}

function PanelFrame<Filters extends ExpenseListFilters | RecurringListFilters>(
  props: PanelFrameProps<Filters>,
) {
  const { anchorRef, open, onClose, controls, guide, title, firstRow, empty, rows } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: controls.filters,
    empty,
    onApply: controls.setFilters,
    onClose,
    keepsOnClose: true,
  });
  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={title}
      applyLabel={translate("expenses.filter.apply")}
      activeCount={countFilters(draft)}
      guide={`${guide}filter-panel`}
      initialOpenRow={firstRow}
      save={filterSaveState(controls.saved, draft)}
    >
      {rows(draft, choose)}
    </FilterPanel>
  );
}

export function ExpenseFilterPanel(props: PanelProps<ExpenseListFilters>) {
  const { categories, guide } = props;
  return (
    <PanelFrame
      {...props}
      title={translate("expenses.filter.title")}
      firstRow="category"
      empty={EXPENSE_FILTER_DEFAULTS}
      rows={(draft, choose) => (
        <>
          <ChoiceRow
            id="status"
            label={translate("expenses.filter.paymentStatus")}
            options={[
              { value: "paid", label: translate("expenses.status.paid"), dot: "var(--success-ink)" },
              { value: "pending", label: translate("expenses.status.pending"), dot: "var(--warning-ink)" },
            ]}
            selected={draft.status}
            onSelect={(status) => choose({ status })}
            guide={guide}
          />
          <ChoiceRow
            id="category"
            label={translate("expenses.filter.category")}
            options={categoryOptions(categories)}
            selected={draft.categoryId}
            onSelect={(categoryId) => choose({ categoryId })}
            guide={guide}
          />
          <ChoiceRow
            id="payment"
            label={translate("expenses.filter.paymentMethod")}
            options={EXPENSE_PAYMENT_METHODS.filter((method) => method !== "cheque").map((method) => ({
              value: method,
              label: translate(EXPENSE_PAYMENT_LABELS[method]),
            }))}
            selected={draft.paymentMethod}
            onSelect={(paymentMethod) => choose({ paymentMethod })}
            guide={guide}
          />
          <ChoiceRow
            id="gst"
            label={translate("expenses.filter.gst")}
            options={[
              { value: "with_gst", label: translate("expenses.filter.withGst") },
              { value: "no_gst", label: translate("expenses.filter.noGst") },
            ]}
            selected={draft.gst}
            onSelect={(gst) => choose({ gst })}
            guide={guide}
          />
        </>
      )}
    />
  );
}

export function RecurringFilterPanel(props: PanelProps<RecurringListFilters>) {
  const { categories, guide } = props;
  return (
    <PanelFrame
      {...props}
      title={translate("expenses.recurring.filterTitle")}
      firstRow="status"
      empty={RECURRING_FILTER_DEFAULTS}
      rows={(draft, choose) => (
        <>
          <ChoiceRow
            id="status"
            label={translate("expenses.recurring.filterStatus")}
            options={[
              {
                value: "active",
                label: translate("expenses.recurring.status.active"),
                dot: "var(--success-ink)",
              },
              { value: "paused", label: translate("expenses.recurring.status.paused"), dot: "var(--ink-3)" },
            ]}
            selected={draft.status}
            onSelect={(status) => choose({ status })}
            guide={guide}
          />
          <ChoiceRow
            id="category"
            label={translate("expenses.filter.category")}
            options={categoryOptions(categories)}
            selected={draft.categoryId}
            onSelect={(categoryId) => choose({ categoryId })}
            guide={guide}
          />
          <ChoiceRow
            id="frequency"
            label={translate("expenses.recurring.filterFrequency")}
            options={(["weekly", "monthly", "yearly"] as const).map((frequency) => ({
              value: frequency,
              label: translate(RECURRENCE_FREQUENCY_LABELS[frequency]),
            }))}
            selected={draft.frequency}
            onSelect={(frequency) => choose({ frequency })}
            guide={guide}
          />
        </>
      )}
    />
  );
}
