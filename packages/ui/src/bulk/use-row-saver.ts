import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { runInParallel } from "#ui/lib/parallel.ts";
import type { BulkGridRow, RowResult } from "./rows.ts";
import type { ChangeRows } from "./use-rows.ts";

interface SaveSummary {
  ok: number;
  /** In their order. */
  failed: BulkGridRow[];
  /** Among the saved ones. */
  warned: number;
  known: number;
}

/**
 * Saves rows side by side and writes into each what became of it. Never fails as a whole. Whoever leaves the screen
 * gives up the rows that were not sent by then.
 */
export function useBulkRowSaver(changeRows: ChangeRows, isHere: () => boolean) {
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
  ): Promise<SaveSummary> {
    const ids = new Set(rows.map(({ id }) => id));
    // All at once: what is typed into a row that still waits would be shown as saved, and was not sent.
    changeRows((current) => current.map((row) => (ids.has(row.id) ? { ...row, saving: true } : row)));
    const report = (done: number) => setProgress({ done, total: rows.length });
    report(0);
    let [warned, known] = [0, 0];
    const { ok, failed } = await runInParallel(rows, report, async (row) => {
      if (!isHere()) throw new Error("the screen was left");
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
    return { ok, failed: rows.filter((row) => failed.includes(row)), warned, known };
  }

  return { progress, run };
}
