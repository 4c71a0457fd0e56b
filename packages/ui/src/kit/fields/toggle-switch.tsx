import { type ComponentProps, type ReactNode, useId } from "react";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface ToggleSwitchProps extends Omit<ComponentProps<"button">, "onChange" | "type"> {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label?: ReactNode;
  ariaLabel?: string;
  /** Neither on nor off, as for several records at once; a click turns it on. */
  indeterminate?: boolean;
  guide?: string | undefined;
}

/** With a label, `className` goes to the label around both. */
export function ToggleSwitch({
  checked,
  onChange,
  label,
  ariaLabel,
  indeterminate = false,
  guide,
  className,
  ...rest
}: ToggleSwitchProps) {
  const labelId = useId();
  const state = indeterminate ? "mixed" : checked;
  const toggle = (
    <PlainButton
      {...rest}
      role="switch"
      aria-checked={state}
      aria-label={label ? undefined : ariaLabel}
      aria-labelledby={label ? labelId : undefined}
      className={classList("switch", !label && className)}
      onClick={() => onChange(indeterminate || !checked)}
      guide={guide}
    />
  );
  if (!label) return toggle;
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch is inside.
    <label
      className={classList(
        "inline-flex items-center gap-2 text-body has-disabled:cursor-not-allowed has-disabled:text-ink-off",
        className,
      )}
    >
      {toggle}
      <span id={labelId} className="contents">
        {label}
      </span>
    </label>
  );
}
