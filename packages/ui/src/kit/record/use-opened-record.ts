import { useLayoutEffect, useRef, useState } from "react";
import { useSearchParams } from "react-router";
import { focusCurrentRow } from "#ui/kit/list/keyboard-rows.ts";

/** Whose form was left. */
const BACK_PARAM = "back";
export const backToRow = (list: string, id: string | undefined) =>
  id ? `${list}?${BACK_PARAM}=${id}` : list;

export type OpenedRecord<Row extends { id: string }> = ReturnType<typeof useOpenedRecord<Row>>;

/** The record whose profile stands over the list. The arrow keys leaf on from it, and the list keeps the place. */
export function useOpenedRecord<Row extends { id: string }>(rows: readonly Row[]) {
  const [chosen, choose] = useState<Row | null>(null);
  // As the list has it now: a payment changes what is owed.
  const opened = rows.find(({ id }) => id === chosen?.id) ?? chosen;
  const listRef = useRef<HTMLDivElement>(null);
  const [params] = useSearchParams();
  const [leftId, setLeftId] = useState(() => params.get(BACK_PARAM));
  const isBack = useRef(leftId !== null);
  const hasRows = rows.length > 0;
  useLayoutEffect(() => {
    if (!hasRows || !isBack.current) return;
    isBack.current = false;
    focusCurrentRow(listRef.current);
  }, [hasRows]);
  const open = (row: Row) => {
    setLeftId(null);
    choose(row);
  };
  const close = () => {
    focusCurrentRow(listRef.current);
    choose(null);
  };
  return {
    opened,
    open,
    /** Marked in the list: whose profile is open, or whose form was left. */
    currentId: opened?.id ?? leftId,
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
