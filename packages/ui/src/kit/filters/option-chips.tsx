/*
 * Draws a few options as a radio group and reports the one that is clicked; which one is selected
 * stays with the caller. The group takes its accessible name from `FilterName`, which the
 * surrounding `FilterRow` fills with its label, and leaves key presses to `moveFocusByArrows`.
 */
import { useContext } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { FilterName } from "./filter-row.tsx";

export interface ChipOption<Value extends string> {
  /**
   * Also the React key, so no two options of a group may share it.
   */
  value: Value;
  label: string;
  /** Shown, but cannot be chosen. */
  inert?: boolean;
  /** The colour of a small dot before the label: a token such as `var(--success-ink)`. */
  dot?: string;
}

interface OptionChipsProps<Value extends string> {
  options: readonly ChipOption<Value>[];
  selected: Value;
  onSelect: (value: Value) => void;
  guide?: string;
}

/** One choice out of a few. */
export function OptionChips<Value extends string>(props: OptionChipsProps<Value>) {
  const { options, selected, onSelect, guide } = props;
  return (
    <div
      role="radiogroup"
      aria-label={useContext(FilterName)}
      className="flex flex-wrap gap-1"
      onKeyDown={moveFocusByArrows}
      {...guideId(guide)}
    >
      {options.map(({ value, label, inert = false, dot }) => {
        // An inert option isn't marked even when it is the selected value; the group then has no
        // checked radio at all.
        const chosen = value === selected && !inert;
        const choice = { role: "radio", "aria-checked": chosen } as const;
        return (
          <PlainButton
            key={value}
            {...choice}
            aria-disabled={inert || undefined}
            className={classList(
              "inline-flex h-6 items-center gap-1.5 rounded-(--radius) border px-2 text-label",
              inert && "border-line text-ink-off",
              !inert && !chosen && "border-line-strong hover:bg-hover",
              chosen && "border-accent bg-accent-soft font-medium text-accent-ink",
            )}
            onClick={() => {
              // `aria-disabled` only describes the state and doesn't stop clicks, so an inert
              // option is held back here. Clicking the chosen option reports it again.
              if (!inert) onSelect(value);
            }}
          >
            {dot && <span className="size-1.5 flex-none rounded-full" style={{ background: dot }} />}
            {label}
          </PlainButton>
        );
      })}
    </div>
  );
}
