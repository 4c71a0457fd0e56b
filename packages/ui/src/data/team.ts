import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import type { CreateRole } from "#shared/staff/team.ts";
import { api } from "#ui/api/endpoints.ts";
import { type Change, useWrite } from "./writes.ts";

export const TEAM_QUERY_KEYS = {
  roster: ["team", "roster"],
  roles: ["team", "roles"],
  permissions: ["team", "permissions"],
} as const;

/** Everyone who works in the shop, and who is invited to. */
export const useStaffRoster = (enabled: boolean) =>
  useQuery({
    queryKey: TEAM_QUERY_KEYS.roster,
    enabled,
    staleTime: 30_000,
    queryFn: async () => (await api.users.list()).items,
  });

/** The people that a list of documents can be narrowed to. */
export const useStaffMemberOptions = (enabled: boolean) =>
  (useStaffRoster(enabled).data ?? [])
    .filter(({ kind }) => kind === "member")
    .map(({ id, name }) => ({ id, name }));

export const useTeamRoles = (enabled: boolean) =>
  useQuery({
    queryKey: TEAM_QUERY_KEYS.roles,
    enabled,
    staleTime: 60_000,
    queryFn: async () => (await api.roles.list()).items,
  });

/** Everything that a role may allow. */
export const usePermissionCatalog = (enabled: boolean) =>
  useQuery({
    queryKey: TEAM_QUERY_KEYS.permissions,
    enabled,
    staleTime: Number.POSITIVE_INFINITY,
    queryFn: async () => (await api.roles.permissionCatalog()).items,
  });

export const useInviteUser = () => useWrite(api.users.invite, "settings");
export const useCreateLocalUser = () => useWrite(api.users.createLocal, "settings");
export const useRevokeInvite = () => useWrite(api.users.revokeInvite, "settings");
export const useRemoveUser = () => useWrite(api.users.remove, "settings");
export const useSetUserPassword = () =>
  useMutation({
    mutationFn: ({ id, newPassword }: { id: string; newPassword: string }) =>
      api.users.setPassword(id, { newPassword }),
  });

export function useUpdateTeamMember() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: ({ id, input }: Change<typeof api.users.update>) => api.users.update(id, input),
    onSuccess: ({ items }) => {
      queryClient.setQueryData(TEAM_QUERY_KEYS.roster, items);
      // Roles say how many people hold them.
      void queryClient.invalidateQueries({ queryKey: TEAM_QUERY_KEYS.roles });
    },
  });
}

/** Done when the roles are read again: what was saved is then among them. */
function useRoleWrite<Input, Answer>(write: (input: Input) => Promise<Answer>) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: write,
    onSuccess: () => queryClient.invalidateQueries({ queryKey: TEAM_QUERY_KEYS.roles }),
  });
}

/** Without an id, a new role. */
export const useSaveRole = () =>
  useRoleWrite(({ id, ...role }: CreateRole & { id: string | null }) =>
    id === null ? api.roles.create(role) : api.roles.update(id, role),
  );
export const useDeleteRole = () => useRoleWrite(api.roles.delete);
