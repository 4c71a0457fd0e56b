import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { type SettingsSection, type SettingsValue, settingsBundleFrom } from "#shared/settings/registry.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { meQueryKey } from "#ui/session/keys.ts";
import { withOfflineFallback } from "./offline-read.ts";

export const SETTINGS_QUERY_KEYS = { bundle: ["settings", "bundle"] } as const;

/** All settings of the shop, also while the server is away. */
export function useSettingsBundle() {
  const { db } = usePlatform();
  return useQuery({
    queryKey: SETTINGS_QUERY_KEYS.bundle,
    staleTime: 60_000,
    queryFn: async () => {
      const read = await withOfflineFallback(db, api.settings.get, async () => {
        const [settings, moneyAccounts] = await Promise.all([db.settings(), db.moneyAccounts()]);
        return settingsBundleFrom(settings, "", undefined, moneyAccounts);
      });
      return read.data;
    },
  });
}

/** The session carries these, and with them what a person may open. */
const SESSION_SECTIONS: ReadonlySet<SettingsSection> = new Set(["modules", "security"]);

/** Saves one section; the answer is the whole new bundle, which every screen then shows. */
export function useUpdateSetting<Section extends SettingsSection>() {
  const queryClient = useQueryClient();
  return useMutation({
    // One after the other: of two quick changes, the later one must be what the shop keeps.
    scope: { id: "settings" },
    mutationFn: ({ key, value }: { key: Section; value: SettingsValue<Section> }) =>
      api.settings.update(key, value),
    onSuccess: (bundle, { key }) => {
      queryClient.setQueryData(SETTINGS_QUERY_KEYS.bundle, bundle);
      if (SESSION_SECTIONS.has(key)) void queryClient.invalidateQueries({ queryKey: meQueryKey });
    },
  });
}
