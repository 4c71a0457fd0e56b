import { useRef, useState } from "react";
import { focusKeyboardRow } from "#ui/kit/list/keyboard-rows.ts";

/** The record whose profile stands over the list. The arrow keys leaf on from it, and the list keeps the place. */
export function useOpenedRecord<Row extends { id: string }>(rows: readonly Row[]) {
  const [chosen, open] = useState<Row | null>(null);
  // As the list has it now: a payment changes what is owed.
  const opened = rows.find(({ id }) => id === chosen?.id) ?? chosen;
  const listRef = useRef<HTMLDivElement>(null);
  const close = () => {
    const row = listRef.current?.querySelector<HTMLElement>("tr[aria-current]");
    if (row) focusKeyboardRow(row);
    open(null);
  };
  return {
    opened,
    open,
    /** For the element around the list. */
    listRef,
    close,
    /** Closes the profile first: what is asked next stands over the list. */
    leaveFor: (act: (row: Row) => void) => () => {
      close();
      if (opened) act(opened);
    },
    step: (by: 1 | -1) => {
      const place = rows.findIndex(({ id }) => id === opened?.id);
      const next = place === -1 ? undefined : rows[place + by];
      if (next) open(next);
    },
  };
}
