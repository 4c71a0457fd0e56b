import { type KeyboardEvent, useId, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { useUnchosen } from "#ui/kit/fields/unfinished.ts";
import { useUnreadText } from "#ui/kit/fields/unread-texts.tsx";
import { endsScan } from "#ui/kit/shortcuts/scanner-keys.ts";
import { useLatest } from "#ui/lib/latest.ts";

interface SearchListOptions<Row> {
  /** What the list offers for a search, trimmed; "" offers everything. */
  rowsFor: (search: string) => readonly Row[];
  /** The row that Enter takes once something is typed; below 0 for none. */
  preferred: (rows: readonly Row[], search: string) => number;
  /** The row that a whole name means, when the field is left with it. */
  named: (search: string) => Row | undefined;
  onChoose: (row: Row) => void;
}

/** Past either end it goes on at the other, since the row that the keys start from may be the last one. */
const rowBeside = (current: number, step: 1 | -1, count: number) =>
  current < 0 && step < 0 ? count - 1 : (current + step + count) % Math.max(1, count);

/** A field that searches the list below it. The focus stays in the field; the keys choose the current row. */
export function useSearchList<Row>({ rowsFor, preferred, named, onChoose }: SearchListOptions<Row>) {
  const listId = useId();
  const anchorRef = useRef<HTMLDivElement>(null);
  const unread = useUnreadText();
  const typed = unread.typed?.text ?? "";
  const setTyped = (text: string) => unread.keep(text || null);
  const latest = useLatest(typed);
  const [isOpen, setOpen] = useState(false);
  const [pointed, setPointed] = useState<number | null>(null);
  const unchosen = useUnchosen(typed);
  const search = typed.trim();
  const rows = isOpen ? rowsFor(search) : [];
  const current = pointed ?? (search ? preferred(rows, search) : -1);

  const show = (text: string, opens = true) => {
    setTyped(text);
    setOpen(opens);
    setPointed(null);
    unchosen.onType();
  };
  const open = () => {
    if (isOpen) return;
    setOpen(true);
    setPointed(null);
  };
  const leave = () => {
    setOpen(false);
    const row = search ? named(search) : undefined;
    if (row === undefined) return unchosen.onLeave();
    onChoose(row);
    show("", false);
  };

  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key === "ArrowDown" || event.key === "ArrowUp") {
      event.preventDefault();
      if (isOpen) setPointed(rowBeside(current, event.key === "ArrowDown" ? 1 : -1, rows.length));
      else open();
    }
    if (event.key !== "Enter" || !isOpen) return;
    // A scanned code names no tag, and creates none.
    if (endsScan(event.nativeEvent)) return event.preventDefault();
    const row = rows[current];
    if (row === undefined) {
      // Closed before the key goes on: then it leads to the next field, as from any other.
      flushSync(() => setOpen(false));
    } else {
      event.preventDefault();
      onChoose(row);
    }
  };

  return {
    anchorRef,
    listId,
    isOpen,
    search,
    rows,
    current,
    point: setPointed,
    /** With what was typed: something was chosen, or nothing is wanted. */
    close: () => show("", false),
    /** What was typed stays. */
    hide: () => setOpen(false),
    /** Empties the field for the next search. Left meanwhile, it stays closed. */
    restart() {
      // While one is being created, the next may be typed.
      const now = latest.current;
      if (now.startsWith(typed)) setTyped(now.slice(typed.length));
      setPointed(null);
      unchosen.onType();
    },
    field: {
      role: "combobox",
      "aria-expanded": isOpen,
      "aria-controls": isOpen ? listId : undefined,
      "aria-autocomplete": "list",
      autoComplete: "off",
      onFocus: open,
      onClick: open,
      onBlur: leave,
      onKeyDown,
      ...unchosen.mark,
    } as const,
    typed,
    type: (text: string) => show(text),
  };
}
