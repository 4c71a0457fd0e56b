import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import type { MeResponse } from "#shared/session/session.ts";
import { ModulesSettingsSchema } from "#shared/settings/modules.ts";
import { SECURITY_SETTINGS_DEFAULTS, SecuritySettingsSchema } from "#shared/settings/security.ts";
import type { LocalSession } from "#shared/staff/local-session.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError } from "#ui/api/errors.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { meQueryKey } from "./keys.ts";

/** Who is signed in; null for nobody. */
export function useMe() {
  const { auth } = usePlatform();
  return useQuery({
    queryKey: meQueryKey,
    queryFn: () => readSession(auth),
    staleTime: 60_000,
    retry: false,
  });
}

/** Reads the session again, after a sign-in, and gives what it is now. */
export function useRefreshSession(): () => Promise<MeResponse | null> {
  const queryClient = useQueryClient();
  return useCallback(async () => {
    await queryClient.invalidateQueries({ queryKey: meQueryKey });
    return queryClient.getQueryData<MeResponse | null>(meQueryKey) ?? null;
  }, [queryClient]);
}

/** Whoever signed in at the counter by PIN comes before the server's session. */
async function readSession(auth: Platform["auth"]): Promise<MeResponse | null> {
  const local = auth.supported ? await auth.localSession() : null;
  if (local) return localSessionToMe(local);
  try {
    return await api.me.get();
  } catch (error) {
    if (error instanceof ApiError && error.status === 401) return null;
    throw error;
  }
}

export function localSessionToMe(session: LocalSession): MeResponse {
  return {
    user: {
      id: session.userId,
      name: session.name,
      phone: null,
      email: null,
      username: null,
      hasPassword: false,
    },
    tenantId: session.tenantId,
    organizationId: null,
    roleId: null,
    roleName: session.roleName,
    branchIds: session.branchIds,
    permissions: session.permissions,
    modules: ModulesSettingsSchema.catch({}).parse(session.modules),
    security: SecuritySettingsSchema.catch(SECURITY_SETTINGS_DEFAULTS).parse(session.security),
  };
}
