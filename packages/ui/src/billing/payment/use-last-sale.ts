import { useState } from "react";
import { isEmptyBill, type OpenBill } from "../sale/open-bill.ts";

export interface LastSale {
  total: string;
  /** What the customer gets back: it is counted out after the save. */
  change: string;
}

/** What the bill that was saved last came to: in sight until the next one is begun. */
export function useLastSale(keepLastTotal: boolean, bill: OpenBill) {
  const [kept, setKept] = useState<(LastSale & { billId: string }) | null>(null);
  const isNext = kept !== null && kept.billId !== bill.id;
  if (isNext && !isEmptyBill(bill)) setKept(null);
  return {
    shown: keepLastTotal && isNext ? kept : null,
    remember: (total: string, change: string) => setKept({ total, change, billId: bill.id }),
  };
}
