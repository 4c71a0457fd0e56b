/*
 * Draws the steps of signup as numbered markers joined by lines. It keeps no state: `current`
 * alone decides whether a step is done, current or later, and that word picks the classes from
 * both tables.
 */
import { Fragment } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

/**
 * The order gives the numbers. A step added here also needs its number in the type of `current`.
 */
export const SIGNUP_STEP_KEYS = ["auth.signup.step1", "auth.signup.step2", "auth.signup.step3"] as const;

/**
 * The keys are the three values of `state` below, and LABELS must have the same ones.
 */
const MARKERS = {
  done: "border-accent bg-accent text-on-accent",
  current: "border-accent bg-accent text-on-accent outline-2 outline-offset-2 outline-accent-soft-2",
  later: "border-line-strong text-ink-3",
};
const LABELS = { done: "font-medium text-ink-2", current: "font-semibold text-ink", later: "text-ink-3" };

/** Where somebody who signs up stands. */
export function StepIndicator({ current, className }: { current: 1 | 2 | 3; className?: string }) {
  // The image role makes its label speak for the whole row, so the state of the steps does not
  // rest on colour alone.
  return (
    <div
      role="img"
      aria-label={`Step ${current} of ${SIGNUP_STEP_KEYS.length}`}
      className={classList("flex items-center gap-1.5 text-label", className)}
    >
      {SIGNUP_STEP_KEYS.map((label, index) => {
        const step = index + 1;
        // For current 3, steps 1 and 2 are done and show a check, step 3 shows its number, and
        // both lines are coloured.
        const state = step < current ? "done" : step === current ? "current" : "later";
        return (
          <Fragment key={label}>
            {index > 0 && (
              <span
                className={classList("h-px flex-1", state === "later" ? "bg-line-strong" : "bg-accent")}
              />
            )}
            <span
              className={classList(
                "flex size-5 flex-none items-center justify-center rounded-full border font-medium",
                MARKERS[state],
              )}
            >
              {state === "done" ? <Icon name="check" size={12} /> : step}
            </span>
            <span className={classList("whitespace-nowrap", LABELS[state])}>{translate(label)}</span>
          </Fragment>
        );
      })}
    </div>
  );
}
