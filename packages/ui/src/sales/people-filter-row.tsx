/*
 * Draws a filter row whose list lets the user tick any number of people, and shows in the row how
 * many are chosen.
 */
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
import { selectedCountText, toggleListValue } from "./bills/filters.ts";

interface PeopleFilterRowProps {
  /**
   * Also the ending of both guide ids: "customer" under "billing.bills" gives
   * "billing.bills.filter-row-customer".
   */
  id: string;
  label: string;
  people: readonly { id: string; name: string }[];
  /** Ids. */
  chosen: readonly string[];
  /**
   * Gets the whole new list, not the one id that was toggled; the row keeps no selection itself.
   */
  onChange: (chosen: string[]) => void;
  searchPlaceholder: string;
  noneLabel: string;
  /** The screen's guide ids: "billing.bills" */
  guide: string;
}

/** A row of a filter panel with any number of customers or colleagues. */
export function PeopleFilterRow(props: PeopleFilterRowProps) {
  const { id, label, people, chosen, onChange, searchPlaceholder, noneLabel, guide } = props;
  return (
    <FilterRow
      id={id}
      label={label}
      value={selectedCountText(chosen.length)}
      isSet={chosen.length > 0}
      guide={`${guide}.filter-row-${id}`}
    >
      <MultiSelectList
        items={people}
        selected={chosen}
        onToggle={(person) => onChange(toggleListValue(chosen, person))}
        searchPlaceholder={searchPlaceholder}
        noneLabel={noneLabel}
        guide={`${guide}.filter-multi-${id}`}
      />
    </FilterRow>
  );
}
