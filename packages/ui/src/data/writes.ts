import { type QueryKey, useMutation, useQueryClient } from "@tanstack/react-query";

/** A write after which everything read under one of the keys is read again. */
export function useWrite<Input = void, Answer = unknown>(
  write: (input: Input) => Promise<Answer>,
  ...changed: readonly QueryKey[]
) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: write,
    onSuccess: () => {
      for (const queryKey of changed) void queryClient.invalidateQueries({ queryKey });
    },
  });
}

/** What `update(id, input)` of the endpoint table takes, as one value. */
export interface Change<Update extends (id: string, input: never) => unknown> {
  id: string;
  input: Parameters<Update>[1];
}
