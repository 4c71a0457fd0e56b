import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { GoodsLine } from "./use-goods-entry.ts";

type Entered = Pick<GoodsLine, "uid" | "name" | "quantity">;

/** What was entered while its record was being saved is not in it, and would go with the screen unseen. */
export function useTellLate() {
  const toast = useToast();
  return (number: string, late: readonly string[]) => {
    if (late.length === 0) return;
    const message = fillPlaceholders(translate("common.leftOut"), { number, lines: late.join(", ") });
    // Somebody has to enter it again: it stays until it is read.
    toast({ tone: "warning", duration: 0, message });
  };
}

/** The same for goods, with how many there were and are. */
export function useTellLeftOut() {
  const tellLate = useTellLate();
  return (number: string, saved: readonly Entered[], now: readonly Entered[]) => {
    const late = now.flatMap(({ uid, name, quantity }) => {
      const before = saved.find((line) => line.uid === uid)?.quantity;
      if (before === quantity) return [];
      return before === undefined ? `${name} ${quantity}` : `${name} ${before} → ${quantity}`;
    });
    tellLate(number, late);
  };
}
