import { useEffect } from "react";
import { lookUpItems } from "#ui/data/items.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { CartLine } from "../lines/line.ts";
import { openBills } from "../sale/store.ts";
import { isAboveItsMrp } from "./checks.ts";

const LOOK_EVERY_MS = 10_000;

/** A price above the MRP holds up the sale, also where it is the office that corrects the MRP. */
export function useCorrectedMrp(id: string, lines: readonly CartLine[]): void {
  const { db } = usePlatform();
  const held = lines.filter((line) => line.batchId === null && isAboveItsMrp(line));
  const ids = held.flatMap(({ itemId }) => itemId ?? []).join(" ");
  useEffect(() => {
    if (!ids) return;
    async function look() {
      const items = await lookUpItems(db, ids.split(" "));
      const mrpNow = ({ itemId, mrp }: CartLine) => (items.get(itemId ?? "") ?? { mrp }).mrp;
      const isCorrected = (line: CartLine) => line.batchId === null && mrpNow(line) !== line.mrp;
      openBills.patch(id, ({ lines: now }) =>
        now.some(isCorrected)
          ? { lines: now.map((line) => (isCorrected(line) ? { ...line, mrp: mrpNow(line) } : line)) }
          : {},
      );
    }
    // Without an answer it is asked again soon.
    const lookAgain = () => void look().catch(() => {});
    lookAgain();
    const timer = setInterval(lookAgain, LOOK_EVERY_MS);
    return () => clearInterval(timer);
  }, [id, ids, db]);
}
