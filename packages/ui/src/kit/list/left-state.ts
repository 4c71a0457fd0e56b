import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { LEFT_STATE } from "#ui/data/query-client.ts";

/**
 * A screen's state, which it finds again as it was left, until the person signs out or the counter closes: a look into
 * a record or another report costs nobody his search and period. What the link here asked for comes first.
 */
export function useLeftState<Value>(name: string, first: Value | (() => Value), asked?: Value) {
  const queryClient = useQueryClient();
  const [value, setValue] = useState<Value>(
    () =>
      asked ??
      queryClient.getQueryData<Value>([LEFT_STATE, name]) ??
      (first instanceof Function ? first() : first),
  );
  useEffect(() => {
    queryClient.setQueryData([LEFT_STATE, name], value);
  }, [queryClient, name, value]);
  return [value, setValue] as const;
}
