/*
 * Draws one filter row for each active custom field except addresses, and puts the same conditions
 * into words for an exported file. `fieldFilter` picks the summary and the control by the type of
 * the field. A change in a control becomes a condition, is merged into the whole set of filters by
 * `withCondition` and goes up through `onChange`; the new value then comes back down as props.
 * Only the typed inputs keep state of their own, for text that is not yet a condition.
 */
import { type ReactNode, useState } from "react";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { CustomFieldDefResponse, CustomFieldFilters } from "#shared/rules/custom-fields.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { readSignedNumber } from "#ui/kit/fields/text-readers.ts";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import {
  betweenCondition,
  conditionOf,
  containsCondition,
  equalsCondition,
  type FieldCondition,
  rangeCondition,
  withCondition,
  withOptionToggled,
} from "./custom-conditions.ts";

interface CustomFieldFilterRowsProps {
  fields: readonly CustomFieldDefResponse[];
  value: CustomFieldFilters;
  onChange: (filters: CustomFieldFilters) => void;
}

/** A filter for each of the shop's own item fields. */
export function CustomFieldFilterRows({ fields, value, onChange }: CustomFieldFilterRowsProps) {
  return fields
    .filter((field) => field.isActive && field.fieldType !== "address")
    .map((field) => {
      const condition = value[field.key];
      // The change is merged into the `value` of this render, so the conditions of the other
      // fields are kept.
      const { summary, control } = fieldFilter(field, condition, (changed) =>
        onChange(withCondition(value, field.key, changed)),
      );
      return (
        <FilterRow
          key={field.key}
          id={`cf:${field.key}`}
          label={field.label}
          value={summary || translate("common.filters.all")}
          isSet={condition !== undefined}
          guide="inventory.item-list.filter-row-custom"
        >
          {control}
        </FilterRow>
      );
    });
}

/** What a file says of it. */
export const conditionWords = (field: CustomFieldDefResponse, condition: FieldCondition) =>
  conditionOf(condition, "any")?.values.join(", ") ?? fieldFilter(field, condition, () => {}).summary;

/**
 * What a row needs of a filter: words for its closed state and the input for its open one.
 */
interface FieldFilter {
  /** Empty while nothing is set. */
  summary: string;
  control: ReactNode;
}

const CUSTOM_INPUT_GUIDE = "inventory.item-list.filter-custom-input";

/**
 * A plain function, called once per field inside a loop and also by `conditionWords`, which wants
 * only the summary. It must call no hooks itself; inputs that need state are components of their
 * own. A stored condition of a kind that does not suit the field type reads as unset.
 */
function fieldFilter(
  { label, fieldType, options }: CustomFieldDefResponse,
  condition: FieldCondition,
  onFilter: (condition: FieldCondition) => void,
): FieldFilter {
  switch (fieldType) {
    case "select": {
      // The summary counts the stored values, even one that is no longer among the options of the
      // field.
      const values = conditionOf(condition, "any")?.values ?? [];
      return {
        summary: selectedSummary(values.length),
        control: (
          <MultiSelectList
            items={(options ?? []).map((option) => ({ id: option, name: option }))}
            selected={values}
            onToggle={(option) => onFilter(withOptionToggled(condition, option))}
            searchPlaceholder={translate("inventory.filter.searchOptions")}
            guide={CUSTOM_INPUT_GUIDE}
          />
        ),
      };
    }
    case "boolean": {
      // Three states: undefined is "all", true is "yes" and false is "no". Testing the answer for
      // truth alone would show a chosen "no" as "all".
      const answer = conditionOf(condition, "is")?.value;
      const chosen = answer === undefined ? "all" : answer ? "yes" : "no";
      return {
        summary: chosen === "all" ? "" : translate(`common.${chosen}`),
        control: (
          <OptionChips
            options={[
              { value: "all", label: translate("common.filters.all") },
              { value: "yes", label: translate("common.yes") },
              { value: "no", label: translate("common.no") },
            ]}
            selected={chosen}
            onSelect={(option) =>
              onFilter(option === "all" ? undefined : { kind: "is", value: option === "yes" })
            }
            guide={CUSTOM_INPUT_GUIDE}
          />
        ),
      };
    }
    case "date": {
      // A missing end becomes an empty string. Changing one date hands the other along, so
      // `rangeCondition` keeps both, and emptying both removes the condition.
      const { from = "", to = "" } = conditionOf(condition, "range") ?? {};
      return {
        summary: rangeSummary(formatDayMonthYear(from), formatDayMonthYear(to)),
        control: (
          <div className="flex items-center gap-1.5">
            <DateInput
              dense
              value={from}
              onChange={(date) => onFilter(rangeCondition(date, to))}
              ariaLabel={translate("inventory.filter.from")}
            />
            –
            <DateInput
              dense
              value={to}
              onChange={(date) => onFilter(rangeCondition(from, date))}
              ariaLabel={translate("inventory.filter.to")}
            />
          </div>
        ),
      };
    }
    case "formula": {
      // Filtered by its two ends, not by one exact value as a number field is.
      const { min = "", max = "" } = conditionOf(condition, "between") ?? {};
      return {
        summary: rangeSummary(min, max),
        control: <RangeFilterInputs label={label} min={min} max={max} onFilter={onFilter} />,
      };
    }
    // Takes the number fields and any type not named above: a number must equal what is typed,
    // anything else must contain it.
    default: {
      const number = fieldType === "number";
      const applied = conditionOf(condition, number ? "equals" : "contains")?.value ?? "";
      return {
        summary: applied,
        control: <TextFilterInput label={label} number={number} applied={applied} onFilter={onFilter} />,
      };
    }
  }
}

