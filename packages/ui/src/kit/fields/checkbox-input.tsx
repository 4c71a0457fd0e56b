import type { ComponentProps, ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

interface CheckboxInputProps extends Omit<ComponentProps<"input">, "type"> {
  label?: ReactNode;
  guide?: string | undefined;
}

/** With a label, `className` goes to the label around both. */
export function CheckboxInput({ label, guide, className, ...rest }: CheckboxInputProps) {
  const box = (
    <input
      {...rest}
      {...guideId(guide)}
      type="checkbox"
      className={classList("tick-box", !label && className)}
    />
  );
  if (!label) return box;
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the box is inside.
    <label
      className={classList(
        "inline-flex items-center gap-2 text-body has-disabled:cursor-not-allowed has-disabled:text-ink-off",
        className,
      )}
    >
      {box}
      {label}
    </label>
  );
}
