import { useQueryClient } from "@tanstack/react-query";
import type { RefObject } from "react";
import { isGoodsCode } from "#shared/commerce/barcodes.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { fillField, isTextField, isWords } from "#ui/kit/shortcuts/scanner-keys.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { useReadFailure } from "#ui/session/permissions.ts";
import { type FoundByCode, findByCode } from "./find-by-code.ts";
import { allThere, type Lookups, noteUnknown, onTheWay } from "./lookups.ts";

const FRESH_MS = 5_000;

/** On a field of a line for a number of the thing itself: a code that no item has is meant for it. */
export const TAKES_OWN_CODES = { "data-takes-own-codes": "" };
/** On a field for a number on papers or packages: such a code is meant for it while it is empty or marked. */
export const TAKES_PAPER_CODES = { "data-takes-paper-codes": "" };

/** What a field that a code landed in makes of it, once no item has it: its name, or "" where everybody sees it. */
function receiverOf(field: Element | null, code = ""): () => string | null {
  if (!isTextField(field)) return () => null;
  const { value, selectionStart, selectionEnd } = field;
  const isFree = value === "" || (selectionStart === 0 && selectionEnd === value.length);
  const isForPapers = field.matches("[data-takes-paper-codes]") && isFree && !isGoodsCode(code);
  return () => {
    // It may have gone with its bill.
    if (!field.isConnected) return null;
    if (field.matches("[data-takes-own-codes]") && !isWords(field.value)) {
      fillField(field, code);
      return "";
    }
    if (!isForPapers || field.value !== value) return null;
    fillField(field, code);
    // Whoever writes papers down goes on there.
    if (isEmptySearch(document.activeElement)) field.focus();
    return field.ariaLabel ?? field.labels?.[0]?.textContent ?? "";
  };
}

const isEmptySearch = (field: Element | null) =>
  field instanceof HTMLInputElement && field.matches("[data-page-search]") && field.value === "";

/** Answers whether the item was taken. Null is for goods that the shop does not know, undefined for a code of something else. */
export type TakeFound = (found: FoundByCode | null | undefined) => boolean | Promise<boolean>;

/**
 * Finds items by their code, one after another: they are added in the order in which they were scanned. `expect` is called
 * with the scan, and what it answers with the item.
 */
export function useAddByCode(expect: (asked: { code?: string | undefined }) => TakeFound, lookups: Lookups) {
  const toast = useToast();
  const { db } = usePlatform();
  const failureText = useReadFailure("inventory.view");
  const queryClient = useQueryClient();

  const lookUp = (code: string, isByHand: boolean) =>
    // Only once for five packs of the same thing.
    readForWork(queryClient, {
      queryKey: [...ITEM_QUERY_KEYS.all, "scan", code, isByHand],
      staleTime: FRESH_MS,
      queryFn: () => findByCode(db, code, isByHand),
    });

  /** Answers whether somebody has use for one of these codes. */
  function addFirst(codes: readonly string[], isByHand: boolean): Promise<boolean> {
    const giveToField = receiverOf(document.activeElement, codes[0]);
    const take = expect(isByHand ? {} : { code: codes[0] });
    // Asked for at once, however long the others take.
    const found = [...new Set(codes)].reduce<ReturnType<typeof lookUp>>(
      async (earlier, code) => (await earlier) ?? lookUp(code, isByHand),
      Promise.resolve(null),
    );
    const ready = Promise.all([found, allThere(lookups)]);
    // Heard of below, though these goods may still wait for their turn when it fails.
    ready.catch(() => {});
    let isKnown = true;
    async function arrive() {
      try {
        const [scanned] = await ready;
        const receiver = scanned ? null : giveToField();
        isKnown = scanned !== null || receiver !== null;
        if (receiver) toast({ tone: "info", message: `${receiver}: ${codes[0]}` });
        return (await take(receiver === null ? scanned : undefined)) || receiver !== null;
      } catch (error) {
        void take(null);
        toast({ tone: "error", message: failureText(error) });
        return false;
      }
    }
    return onTheWay(lookups, arrive()).then(() => isKnown);
  }

  const tellLeftOut = (text: string) =>
    toast({ tone: "error", message: `${translate("billing.pos.typedNoMatch")}: ${text}` });

  return {
    /** Adds the first item that has exactly one of these codes, or says that none has. */
    async addByCode(...codes: string[]): Promise<void> {
      // The search is emptied for the next item.
      const { waiting } = lookups.getState();
      if (waiting && waiting.field.value.trim() === waiting.name) tellLeftOut(waiting.name);
      lookups.setState({ waiting: null });
      if (await addFirst(codes, false)) return;
      if (codes[0]) noteUnknown(lookups, codes[0]);
      toast({ tone: "error", message: `${translate("billing.pos.scanNoMatch")}: ${codes[0]}` });
    },
    /** The same for what a hand has typed into the field, which may be a name. Answers whether there is such an item. */
    async addTyped(text: string, fieldRef: RefObject<HTMLInputElement | null>): Promise<boolean> {
      const isFound = await addFirst([text], true);
      if (isFound) return true;
      // The field itself shows that nothing was found, unless something else stands in it.
      const [field, name] = [fieldRef.current, text.trim()];
      if (field && document.activeElement === field && field.value.trim() === name)
        lookups.setState({ waiting: { name, field } });
      else tellLeftOut(text);
      return false;
    },
  };
}
