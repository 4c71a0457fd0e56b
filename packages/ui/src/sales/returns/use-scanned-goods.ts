import { useCallback, useEffect, useRef, useState } from "react";
import type { ReturnableLine } from "#shared/commerce/sales-returns.ts";
import type { FoundByCode } from "#ui/goods/find-by-code.ts";
import { type Lookups, newLookups } from "#ui/goods/lookups.ts";
import { useAddByCode } from "#ui/goods/use-add-by-code.ts";
import { useScanner } from "#ui/goods/use-scanner.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { type ReturningQuantities, returnableOf, withQuantity } from "./figures.ts";
import type { ReturnDraft } from "./use-return-draft.ts";

const ONE_UNIT = 1000n;

/** The line of the invoice on which one more of the scanned unit can come back; a box is no piece of it. */
export function lineOfScanned(
  lines: readonly ReturnableLine[],
  quantities: ReturningQuantities,
  { item, packId }: FoundByCode,
): ReturnableLine | "all" | null {
  const unit = item.itemUnits.find(({ id }) => id === packId)?.code ?? item.uom;
  const sold = lines.filter(({ itemId, uom }) => itemId === item.id && uom === unit);
  const open = sold.find((line) => (quantities[line.billItemId] ?? 0n) + ONE_UNIT <= returnableOf(line));
  return open ?? (sold.length > 0 ? "all" : null);
}

/** Goods that lie on the counter are scanned back, one by one, in any order. Answers with those that are on their way. */
export function useScannedGoodsBack(draft: ReturnDraft): { lookups: Lookups } {
  const toast = useToast();
  const latest = useRef(draft);
  useEffect(() => {
    latest.current = draft;
  });

  const take = useCallback(
    (found: FoundByCode | null) => {
      if (!found) return false;
      const { bill, quantities, setQuantities } = latest.current;
      const line = lineOfScanned(bill.lines, quantities, found);
      if (line === null || line === "all") {
        const text = translate(line ? "returns.compose.noneLeft" : "returns.compose.notOnInvoice");
        toast({ tone: "error", message: fillPlaceholders(text, { name: found.item.name }) });
        return false;
      }
      const now = withQuantity(quantities, line, (quantities[line.billItemId] ?? 0n) + ONE_UNIT);
      // The next may be scanned before the screen is drawn again.
      latest.current = { ...latest.current, quantities: now };
      setQuantities(now);
      return true;
    },
    [toast],
  );
  const [lookups] = useState(newLookups);
  const { addByCode } = useAddByCode(
    useCallback(() => take, [take]),
    lookups,
  );
  useScanner((...codes) => {
    void addByCode(...codes).then((isFound) => {
      const message = `${translate("billing.pos.scanNoMatch")}: ${codes[0]}`;
      if (!isFound) toast({ tone: "error", message });
    });
  });
  return { lookups };
}
