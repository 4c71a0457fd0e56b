import { useState } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { completed } from "#shared/rules/kept-records.ts";
import type { FillScope } from "#ui/bulk/column-fill.tsx";
import { useKeptWork } from "#ui/data/kept-work.ts";
import type { GoodsList } from "#ui/goods/use-goods-entry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { AdjustMode } from "#ui/items/stock-change.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { PRIMARY_UNIT_KEY, unitOptionKey } from "#ui/lib/unit-options.ts";
import { type BulkStockLine, counted, countOf, edited, type LineEdit, newLine, sizeInLine } from "./line.ts";
import { type KeptCount, useStockUpdate } from "./use-stock-update.ts";

/** Lines that several scans may change before the screen is drawn again: each finds them as they are. */
function useLineList<Line>(start: () => readonly Line[]) {
  const [{ store, acts }] = useState(() => {
    const store = createStore(() => ({ lines: start() }));
    const acts = {
      linesNow: () => store.getState().lines,
      change: (next: (lines: readonly Line[]) => readonly Line[]) =>
        store.setState(({ lines }) => ({ lines: next(lines) })),
    };
    return { store, acts };
  });
  return { ...useStore(store), ...acts };
}

function packKey(
  { sellableUnits }: Pick<ItemWithCostResponse, "sellableUnits">,
  packId: string | null,
): string {
  const pack = packId && sellableUnits.find((unit) => unit.packId === packId);
  return pack ? unitOptionKey(pack) : PRIMARY_UNIT_KEY;
}

/** What was on its way when the page ended goes out again, with its own key. */
function firstLines(kept: KeptCount | undefined, seed: readonly ItemWithCostResponse[]): BulkStockLine[] {
  const lines = (kept?.lines ?? []).map((line) => ({
    ...completed(line, newLine(line.item)),
    state: line.state === "saving" ? ("open" as const) : line.state,
  }));
  const known = new Set(lines.map(({ itemId }) => itemId));
  return [...lines, ...seed.filter(({ id }) => !known.has(id)).map((item) => newLine(item))];
}

/** The lines of the update, and the update itself. */
export function useBulkStock(seed: readonly ItemWithCostResponse[]) {
  const toast = useToast();
  const work = useKeptWork<KeptCount>("stock-count");
  // Lines may be edited while others are being saved: each is sent as it stands when its turn comes.
  const { lines, linesNow, change } = useLineList(() => firstLines(work.found?.draft, seed));
  const [note, setNote] = useState(work.found?.draft.note ?? "");
  // The same functions for good: a line is then drawn again only when it changes itself.
  const [{ changeLine, ...acts }] = useState(() => {
    const changeLine = (id: string, next: (line: BulkStockLine) => BulkStockLine) =>
      change((known) => known.map((line) => (line.item.id === id ? next(line) : line)));
    return {
      changeLine,
      edit: (id: string, edit: LineEdit) => changeLine(id, (line) => edited(line, edit)),
      remove: (id: string) => change((known) => known.filter(({ item }) => item.id !== id)),
    };
  });

  return {
    ...useStockUpdate({ lines, linesNow, change, changeLine, note, work }),
    lines,
    linesNow,
    note,
    setNote,
    /** Posted or discarded: it is not brought back. */
    discard: work.end,
    /** For the row in which goods are searched and scanned; a new line begins with this mode. */
    goodsList: (mode: AdjustMode): GoodsList => ({
      linesNow,
      setQuantity: (id, quantity) => acts.edit(id, { quantity }),
      noteTyped: (id) => changeLine(id, (line) => ({ ...line, isScannedOnce: false })),
      remember(id) {
        const before = linesNow().find(({ itemId }) => itemId === id);
        return () => changeLine(id, (now) => (before ? { ...now, ...countOf(before) } : now));
      },
      add(item, { packId, quantity }, typedCount) {
        if (!item.trackInventory) {
          toast({ tone: "error", message: translate("inventory.bulkStock.noMatches") });
          return false;
        }
        const isListed = linesNow().some((line) => line.itemId === item.id);
        if (!isListed) change((known) => [...known, newLine(item, { mode })]);
        const isTyped = typeof typedCount?.() === "string";
        const unitKey = packKey(item, packId);
        changeLine(item.id, (line) => counted(line, { mode, quantity, unitKey, isTyped }));
        return true;
      },
      sizeOf(item, packId) {
        const line = linesNow().find(({ itemId }) => itemId === item.id);
        return line ? sizeInLine(line, packKey(item, packId)) : 1;
      },
    }),
    /** Answers how many of the items were not in the list yet. What is typed behind them does what is chosen for scanned goods. */
    add(items: readonly ItemWithCostResponse[], mode: AdjustMode): number {
      const known = new Set(linesNow().map(({ item }) => item.id));
      const added = items.filter(({ id }) => !known.has(id));
      change((before) => [...before, ...added.map((item) => newLine(item, { mode }))]);
      return added.length;
    },
    ...acts,
    /** Rows that still wait for their quantity do what is chosen for scanned goods, wherever it is typed. */
    followMode: (mode: AdjustMode) =>
      change((known) =>
        known.map((line) =>
          line.state === "open" && line.quantity === "" && !line.hasOwnMode ? { ...line, mode } : line,
        ),
      ),
    fill: (edit: LineEdit, scope: FillScope) =>
      change((known) =>
        known.map((line) =>
          line.state === "saving" || (scope === "empty" && line.quantity !== "") ? line : edited(line, edit),
        ),
      ),
  };
}

export type BulkStock = ReturnType<typeof useBulkStock>;
