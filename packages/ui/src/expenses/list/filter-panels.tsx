/*
 * Builds the filter panels of the expense list and the recurring list from plain data. Each of the
 * two exported panels gives a title, the empty filters and its choices, and ChoicePanel turns
 * every choice into a row of chips. A picked chip goes into a draft held by useListFilterDraft,
 * whose panel props are spread onto FilterPanel beside the label for applying. The string "all"
 * stands for a filter that is not set.
 */
import { EXPENSE_PAYMENT_METHODS, type ExpenseCategoryResponse } from "#shared/accounting/expenses.ts";
import { EXPENSE_PAYMENT_LABELS } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { RECURRENCE_FREQUENCY_LABELS } from "../labels.ts";
import {
  EXPENSE_FILTER_DEFAULTS,
  type ExpenseListFilters,
  RECURRING_FILTER_DEFAULTS,
  type RecurringListFilters,
} from "./filters.ts";

interface Option {
  value: string;
  label: string;
  /** A token's or a category's colour. */
  dot?: string;
}

/**
 * One row of the panel. Since filter must be a key of Filters, a row for a filter that the list
 * does not have fails to compile.
 */
interface Choice<Filters> {
  /** The row's name in guides. */
  id: string;
  /**
   * May differ from the id: the payment row is "payment" in guides but sets paymentMethod.
   */
  filter: keyof Filters;
  label: string;
  /**
   * Without "all", which ChoicePanel puts in front itself; listed here as well, it would appear
   * twice.
   */
  options: readonly Option[];
}

/**
 * Serves both panels, as both kinds of filters have a categoryId. Without the "as const" that name
 * would widen to string and no longer count as a key of the filters.
 */
const categoryChoice = (categories: readonly ExpenseCategoryResponse[]) => ({
  id: "category",
  filter: "categoryId" as const,
  label: translate("expenses.filter.category"),
  options: categories.map(({ id, name, color }) => ({ value: id, label: name, dot: color })),
});

interface PanelProps<Filters extends object> extends ListFilterProps<Filters> {
  categories: readonly ExpenseCategoryResponse[];
  /**
   * Joined to the names without a separator, so it has to end in its own: "list." gives
   * "list.filter-panel".
   */
  guide: string;
}

/**
 * Leaves out the categories, which the outer panels have by then turned into choices.
 */
interface ChoicePanelProps<Filters extends object> extends Omit<PanelProps<Filters>, "categories"> {
  title: string;
  /**
   * Has to be the id of one of the choices, as it names the row that is open at first.
   */
  firstRow: string;
  empty: Filters;
  choices: readonly Choice<Filters>[];
}

/** A row of chips for each filter, with "all" before what can be chosen. */
function ChoicePanel<Filters extends Record<keyof Filters, string>>(props: ChoicePanelProps<Filters>) {
  const { guide, title, firstRow, empty, choices } = props;
  // The hook gets the props whole, because they also carry the ListFilterProps fields that are not
  // named above. Each pick copies the draft and replaces one key: { status: "all", gst: "no_gst" }
  // with "paid" picked becomes { status: "paid", gst: "no_gst" }.
  const { draft, choose, panel } = useListFilterDraft(props, { empty, keepsOnClose: true });
  // The value must stay "all", since a row counts as set when its draft differs from exactly that.
  // The choices do not contain it, so the search for a label finds nothing and falls back to this
  // one.
  const all = { value: "all", label: translate("expenses.filter.all") };
  return (
    <FilterPanel
      {...panel}
      title={title}
      applyLabel={translate("expenses.filter.apply")}
      guide={`${guide}filter-panel`}
      initialOpenRow={firstRow}
    >
      {choices.map(({ id, filter, label, options }) => (
        <FilterRow
          key={id}
          id={id}
          label={label}
          value={options.find(({ value }) => value === draft[filter])?.label ?? all.label}
          isSet={draft[filter] !== "all"}
          guide={`${guide}filter-row-${id}`}
        >
          <OptionChips
            options={[all, ...options]}
            selected={draft[filter]}
            onSelect={(value) => choose({ ...draft, [filter]: value })}
            guide={`${guide}filter-chips-${id}`}
          />
        </FilterRow>
      ))}
    </FilterPanel>
  );
}

/**
 * Splits off the categories and passes the remaining props on untouched. "cheque" is filtered out
 * of the payment chips, though it is among the shared payment methods.
 */
export const ExpenseFilterPanel = ({ categories, ...place }: PanelProps<ExpenseListFilters>) => (
  <ChoicePanel
    {...place}
    title={translate("expenses.filter.title")}
    firstRow="category"
    empty={EXPENSE_FILTER_DEFAULTS}
    choices={[
      {
        id: "status",
        filter: "status",
        label: translate("expenses.filter.paymentStatus"),
        options: [
          { value: "paid", label: translate("expenses.status.paid"), dot: "var(--success-ink)" },
          { value: "pending", label: translate("expenses.status.pending"), dot: "var(--warning-ink)" },
        ],
      },
      categoryChoice(categories),
      {
        id: "payment",
        filter: "paymentMethod",
        label: translate("expenses.filter.paymentMethod"),
        options: EXPENSE_PAYMENT_METHODS.filter((method) => method !== "cheque").map((method) => ({
          value: method,
          label: translate(EXPENSE_PAYMENT_LABELS[method]),
        })),
      },
      {
        id: "gst",
        filter: "gst",
        label: translate("expenses.filter.gst"),
        options: [
          { value: "with_gst", label: translate("expenses.filter.withGst") },
          { value: "no_gst", label: translate("expenses.filter.noGst") },
        ],
      },
    ]}
  />
);

/**
 * Offers three frequencies; quarterly and half_yearly have labels but no chip here. The "as const"
 * on that array keeps the literal names, which the lookup in RECURRENCE_FREQUENCY_LABELS needs.
 */
export const RecurringFilterPanel = ({ categories, ...place }: PanelProps<RecurringListFilters>) => (
  <ChoicePanel
    {...place}
    title={translate("expenses.recurring.filterTitle")}
    firstRow="status"
    empty={RECURRING_FILTER_DEFAULTS}
    choices={[
      {
        id: "status",
        filter: "status",
        label: translate("expenses.recurring.filterStatus"),
        options: [
          {
            value: "active",
            label: translate("expenses.recurring.status.active"),
            dot: "var(--success-ink)",
          },
          { value: "paused", label: translate("expenses.recurring.status.paused"), dot: "var(--ink-3)" },
        ],
      },
      categoryChoice(categories),
      {
        id: "frequency",
        filter: "frequency",
        label: translate("expenses.recurring.filterFrequency"),
        options: (["weekly", "monthly", "yearly"] as const).map((frequency) => ({
          value: frequency,
          label: translate(RECURRENCE_FREQUENCY_LABELS[frequency]),
        })),
      },
    ]}
  />
);
