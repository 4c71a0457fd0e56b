/*
 * Draws a small segmented control with one translated option for each customer ledger filter. It
 * keeps no state: the caller holds the selected value and learns of a new choice through
 * `onChange`, and `guide` becomes attributes on the control.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { LEDGER_TYPE_FILTERS, type LedgerTypeFilterValue } from "./statement.ts";

interface LedgerTypeFilterProps {
  value: LedgerTypeFilterValue;
  onChange: (value: LedgerTypeFilterValue) => void;
  guide: string;
}

/** Which rows of a customer's statement are shown. */
export const LedgerTypeFilter = ({ value, onChange, guide }: LedgerTypeFilterProps) => (
  <SegmentedControl
    size="sm"
    className="self-center"
    value={value}
    onChange={onChange}
    ariaLabel={translate("ledger.filter.label")}
    options={LEDGER_TYPE_FILTERS.map((filter) => ({
      value: filter,
      label: translate(`ledger.filter.${filter}`),
    }))}
    {...guideId(guide)}
  />
);
