import { type ReactNode, type RefObject, useEffect, useId, useRef } from "react";
import { createPortal } from "react-dom";
import { guideId } from "#ui/guides/registry.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useDismissOnOutside } from "./popups.ts";
import { usePopoverPosition } from "./use-popover-position.ts";

interface LookupProps {
  /** The search field: it keeps the focus, and its keys choose the current row. */
  anchorRef: RefObject<Element | null>;
  open: boolean;
  onClose: () => void;
  /** What Escape does, where the list is not merely closed. */
  onEscape?: () => void;
  label: string;
  /** For `aria-controls` of the search field. */
  id?: string;
  guide?: string;
  maxHeight?: number;
  minWidth?: number;
  /** Changes when the results do, so that the list is placed again. */
  watch?: unknown;
  /** The results, as `LookupRow`. */
  children: ReactNode;
}

/** The results of a search under its field: items, customers, ledgers. */
export function Lookup({ open, ...lookup }: LookupProps) {
  return open ? <OpenLookup {...lookup} /> : null;
}

function OpenLookup(props: Omit<LookupProps, "open">) {
  const {
    anchorRef,
    onClose,
    onEscape,
    label,
    id,
    guide,
    maxHeight = 400,
    minWidth,
    watch,
    children,
  } = props;
  const panelRef = useRef<HTMLDivElement>(null);
  const style = usePopoverPosition(anchorRef, { maxHeight, minWidth, watch });
  useDismissOnOutside(true, onClose, [anchorRef, panelRef], ({ key }) => {
    if (key !== "Escape" || !onEscape) return false;
    onEscape();
    return true;
  });
  if (!style) return null;
  return createPortal(
    <div
      ref={panelRef}
      className="popup z-(--z-popover) flex flex-col overflow-hidden"
      style={style}
      {...guideId(guide)}
    >
      <div role="listbox" id={id} aria-label={label} className="min-h-0 overflow-y-auto p-1">
        {children}
      </div>
    </div>,
    document.body,
  );
}

/** For a row among the results: brings it into view, and has the search field tell a screen reader of it. */
function useCurrentRow(isCurrent: boolean) {
  const ref = useRef<HTMLButtonElement>(null);
  const id = useId();
  useEffect(() => {
    if (!isCurrent) return;
    ref.current?.scrollIntoView({ block: "nearest" });
    const field = document.activeElement;
    if (!(field instanceof HTMLInputElement)) return;
    field.setAttribute("aria-activedescendant", id);
    return () => field.removeAttribute("aria-activedescendant");
  }, [isCurrent, id]);
  return { ref, id };
}

interface LookupRowProps {
  current: boolean;
  onChoose: () => void;
  onPoint?: () => void;
  guide?: string;
  className?: string;
  children: ReactNode;
}

export function LookupRow({ current, onChoose, onPoint, guide, className, children }: LookupRowProps) {
  return (
    <PlainButton
      {...useCurrentRow(current)}
      role="option"
      aria-selected={current}
      tabIndex={-1}
      className={classList("menu-row h-8", current && "menu-row-active", className)}
      // The focus stays in the search field.
      onMouseDown={(event) => event.preventDefault()}
      onMouseMove={onPoint}
      onClick={onChoose}
      guide={guide}
    >
      {children}
    </PlainButton>
  );
}

/** A text with what was searched for in it set off. */
export function Matched({ text, search }: { text: string; search: string }) {
  const wanted = search.trim().toLowerCase();
  const start = wanted ? text.toLowerCase().indexOf(wanted) : -1;
  if (start < 0) return text;
  const end = start + wanted.length;
  return (
    <>
      {text.slice(0, start)}
      <strong className="font-semibold">{text.slice(start, end)}</strong>
      {text.slice(end)}
    </>
  );
}
