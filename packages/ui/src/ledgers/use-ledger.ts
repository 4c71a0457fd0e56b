import { useState } from "react";
import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";

interface Read<Statement> {
  data: Statement | undefined;
  error: Error | null;
  refetch: () => unknown;
}

/** One party's statement, of a period that can be changed. */
export function useLedger<Statement>(
  useStatement: (range: { from: string | null; to: string | null }) => Read<Statement>,
) {
  const [period, setPeriod] = useState<DateRangeValue>({ preset: "all" });
  const { data, error, refetch } = useStatement(resolveDateRange(period));
  const [last, setLast] = useState(data);
  if (data && data !== last) setLast(data);
  return {
    period,
    setPeriod,
    /** Stays in sight while that of another period is read. */
    statement: data ?? last,
    isCurrent: data !== undefined,
    error: data ? null : error,
    retry: () => void refetch(),
  };
}
