import { type Query, type QueryClient, useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import type { MeResponse } from "#shared/session/session.ts";
import { ModulesSettingsSchema } from "#shared/settings/modules.ts";
import { SECURITY_SETTINGS_DEFAULTS, SecuritySettingsSchema } from "#shared/settings/security.ts";
import type { LocalSession } from "#shared/staff/local-session.ts";
import { api } from "#ui/api/endpoints.ts";
import { isSignedOutError } from "#ui/api/errors.ts";
import { branchViewStore } from "#ui/data/branch-view.ts";
import { readSettingsAhead } from "#ui/data/settings.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { useIdleLock } from "./idle-lock.ts";
import { meQueryKey } from "./keys.ts";
import { endLeftSession } from "./last-touch.ts";
import { leftScreen, useIsLeaving } from "./left-screen.ts";
import { endUnkeptSession } from "./unkept-session.ts";

/** Who is signed in; null for nobody. */
export function useMe() {
  const platform = usePlatform();
  return useQuery({
    queryKey: meQueryKey,
    queryFn: ({ client }) => readSession(platform, client),
    staleTime: 60_000,
    retry: false,
  });
}

/** The session of the person whose screen still stands here is over: the server has ended it, or the idle time. */
export function useHasSessionEnded(): boolean {
  const { data, error } = useMe();
  const { isLocked } = useIdleLock();
  return Boolean(data) && (isLocked || isSignedOutError(error));
}

/** Reads the session again, after a sign-in, and gives what it is now. */
export function useRefreshSession(): () => Promise<MeResponse | null> {
  const queryClient = useQueryClient();
  return useCallback(async () => {
    // A question that is still on its way was asked for whoever stood here before.
    await queryClient.cancelQueries({ queryKey: meQueryKey });
    await queryClient.invalidateQueries({ queryKey: meQueryKey });
    return queryClient.getQueryData<MeResponse | null>(meQueryKey) ?? null;
  }, [queryClient]);
}

async function readSession(platform: Platform, queryClient: QueryClient): Promise<MeResponse | null> {
  await endUnkeptSession();
  await endLeftSession(platform);
  const known = () => queryClient.getQueryData<MeResponse | null>(meQueryKey);
  if (known() === undefined) void readSettingsAhead(queryClient, platform);
  try {
    const session = await askWhoIsHere(platform.auth);
    // Nobody waits for the answer any more who has gone on by PIN: it changes nothing for them.
    const isAwaited = queryClient.isFetching({ queryKey: meQueryKey }) > 0;
    if (isAwaited && session.user.id !== known()?.user.id) makeRoomFor(session.user.id, queryClient, known());
    return session;
  } catch (error) {
    // An ended session is no sign-out: the screen stays, with what is being typed, until they are back.
    const isWaitedFor = useIsLeaving.getState() || useIdleLock.getState().isLocked;
    if (isSignedOutError(error) && (!known() || (cameByPin(known()) && !isWaitedFor))) return null;
    throw error;
  }
}

/** Whom the server does not know: turned away by it now, they were never signed in. */
const cameByPin = (me: MeResponse | null | undefined) =>
  Boolean(me?.tenantId) && me?.organizationId === null && me.roleId === null;

/** Whoever signed in at the counter by PIN comes before the server's session. */
async function askWhoIsHere(auth: Platform["auth"]): Promise<MeResponse> {
  const local = auth.supported ? await auth.localSession() : null;
  return local ? localSessionToMe(local) : api.me.get();
}

const COUNTER_QUERY_FAMILIES: readonly unknown[] = ["device", "first-run", "counter"];
/** Read for the person who is signed in, and not of the counter itself. */
export const isPersonal = ({ queryKey }: Query) => !COUNTER_QUERY_FAMILIES.includes(queryKey[0]);
const isSession = ({ queryKey }: Query) => queryKey[0] === meQueryKey[0];

/** What was read for somebody else, or refused to nobody, is not for the person who begins now. */
function makeRoomFor(userId: string, queryClient: QueryClient, former: MeResponse | null | undefined): void {
  // What the page's first answer finds under way was asked for this person.
  const isTheirs = ({ state }: Query) => former === undefined && state.status !== "error";
  const predicate = (query: Query) => isPersonal(query) && !isSession(query) && !isTheirs(query);
  queryClient.removeQueries({ type: "inactive", predicate });
  void queryClient.resetQueries({ type: "active", predicate });
  const lastUserId = former === null ? leftScreen()?.userId : former?.user.id;
  if (former !== undefined && lastUserId !== userId) branchViewStore.clearSelection();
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
