import { useRef, useState } from "react";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { ScannedLine } from "#ui/kit/record/return-line-table.tsx";
import { betweenScans, isScanning } from "#ui/kit/shortcuts/scanner-keys.ts";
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

type Counted = Partial<Record<string, unknown>>;

/** The line in which two states of the quantities differ. */
const changedLine = (before: Counted, now: Counted) => Object.keys(now).find((id) => now[id] !== before[id]);

const pageSearch = () => document.querySelector<HTMLInputElement>('[type="search"][data-page-search]');

/**
 * Goods that lie on the counter are scanned back, one by one, in any order. Answers with those that are on their way, and with
 * the line that the last scan has found: how many of it there are is typed next.
 */
export function useScannedBack<Quantities extends object>(
  goods: GoodsBack<Quantities>,
): { lookups: Lookups; scanned: ScannedLine | null } {
  const toast = useToast();
  const latest = useLatest(goods);
  const [scanned, setScanned] = useState<ScannedLine | null>(null);
  const lastScan = useRef<object>(undefined);
  /** As the last scan has left each line. */
  const byScans = useRef<Counted>({});

  /** Until the goods are known, the cursor is where a number changes no line. */
  function expect() {
    const search = pageSearch();
    search?.focus();
    search?.select();
    const [scan, before] = [{}, search?.value];
    lastScan.current = scan;
    const { quantities } = latest.current;
    return (found: FoundByCode | null | undefined) => {
      const id = take(found, quantities);
      if (id === null) return false;
      betweenScans(() => {
        if (lastScan.current !== scan || id === undefined) return;
        const text = search?.value ?? "";
        setScanned({ id, typed: text !== before && /^\d+(\.\d*)?$/.test(text) ? text : null });
      });
      return true;
    };
  }

  /** Answers with the line; null when nothing is taken back. */
  function take(found: FoundByCode | null | undefined, atScan: Quantities): string | undefined | null {
    if (!found) return null;
    const { quantities, setQuantities, takeBack, isBusy } = latest.current;
    const alone = takeBack(atScan, found);
    const id = typeof alone === "string" ? undefined : changedLine(atScan, alone);
    const [before, typed] = [atScan as Counted, quantities as Counted];
    // Counted in its line while the scan was on its way: it is among them.
    const isCounted = id && typed[id] !== before[id] && typed[id] !== byScans.current[id];
    if (isCounted && !isBusy && !isScanning()) return id;
    const now = isBusy ? translate("common.scannedLate") : takeBack(quantities, found);
    if (typeof now === "string") {
      toast({ tone: "error", message: fillPlaceholders(now, { name: found.item.name }) });
      return null;
    }
    const line = changedLine(quantities, now);
    if (line) byScans.current = { ...byScans.current, [line]: (now as Counted)[line] };
    // The next may be scanned before the screen is drawn again.
    latest.current = { ...latest.current, quantities: now };
    setQuantities(now);
    return line;
  }
  const [lookups] = useState(newLookups);
  const { addByCode } = useAddByCode(expect, lookups);
  useScanner((...codes) => void addByCode(...codes));
  useEarlyScans(goods.early, addByCode);
  return { lookups, scanned };
}
