import { Children, type ComponentProps, isValidElement, type ReactNode, useRef } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useSearchOnOpening } from "./search-on-opening.ts";
import { TabPill } from "./tab-pill.tsx";
import "./list.css";

/** The strip above a list: its tabs, and at the right end what creates a record. */
export function ListTabBar({ children }: { children: ReactNode }) {
  const parts = Children.toArray(children);
  const isTab = (part: ReactNode) => isValidElement(part) && part.type === TabPill;
  const tabs = parts.filter(isTab);
  const others = parts.filter((part) => !isTab(part));
  return (
    <div className="list-tab-bar">
      {tabs.length > 0 && (
        <div role="tablist" className="flex flex-wrap self-stretch *:min-h-9.25">
          {tabs}
        </div>
      )}
      {others.slice(0, -1)}
      {/* A rule on the last child would have every row of a long list looked at whenever a dialog opens. */}
      <span className="flex-1" />
      {others.at(-1)}
    </div>
  );
}

/** The strip with search, filters and sort. */
export function ListFilterBar({ children }: { children: ReactNode }) {
  const barRef = useRef<HTMLDivElement>(null);
  useSearchOnOpening(barRef);
  return (
    <div
      ref={barRef}
      className="flex min-h-10.5 flex-none flex-wrap items-center gap-x-2 gap-y-1 border-b border-line px-4 py-1"
    >
      {children}
    </div>
  );
}

export function ToolbarDivider() {
  return <span className="h-4.5 w-px flex-none bg-line" />;
}

/** The small square button of rows and bars. */
export const ICON_BUTTON_CLASS =
  "inline-flex size-6.5 flex-none items-center justify-center rounded-(--radius) text-ink-2 hover:bg-press hover:text-ink disabled:text-ink-off disabled:hover:bg-transparent";

/**
 * The room of a list: its table in a `TableScroll`, then the `ListFooter`. A selection bar takes the footer's
 * place, and no row moves.
 */
export function ListPane({ className, ...rest }: ComponentProps<"div">) {
  return <div {...rest} className={classList("list-pane", className)} />;
}

/** It says what a search has found, aloud too. */
export function ListFooter({ className, ...rest }: ComponentProps<"footer">) {
  return <footer aria-live="polite" {...rest} className={classList("list-footer", className)} />;
}
