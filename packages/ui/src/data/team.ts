import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";

export const TEAM_QUERY_KEYS = {
  roster: ["team", "roster"],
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
