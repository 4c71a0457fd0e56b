import { useEffect, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { StockAdjustment } from "#shared/commerce/stock.ts";
import { errorText } from "#ui/api/errors.ts";
import type { FillScope } from "#ui/bulk/column-fill.tsx";
import { useStop } from "#ui/bulk/stop.ts";
import { useKeptWork } from "#ui/data/kept-work.ts";
import { AlreadySavedError, noWritesUnderWay, openOnce } from "#ui/data/once.ts";
import { readStock, useStockRowAdjuster } from "#ui/data/stock.ts";
import type { GoodsList } from "#ui/goods/use-goods-entry.ts";
import { useLineList } from "#ui/goods/use-line-list.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { AdjustMode } from "#ui/items/stock-change.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatQty } from "#ui/lib/money-format.ts";
import { PRIMARY_UNIT_KEY, unitOptionKey } from "#ui/lib/unit-options.ts";
import {
  type BulkStockLine,
  counted,
  countOf,
  edited,
  isPending,
  isToRead,
  type LineEdit,
  leftOf,
  lineAdjustment,
  lineChange,
  newLine,
  sizeInLine,
  withStock,
} from "./line.ts";
import { askWhatIsMeant } from "./uncounted.ts";
import { useStockOfCounts } from "./use-stock-of-counts.ts";

function packKey(
  { sellableUnits }: Pick<ItemWithCostResponse, "sellableUnits">,
  packId: string | null,
): string {
  const pack = packId && sellableUnits.find((unit) => unit.packId === packId);
  return pack ? unitOptionKey(pack) : PRIMARY_UNIT_KEY;
}

/** How many rows are booked before what is left is written down once more. */
const TIDY_AFTER = 20;

interface KeptCount {
  lines: readonly BulkStockLine[];
  note: string;
}

/** What was on its way when the page ended goes out again, with its own key. */
function firstLines(kept: KeptCount | undefined, seed: readonly ItemWithCostResponse[]): BulkStockLine[] {
  const lines = (kept?.lines ?? []).map((line) => ({
    ...line,
    state: line.state === "saving" ? ("open" as const) : line.state,
  }));
  const known = new Set(lines.map(({ itemId }) => itemId));
  return [...lines, ...seed.filter(({ id }) => !known.has(id)).map((item) => newLine(item))];
}

/** The lines of the update, and the update itself. */
export function useBulkStock(seed: readonly ItemWithCostResponse[]) {
  const toast = useToast();
  const { updateRow: adjustRow, settle } = useStockRowAdjuster();
  const work = useKeptWork<KeptCount>("stock-count");
  // Lines may be edited while others are being saved: each is sent as it stands when its turn comes.
  const { lines, linesNow, change } = useLineList(() => firstLines(work.found?.draft, seed));
  const [note, setNote] = useState(work.found?.draft.note ?? "");
  const [isSaving, setSaving] = useState(false);
  const [writes] = useState(() => new Map<string, ReturnType<typeof openOnce>>());
  const { isStopped, stop } = useStop();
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
  const readCounted = useStockOfCounts({ lines, linesNow, change });

  function keep() {
    const left = linesNow().filter(({ state }) => state !== "done");
    if (left.some(isPending)) work.keep({ lines: left, note });
    else work.forget();
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever one of them changes.
  useEffect(keep, [lines, note]);

  /** Of rows that are booked, first the list is told, and then their keys go. */
  const booked = useRef<string[]>([]);
  function tidy() {
    keep();
    work.flush();
    for (const id of booked.current.splice(0)) work.tryOf(id).write(null);
  }

  /** Whatever becomes of the answer, the stock changes once. */
  async function adjustOnce(id: string, adjustment: Omit<StockAdjustment, "idempotencyKey">) {
    const once = writes.get(id) ?? openOnce(noWritesUnderWay());
    writes.set(id, once);
    const write = {
      about: () => id,
      send: (input: typeof adjustment, idempotencyKey: string) => adjustRow(id, { ...input, idempotencyKey }),
      answersBlindly: true,
      kept: work.tryOf(id),
    };
    const { currentStock } = await once(write, adjustment);
    return currentStock;
  }

  async function send(id: string): Promise<"updated" | "failed" | null> {
    const listed = linesNow().find(({ item }) => item.id === id);
    if (!listed || !isPending(listed)) return null;
    changeLine(id, (known) => ({ ...known, state: "saving" }));
    const leave = (currentStock: string | null, rest: Partial<BulkStockLine>) =>
      changeLine(id, (now) => {
        const { mode, hasOwnMode } = now;
        const line = newLine({ ...now.item, currentStock: currentStock ?? "0" }, { mode, hasOwnMode });
        return { ...line, ...(leftOf(now, listed) ?? rest) };
      });
    let line = listed;
    let before: string | null | undefined;
    try {
      if (line.mode === "recount" && !line.isStockRead) {
        const stock = (await readStock([id])).get(id) ?? "0";
        line = withStock(line, listed, stock);
        changeLine(id, (now) => withStock(now, listed, stock));
      }
      const change = lineChange(line);
      if (change === 0) writes.delete(id);
      // A try without an answer may be booked only now, when it is sent again.
      else if (line.mode === "recount" && work.tryOf(id).read()) before = (await readStock([id])).get(id);
      const stock =
        change === 0
          ? line.item.currentStock
          : await adjustOnce(id, { ...lineAdjustment(line), note: note.trim() || null });
      leave(stock, { state: "done" });
    } catch (error) {
      if (!(error instanceof AlreadySavedError)) {
        changeLine(id, (known) => ({ ...known, state: "failed", message: errorText(error) }));
        return "failed";
      }
      const { currentStock } = error.answer as Awaited<ReturnType<typeof adjustRow>>;
      if (listed.mode === "recount") {
        const bookedNow = Number(currentStock) - Number(before ?? currentStock);
        const stock = formatQty(Number(line.item.currentStock) + bookedNow);
        changeLine(id, (now) => withStock(now, listed, stock));
        return send(id);
      }
      leave(currentStock, { state: "failed", message: translate("inventory.bulkStock.bookedBefore") });
      booked.current.push(id);
      return "failed";
    }
    booked.current.push(id);
    if (booked.current.length >= TIDY_AFTER) tidy();
    return "updated";
  }

  async function update(): Promise<void> {
    isStopped.current = false;
    setSaving(true);
    // Each line tells of a failure.
    if (linesNow().some((line) => line.mode === "recount" && isToRead(line)))
      await readCounted().catch(() => {});
    const toSend = await askWhatIsMeant(linesNow().filter(isPending));
    const count = { updated: 0, failed: 0 };
    for (const { item } of toSend) {
      if (isStopped.current) break;
      const outcome = await send(item.id);
      if (outcome) count[outcome] += 1;
    }
    tidy();
    setSaving(false);
    if (count.updated + count.failed === 0) return;
    void settle();
    const updated = `${count.updated} ${translate("inventory.bulkStock.resultUpdated")}`;
    const failed = `${count.failed} ${translate("inventory.bulk.resultFailed")}`;
    if (count.failed > 0) toast({ tone: "error", message: `${updated} · ${failed}` });
    else toast({ tone: "success", message: updated });
  }

  return {
    lines,
    isSaving,
    note,
    setNote,
    /** Posted or discarded: it is not brought back. */
    discard: work.end,
    /** A save goes on when the screen is left. */
    update: () => work.during(update()),
    /** What is not sent yet stays as it is. */
    stop,
    /** For the row in which goods are searched and scanned; a new line begins with this mode. */
    goodsList: (mode: AdjustMode): GoodsList => ({
      linesNow,
      setQuantity: (id, quantity) => acts.edit(id, { quantity }),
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
    /** Answers how many of the items were not in the list yet. */
    add(items: readonly ItemWithCostResponse[]): number {
      const known = new Set(linesNow().map(({ item }) => item.id));
      const added = items.filter(({ id }) => !known.has(id));
      change((before) => [...before, ...added.map((item) => newLine(item))]);
      return added.length;
    },
    ...acts,
    /** Somebody has typed how many there are, be it the one that was there. */
    noteTyped: (id: string) => changeLine(id, (line) => ({ ...line, isScannedOnce: false })),
    fill: (edit: LineEdit, scope: FillScope) =>
      change((known) =>
        known.map((line) =>
          line.state === "saving" || (scope === "empty" && line.quantity !== "") ? line : edited(line, edit),
        ),
      ),
  };
}

export type BulkStock = ReturnType<typeof useBulkStock>;
