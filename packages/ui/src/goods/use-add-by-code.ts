import { useQueryClient } from "@tanstack/react-query";
import { type RefObject, useCallback, useRef, useState } from "react";
import { createStore } from "zustand/vanilla";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { errorText } from "#ui/api/errors.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { findByCode } from "./find-by-code.ts";

const FRESH_MS = 5_000;

/** Finds items by their code, one after another: they are added in the order in which they were scanned. */
export function useAddByCode(
  add: (item: ItemWithCostResponse, packId: string | null) => boolean | Promise<boolean>,
) {
  const toast = useToast();
  const { db } = usePlatform();
  const queryClient = useQueryClient();
  const turns = useRef<Promise<unknown>>(Promise.resolve());
  /** `failed`: how many codes brought no goods. A store of its own, so that a scan does not draw the whole screen twice more. */
  const [lookups] = useState(() => createStore(() => ({ open: 0, failed: 0 })));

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
      count(1);
      // Asked for at once, however long the others take.
      const found = [...new Set(codes)].reduce<ReturnType<typeof lookUp>>(
        async (earlier, code) => (await earlier) ?? lookUp(code, isByHand),
        Promise.resolve(null),
      );
      const turn = Promise.all([found, turns.current])
        .then(async ([scanned]) => {
          if (!scanned || !(await add(scanned.item, scanned.packId))) fail();
          return scanned !== null;
        })
        .catch((error: unknown) => {
          toast({ tone: "error", message: errorText(error) });
          fail();
          return true;
        })
        .finally(() => count(-1));
      turns.current = turn;
      return turn;
    },
    [lookUp, add, toast, lookups],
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
    /** How many codes are still being looked up, and how many brought no goods. */
    lookups,
  };
}
