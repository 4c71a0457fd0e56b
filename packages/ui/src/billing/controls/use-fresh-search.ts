import { type RefObject, useEffect, useLayoutEffect, useRef } from "react";
import { isBehindSave, type Lookups } from "#ui/goods/lookups.ts";
import { hearPerson } from "#ui/kit/shortcuts/acting.ts";
import { fillField } from "#ui/kit/shortcuts/scanner-keys.ts";
import { useSaving } from "../save/in-flight.ts";

/**
 * Each bill begins in an empty search. What is typed or scanned while the next one comes into sight goes on, also in a field
 * that was gone to since the save began; what stood in the search by then was for the bill before.
 */
export function useFreshSearch(
  billId: string,
  inputRef: RefObject<HTMLInputElement | null>,
  lookups: Lookups,
): void {
  const saving = useSaving(billId);
  const begun = useRef<{ text: string; hasMoved: boolean } | null>(null);
  /** What stood in the search by the last save key: its save may begin later, when more has been typed. */
  const asked = useRef("");
  /** Another field was gone to behind a save key that waits for its goods. */
  const hasLeft = useRef(false);
  useEffect(() => {
    const look = (event: KeyboardEvent | PointerEvent) => {
      const isTyped = event.target === inputRef.current && !event.ctrlKey && !event.metaKey;
      if (!isTyped) asked.current = inputRef.current?.value ?? "";
    };
    const leave = () => {
      hasLeft.current = isBehindSave(lookups.getState());
    };
    const listening = new AbortController();
    hearPerson(look, listening.signal);
    window.addEventListener("focusin", leave, { signal: listening.signal });
    return () => listening.abort();
  }, [inputRef, lookups]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each bill.
  useLayoutEffect(() => {
    const search = inputRef.current;
    const { activeElement } = document;
    const isTyping =
      activeElement === search
        ? search?.value !== (begun.current?.text ?? "")
        : begun.current?.hasMoved && activeElement instanceof HTMLInputElement;
    if (isTyping || !search) return;
    fillField(search, "");
    search.focus();
  }, [billId]);
  useEffect(() => {
    if (!saving) {
      begun.current = null;
      return;
    }
    const now = { text: asked.current, hasMoved: hasLeft.current };
    hasLeft.current = false;
    begun.current = now;
    const move = () => {
      now.hasMoved = true;
    };
    window.addEventListener("focusin", move);
    return () => window.removeEventListener("focusin", move);
  }, [saving]);
}
