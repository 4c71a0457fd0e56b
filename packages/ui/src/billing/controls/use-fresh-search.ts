import { type RefObject, useEffect, useRef } from "react";
import { fillField } from "#ui/kit/shortcuts/scanner-keys.ts";
import { useSaving } from "../save/in-flight.ts";

/**
 * Each bill begins in an empty search. What is typed or scanned while the next one comes into sight goes on; what stood there
 * when the save began was for the bill before.
 */
export function useFreshSearch(billId: string, inputRef: RefObject<HTMLInputElement | null>): void {
  const saving = useSaving();
  const leftOver = useRef("");
  const typed = () => inputRef.current?.value ?? "";
  // biome-ignore lint/correctness/useExhaustiveDependencies: at the moment in which a save begins.
  useEffect(() => {
    if (saving) leftOver.current = typed();
  }, [saving]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each bill.
  useEffect(() => {
    const search = inputRef.current;
    const isTyping = document.activeElement === search && typed() !== leftOver.current;
    leftOver.current = "";
    if (isTyping || !search) return;
    fillField(search, "");
    search.focus();
  }, [billId]);
}
