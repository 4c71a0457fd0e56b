import { guideId } from "#ui/guides/registry.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCount } from "#ui/lib/money-format.ts";

interface TabPillProps {
  label: string;
  count?: number;
  active?: boolean;
  inert?: boolean;
  /** Colours the count while another tab is open: someone has to act on it. */
  tone?: "amber" | "red";
  onClick: () => void;
  guide?: string;
}

const TONES = { amber: "text-warning-ink font-medium", red: "text-danger-ink font-medium" };

/** One view of a list. */
export function TabPill({ label, count, active = false, inert = false, tone, onClick, guide }: TabPillProps) {
  return (
    <button
      type="button"
      role="tab"
      aria-selected={active}
      aria-disabled={inert || undefined}
      className="tab-pill"
      onClick={() => {
        if (!inert) onClick();
      }}
      {...guideId(guide)}
    >
      {label}
      {count !== undefined && (
        <span
          className={classList(
            "text-label",
            tone && count > 0 && !active && !inert ? TONES[tone] : "font-normal text-ink-3",
          )}
        >
          {formatCount(count)}
        </span>
      )}
    </button>
  );
}
