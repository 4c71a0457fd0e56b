import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { type SettingsBundle, type SettingsSection, settingsBundleFrom } from "#shared/settings/registry.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { meQueryKey } from "#ui/session/keys.ts";
import { branchForRequest } from "./branch-view.ts";
import { useCopyToCounter } from "./device-state.ts";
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

/** The changed fields alone; what stands inside one of them is made from the section as it is by now. */
export type SettingsChange<Section extends SettingsSection> = (
  stored: SettingsBundle[Section],
) => Partial<SettingsBundle[Section]>;

/**
 * Saves what was changed in one section. The server takes a section whole: so the changes are laid over it as it is at
 * that moment, and what a colleague changed meanwhile stays. The answer is the whole new bundle.
 */
export function useSaveSettings<Section extends SettingsSection>() {
  const queryClient = useQueryClient();
  const copyToCounter = useCopyToCounter();
  return useMutation({
    // One after the other: of two quick changes, the later one must be what the shop keeps.
    scope: { id: "settings" },
    mutationFn: async ({ key, change }: { key: Section; change: SettingsChange<Section> }) => {
      const { [key]: stored } = await api.settings.getToChange();
      return api.settings.update(key, { ...stored, ...change(stored) });
    },
    onSuccess: (bundle, { key }) => {
      // Written is the counter's own branch; another may be in view.
      if (branchForRequest("GET") === branchForRequest("PUT")) {
        queryClient.setQueryData(SETTINGS_QUERY_KEYS.bundle, bundle);
      } else void queryClient.invalidateQueries({ queryKey: SETTINGS_QUERY_KEYS.bundle });
      if (SESSION_SECTIONS.has(key)) void queryClient.invalidateQueries({ queryKey: meQueryKey });
      copyToCounter();
    },
  });
}
