import type { SyncStatus } from "#shared/sync/device-state.ts";

/** The table being copied, counted from 1, and how much is done before it. */
export function downloadProgress({ tableIndex, tableCount }: Pick<SyncStatus, "tableIndex" | "tableCount">) {
  const total = tableCount || 1;
  return {
    total,
    step: Math.min(tableIndex + 1, total),
    percent: Math.round((Math.min(tableIndex, total) / total) * 100),
  };
}
