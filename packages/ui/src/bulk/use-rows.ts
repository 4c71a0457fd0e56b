import { useCallback, useRef, useState } from "react";
import type { BulkGridRow } from "./rows.ts";

type Rows = readonly BulkGridRow[];
export type ChangeRows = (change: (rows: Rows) => Rows) => void;

/** The rows of a grid. A save takes a while: what was typed meanwhile, it finds in `latest`. */
export function useRows(first: () => Rows) {
  const [rows, setRows] = useState(first);
  const latest = useRef(rows);
  const changeRows: ChangeRows = useCallback((change) => {
    latest.current = change(latest.current);
    setRows(latest.current);
  }, []);
  return { rows, changeRows, latest };
}
