/*
 * Draws one collapsible row of a filter panel. A row keeps no open state of its own: it compares
 * its id with the one in the panel's context, and a click writes its id there, or null if it was
 * open. The children are mounted only while the row is open, so state held inside them, such as a
 * search text, is lost on closing.
 */
import { createContext, type ReactNode, useContext, useLayoutEffect, useRef } from "react";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface OpenRow {
  /** The one row of the panel that is open. */
  openRow: string | null;
  setOpenRow: (id: string | null) => void;
}

export const FilterPanelContext = createContext<OpenRow | null>(null);

function useFilterPanel(): OpenRow {
  const panel = useContext(FilterPanelContext);
  if (!panel) throw new Error("FilterRow must be rendered inside a FilterPanel");
  return panel;
}

/** For the choice inside. */
export const FilterName = createContext<string | undefined>(undefined);

interface FilterRowProps {
  /**
   * Must be unique within its panel: rows with the same id would open and close together.
   */
  id: string;
  label: string;
  /** What is chosen, in a few words. */
  value: string;
  isSet: boolean;
  /**
   * Greys the row and sets `aria-disabled`, but a click still opens it.
   */
  inert?: boolean;
  guide?: string;
  children: ReactNode;
}

/** One filter of a panel. Opening it closes the one that was open. */
export function FilterRow({ id, label, value, isSet, inert = false, guide, children }: FilterRowProps) {
  const { openRow, setOpenRow } = useFilterPanel();
  const rowRef = useRef<HTMLDivElement>(null);
  const open = openRow === id;
  // A layout effect runs once the opened content is in the DOM and can be measured, yet before the
  // browser paints, so the row isn't first seen in the wrong place.
  useLayoutEffect(() => {
    if (open && rowRef.current) scrollIntoBody(rowRef.current);
  }, [open]);
  return (
    <div ref={rowRef} className="border-b border-line-soft last:border-b-0">
      <PlainButton
        aria-expanded={open}
        aria-disabled={inert || undefined}
        data-start={open || openRow === null || undefined}
        className={classList(
          "flex h-9 w-full items-center gap-2 px-3 text-left -outline-offset-2 hover:bg-hover",
          inert && "text-ink-off",
        )}
        onClick={() => setOpenRow(open ? null : id)}
        guide={guide}
      >
        <span className="flex-none">{label}</span>
        <span
          className={classList(
            "min-w-0 flex-1 truncate text-right",
            !inert && (isSet ? "font-medium text-accent-ink" : "text-ink-3"),
          )}
        >
          {value}
        </span>
        <Icon name={open ? "chevronUp" : "chevronDown"} className={classList(!inert && "text-ink-3")} />
      </PlainButton>
      {open && (
        <div className="px-3 pt-1 pb-3">
          <FilterName value={label}>{children}</FilterName>
        </div>
      )}
    </div>
  );
}

/** Shows as much as fits of a row that has opened, its beginning first. */
function scrollIntoBody(row: HTMLElement): void {
  // `FilterPanel` puts this attribute on its scrolling element; without such an ancestor nothing
  // is scrolled.
  const body = row.closest("[data-filter-body]");
  if (!body) return;
  const seen = body.getBoundingClientRect();
  const { top, bottom, height } = row.getBoundingClientRect();
  // With a body from 100 to 400, a row from 350 to 450 scrolls by 50, just enough to show its end.
  // A row from 350 to 700 is taller than the body, so it scrolls by 250 and its top meets the top
  // of the body.
  if (height > seen.height || top < seen.top) body.scrollTop += top - seen.top;
  else if (bottom > seen.bottom) body.scrollTop += bottom - seen.bottom;
}
