/*
 * Turns the kind of a column into the field that edits its value, once for a cell of a row and
 * once for a value that is to fill a whole column. Neither component keeps state: the value comes
 * in as a string and each change goes out through onChange as a string, so the caller has to hand
 * the new value back before the field shows it. A cell can also be disabled and marked as wrong,
 * which the field for a column cannot. A kind without a branch of its own ends in a plain text
 * field.
 */
import { TAKES_SCANS } from "#ui/goods/use-scanner.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import type { FieldInputProps } from "#ui/kit/fields/field-input.tsx";
import { readMobileInput } from "#ui/kit/fields/phone.ts";
import { RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { readSignedNumber } from "#ui/kit/fields/text-readers.ts";
import type { SelectOption } from "#ui/kit/popover/options.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { type BulkGridColumn, columnLabel } from "../columns.ts";
import { isLongList } from "./choices.ts";

interface CellProps {
  column: BulkGridColumn;
  /**
   * A string for all kinds: a ticked box is "true", and an empty string means that nothing is
   * entered.
   */
  value: string;
  /**
   * Read for the select and reference kinds alone; left out, the list is empty.
   */
  choices?: readonly SelectOption[];
  placeholder?: string;
  disabled: boolean;
  invalid: boolean;
  /** What is wrong with it, read out with the field. */
  problem?: string | undefined;
  onChange: (value: string) => void;
}

/**
 * A kind that is missing here yields undefined, which leaves the reads prop unset. That is so for
 * qty, though it shares its branch with number.
 */
const READERS: Partial<Record<BulkGridColumn["kind"], FieldInputProps["reads"]>> = {
  phone: readMobileInput,
  number: readSignedNumber,
};

const FIGURES: readonly BulkGridColumn["kind"][] = ["money", "qty", "number"];

/** The field of one cell, whatever its column holds; photos have a cell of their own. */
export function BulkGridCell({ column, value, choices = [], ...rest }: CellProps) {
  const { placeholder, disabled, invalid, problem, onChange } = rest;
  const { kind, guide } = column;
  const label = columnLabel(column);
  // Spread first into the inputs, so that what a branch sets after it wins. The dropdown and the
  // date field name some of these props differently and take them one by one.
  const field = {
    "aria-label": label,
    autoComplete: "off",
    spellCheck: false,
    disabled,
    invalid,
    title: problem,
    value,
    ...guideId(guide),
  };
  // For the mark of a wrong value.
  const room = invalid && "pr-5!";
  switch (kind) {
    case "reference":
    case "select":
      return (
        <SelectDropdown
          ariaLabel={label}
          aria-invalid={invalid || undefined}
          guide={guide}
          className="h-7!"
          disabled={disabled}
          searchable={isLongList(choices)}
          chevronSize={12}
          options={choices}
          value={value}
          // What an import found and no choice matches stays in sight until it is put right.
          placeholder={value || "-"}
          onChange={onChange}
        />
      );
    // Unticking gives an empty string instead of "false", so the cell counts as blank again where
    // empty values are looked for.
    case "boolean":
      return (
        <CheckboxInput
          aria-label={label}
          disabled={disabled}
          checked={value === "true"}
          onChange={({ target }) => onChange(target.checked ? "true" : "")}
          guide={guide}
        />
      );
    case "date":
      return (
        <DateInput
          dense
          ariaLabel={label}
          guide={guide}
          disabled={disabled}
          invalid={invalid}
          value={value}
          onChange={onChange}
        />
      );
    case "money":
      return (
        <RupeeInput
          {...field}
          placeholder="0"
          wrapperClassName="h-7!"
          className={classList("text-right", room)}
          onChange={({ target }) => onChange(target.value)}
        />
      );
    case "qty":
    case "number":
      return (
        <TextInput
          {...field}
          inputMode="decimal"
          reads={READERS[kind]}
          placeholder="0"
          className={classList("h-7! text-right", room)}
          onChange={({ target }) => onChange(target.value)}
        />
      );
    case "phone":
      return (
        <TextInput
          {...field}
          type="tel"
          inputMode="numeric"
          className={classList("h-7!", room)}
          reads={READERS[kind]}
          onChange={({ target }) => onChange(target.value)}
        />
      );
    // The scanner props hang on the key of the column, not on its kind; for another key, spreading
    // false adds nothing.
    default:
      return (
        <TextInput
          {...field}
          maxLength={column.maxLength}
          placeholder={placeholder}
          className={classList("h-7!", room)}
          onChange={({ target }) => onChange(target.value)}
          {...(column.key === "barcode" && TAKES_SCANS)}
        />
      );
  }
}

/** A value for a whole column; empty, it leaves the cells blank. */
export function ColumnValueInput({
  column,
  value,
  choices = [],
  guide,
  onChange,
}: Omit<CellProps, "disabled" | "invalid" | "problem" | "placeholder"> & { guide: string }) {
  const { kind, maxLength } = column;
  const label = columnLabel(column);
  const blank = translate("inventory.csv.defaultBlank");
  const field = {
    "aria-label": label,
    autoComplete: "off",
    placeholder: blank,
    value,
    ...guideId(guide),
  };
  // A column that is always filled gets no blank choice from columnChoices, so the hint that cells
  // stay blank is left out for it too.
  if (kind === "reference" || kind === "select") {
    return (
      <SelectDropdown
        ariaLabel={label}
        guide={guide}
        searchable={isLongList(choices)}
        options={choices}
        value={value}
        placeholder={column.alwaysFilled ? undefined : blank}
        onChange={onChange}
      />
    );
  }
  if (kind === "boolean") {
    return (
      <CheckboxInput
        label={value === "true" ? translate("common.yes") : blank}
        aria-label={label}
        checked={value === "true"}
        onChange={({ target }) => onChange(target.checked ? "true" : "")}
        guide={guide}
      />
    );
  }
  if (kind === "date") return <DateInput ariaLabel={label} guide={guide} value={value} onChange={onChange} />;
  // The remaining kinds share one input: phone asks for a numeric keypad, money, qty and number
  // for a decimal one, and the rest leave the choice to the browser.
  return (
    <TextInput
      {...field}
      inputMode={kind === "phone" ? "numeric" : FIGURES.includes(kind) ? "decimal" : undefined}
      reads={READERS[kind]}
      maxLength={maxLength}
      onChange={({ target }) => onChange(target.value)}
    />
  );
}
