import { useMutation, useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import {
  MODULES_SETTINGS_DEFAULTS,
  type ModulesSettings,
  type SalespersonBillingMode,
} from "#shared/settings/modules.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { type EditionCapabilities, type EditionCapability, editionCapabilities } from "./editions.ts";
import { useMe } from "./me.ts";
import { type ModuleKey, moduleEnabled } from "./module-rules.ts";

/** The shop's switches; everything is on until the session is known. */
export function useShopModules(): ModulesSettings {
  return useMe().data?.modules ?? MODULES_SETTINGS_DEFAULTS;
}

/** How a bill asks for its salesperson. */
export function useSalespersonFieldMode(): SalespersonBillingMode {
  const { salespersonEnabled, salespersonInBilling = "optional" } = useShopModules();
  return salespersonEnabled === false ? "hidden" : salespersonInBilling;
}

export const useFeature = (key: ModuleKey) => moduleEnabled(useShopModules(), key);

/** Answers for many modules at once: what needs none is always there. */
export function useModuleChecker(): (key?: string | null) => boolean {
  const switches = useShopModules();
  return useMemo(() => (key) => !key || moduleEnabled(switches, key), [switches]);
}

/** What this edition's server can do for the shop. */
export function useEditionCapabilities(): EditionCapabilities {
  const capabilities = editionCapabilities[usePlatform().edition];
  const hasSharing = useFeature("sharing");
  return { ...capabilities, publicSharing: capabilities.publicSharing && hasSharing };
}

export const useEditionCapability = (capability: EditionCapability) => useEditionCapabilities()[capability];

export const firstRunStatusKey = ["first-run", "status"] as const;

/** Whether the shop's server still waits for its owner's account. */
export const useFirstRunStatus = (enabled: boolean) =>
  useQuery({
    queryKey: firstRunStatusKey,
    queryFn: api.firstRun.status,
    staleTime: Number.POSITIVE_INFINITY,
    retry: 1,
    enabled,
  });

export const useFirstRunOwner = () => useMutation({ mutationFn: api.firstRun.owner });
export const useOwnerRecovery = () => useMutation({ mutationFn: api.firstRun.recover });
