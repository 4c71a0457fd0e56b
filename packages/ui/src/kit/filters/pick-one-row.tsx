import { FilterRow } from "./filter-row.tsx";
import { type ChipOption, OptionChips } from "./option-chips.tsx";

interface PickOneRowProps<Value extends string> {
  id: string;
  label: string;
  /** The first leaves nothing out. */
  options: readonly ChipOption<Value>[];
  chosen: Value;
  onChange: (value: Value) => void;
  inert?: boolean;
  /** The list's guide ids. */
  guide: string;
  rowGuide?: string;
  chipsGuide?: string;
}

/** A row of a filter panel with one choice out of a few. */
export const PickOneRow = <Value extends string>(props: PickOneRowProps<Value>) => (
  <FilterRow
    id={props.id}
    label={props.label}
    value={chosenLabel(props.options, props.chosen) ?? props.options[0]?.label ?? ""}
    isSet={props.chosen !== props.options[0]?.value}
    inert={props.inert}
    guide={props.rowGuide ?? `${props.guide}.filter-row-${props.id}`}
  >
    <OptionChips
      options={props.options}
      selected={props.chosen}
      onSelect={props.onChange}
      guide={props.chipsGuide ?? `${props.guide}.filter-chips-${props.id}`}
    />
  </FilterRow>
);

/** Nothing for the first, which leaves nothing out. */
export const chosenLabel = <Value extends string>(options: readonly ChipOption<Value>[], chosen: Value) =>
  options.slice(1).find(({ value }) => value === chosen)?.label;
