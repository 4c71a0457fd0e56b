import type { ReactNode } from "react";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import {
  type ChoiceProps,
  SettingsNumberInput,
  type SettingsNumberInputProps,
  SettingsPillChoice,
  SettingsSelectRow,
} from "./controls.tsx";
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
  /** Only a switch that cannot be changed does without. */
  onChange?: (on: boolean) => void;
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
  onChange,
  disabled,
  guide,
  ...rest
}: Omit<SettingsToggleRowProps, keyof LabelProps | "saved">) {
  const { id, "aria-label": ariaLabel } = useControlName();
  const canEdit = useCanEdit();
  return (
    <ToggleSwitch
      {...rest}
      onChange={(on) => onChange?.(on)}
      id={id}
      ariaLabel={ariaLabel}
      disabled={disabled || !canEdit}
      guide={guide}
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

interface SettingsNumberRowProps extends LabelProps, SettingsNumberInputProps {
  unit?: string;
  unitBefore?: string;
}

export const SettingsNumberRow = ({ unit, unitBefore, ...props }: SettingsNumberRowProps) => (
  <SettingsRow {...props} {...textsOf(props)}>
    {unitBefore && <span className="text-ink-2">{unitBefore}</span>}
    <SettingsNumberInput {...props} />
    {unit && <span className="text-ink-2">{unit}</span>}
  </SettingsRow>
);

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
