import { useState } from "react";
import { isEmptyBill, type OpenBill } from "../sale/open-bill.ts";

export interface LastSale {
  total: string;
  /** What the customer gets back: it is counted out after the save. */
  change: string;
}

interface Turn {
  billId: string;
  /** Which one it was on this screen. */
  place: number;
}

/** What the bill that was saved last came to: in sight until the next one is begun. */
export function useLastSale(keepLastTotal: boolean, bill: OpenBill) {
  const [kept, setKept] = useState<(LastSale & Turn) | null>(null);
  const [turn, setTurn] = useState<Turn>({ billId: bill.id, place: 0 });
  if (turn.billId !== bill.id) setTurn({ billId: bill.id, place: turn.place + 1 });
  const isNext = kept !== null && kept.billId !== bill.id;
  if (isNext && !isEmptyBill(bill)) setKept(null);
  return {
    shown: keepLastTotal && isNext ? kept : null,
    /** One that was long on its way comes after the next: by then that customer's change is counted out. */
    remember: (total: string, change: string) =>
      setKept((last) => (last && last.place > turn.place ? last : { total, change, ...turn })),
  };
}
