import { useState } from "react";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useLatest } from "#ui/lib/latest.ts";
import { type EarlyScans, useEarlyScans } from "./early-scans.tsx";
import type { FoundByCode } from "./find-by-code.ts";
import { type Lookups, newLookups } from "./lookups.ts";
import { useAddByCode } from "./use-add-by-code.ts";
import { useScanner } from "./use-scanner.ts";

interface GoodsBack<Quantities> {
  quantities: Quantities;
  setQuantities: (quantities: Quantities) => void;
  /** With what was scanned among them, or the text that says why it cannot be. */
  takeBack: (quantities: Quantities, found: FoundByCode) => Quantities | string;
  /** The return is being saved: what is scanned now is not in it. */
  isBusy: boolean;
  early: EarlyScans;
}

/** Goods that lie on the counter are scanned back, one by one, in any order. Answers with those that are on their way. */
export function useScannedBack<Quantities extends object>(
  goods: GoodsBack<Quantities>,
): { lookups: Lookups } {
  const toast = useToast();
  const latest = useLatest(goods);

  function take(found: FoundByCode | null | undefined): boolean {
    if (!found) return false;
    const { quantities, setQuantities, takeBack, isBusy } = latest.current;
    const now = isBusy ? translate("common.scannedLate") : takeBack(quantities, found);
    if (typeof now === "string") {
      toast({ tone: "error", message: fillPlaceholders(now, { name: found.item.name }) });
      return false;
    }
    // The next may be scanned before the screen is drawn again.
    latest.current = { ...latest.current, quantities: now };
    setQuantities(now);
    return true;
  }
  const [lookups] = useState(newLookups);
  const { addByCode } = useAddByCode(() => take, lookups);
  useScanner((...codes) => void addByCode(...codes));
  useEarlyScans(goods.early, addByCode);
  return { lookups };
}
