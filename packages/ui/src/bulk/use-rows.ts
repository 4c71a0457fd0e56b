import { useCallback, useRef, useState } from "react";
import { type BulkGridRow, withPriceJudged } from "./rows.ts";

type Rows = readonly BulkGridRow[];
export type ChangeRows = (change: (rows: Rows) => Rows) => void;

/** The rows of a grid. A save takes a while: what was typed meanwhile, it finds in `latest`. */
export function useRows(first: () => Rows) {
  const [rows, setRows] = useState(first);
  const latest = useRef(rows);
  const changeRows: ChangeRows = useCallback((change) => {
    const unchanged = new Set(latest.current);
    latest.current = change(latest.current).map((row) => (unchanged.has(row) ? row : withPriceJudged(row)));
    setRows(latest.current);
  }, []);
  return { rows, changeRows, latest };
}
