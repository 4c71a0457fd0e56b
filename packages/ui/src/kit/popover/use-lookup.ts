import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import { SCAN_LONGEST_PAUSE_MS } from "#ui/kit/shortcuts/scanner-keys.ts";
import { type NamedRow, rowMeant, rowNamed } from "./named-row.ts";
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

/** Where an arrow key or the mouse has led, while `text` stood in the field. */
interface Mark {
  asked: string | null;
  at: number;
  text?: string;
  id?: string | undefined;
}

/**
 * What is typed into a search field, and what it finds. The rows of an earlier text stay in sight until the next
 * answer is there, but Enter takes only a row that answers the very text in the field.
 */
export function useLookup<Row extends NamedRow>(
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
  const offered = isOffered ? seen.rows.filter(isOffered) : seen.rows;
  const rows = offered.slice(0, limit);
  const text = () => (typeof typed === "string" ? typed : typed());

  // An answer that comes between the arrow key and Enter must not put another row under the mark: it stays on its own.
  const [mark, setMark] = useState<Mark>({ asked: seen.asked, at: first });
  const markedId = () => (mark.text === text() ? mark.id : undefined);
  const placeOf = (id: string | undefined) => (id ? rows.findIndex((row) => row.id === id) : -1);
  const current = mark.asked === seen.asked ? mark.at : Math.max(first, placeOf(markedId()));

  const isCurrent = () => asked === text() && found.rows !== undefined;
  /** What Enter, or leaving the field, has asked of an answer that was not there yet. */
  const wanted = useRef<{ text: string; pick: (rows: readonly Row[]) => void } | null>(null);
  /** Asks at once, without the pause after the last key. */
  const hurry = () => {
    clearTimeout(timer.current);
    setAsked(text());
    // Whoever has typed something else since has thought again. A scanner only pauses, and its code leaves the field.
    timer.current = setTimeout(() => {
      if (wanted.current?.text !== text()) wanted.current = null;
    }, SCAN_LONGEST_PAUSE_MS);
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
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each answer, also when a scan stood in the field for a moment.
  useEffect(() => {
    if (!wanted.current || wanted.current.text !== text() || !isCurrent()) return;
    const { pick } = wanted.current;
    wanted.current = null;
    pick(offered);
  }, [asked, found.rows, givenText]);
  const point = (at: number) => setMark({ asked: seen.asked, at, text: text(), id: rows[at]?.id });

  /** Picks the row that is meant: now, or as soon as the answer to the text is there. False while there is none. */
  const pickMeant = (
    asText: string,
    meant: (rows: readonly Row[]) => Row | undefined,
    onPick: (row: Row) => void,
  ) => {
    const pick = (answer: readonly Row[]) => {
      const row = meant(answer);
      if (row) onPick(row);
      return row !== undefined;
    };
    if (asked === asText && found.rows !== undefined) return pick(offered);
    wanted.current = { text: asText, pick };
    if (asText === text()) hurry();
    return false;
  };
  /** Enter: the marked row; without one a whole name or number, or a single match. */
  const enter = (onPick: (row: Row) => void) => {
    const [asText, id] = [text(), isCurrent() ? rows[current]?.id : markedId()];
    return pickMeant(
      asText,
      (answer) => (id ? answer.find((row) => row.id === id) : rowMeant(answer, asText)),
      onPick,
    );
  };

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
    /** The field is left: only a whole name or number chooses. What stands in it may not have been drawn yet. */
    leave: (asText: string, onPick: (row: Row) => void) => {
      // Enter has asked already.
      if (asText.trim() === "" || wanted.current?.text === asText) return;
      pickMeant(asText, (answer) => rowNamed(answer, asText), onPick);
    },
    /** For the keys of the field. */
    keyHandler: (onPick: (row: Row) => void) => (event: KeyboardEvent) => {
      if (text().trim() === "") return;
      const place = placeByArrow(event.key, current, rows.length);
      if (place !== null) point(place);
      // Where none is marked by itself, the key goes on when it has chosen nobody.
      else if (event.key !== "Enter" || (!enter(onPick) && first < 0)) return;
      event.preventDefault();
    },
  };
}
