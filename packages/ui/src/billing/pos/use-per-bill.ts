import { useCallback, useState } from "react";

/** A value that each open bill begins anew. */
export function usePerBill<Value>(billId: string, first: Value) {
  const [kept, setKept] = useState({ billId, value: first });
  const set = useCallback((value: Value) => setKept({ billId, value }), [billId]);
  return [kept.billId === billId ? kept.value : first, set] as const;
}
