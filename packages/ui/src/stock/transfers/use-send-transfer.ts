import type { Branch } from "#shared/commerce/branches.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { MAX_TRANSFER_LINES, type StockTransfer } from "#shared/commerce/stock-transfers.ts";
import { useCurrentBranch } from "#ui/data/current-branch.ts";
import { fullName } from "#ui/goods/names-of.ts";
import { isStockUnknown } from "#ui/goods/stock-on-hand.ts";
import { useGoodsEditing, useGoodsLines } from "#ui/goods/use-goods-editing.ts";
import type { GoodsLine } from "#ui/goods/use-goods-entry.ts";
import { useLateItems } from "#ui/goods/use-late-items.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useDraft } from "#ui/kit/record/draft.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { sendProblem } from "./quantities.ts";
import { useCreateStockTransfer } from "./queries.ts";

export interface SendLine extends GoodsLine {
  itemId: string;
  model: string | null;
  unit: string;
  /** Null for goods that were scanned while the server was away, until it is back. */
  onHand: string | null;
}

interface SentStock {
  toBranchId: string;
  lines: readonly SendLine[];
  note: string;
}

const NO_LINES: readonly SendLine[] = [];

export const isTracked = (item: ItemWithCostResponse) => item.trackInventory;

const onHandOf = (item: ItemWithCostResponse) => (isStockUnknown(item) ? null : (item.currentStock ?? "0"));

const withStock = (line: SendLine, item: ItemWithCostResponse): SendLine =>
  line.onHand === null ? { ...line, onHand: onHandOf(item) } : line;

const sendLine = (item: ItemWithCostResponse): SendLine => ({
  uid: item.id,
  itemId: item.id,
  name: item.displayName || item.name,
  model: item.model,
  unit: unitShortLabel(item.uom),
  onHand: onHandOf(item),
  quantity: "1",
});

/** What leaves this branch, and for which one. */
export function useSendTransfer(from: Branch, onSent: (id: string) => void) {
  const toast = useToast();
  const { branches } = useCurrentBranch();
  const targets = branches.filter(
    (branch) => branch.id !== from.id && branch.isTrading && branch.registrationId === from.registrationId,
  );
  const draft = useDraft<SentStock>(
    { toBranchId: targets[0]?.id ?? "", lines: NO_LINES, note: "" },
    { isWorth: ({ lines }) => lines.length > 0 },
  );
  const { lines } = draft.values;
  const goods = useGoodsLines(draft, {
    takes(item) {
      if (!isTracked(item)) toast({ tone: "error", message: translate("inventory.bulkStock.noMatches") });
      return isTracked(item);
    },
    lineOf: sendLine,
  });
  useLateItems(
    lines.filter(({ onHand }) => onHand === null),
    goods.changeLines,
    withStock,
  );
  const isTooLong = lines.length > MAX_TRANSFER_LINES;
  const { mutateAsync: create } = useCreateStockTransfer();
  const form = useGoodsEditing<SentStock, Pick<StockTransfer, "id" | "transferNumber">>(
    draft,
    { entry: goods.entry, nameOf: ({ transferNumber }) => transferNumber },
    {
      // Among sixty lines the wrong one may be out of sight: a save key leads there.
      missing: ({ toBranchId }) =>
        toBranchId === "" || lines.length === 0 || isTooLong || lines.some(sendProblem) ? {} : undefined,
      send: ({ toBranchId, note, lines }) =>
        create({
          toBranchId,
          note: note.trim() || null,
          lines: lines.map((line) => ({
            itemId: line.itemId,
            name: fullName(line),
            quantity: line.quantity,
          })),
        }),
      done({ id, transferNumber }) {
        const message = translate("transfers.form.sent", { number: transferNumber });
        toast({ tone: "success", message });
        return () => onSent(id);
      },
      isHosted: true,
    },
  );
  return { form, goods, targets, isTooLong };
}
