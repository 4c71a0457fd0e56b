import { useQueryClient } from "@tanstack/react-query";
import { type RefObject, useCallback, useRef, useState } from "react";
import { createStore } from "zustand/vanilla";
import { errorText } from "#ui/api/errors.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { type FoundByCode, findByCode } from "./find-by-code.ts";

const FRESH_MS = 5_000;

export const newLookups = () =>
  createStore(() => ({
    /** How many codes are still being looked up. */
    open: 0,
    /** How many brought no goods. */
    failed: 0,
    /** What is scanned now waits: a bill is to be saved with the goods that were scanned before. */
    isClosed: false,
  }));

export type Lookups = ReturnType<typeof newLookups>;

const reopened = (lookups: Lookups) =>
  new Promise<void>((goOn) => {
    const stop = lookups.subscribe(({ isClosed }) => {
      if (isClosed) return;
      stop();
      goOn();
    });
  });

/** Answers whether the item was taken. */
export type TakeFound = (found: FoundByCode | null) => boolean | Promise<boolean>;

/**
 * Finds items by their code, one after another: they are added in the order in which they were scanned. `expect` is called
 * with the scan, and what it answers with the item.
 */
export function useAddByCode(expect: () => TakeFound) {
  const toast = useToast();
  const { db } = usePlatform();
  const queryClient = useQueryClient();
  const turns = useRef<Promise<unknown>>(Promise.resolve());
  // A store of its own, so that a scan does not draw the whole screen twice more.
  const [lookups] = useState(newLookups);

  const lookUp = useCallback(
    (code: string, isByHand: boolean) =>
      // Only once for five packs of the same thing.
      readForWork(queryClient, {
        queryKey: [...ITEM_QUERY_KEYS.all, "scan", code, isByHand],
        staleTime: FRESH_MS,
        queryFn: () => findByCode(db, code, isByHand),
      }),
    [queryClient, db],
  );

  const addFirst = useCallback(
    (codes: readonly string[], isByHand: boolean): Promise<boolean> => {
      const count = (by: 1 | -1) => lookups.setState(({ open }) => ({ open: open + by }));
      const fail = () => lookups.setState(({ failed }) => ({ failed: failed + 1 }));
      const take = expect();
      const begun = lookups.getState().isClosed ? reopened(lookups).then(() => count(1)) : count(1);
      // Asked for at once, however long the others take.
      const found = [...new Set(codes)].reduce<ReturnType<typeof lookUp>>(
        async (earlier, code) => (await earlier) ?? lookUp(code, isByHand),
        Promise.resolve(null),
      );
      const turn = Promise.all([found, turns.current, begun])
        .then(async ([scanned]) => {
          if (!(await take(scanned))) fail();
          return scanned !== null;
        })
        .catch((error: unknown) => {
          void take(null);
          toast({ tone: "error", message: errorText(error) });
          fail();
          return true;
        })
        .finally(() => count(-1));
      turns.current = turn;
      return turn;
    },
    [lookUp, expect, toast, lookups],
  );

  return {
    /** Answers whether there is an item with exactly one of these codes. The first that there is, is added. */
    addByCode: useCallback((...codes: string[]) => addFirst(codes, false), [addFirst]),
    /** The same for what a hand has typed into the field, which may be a name. */
    addTyped: useCallback(
      async (text: string, fieldRef: RefObject<HTMLInputElement | null>) => {
        const isFound = await addFirst([text], true);
        // Nobody would notice, where the next item is being typed by now.
        if (!isFound && fieldRef.current?.value.trim() !== text.trim()) {
          toast({ tone: "error", message: `${translate("billing.pos.typedNoMatch")}: ${text}` });
        }
        return isFound;
      },
      [addFirst, toast],
    ),
    lookups,
  };
}
