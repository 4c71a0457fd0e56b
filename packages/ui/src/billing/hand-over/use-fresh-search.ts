import { type RefObject, useLayoutEffect, useRef } from "react";
import { fillField } from "#ui/kit/shortcuts/scanner-keys.ts";
import { openBills } from "../sale/store.ts";
import { hasMovedOn, isHandedOver } from "./hand-over.ts";

/**
 * Each sale begins in an empty search, unless the hand has gone on to another field since the save key. Who changes to a
 * sale that waits takes along what he is typing.
 */
export function useFreshSearch(billId: string, inputRef: RefObject<HTMLInputElement | null>): void {
  const before = useRef("");
  useLayoutEffect(() => {
    const last = before.current;
    before.current = billId;
    const search = inputRef.current;
    const isNext = isHandedOver(last) || !openBills.find(last);
    const isTyping = document.activeElement === search && search?.value !== "";
    if (!search || (isTyping && !isNext)) return;
    fillField(search, "");
    if (!hasMovedOn(last)) search.focus();
  }, [billId, inputRef]);
}
