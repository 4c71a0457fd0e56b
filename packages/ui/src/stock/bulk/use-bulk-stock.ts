import { useEffect, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText, isApiUnreachable } from "#ui/api/errors.ts";
import type { FillScope } from "#ui/bulk/column-fill.tsx";
import { useStockRowAdjuster } from "#ui/data/stock.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { isStockUnknown } from "../stock-on-hand.ts";
import { type BulkStockLine, isPending, lineAdjustment, newLine } from "./line.ts";

export type LineEdit = Partial<Pick<BulkStockLine, "mode" | "entered" | "unitKey">>;

const edited = (line: BulkStockLine, edit: LineEdit): BulkStockLine => ({
  ...line,
  ...edit,
  state: "open",
  message: undefined,
  sentKey: undefined,
});

/** An item picked while the server was away comes without its stock, and a count is a difference from that. */
async function withStock(line: BulkStockLine): Promise<BulkStockLine> {
  if (!isStockUnknown(line.item)) return line;
  const item = await api.items.get(line.item.id);
  return { ...line, item: { ...item, currentStock: item.currentStock ?? "0" } };
}

/** The lines of the update, and the update itself. */
export function useBulkStock(seed: readonly ItemWithCostResponse[]) {
  const toast = useToast();
  const { adjustRow, settle } = useStockRowAdjuster();
  const [lines, setLines] = useState<readonly BulkStockLine[]>(() => seed.map((item) => newLine(item)));
  const [isSaving, setSaving] = useState(false);
  // Lines may be edited while others are being saved: each is sent as it stands when its turn comes.
  const latest = useRef(lines);
  const change = (next: (lines: readonly BulkStockLine[]) => readonly BulkStockLine[]) => {
    latest.current = next(latest.current);
    setLines(latest.current);
  };
  const changeLine = (id: string, next: (line: BulkStockLine) => BulkStockLine) =>
    change((known) => known.map((line) => (line.item.id === id ? next(line) : line)));

  const isHere = useRef(true);
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
    };
  }, []);

  async function send({ item: { id } }: BulkStockLine, note: string): Promise<"updated" | "failed" | null> {
    const listed = latest.current.find((known) => known.item.id === id);
    if (!listed || !isPending(listed)) return null;
    changeLine(id, (known) => ({ ...known, state: "saving" }));
    const idempotencyKey = listed.sentKey ?? crypto.randomUUID();
    try {
      const line = await withStock(listed);
      const isChange = isPending(line);
      changeLine(id, (known) => ({ ...known, item: line.item, state: isChange ? "saving" : "open" }));
      if (!isChange) return null;
      const adjustment = { ...lineAdjustment(line), note: note.trim() || null, idempotencyKey };
      const { currentStock } = await adjustRow(id, adjustment);
      const { item, mode } = line;
      const left = { ...item, currentStock: currentStock ?? "0" };
      changeLine(id, () => ({ ...newLine(left), mode, state: "done" }));
      return "updated";
    } catch (error) {
      changeLine(id, (known) => ({
        ...known,
        state: "failed",
        message: errorText(error),
        sentKey: isApiUnreachable(error) ? idempotencyKey : undefined,
      }));
      return "failed";
    }
  }

  async function update(note: string): Promise<void> {
    setSaving(true);
    const count = { updated: 0, failed: 0 };
    for (const line of latest.current.filter(isPending)) {
      // Whoever leaves was told that the rest is not posted.
      if (!isHere.current) break;
      const outcome = await send(line, note);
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
    /** Answers how many of the items were not in the list yet. */
    add(items: readonly ItemWithCostResponse[], typed?: Pick<BulkStockLine, "mode" | "entered">): number {
      const known = new Set(latest.current.map(({ item }) => item.id));
      const added = items.filter(({ id }) => !known.has(id));
      change((before) => [...before, ...added.map((item) => newLine(item, typed))]);
      return added.length;
    },
    edit: (id: string, edit: LineEdit) => changeLine(id, (line) => edited(line, edit)),
    remove: (id: string) => change((known) => known.filter(({ item }) => item.id !== id)),
    fill: (edit: LineEdit, scope: FillScope) =>
      change((known) =>
        known.map((line) =>
          line.state === "saving" || (scope === "empty" && line.entered !== "") ? line : edited(line, edit),
        ),
      ),
  };
}

export type BulkStock = ReturnType<typeof useBulkStock>;
