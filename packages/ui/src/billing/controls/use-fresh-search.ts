import { type RefObject, useEffect, useRef } from "react";
import { useSaving } from "../save/in-flight.ts";

interface Search {
  inputRef: RefObject<HTMLInputElement | null>;
  clear: () => void;
}

/**
 * Each bill begins in an empty search. What is typed or scanned while the next one comes into sight goes on; what stood there
 * when the save began was for the bill before.
 */
export function useFreshSearch(billId: string, { inputRef, clear }: Search): void {
  const saving = useSaving();
  const leftOver = useRef("");
  const typed = () => inputRef.current?.value ?? "";
  // biome-ignore lint/correctness/useExhaustiveDependencies: at the moment in which a save begins.
  useEffect(() => {
    if (saving) leftOver.current = typed();
  }, [saving]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each bill.
  useEffect(() => {
    const isTyping = document.activeElement === inputRef.current && typed() !== leftOver.current;
    leftOver.current = "";
    if (isTyping) return;
    clear();
    inputRef.current?.focus();
  }, [billId]);
}
