import { type ReactNode, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { type ChoiceProps, SettingsNumberInput, SettingsPillChoice, SettingsSelectRow } from "./controls.tsx";
import { useCanEdit } from "./panel.tsx";
import { SettingsRow, type SettingsRowProps, useControlName } from "./row.tsx";
import { SavedMark } from "./saved.tsx";
import { useSettingsLayout } from "./section.tsx";
import { describedBy } from "./texts.ts";

/** A label, and the description that the catalog has beside it unless another one is given. */
interface LabelProps extends Pick<SettingsRowProps, "icon" | "inert" | "comingSoon"> {
  label: TextKey;
  desc?: TextKey;
  /** A description that is put together by the panel. */
  descText?: string;
}

const textsOf = ({ label, desc, descText }: LabelProps) => ({
  label: translate(label),
  desc: descText ?? (desc ? translate(desc) : describedBy(label)),
});

interface SettingsToggleRowProps extends LabelProps {
  checked: boolean;
  onChange: (on: boolean) => void;
  disabled?: boolean;
  guide?: string;
  /** For settings that act at once. */
  saved?: boolean;
}

export function SettingsToggleRow({
  checked,
  onChange,
  disabled,
  guide,
  saved,
  ...texts
}: SettingsToggleRowProps) {
  return (
    <SettingsRow {...texts} {...textsOf(texts)}>
      <SettingsSwitch checked={checked} onChange={onChange} disabled={disabled} guide={guide} />
      {saved && <SavedMark />}
    </SettingsRow>
  );
}

/** The switch of a row. */
export function SettingsSwitch({
  disabled,
  guide,
  ...rest
}: Omit<SettingsToggleRowProps, keyof LabelProps | "saved">) {
  const { id, "aria-label": ariaLabel } = useControlName();
  const canEdit = useCanEdit();
  return (
    <ToggleSwitch
      {...rest}
      id={id}
      ariaLabel={ariaLabel}
      disabled={disabled || !canEdit}
      {...(guide && guideId(guide))}
    />
  );
}

interface SettingsFieldRowProps extends LabelProps {
  error?: string;
  children: ReactNode;
}

/** A row for any control: beside its label or below it, as its section says. */
export function SettingsFieldRow(props: SettingsFieldRowProps) {
  const layout = useSettingsLayout();
  return <SettingsRow {...props} {...textsOf(props)} stacked={layout === "stacked"} />;
}

interface SettingsNumberRowProps extends LabelProps {
  value: number;
  onChange: (value: number) => void;
  unit?: string;
  unitBefore?: string;
  /** What is typed beyond them is pointed out here, and refused by the server. */
  min?: number;
  max?: number;
  disabled?: boolean;
  settles?: boolean;
  onEmptied?: () => void;
}

const boundsText = (min: number, max: number) =>
  max === Infinity
    ? fillPlaceholders(translate("settings.numberAtLeast"), { min })
    : fillPlaceholders(translate("settings.numberFromTo"), { min, max });

/** A whole number that holds at once: one that cannot stand stays in the box, says why and is not taken. */
export function SettledNumberRow(props: SettingsNumberRowProps & { min: number; max: number }) {
  const { value, onChange, min, max } = props;
  const [refused, setRefused] = useState<number | null>(null);
  const settle = (typed: number) => {
    const isRight = Number.isInteger(typed) && typed >= min && typed <= max;
    setRefused(isRight ? null : typed);
    if (isRight && typed !== value) onChange(typed);
  };
  return (
    <SettingsNumberRow
      {...props}
      value={refused ?? value}
      onChange={settle}
      settles
      onEmptied={() => setRefused(null)}
    />
  );
}

export function SettingsNumberRow({ unit, unitBefore, ...props }: SettingsNumberRowProps) {
  const { value, onChange, min = -Infinity, max = Infinity, disabled, settles, onEmptied, ...texts } = props;
  const [isTyping, setTyping] = useState(false);
  const isOutside = !isTyping && (value < min || value > max || (settles && !Number.isInteger(value)));
  return (
    <SettingsRow {...texts} {...textsOf(texts)} error={isOutside ? boundsText(min, max) : undefined}>
      {unitBefore && <span className="text-ink-2">{unitBefore}</span>}
      <SettingsNumberInput
        value={value}
        onChange={onChange}
        min={props.min}
        max={props.max}
        disabled={disabled}
        settles={settles}
        onEmptied={onEmptied}
        invalid={isOutside}
        onTyping={setTyping}
      />
      {unit && <span className="text-ink-2">{unit}</span>}
    </SettingsRow>
  );
}

type ChoiceRowProps<Value extends string> = LabelProps & ChoiceProps<Value>;

/** A row whose control is one choice, all of them in sight. */
export function SettingsPillRow<Value extends string>(props: ChoiceRowProps<Value>) {
  return (
    <SettingsFieldRow {...props}>
      <SettingsPillChoice {...props} />
    </SettingsFieldRow>
  );
}

/** A row whose control is one choice out of a menu. */
export function SettingsMenuRow<Value extends string>(props: ChoiceRowProps<Value>) {
  return (
    <SettingsFieldRow {...props}>
      <SettingsSelectRow {...props} />
    </SettingsFieldRow>
  );
}
