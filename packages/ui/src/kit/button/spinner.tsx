/*
 * Draws a turning arc over a faint ring, in one of a few fixed sizes and colours.
 */
import { classList } from "#ui/kit/theme/class-list.ts";

const SIZES = { sm: "size-3", md: "size-4", lg: "size-6" };
/**
 * With "current" it takes the text colour around it, as inside a Button.
 */
const TONES = { default: "text-ink-2", current: "text-current", muted: "text-ink-3" };

interface SpinnerProps {
  size?: keyof typeof SIZES;
  tone?: keyof typeof TONES;
  className?: string;
}

/**
 * Hidden from screen readers, so whatever holds it must tell that it is busy, as Button does with
 * aria-busy.
 */
export function Spinner({ size = "md", tone = "default", className }: SpinnerProps) {
  return (
    <svg
      aria-hidden="true"
      viewBox="0 0 16 16"
      fill="none"
      stroke="currentColor"
      strokeWidth="2"
      strokeLinecap="round"
      className={classList("shrink-0 animate-spin", SIZES[size], TONES[tone], className)}
    >
      <circle cx="8" cy="8" r="6" opacity="0.25" />
      <path d="M8 2a6 6 0 0 1 6 6" />
    </svg>
  );
}
