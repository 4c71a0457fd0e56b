/*
 * Saves the numbering page as one run of requests: the settings draft, then the starts, then the
 * branch modes, each awaited before the next.
 */
import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { useUpdateBranch } from "#ui/data/branches.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { pendingModes, pendingStarts } from "./changes.ts";
import { useRefreshNumbers, useStartNumberingSeries } from "./queries.ts";

interface NumberingDraft {
  dirty: boolean;
  save: () => Promise<boolean>;
  flashSaved: () => void;
}

interface NumberingChanges {
  starts: ReturnType<typeof pendingStarts>;
  modes: ReturnType<typeof pendingModes>;
}

/** The format goes first: a series begins in the format that it prints. A refusal leaves the rest for another try. */
export function useSaveNumbering(draft: NumberingDraft, changes: NumberingChanges, onSaved: () => void) {
  const startSeries = useStartNumberingSeries();
  const updateBranch = useUpdateBranch();
  const refreshNumbers = useRefreshNumbers();
  const showToast = useToast();
  const [saving, setSaving] = useState(false);

  async function save() {
    setSaving(true);
    try {
      // A save that answers false ends the run here with nothing else sent; the block under
      // `finally` still runs.
      if (draft.dirty && !(await draft.save())) return;
      // The first start that fails throws past everything below, including onSaved, but the starts
      // before it are already stored.
      for (const start of changes.starts) await startSeries.mutateAsync(start);
      for (const mode of changes.modes) await updateBranch.mutateAsync(mode);
      onSaved();
      if (!draft.dirty) draft.flashSaved();
    } catch (error) {
      showToast({ tone: "error", message: errorText(error) });
    } finally {
      // Runs after a failure too, because earlier steps may have changed the series.
      refreshNumbers();
      setSaving(false);
    }
  }
  return [saving, save] as const;
}
