import { useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { StockAdjustment } from "#shared/commerce/stock.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import type { FillScope } from "#ui/bulk/column-fill.tsx";
import { useStop } from "#ui/bulk/stop.ts";
import { AlreadySavedError, noWritesUnderWay, openOnce } from "#ui/data/once.ts";
import { useStockRowAdjuster } from "#ui/data/stock.ts";
import { isStockUnknown } from "#ui/goods/stock-on-hand.ts";
import type { GoodsList } from "#ui/goods/use-goods-entry.ts";
import { useLineList } from "#ui/goods/use-line-list.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { AdjustMode } from "#ui/items/stock-change.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { PRIMARY_UNIT_KEY, unitOptionKey } from "#ui/lib/unit-options.ts";
import {
  type BulkStockLine,
  counted,
  edited,
  isPending,
  type LineEdit,
  leftOf,
  lineAdjustment,
  lineChange,
  newLine,
  sizeInLine,
} from "./line.ts";

/** A count is a difference from the stock of this very moment; other changes do without it. */
async function withStock(line: BulkStockLine): Promise<BulkStockLine> {
  if (line.mode !== "recount" && !isStockUnknown(line.item)) return line;
  const item = await api.items.get(line.item.id);
  return { ...line, item: { ...item, currentStock: item.currentStock ?? "0" } };
}

function packKey({ sellableUnits }: ItemWithCostResponse, packId: string | null): string {
  const pack = packId && sellableUnits.find((unit) => unit.packId === packId);
  return pack ? unitOptionKey(pack) : PRIMARY_UNIT_KEY;
}

/** The lines of the update, and the update itself. */
export function useBulkStock(seed: readonly ItemWithCostResponse[]) {
  const toast = useToast();
  const { updateRow: adjustRow, settle } = useStockRowAdjuster();
  // Lines may be edited while others are being saved: each is sent as it stands when its turn comes.
  const { lines, linesNow, change } = useLineList(() => seed.map((item) => newLine(item)));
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

  /** Whatever becomes of the answer, the stock changes once. */
  async function adjustOnce(id: string, adjustment: Omit<StockAdjustment, "idempotencyKey">) {
    const once = writes.get(id) ?? openOnce(noWritesUnderWay());
    writes.set(id, once);
    const write = {
      about: () => id,
      send: (input: typeof adjustment, idempotencyKey: string) => adjustRow(id, { ...input, idempotencyKey }),
      answersBlindly: true,
    };
    const { currentStock } = await once(write, adjustment);
    return currentStock;
  }

  async function send(id: string, note: string): Promise<"updated" | "failed" | null> {
    const listed = linesNow().find(({ item }) => item.id === id);
    if (!listed || !isPending(listed)) return null;
    changeLine(id, (known) => ({ ...known, state: "saving" }));
    const leave = (currentStock: string | null, rest: Partial<BulkStockLine>) =>
      changeLine(id, (now) => {
        const { mode, hasOwnMode } = now;
        const line = newLine({ ...now.item, currentStock: currentStock ?? "0" }, { mode, hasOwnMode });
        return { ...line, ...(leftOf(now, listed) ?? rest) };
      });
    try {
      const line = await withStock(listed);
      if (lineChange(line) === 0) {
        // What a lost try may have done is in the stock that was read.
        writes.delete(id);
        leave(line.item.currentStock, { state: "done" });
        return "updated";
      }
      leave(await adjustOnce(id, { ...lineAdjustment(line), note: note.trim() || null }), { state: "done" });
      return "updated";
    } catch (error) {
      if (error instanceof AlreadySavedError) {
        const { currentStock } = error.answer as Awaited<ReturnType<typeof adjustRow>>;
        if (listed.mode === "recount") {
          leave(currentStock, { state: "open", quantity: listed.quantity, unitKey: listed.unitKey });
          return send(id, note);
        }
        leave(currentStock, { state: "failed", message: translate("inventory.bulkStock.bookedBefore") });
      } else changeLine(id, (known) => ({ ...known, state: "failed", message: errorText(error) }));
      return "failed";
    }
  }

  async function update(note: string): Promise<void> {
    isStopped.current = false;
    setSaving(true);
    const count = { updated: 0, failed: 0 };
    for (const { item } of linesNow().filter(isPending)) {
      if (isStopped.current) break;
      const outcome = await send(item.id, note);
      if (outcome) count[outcome] += 1;
    }
    setSaving(false);
    void settle();
    const updated = `${count.updated} ${translate("inventory.bulkStock.resultUpdated")}`;
    const failed = `${count.failed} ${translate("inventory.bulk.resultFailed")}`;
    if (count.failed > 0) toast({ tone: "error", message: `${updated} · ${failed}` });
    else toast({ tone: "success", message: updated });
  }

  return {
    lines,
    isSaving,
    update,
    /** What is not sent yet stays as it is. */
    stop,
    /** For the row in which goods are searched and scanned; a new line begins with this mode. */
    goodsList: (mode: AdjustMode): GoodsList => ({
      linesNow,
      setQuantity: (id, quantity) => acts.edit(id, { quantity }),
      add(item, { packId, quantity }) {
        if (!item.trackInventory) {
          toast({ tone: "error", message: translate("inventory.bulkStock.noMatches") });
          return false;
        }
        const isListed = linesNow().some((line) => line.itemId === item.id);
        if (!isListed) change((known) => [...known, newLine(item, { mode })]);
        changeLine(item.id, (line) => counted(line, { mode, quantity, unitKey: packKey(item, packId) }));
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
    fill: (edit: LineEdit, scope: FillScope) =>
      change((known) =>
        known.map((line) =>
          line.state === "saving" || (scope === "empty" && line.quantity !== "") ? line : edited(line, edit),
        ),
      ),
  };
}

export type BulkStock = ReturnType<typeof useBulkStock>;
