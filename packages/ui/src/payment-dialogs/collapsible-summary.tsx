import { type ReactNode, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface CollapsibleSummaryProps {
  title: string;
  /** What the closed block comes to. */
  summary: string;
  tone?: "default" | "warning";
  /** Something inside must be put right. */
  forceOpen?: boolean;
  guide: string;
  children: ReactNode;
}

/** A block that few open: closed, it says what is in it. */
export function CollapsibleSummary(props: CollapsibleSummaryProps) {
  const { title, summary, tone = "default", forceOpen = false, guide, children } = props;
  const [isOpened, setIsOpened] = useState(false);
  const open = isOpened || forceOpen;
  return (
    <section className="rounded-(--radius) border border-line">
      <button
        type="button"
        aria-expanded={open}
        disabled={forceOpen}
        className="flex w-full items-center gap-2 rounded-(--radius) px-3 py-2 text-left enabled:hover:bg-hover"
        onClick={() => setIsOpened(!open)}
        {...guideId(guide)}
      >
        {!forceOpen && <Icon name={open ? "chevronDown" : "chevronRight"} className="text-ink-3" />}
        <span className="font-medium">{title}</span>
        <span
          className={classList(
            "min-w-0 flex-1 truncate text-right text-label",
            tone === "warning" ? "text-warning-ink" : "text-ink-3",
          )}
        >
          {summary}
        </span>
      </button>
      {open && <div className="border-t border-line">{children}</div>}
    </section>
  );
}
