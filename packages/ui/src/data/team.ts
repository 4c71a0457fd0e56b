import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import type { InviteMember, RoleResponse } from "#shared/staff/team.ts";
import type { Items } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { withSetChanges } from "#ui/kit/record/changes.ts";
import { meQueryKey } from "#ui/session/keys.ts";
import { useMe } from "#ui/session/me.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useCopyToCounter } from "./device-state.ts";
import { lookFirst } from "./look-first.ts";
import { readOf } from "./reads.ts";
import { type RecordChange, useSaveOnce } from "./writes.ts";

const itemsOf = <Row>({ items }: Items<Row>) => items;

const ROSTER = readOf(api.users.list);
const ROLES = readOf(api.roles.list);

/** By the number of the person who is signed in. */
export const useMyInvitations = () =>
  useQuery({
    queryKey: ["my-invitations"],
    queryFn: api.users.myInvitations,
    staleTime: 30_000,
    retry: false,
  });

/** Everyone who works in the shop, and who is invited to. */
export const useStaffRoster = (enabled: boolean) => useQuery({ ...ROSTER, enabled, select: itemsOf });

/** The people that a list of documents can be narrowed to: oneself alone, for who may not see the others. */
export function useStaffMemberOptions() {
  const seesStaff = usePermission("users.view");
  const self = useMe().data?.user;
  const { data: staff = [] } = useStaffRoster(seesStaff);
  const people = seesStaff ? staff.filter(({ kind }) => kind === "member") : self ? [self] : [];
  return people.map(({ id, name }) => ({ id, name }));
}

export const useTeamRoles = (enabled: boolean) => useQuery({ ...ROLES, enabled, select: itemsOf });

/** Everything that a role may allow. */
export const usePermissionCatalog = (enabled: boolean) =>
  useQuery({
    ...readOf(api.roles.permissionCatalog),
    enabled,
    staleTime: Number.POSITIVE_INFINITY,
    select: itemsOf,
  });

export const useInviteUser = () =>
  useSaveOnce<InviteMember, unknown>(
    {
      send: (invitation) => api.users.invite(invitation),
      about: ({ phone }) => `invitation of ${phone}`,
      madeBefore: async ({ phone }) => {
        const { items } = await api.users.list();
        return items.find((member) => member.kind === "invitation" && member.phone === phone) ?? null;
      },
    },
    "settings",
  );
const newLocalUser = lookFirst(api.users.createLocal, async ({ name }) =>
  (await api.users.list()).items.filter((member) => member.name === name),
);
export const useCreateLocalUser = () =>
  useSaveOnce({ ...newLocalUser, about: ({ username }) => `user ${username}` }, "settings");
export const useSetUserPassword = () =>
  useMutation({
    mutationFn: ({ id, newPassword }: { id: string; newPassword: string }) =>
      api.users.setPassword(id, { newPassword }),
  });

export function useUpdateTeamMember() {
  const queryClient = useQueryClient();
  const copyToCounter = useCopyToCounter();
  return useMutation({
    mutationFn: ({ id, input }: RecordChange<Parameters<typeof api.users.update>[1]>) =>
      api.users.update(id, input),
    onSuccess: (roster) => {
      queryClient.setQueryData(ROSTER.queryKey, roster);
      // Roles say how many people hold them.
      void queryClient.invalidateQueries(ROLES);
      // It may have been oneself.
      void queryClient.invalidateQueries({ queryKey: meQueryKey });
      copyToCounter();
    },
    // It may have been done all the same.
    onError: () => void queryClient.invalidateQueries(ROSTER),
  });
}

/** Done when the roles are read again: what was saved is then among them. */
function useRoleWrite<Input, Answer>(write: (input: Input) => Promise<Answer>) {
  const queryClient = useQueryClient();
  const copyToCounter = useCopyToCounter();
  return useMutation({
    mutationFn: write,
    onSuccess: () => {
      copyToCounter();
      // It may have been one's own.
      void queryClient.invalidateQueries({ queryKey: meQueryKey });
      // They are listed with its name.
      void queryClient.invalidateQueries(ROSTER);
      return queryClient.invalidateQueries(ROLES);
    },
    // It may have been done all the same.
    onError: () => void queryClient.invalidateQueries(ROLES),
  });
}

const newRole = lookFirst(api.roles.create, async ({ name }) =>
  (await api.roles.list()).items.filter((role) => role.name === name),
);
export const useCreateRole = () =>
  useSaveOnce(
    { ...newRole, about: ({ name }) => `role ${name}`, nameOf: ({ name }) => name },
    "settings",
    (cache, made) =>
      cache.setQueryData<Items<RoleResponse>>(ROLES.queryKey, ({ items } = { items: [] }) => ({
        items: items.some(({ id }) => id === made.id) ? items : [...items, made],
      })),
  );

interface SavedRole {
  id: string;
  name: string;
  description: string;
  permissionKeys: readonly string[];
}

/** Rights added and taken away are laid over the role as it is by now: a colleague may be at it too. */
export const useSaveRole = () =>
  useRoleWrite(async ({ role, before }: { role: SavedRole; before: RoleResponse | null }) => {
    const { id, name, description, permissionKeys } = role;
    const stored = (await api.roles.list()).items.find((other) => other.id === id) ?? before;
    const known = before?.permissionKeys ?? [];
    return api.roles.update(id, {
      ...(name !== before?.name && { name }),
      ...(description !== (before?.description ?? "") && { description }),
      permissionKeys: withSetChanges(stored?.permissionKeys ?? known, known, permissionKeys),
    });
  });
export const useDeleteRole = () => useRoleWrite(api.roles.delete);
