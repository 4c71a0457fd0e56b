import { type KeyboardEvent, type ReactNode, type RefObject, useEffect, useState } from "react";
import { Lookup, LookupRow } from "./lookup.tsx";
import { placeByArrow } from "./walk-list.ts";

const MAX_HEIGHT = 260;

interface MatchDropdownProps<Match> {
  /** The frame of the search box. */
  anchorRef: RefObject<Element | null>;
  matches: readonly Match[];
  /** Position of the highlighted match, -1 for none. */
  highlight: number;
  onHighlight: (position: number) => void;
  onPick: (match: Match) => void;
  /** Escape in the search box, which reaches nobody else, or a press elsewhere. */
  onClose: () => void;
  /** What Escape does, where the list is not merely closed. */
  onEscape?: () => void;
  label: string;
  guide?: string;
  /** For `aria-controls` of the search box. */
  id?: string;
  getKey: (match: Match) => string;
  renderRow: (match: Match) => ReactNode;
  minWidth?: number;
}

/** What a search has found so far, under its box for as long as the focus is there. */
export function MatchDropdown<Match>(props: MatchDropdownProps<Match>) {
  const { anchorRef, matches, highlight, onHighlight, onPick, getKey, renderRow, ...lookup } = props;
  const hasFocus = useFocusWithin(anchorRef);
  return (
    <Lookup
      {...lookup}
      anchorRef={anchorRef}
      open={hasFocus && matches.length > 0}
      maxHeight={MAX_HEIGHT}
      watch={matches.length}
    >
      {matches.map((match, position) => (
        <LookupRow
          key={getKey(match)}
          current={position === highlight}
          onPoint={() => onHighlight(position)}
          onChoose={() => onPick(match)}
        >
          {renderRow(match)}
        </LookupRow>
      ))}
    </Lookup>
  );
}

/** A list of matches shows only while the focus is at its search box. */
export function useFocusWithin(ref: RefObject<Element | null>): boolean {
  const [within, setWithin] = useState(false);
  useEffect(() => {
    const note = (focused: EventTarget | null) =>
      setWithin(focused instanceof Node && (ref.current?.contains(focused) ?? false));
    const noteGain = (event: FocusEvent) => note(event.target);
    const noteLoss = (event: FocusEvent) => note(event.relatedTarget);
    note(document.activeElement);
    document.addEventListener("focusin", noteGain);
    document.addEventListener("focusout", noteLoss);
    return () => {
      document.removeEventListener("focusin", noteGain);
      document.removeEventListener("focusout", noteLoss);
    };
  }, [ref]);
  return within;
}

interface MatchListKeys<Match> {
  matches: readonly Match[];
  highlight: number;
  setHighlight: (position: number) => void;
  onPick: (match: Match) => void;
}

/** The keys of a search box that lead through its matches. */
export function matchListKeyHandler<Match>({
  matches,
  highlight,
  setHighlight,
  onPick,
}: MatchListKeys<Match>) {
  return (event: KeyboardEvent) => {
    const picked = event.key === "Enter" ? matches[highlight] : undefined;
    if (matches.length === 0) return;
    const place = placeByArrow(event.key, highlight, matches.length);
    if (place !== null) setHighlight(place);
    else if (picked !== undefined) onPick(picked);
    else return;
    event.preventDefault();
  };
}
