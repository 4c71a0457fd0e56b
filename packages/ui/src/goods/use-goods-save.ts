import { useEffect, useState } from "react";
import { useStore } from "zustand";
import { askSave, isAskedSaveReady, type Lookups, type SaveWay, takeAskedSave } from "./lookups.ts";

/**
 * Saves what goods are entered into, once all that was entered before the key is on the list: a hand may be faster than the
 * search for a scanned code.
 *
 * What is entered while one document is being saved is the next one's, and so is the key that follows it. It waits with
 * its goods until they have a place of their own.
 */
export function useGoodsSave<Answer>(
  { lookups }: { lookups: Lookups },
  save: (way: SaveWay) => Answer,
  isSaving: boolean,
) {
  /** The document that this is drawn for. */
  const [place] = useState(() => ({}));
  // Only a save that waits looks on: the scans themselves need not draw anything.
  const isReady = useStore(lookups, isAskedSaveReady);
  useEffect(() => {
    if (!isReady || isSaving) return;
    // Not while React is drawing: a save may have to show at once which field is wrong.
    queueMicrotask(() => {
      const way = takeAskedSave(lookups, place);
      if (way) save(way);
    });
  });

  return (way: SaveWay): Answer | undefined => {
    // Behind a save, without further goods, it is an impatient hand.
    if (askSave(lookups, way, isSaving ? null : place) || isSaving) return undefined;
    lookups.setState({ savedAt: place });
    return save(way);
  };
}
