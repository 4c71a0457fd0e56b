import { useState } from "react";

interface Remembered {
  total: string;
  /** The bill that had this total. */
  bill: object;
  /** The empty one that followed it. */
  next: object | null;
}

/**
 * The total of the bill that was saved last: in sight until the next one is begun. `bill` is an object that is
 * another one whenever anything on the bill has changed.
 */
export function useLastTotal(keepLastTotal: boolean, bill: object) {
  const [kept, setKept] = useState<Remembered | null>(null);
  if (kept && kept.next === null && bill !== kept.bill) setKept({ ...kept, next: bill });
  else if (kept?.next && bill !== kept.next) setKept(null);

  return {
    lastTotal: keepLastTotal && kept ? kept.total : null,
    remember(total: string) {
      if (keepLastTotal) setKept({ total, bill, next: null });
    },
  };
}
