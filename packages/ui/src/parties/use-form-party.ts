import type { QueryKey } from "@tanstack/react-query";
import { useState } from "react";
import { useFresh } from "#ui/data/fresh.ts";

/**
 * The party that a form changes: as it was read, or as the form's own save has left it. A new one is there from the save on
 * that made it, where the form goes on after that.
 */
export function useFormParty<Saved extends { id: string }>(
  openedId: string | undefined,
  keyOf: (id: string | undefined) => QueryKey,
  get: (id: string) => Promise<Saved>,
) {
  const [kept, setKept] = useState<{ saved: Saved; over: Saved | undefined }>();
  const id = openedId ?? kept?.saved.id;
  const read = useFresh(keyOf(id), () => get(id ?? ""), { enabled: id !== undefined });
  // What is read again after the save is newer.
  const row = kept && kept.over === read.row ? kept.saved : read.row;
  return {
    id,
    record: { ...read, row },
    keep: (saved: Saved) => setKept({ saved: { ...read.row, ...saved }, over: read.row }),
  };
}
