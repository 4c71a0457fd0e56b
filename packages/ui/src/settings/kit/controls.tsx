import { useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import type { FieldInputProps } from "#ui/kit/fields/field-input.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { useUnfinished } from "#ui/kit/fields/unfinished.ts";
import { useCanEdit, useDiscards } from "./panel.tsx";
import { useControlName } from "./row.tsx";

/** Widths say how much belongs in the box. */
const INPUT_WIDTHS = {
  wide: "w-70",
  medium: "w-50",
  part: "w-32",
  narrow: "w-20",
  amount: "w-28 text-right",
};

interface SettingsInputProps
  extends Pick<
    FieldInputProps,
    "placeholder" | "disabled" | "maxLength" | "inputMode" | "type" | "autoFocus" | "onFocus" | "reads"
  > {
  value: string;
  onChange: (text: string) => void;
  width?: keyof typeof INPUT_WIDTHS;
  /** For codes and numbers that are compared letter by letter. */
  mono?: boolean;
  invalid?: boolean;
  /** Where a row holds several controls. */
  ariaLabel?: string;
  guide?: string;
}

export function SettingsInput(props: SettingsInputProps) {
  const { value, onChange, width = "wide", ariaLabel, disabled, placeholder, guide, ...rest } = props;
  const isOff = !useCanEdit() || disabled;
  return (
    <TextInput
      {...rest}
      {...useControlName(ariaLabel)}
      value={value}
      disabled={isOff}
      // Where nobody can type, an example would pass for what is stored.
      placeholder={isOff ? undefined : placeholder}
      shape="gridCell"
      className={INPUT_WIDTHS[width]}
      onChange={(event) => onChange(event.target.value)}
      guide={guide}
    />
  );
}

/** Digits only, ten at most. */
export function SettingsPhoneInput({ value, onChange, invalid }: SettingsInputProps) {
  const canEdit = useCanEdit();
  return (
    <div className="w-50">
      <PhoneInput
        {...useControlName()}
        inputSize="md"
        value={value}
        invalid={invalid}
        disabled={!canEdit}
        onChange={(event) => onChange(event.target.value)}
      />
    </div>
  );
}

export interface SettingsNumberInputProps {
  value: number;
  onChange: (value: number) => void;
  /** What lies beyond them is pointed out, and no save gets past it. */
  min?: number;
  max?: number;
  /** Also numbers that are not whole. */
  fractions?: boolean;
  disabled?: boolean;
  ariaLabel?: string;
  /** For what holds at once: tells the number when the box is left or with Enter, and none that cannot stand. */
  settles?: boolean;
}

function problemWith(
  number: number,
  { min = -Infinity, max = Infinity, fractions }: SettingsNumberInputProps,
) {
  if (number < min || number > max) {
    return max === Infinity
      ? translate("settings.numberAtLeast", { min })
      : translate("settings.numberFromTo", { min, max });
  }
  return fractions || Number.isInteger(number) ? undefined : translate("settings.numberWhole");
}

/** What is no number stays there and is named: a limit of "-5" must not turn into 0. */
const isUnreadable = (typed: string | null, { value }: HTMLInputElement) =>
  typed === "" && value.trim() !== "";

/** An empty box is no 0, which often means "no limit": it stops the save. Where the number holds at once, that one is back. */
export function SettingsNumberInput(props: SettingsNumberInputProps) {
  const { value, onChange, disabled, ariaLabel, settles = false } = props;
  const canEdit = useCanEdit();
  const discards = useDiscards();
  const [entry, setEntry] = useState({ text: null as string | null, isEmptied: false, discards });
  const { text: typed, isEmptied } = entry.discards === discards ? entry : { text: null, isEmptied: false };
  const setTyped = (text: string | null, isEmptied = false) => setEntry({ text, isEmptied, discards });
  /** What stood here before anything was typed. */
  const before = useRef(value);
  const number = settles && typed?.trim() ? Number(typed) : value;
  const problem = isEmptied ? translate("settings.numberMissing") : problemWith(number, props);
  const { mark, fault, onType, onLeave } = useUnfinished(problem);
  function settle({ currentTarget }: { currentTarget: HTMLInputElement }) {
    if (isUnreadable(typed, currentTarget)) return;
    onLeave();
    if (isEmptied || (settles && problem)) return;
    setTyped(null);
    if (number !== value) onChange(number);
  }
  return (
    <TextInput
      {...mark}
      {...useControlName(ariaLabel)}
      type="number"
      min={props.min}
      max={props.max}
      invalid={fault !== undefined}
      value={typed ?? value}
      disabled={disabled || !canEdit}
      shape="gridCell"
      className="w-22 text-right"
      onChange={({ target, currentTarget }) => {
        onType();
        if (typed === null) before.current = value;
        const isNumber = target.value.trim() !== "";
        setTyped(target.value, !settles && !isNumber && !isUnreadable(target.value, currentTarget));
        if (!settles) onChange(isNumber ? Number(target.value) : before.current);
      }}
      onFocus={(event) => event.target.select()}
      onBlur={settle}
      onKeyDown={(event) => {
        if (event.key === "Enter") settle(event);
      }}
      // The wheel scrolls the panel; it would also change the number under the cursor.
      onWheel={(event) => event.currentTarget.blur()}
    />
  );
}

export interface ChoiceProps<Value extends string> {
  value: Value;
  /** Only a choice that cannot be changed does without. */
  onChange?: (value: Value) => void;
  options: readonly { value: Value; label: string }[];
  disabled?: boolean;
  guide?: string;
  ariaLabel?: string;
}

/** Each pill carries the guide id of the group, a dot and its value. */
export function SettingsPillChoice<Value extends string>(props: ChoiceProps<Value>) {
  const { value, onChange, options, disabled = false, guide } = props;
  const canEdit = useCanEdit();
  const { "aria-label": ariaLabel = "" } = useControlName(props.ariaLabel);
  return (
    <SegmentedControl
      value={value}
      onChange={(chosen) => onChange?.(chosen)}
      options={guide ? options.map((option) => ({ ...option, guide: `${guide}.${option.value}` })) : options}
      ariaLabel={ariaLabel}
      inert={disabled || !canEdit}
    />
  );
}

const SELECT_WIDTHS = { small: "w-max! min-w-25", medium: "w-max! min-w-40", column: "w-70!" };

interface SettingsSelectProps<Value extends string> extends ChoiceProps<Value> {
  size?: keyof typeof SELECT_WIDTHS;
}

/** The select control of a row. */
export function SettingsSelectRow<Value extends string>(props: SettingsSelectProps<Value>) {
  const { value, onChange, options, disabled, guide, size = "medium", ariaLabel } = props;
  const canEdit = useCanEdit();
  return (
    <SelectInput
      {...useControlName(ariaLabel)}
      value={value}
      disabled={disabled || !canEdit}
      wrapperClassName={SELECT_WIDTHS[size]}
      onChange={(event) => {
        const chosen = options.find((option) => option.value === event.target.value);
        if (chosen) onChange?.(chosen.value);
      }}
      guide={guide}
    >
      {options.map((option) => (
        <option key={option.value} value={option.value}>
          {option.label}
        </option>
      ))}
    </SelectInput>
  );
}

interface SettingsPillButtonProps {
  label: string;
  onClick?: () => void;
  disabled?: boolean;
  guide?: string;
}

export function SettingsPillButton({ label, onClick, disabled, guide }: SettingsPillButtonProps) {
  const canEdit = useCanEdit();
  return (
    <Button variant="ghost" disabled={disabled || !canEdit} onClick={onClick} guide={guide}>
      {label}
    </Button>
  );
}
