import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import { placeByArrow } from "./walk-list.ts";

/** What a search has found: no rows before its answer. */
export interface Found<Row> {
  rows: readonly Row[] | undefined;
  isFetching?: boolean;
  /** They come from the counter's own copy. */
  isStale?: boolean;
  error?: Error | null;
}

interface LookupOptions<Row> {
  /** Which row Enter means before an arrow key has led to another: the first, or with -1 none. */
  first?: number;
  limit?: number;
  /** Which of the rows are listed; all of them, unless it says no. */
  isOffered?: (row: Row) => boolean;
}

const TYPING_PAUSE_MS = 180;

/**
 * What is typed into a search field, and what it finds. The rows of an earlier text stay in sight until the next
 * answer is there, but Enter takes only a row that answers the very text in the field.
 */
export function useLookup<Row>(
  useRows: (asked: string) => Found<Row>,
  /** The text of the field, or how to read it where keys must not draw the screen; then the field calls `follow`. */
  typed: string | (() => string),
  { first = 0, limit, isOffered }: LookupOptions<Row> = {},
) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [asked, setAsked] = useState("");
  const found = useRows(asked);
  const [last, setLast] = useState<{ asked: string | null; rows: readonly Row[] }>({ asked: null, rows: [] });
  const seen = found.rows || !found.isFetching || asked === "" ? { asked, rows: found.rows ?? [] } : last;
  if (found.rows && last.asked !== asked) setLast(seen);
  // An answer that comes between the arrow key and Enter must not put another row under the mark.
  const [mark, setMark] = useState({ asked: seen.asked, at: first });
  const rows = (isOffered ? seen.rows.filter(isOffered) : seen.rows).slice(0, limit);
  const current = mark.asked === seen.asked ? mark.at : first;

  const text = () => (typeof typed === "string" ? typed : typed());
  const isCurrent = () => asked === text() && found.rows !== undefined;
  /** Asks at once, without the pause after the last key. */
  const hurry = () => {
    clearTimeout(timer.current);
    setAsked(text());
  };
  const follow = () => {
    clearTimeout(timer.current);
    if (text() === "") hurry();
    else timer.current = setTimeout(hurry, TYPING_PAUSE_MS);
  };
  const givenText = typeof typed === "string" ? typed : null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: follows the text.
  useEffect(() => {
    if (givenText !== null) follow();
  }, [givenText]);
  useEffect(() => () => clearTimeout(timer.current), []);
  /** Entered before its answer was there: then a single match is meant, and of several none. */
  const wanted = useRef<{ text: string; onPick: (row: Row) => void } | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each answer.
  useEffect(() => {
    if (!wanted.current || !isCurrent()) return;
    const { text: wantedText, onPick } = wanted.current;
    wanted.current = null;
    const [only, ...others] = rows;
    if (wantedText === text() && only !== undefined && others.length === 0) onPick(only);
  }, [asked, found.rows]);
  const point = (at: number) => setMark({ asked: seen.asked, at });

  return {
    /** The text that was searched for last. */
    asked,
    rows,
    current,
    point,
    isSearching: found.isFetching ?? false,
    error: found.error ?? null,
    isStale: found.isStale ?? false,
    isCurrent,
    /** The text has changed: the search follows when the keys rest. */
    follow,
    hurry,
    /** The row that Enter means, if the rows answer what stands in the field. */
    take: (at = current): Row | undefined => (isCurrent() ? rows[at] : undefined),
    /** For the keys of the field. */
    keyHandler: (onPick: (row: Row) => void) => (event: KeyboardEvent) => {
      if (event.nativeEvent.isComposing || text().trim() === "") return;
      const place = placeByArrow(event.key, current, rows.length);
      if (place !== null) point(place);
      else if (event.key !== "Enter" || current < 0) return;
      else if (!isCurrent()) {
        wanted.current = { text: text(), onPick };
        hurry();
      } else if (rows[current] !== undefined) onPick(rows[current]);
      event.preventDefault();
    },
  };
}
