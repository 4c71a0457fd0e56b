import { type KeyboardEvent, useId, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { endsScan } from "#ui/kit/shortcuts/scanner-keys.ts";

interface SearchListOptions<Row> {
  /** What the list offers for a search, trimmed; "" offers everything. */
  rowsFor: (search: string) => readonly Row[];
  /** The row that Enter takes once something is typed; below 0 for none. */
  preferred: (rows: readonly Row[], search: string) => number;
  onChoose: (row: Row) => void;
}

/** Past either end it goes on at the other, since the row that the keys start from may be the last one. */
const rowBeside = (current: number, step: 1 | -1, count: number) =>
  current < 0 && step < 0 ? count - 1 : (current + step + count) % Math.max(1, count);

/** A field that searches the list below it. The focus stays in the field; the keys choose the current row. */
export function useSearchList<Row>({ rowsFor, preferred, onChoose }: SearchListOptions<Row>) {
  const listId = useId();
  const anchorRef = useRef<HTMLDivElement>(null);
  const [typed, setTyped] = useState<string | null>(null);
  const [pointed, setPointed] = useState<number | null>(null);
  const isOpen = typed !== null;
  const search = typed?.trim() ?? "";
  const rows = isOpen ? rowsFor(search) : [];
  const current = pointed ?? (search ? preferred(rows, search) : -1);

  const show = (text: string | null) => {
    setTyped(text);
    setPointed(null);
  };
  const open = () => {
    if (!isOpen) show("");
  };

  const onKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return;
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
      flushSync(() => show(null));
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
    close: () => show(null),
    /** Empties the field for the next search. Left meanwhile, it stays closed. */
    restart() {
      setTyped((now) => now && "");
      setPointed(null);
    },
    field: {
      role: "combobox",
      "aria-expanded": isOpen,
      "aria-controls": isOpen ? listId : undefined,
      "aria-autocomplete": "list",
      autoComplete: "off",
      onFocus: open,
      onClick: open,
      onKeyDown,
    } as const,
    typed: typed ?? "",
    type: (text: string) => show(text),
  };
}
