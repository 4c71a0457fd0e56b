import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { useCopyToCounter } from "#ui/data/device-state.ts";

export const accountPinKey = ["account", "pin"] as const;

/** Whether the signed-in account has a PIN for the days on which the server is away. */
export const useAccountPinStatus = (enabled = true) =>
  useQuery({ queryKey: accountPinKey, queryFn: api.accountPin.status, staleTime: 30_000, enabled });

export function useSetAccountPin() {
  const queryClient = useQueryClient();
  const copyToCounter = useCopyToCounter();
  return useMutation({
    mutationFn: (pin: string) => api.accountPin.set({ pin }),
    onSuccess: (status) => {
      queryClient.setQueryData(accountPinKey, status);
      copyToCounter();
    },
  });
}
