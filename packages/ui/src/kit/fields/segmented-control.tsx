import { type ComponentProps, type KeyboardEvent, useRef } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface SegmentedControlProps<Value extends string>
  extends Omit<ComponentProps<"div">, "onChange" | "inert"> {
  value: Value | null;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: string; guide?: string }[];
  ariaLabel: string;
  /** Shows the choice without letting anyone change it. */
  inert?: boolean;
  size?: "md" | "sm";
  guide?: string | undefined;
}

const STEPS: Record<string, number> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 };

export function SegmentedControl<Value extends string>({
  value,
  onChange,
  options,
  ariaLabel,
  inert = false,
  size = "md",
  guide,
  className,
  ...rest
}: SegmentedControlProps<Value>) {
  const groupRef = useRef<HTMLDivElement>(null);
  const chosen = options.findIndex((option) => option.value === value);
  const focusable = Math.max(0, chosen);

  const move = (event: KeyboardEvent) => {
    const step = STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    const next = (focusable + step + options.length) % options.length;
    const option = options[next];
    if (!option) return;
    onChange(option.value);
    groupRef.current?.querySelectorAll("button")[next]?.focus();
  };

  return (
    <div
      {...rest}
      ref={groupRef}
      role="radiogroup"
      aria-label={ariaLabel}
      aria-disabled={inert || undefined}
      className={classList("segments", `segments-${size}`, className)}
      {...guideId(guide)}
    >
      {options.map((option, index) => {
        const item = { role: "radio", "aria-checked": index === chosen, className: "segment" } as const;
        if (inert) {
          return (
            <span key={option.value} {...item}>
              {option.label}
            </span>
          );
        }
        return (
          <PlainButton
            key={option.value}
            {...item}
            guide={option.guide}
            tabIndex={index === focusable ? 0 : -1}
            onClick={() => onChange(option.value)}
            onKeyDown={move}
          >
            {option.label}
          </PlainButton>
        );
      })}
    </div>
  );
}
