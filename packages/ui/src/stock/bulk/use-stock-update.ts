import { useEffect, useRef, useState } from "react";
import type { StockAdjustment } from "#shared/commerce/stock.ts";
import { errorText } from "#ui/api/errors.ts";
import { useStop } from "#ui/bulk/stop.ts";
import { correctedSince, correctedText } from "#ui/data/corrected-since.ts";
import { sendSales } from "#ui/data/device-state.ts";
import type { KeptWork } from "#ui/data/kept-work.ts";
import { AlreadySavedError, noWritesUnderWay, openOnce } from "#ui/data/once-write.ts";
import { readStock, useStockRowAdjuster } from "#ui/data/stock.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatQty } from "#ui/lib/money-format.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import {
  type BulkStockLine,
  isPending,
  isToRead,
  leftOf,
  lineAdjustment,
  lineChange,
  newLine,
  withStock,
} from "./line.ts";
import { askWhatIsMeant } from "./uncounted.ts";
import { type CountedLines, useStockOfCounts } from "./use-stock-of-counts.ts";

/** How many rows are booked before what is left is written down once more. */
const TIDY_AFTER = 20;

export interface KeptCount {
  lines: readonly BulkStockLine[];
  note: string;
}

interface StockUpdate extends CountedLines {
  changeLine: (id: string, next: (line: BulkStockLine) => BulkStockLine) => void;
  note: string;
  work: KeptWork<KeptCount>;
}

/** Books one line after the other, each once, also when the power goes meanwhile. */
export function useStockUpdate({ changeLine, note, work, ...list }: StockUpdate) {
  const { lines, linesNow } = list;
  const platform = usePlatform();
  const toast = useToast();
  const { updateRow: adjustRow, readAgain } = useStockRowAdjuster();
  const [isSaving, setSaving] = useState(false);
  const [writes] = useState(() => new Map<string, ReturnType<typeof openOnce>>());
  const { isStopped, stop } = useStop();
  const readCounted = useStockOfCounts(list);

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

  /** The line with the stock of the moment in which it was counted, which is kept also when the update fails. */
  async function asCounted(line: BulkStockLine): Promise<BulkStockLine> {
    const { id } = line.item;
    if (line.mode !== "recount" || line.isStockRead) return line;
    await sendSales(platform);
    const stock = (await readStock([id])).get(id) ?? "0";
    changeLine(id, (now) => withStock(now, line, stock));
    return withStock(line, line, stock);
  }

  async function send(id: string, isBegun = false): Promise<"updated" | "failed" | null> {
    const listed = linesNow().find(({ item }) => item.id === id);
    if (!listed || !(isBegun || isPending(listed))) return null;
    changeLine(id, (known) => ({ ...known, state: "saving" }));
    const leave = (currentStock: string | null, rest: Partial<BulkStockLine>) => {
      booked.current.push(id);
      changeLine(id, (now) => {
        const { mode, hasOwnMode } = now;
        const line = newLine({ ...now.item, currentStock: currentStock ?? "0" }, { mode, hasOwnMode });
        return { ...line, ...(leftOf(now, listed) ?? rest) };
      });
    };
    let line = listed;
    let before: string | undefined;
    try {
      line = await asCounted(listed);
      if (lineChange(line) === 0) {
        // What a lost try may have done is in the stock that was read.
        writes.delete(id);
        leave(line.item.currentStock, { state: "done" });
        return "updated";
      }
      // What has no answer yet may itself be among the corrections.
      if (line.mode === "recount" && work.tryOf(id).read()) before = (await readStock([id])).get(id);
      else if (line.mode === "recount" && listed.isStockRead) {
        const { by, currentStock } = await correctedSince(
          id,
          line.item.currentStock ?? "0",
          line.stockReadAt,
        );
        if (by === lineChange(line)) {
          leave(currentStock, { state: "done" });
          return "updated";
        }
        if (by !== 0) {
          const message = correctedText(line.item, line.quantity, by);
          changeLine(id, (now) => ({ ...withStock(now, line, currentStock), state: "failed", message }));
          return "failed";
        }
      }
      leave(await adjustOnce(id, { ...lineAdjustment(line), note: note.trim() || null }), { state: "done" });
      return "updated";
    } catch (error) {
      if (!(error instanceof AlreadySavedError)) {
        changeLine(id, (known) => ({ ...known, state: "failed", message: errorText(error) }));
        return "failed";
      }
      const { currentStock } = error.answer as Awaited<ReturnType<typeof adjustRow>>;
      if (line.mode !== "recount") {
        leave(currentStock, { state: "failed", message: translate("inventory.bulkStock.bookedBefore") });
        return "failed";
      }
      // A try without an answer may have been booked only now, when it went out again: after this was counted.
      const since = Number(currentStock) - Number(before ?? currentStock);
      const stock = formatQty(Number(line.item.currentStock) + since);
      changeLine(id, (now) => withStock(now, line, stock));
      return send(id, true);
    }
  }

  async function update(): Promise<void> {
    isStopped.current = false;
    setSaving(true);
    // Each line tells of a failure.
    if (linesNow().some((line) => line.mode === "recount" && isToRead(line)))
      await readCounted().catch(() => {});
    const count = { updated: 0, failed: 0 };
    for (const { item } of await askWhatIsMeant(linesNow().filter(isPending))) {
      if (isStopped.current) break;
      const outcome = await send(item.id);
      if (outcome) count[outcome] += 1;
      if (booked.current.length >= TIDY_AFTER) tidy();
    }
    tidy();
    setSaving(false);
    if (count.updated + count.failed === 0) return;
    void readAgain();
    const updated = `${count.updated} ${translate("inventory.bulkStock.resultUpdated")}`;
    const failed = `${count.failed} ${translate("inventory.bulk.resultFailed")}`;
    if (count.failed > 0) toast({ tone: "error", message: `${updated} · ${failed}` });
    else toast({ tone: "success", message: updated });
  }

  return {
    isSaving,
    /** The line that is on its way goes on when the screen is left. */
    update: () => work.during(update()),
    /** What is not sent yet stays as it is. */
    stop,
  };
}
