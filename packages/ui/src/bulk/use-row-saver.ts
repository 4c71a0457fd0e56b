import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { runInParallel } from "#ui/lib/parallel.ts";
import type { BulkGridRow, RowResult } from "./rows.ts";
import { useStop } from "./stop.ts";
import type { ChangeRows } from "./use-rows.ts";

interface SaveSummary {
  ok: number;
  /** In their order. */
  failed: BulkGridRow[];
  /** Among the saved ones. */
  warned: number;
  known: number;
  /** Not sent, since someone was leaving. */
  left: number;
}

/**
 * Saves rows side by side and writes into each what became of it. Never fails as a whole. Stopped, or left
 * alone, it sends no more of them.
 */
export function useBulkRowSaver(changeRows: ChangeRows) {
  const { isStopped, stop } = useStop();
  const [progress, setProgress] = useState<{ done: number; total: number } | null>(null);

  const settle = (id: string, result: RowResult) =>
    changeRows((rows) =>
      rows.map((row) =>
        row.id === id ? { id, values: row.values, ...(row.issues && { issues: row.issues }), result } : row,
      ),
    );

  async function run(
    rows: readonly BulkGridRow[],
    saveRow: (row: BulkGridRow) => Promise<RowResult>,
    /** What has to be known before any of them is sent. */
    first?: Promise<unknown>,
  ): Promise<SaveSummary> {
    const ids = new Set(rows.map(({ id }) => id));
    // All at once: what is typed into a row that still waits would be shown as saved, and was not sent.
    changeRows((current) => current.map((row) => (ids.has(row.id) ? { ...row, saving: true } : row)));
    const report = (done: number) => setProgress({ done, total: rows.length });
    report(0);
    isStopped.current = false;
    let [warned, known, left] = [0, 0, 0];
    const { ok, failed } = await runInParallel(rows, report, async (row) => {
      // Each row tells of a failure.
      await first?.catch(() => {});
      if (isStopped.current) {
        left += 1;
        return;
      }
      try {
        const result = await saveRow(row);
        if (result.kind === "known") known += 1;
        if (result.kind === "created" && result.warning) warned += 1;
        settle(row.id, result);
      } catch (error) {
        settle(row.id, { kind: "error", message: errorText(error) });
        throw error;
      }
    });
    setProgress(null);
    if (left > 0) changeRows((all) => all.map(({ saving: _, ...row }) => row));
    return { ok: ok - left, failed: rows.filter((row) => failed.includes(row)), warned, known, left };
  }

  return { progress, run, stop, isStopped };
}
