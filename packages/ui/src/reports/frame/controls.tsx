/*
 * The controls that reports put above their tables: period, search and dropdowns. They hold no
 * choice themselves: the value comes in from the caller and changes go out through `onChange`. The
 * period is kept by `useReportPeriod`, which gives the days as `range` and the props for the
 * button as `button`.
 */
import type { ComponentProps } from "react";
import { ALL_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import { useDateRange } from "#ui/data/day.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import type { DateRangePreset, DateRangeValue } from "#ui/kit/dates/range.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatDateSpan } from "#ui/lib/date-span.ts";
import { useInvoiceSeriesFilter } from "#ui/sales/bills/series-filter.ts";

/** For lists of documents. */
export const REPORT_DATE_PRESETS = ["today", "week", "month", "quarter", "year", "fy"] as const;
/** For what is compared with the period before. */
export const PERIOD_DATE_PRESETS = ["today", "week", "month", "quarter", "year"] as const;
/** For the books. */
export const BOOK_PERIOD_PRESETS = ["month", "lastmonth", "quarter", "fy"] as const;

interface DateRangeButtonProps {
  /** In place of the period's name. */
  label?: string;
  value: DateRangeValue;
  presets: readonly DateRangePreset[];
  onChange: (value: DateRangeValue) => void;
  guide: string;
}

/**
 * The panel's help id follows from the button's: "reports.sales.date-range" gives
 * "reports.sales.date-picker".
 */
export const DateRangeButton = (props: DateRangeButtonProps) => (
  <PeriodButton {...props} panelGuide={`${props.guide.replace("date-range", "date")}-picker`} />
);

/** The days that a report covers, and for its `DateRangeButton` what that says and chooses. */
export function useReportPeriod(report: string, preset: DateRangePreset) {
  // The period is kept under a key made from `report`, so reports that should not share one need
  // different names.
  const [value, onChange] = useLeftState<DateRangeValue>(`${report}.period`, { preset });
  const range = useDateRange(value);
  // The label spells out the days that the choice comes to, in place of the preset's name.
  // `presets` and `guide` are not part of `button`; the caller adds them.
  return { range, button: { label: formatDateSpan(range.from, range.to), value, onChange } };
}

/**
 * The width is set on the direct child, the search box itself, and `flex-none` keeps a crowded
 * toolbar from squeezing it.
 */
export const ReportSearchBox = (props: ComponentProps<typeof ListSearchBox>) => (
  <div className="flex-none *:w-70">
    <ListSearchBox {...props} />
  </div>
);

interface InvoiceSeriesSelectProps {
  /** Null for all of them. */
  value: string | null;
  onChange: (series: string | null) => void;
  guide: string;
}

/** Nothing for shops that number all invoices alike. */
export function InvoiceSeriesSelect({ value, onChange, guide }: InvoiceSeriesSelectProps) {
  // The hook has to run before the early return, as React needs the same hooks on each render.
  const { show, options } = useInvoiceSeriesFilter();
  if (!show) return null;
  // The dropdown works with strings, so null goes in as `ALL_INVOICE_SERIES` and is turned back on
  // the way out; callers never get that marker as a series.
  return (
    <ToolbarSelect
      label={translate("invoiceSeries.series")}
      value={value ?? ALL_INVOICE_SERIES}
      resting={ALL_INVOICE_SERIES}
      options={options}
      onChange={(series) => onChange(series === ALL_INVOICE_SERIES ? null : series)}
      guide={guide}
    />
  );
}

interface ToolbarSelectProps {
  label: string;
  value: string;
  /** The choice that leaves nothing out. */
  resting: string;
  options: readonly { value: string; label: string }[];
  onChange: (value: string) => void;
  guide: string;
}

/**
 * Stands out in the accent colour as long as `value` differs from `resting`, so that a narrowed
 * report is noticed. `resting` should be among the `options`, or the user cannot choose it again.
 */
export const ToolbarSelect = ({ label, value, resting, options, onChange, guide }: ToolbarSelectProps) => (
  <SelectDropdown
    ariaLabel={label}
    value={value}
    options={options}
    onChange={onChange}
    className={classList("h-7! w-44!", value !== resting && "border-accent! font-medium text-accent-ink")}
    guide={guide}
  />
);
