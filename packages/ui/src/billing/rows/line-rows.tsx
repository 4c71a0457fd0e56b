import { type ComponentType, type ReactElement, useState } from "react";
import { shallow } from "zustand/shallow";
import type { CartLine } from "../lines/line.ts";

interface OfLine {
  line: CartLine;
  /** Its place in the list, from 0; always 0 where the rows have no numbers. */
  index: number;
  /** Added last. */
  current: boolean;
}

interface LineRowsProps<Shared extends object> {
  row: ComponentType<Shared & OfLine>;
  lines: readonly CartLine[];
  isNumbered?: boolean;
  /** The line that was added last. */
  currentUid?: string;
  /** What all rows are given. */
  shared: Shared;
}

/**
 * A row for each line. One whose line has not changed stays the very same element, and React passes over it: a scan changes
 * one line of hundreds.
 */
export function LineRows<Shared extends object>(props: LineRowsProps<Shared>) {
  const { row: Row, lines, isNumbered = false, currentUid, shared } = props;
  const [last] = useState({ shared, rows: new Map<string, ReactElement<OfLine>>() });
  const before = shallow(last.shared, shared) ? last.rows : new Map<string, ReactElement<OfLine>>();
  const rows = lines.map((line, place) => {
    const of: OfLine = { line, index: isNumbered ? place : 0, current: line.uid === currentUid };
    const drawn = before.get(line.uid);
    const { line: same, index, current } = drawn?.props ?? {};
    if (drawn && same === line && index === of.index && current === of.current) return drawn;
    return <Row key={line.uid} {...shared} {...of} />;
  });
  last.shared = shared;
  last.rows = new Map(lines.map(({ uid }, place) => [uid, rows[place] as ReactElement<OfLine>]));
  return rows;
}
