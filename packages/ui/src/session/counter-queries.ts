import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { usePlatform } from "#ui/platform/context.tsx";
import { hasCounterSignIn } from "#ui/session/sign-in-path.ts";

export const counterUsersKey = ["counter", "users"] as const;
export const counterContextKey = ["counter", "context"] as const;

/** Who can sign in by PIN, as this counter last heard. */
export function useCounterUsers() {
  const { auth } = usePlatform();
  return useQuery({
    queryKey: counterUsersKey,
    queryFn: () => (auth.supported ? auth.listUsers() : []),
    staleTime: 10_000,
    retry: false,
  });
}

/** Whether anybody can open this counter by PIN; undefined until it has said so. */
export function useHasPins(): boolean | undefined {
  const { data: users } = useCounterUsers();
  return hasCounterSignIn(usePlatform()) && users?.some(({ hasPin }) => hasPin);
}

/** Which shop and counter this is; read again on every visit. */
export function useCounterContext() {
  const { auth } = usePlatform();
  return useQuery({
    queryKey: counterContextKey,
    queryFn: () => (auth.supported ? auth.counterContext() : null),
    staleTime: 0,
    retry: false,
  });
}

export function useVerifyPin() {
  const { auth } = usePlatform();
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: ({ userId, pin }: { userId: string; pin: string }) => auth.verifyPin(userId, pin),
    // The staff list also tells who is locked.
    onSuccess: () => void queryClient.invalidateQueries({ queryKey: counterUsersKey }),
  });
}