/**
 * Zero gives an empty string, for which the row shows its word for "all".
 */
const selectedSummary = (count: number) =>
  count > 0 ? `${count} ${translate("common.filters.selectedCount")}` : "";

/**
 * An open end is drawn as an ellipsis: "5" and "" give "5 – …".
 */
const rangeSummary = (from: string, to: string) => (from || to ? `${from || "…"} – ${to || "…"}` : "");

interface TextFilterInputProps {
  label: string;
  number: boolean;
  /**
   * The value of the stored condition, or empty when there is none.
   */
  applied: string;
  onFilter: (condition: FieldCondition) => void;
}

/** Keeps what is being typed; only what makes a condition counts. */
function TextFilterInput({ label, number, applied, onFilter }: TextFilterInputProps) {
  const conditionFor = number ? equalsCondition : containsCondition;
  // `applied` only seeds this. A lone "-" makes no condition, so an input bound to `applied` would
  // lose it at once. The check below empties the box only when the text would make a condition and
  // yet none is applied: "12" goes, "-" stays.
  const [typed, setTyped] = useState(applied);
  // Cleared from outside, as by "Clear all".
  if (!applied && conditionFor(typed)) setTyped("");
  return (
    <TextInput
      aria-label={label}
      // Enter leads on to "Apply filters", although this is the only field.
      data-enter-group=""
      placeholder={translate(
        number ? "inventory.filter.numberPlaceholder" : "inventory.filter.textPlaceholder",
      )}
      inputMode={number ? "decimal" : undefined}
      reads={number ? readSignedNumber : undefined}
      maxLength={100}
      value={typed}
      onChange={({ target }) => {
        setTyped(target.value);
        // Has to be reported in the same event as `setTyped`. If a render came between them, the
        // check above would take the new text for one cleared from outside.
        onFilter(conditionFor(target.value));
      }}
    />
  );
}

interface RangeFilterInputsProps {
  label: string;
  min: string;
  max: string;
  onFilter: (condition: FieldCondition) => void;
}

function RangeFilterInputs({ label, min, max, onFilter }: RangeFilterInputsProps) {
  const [typed, setTyped] = useState({ min, max });
  // Clears when neither end is applied although the typed ones make a condition. A half-typed "-"
  // with an empty other end makes none and is left alone. After clearing, the test fails, so
  // setting state during render does not loop.
  if (!min && !max && betweenCondition(typed.min, typed.max)) setTyped({ min: "", max: "" });

  // Called as a function and not used as a component: a component defined in here would be a new
  // type on every render, and the input would lose its focus.
  const end = (name: "min" | "max") => (
    <TextInput
      aria-label={`${label} ${translate(`inventory.filter.${name}`)}`}
      placeholder={translate(`inventory.filter.${name}`)}
      inputMode="decimal"
      reads={readSignedNumber}
      className="w-24"
      value={typed[name]}
      onChange={({ target }) => {
        // `typed` keeps its old value until the next render, so the condition is built from this
        // copy, which holds the new end and the other one.
        const changed = { ...typed, [name]: target.value };
        setTyped(changed);
        onFilter(betweenCondition(changed.min, changed.max));
      }}
    />
  );
  return (
    <div className="flex items-center gap-1.5">
      {end("min")} – {end("max")}
    </div>
  );
}
