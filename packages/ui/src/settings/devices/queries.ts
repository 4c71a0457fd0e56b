import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { type Change, useWrite } from "#ui/data/writes.ts";

const DEVICE_QUERY_KEYS = { all: ["devices"], list: ["devices", "list"] } as const;
const DEVICE_LIST_LIMIT = 100;

export const useDevices = (enabled: boolean) =>
  useQuery({
    queryKey: DEVICE_QUERY_KEYS.list,
    enabled,
    staleTime: 15_000,
    queryFn: async () => (await api.devices.list({ limit: DEVICE_LIST_LIMIT })).items,
  });

export const useRenameDevice = () =>
  useWrite(({ id, input }: Change<typeof api.devices.rename>) => api.devices.rename(id, input), "settings");
export const useRevokeDevice = () => useWrite(api.devices.revoke, "settings");
