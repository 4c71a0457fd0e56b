import { useCallback, useEffect, useRef, useState } from "react";
import { type BulkGridRow, isOpenRow, withPriceJudged } from "./rows.ts";

type Rows = readonly BulkGridRow[];
export type ChangeRows = (change: (rows: Rows) => Rows) => void;

/**
 * The rows of a grid. A save takes a while: what was typed meanwhile, it finds in `latest`. The judge marks what is wrong
 * in a changed row.
 */
export function useRows(first: () => Rows, judge: (row: BulkGridRow) => BulkGridRow = withPriceJudged) {
  const [rows, setRows] = useState(first);
  const latest = useRef(rows);
  const changeRows: ChangeRows = useCallback(
    (change) => {
      const unchanged = new Set(latest.current);
      latest.current = change(latest.current).map((row) => (unchanged.has(row) ? row : judge(row)));
      setRows(latest.current);
    },
    [judge],
  );
  // The shop's rules may change while the rows stand here.
  const judged = useRef(judge);
  useEffect(() => {
    if (judged.current !== judge) changeRows((all) => all.map((row) => (isOpenRow(row) ? { ...row } : row)));
    judged.current = judge;
  }, [judge, changeRows]);
  return { rows, changeRows, latest };
}
