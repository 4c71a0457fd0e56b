import type { QueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { FieldFormConfig } from "#shared/rules/custom-fields.ts";
import type { MeResponse } from "#shared/session/session.ts";
import { MODULES_SETTINGS_DEFAULTS } from "#shared/settings/modules.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import { resolveBillingPolicy } from "#ui/data/billing-rules.ts";
import { useToday } from "#ui/data/day.ts";
import { FIELD_CONFIG_QUERY_KEYS, useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { type OfflineRead, useOfflineMode } from "#ui/data/offline-read.ts";
import { PRICE_TIER_QUERY_KEYS, usePriceTiers } from "#ui/data/price-tiers.ts";
import { salespersonQueryKeys, useSalespersonList } from "#ui/data/salespersons.ts";
import { settingsNow, useSettings } from "#ui/data/settings.ts";
import { isOnline } from "#ui/lib/online.ts";
import type { Platform } from "#ui/platform/platform.ts";
import { meQueryKey } from "#ui/session/keys.ts";
import { useMe } from "#ui/session/me.ts";
import { moduleEnabled } from "#ui/session/module-rules.ts";
import { isPermitted } from "#ui/session/permissions.ts";
import { priceTierOf } from "../sale/use-price-tier.ts";

/** What has been read of the shop, by a screen that shows it or from what the page holds. */
interface Known {
  settings: SettingsBundle;
  me: MeResponse | null | undefined;
  tiers: readonly PriceTierResponse[] | undefined;
  billFields: FieldFormConfig | undefined;
  /** Whether the bill's own field has salespeople to offer. */
  hasSalespeople: boolean;
  isOffline: boolean;
  today: string;
}

const ACTIVE_SALESPEOPLE = { status: "active", search: "" } as const;

const askedSalesperson = (me: Known["me"]) => {
  const { salespersonEnabled, salespersonInBilling } = me?.modules ?? MODULES_SETTINGS_DEFAULTS;
  return salespersonEnabled !== false && salespersonInBilling === "required";
};

/** The shop as every sale finds it: its rules, and what the person at the counter may do. */
function shopOf({ settings, me, tiers = [], billFields, hasSalespeople, isOffline, today }: Known) {
  const can = (permission: string) => isPermitted(me, permission);
  const rights = {
    canEditPrice: can("billing.price.edit"),
    canEditIssued: can("billing.invoice.edit_issued"),
    canOverrideDiscount: can("billing.discount.override"),
  };
  const policy = resolveBillingPolicy(settings.billing, rights, settings.company);
  return {
    settings,
    policy,
    today,
    isOffline,
    billedBy: me?.user.name ?? null,
    hasLoyalty: moduleEnabled(me?.modules ?? MODULES_SETTINGS_DEFAULTS, "loyalty"),
    stock: {
      outOfStockPolicy: settings.inventory.outOfStockPolicy,
      canOverrideStock: can("billing.stock.override"),
    },
    fields: fieldRules(billFields),
    customFields: billFields?.customFields ?? [],
    // What nobody here can fill in must not keep the goods at the till.
    canEditCustomer: can("customers.edit") && !isOffline,
    needsSalesperson: askedSalesperson(me) && !(isOffline && !hasSalespeople),
    tierOf: priceTierOf(policy, tiers),
  };
}

export type Shop = ReturnType<typeof shopOf>;

/** For a screen: drawn again when any of it changes. */
export function useShop(): Shop {
  const settings = useSettings();
  const me = useMe().data;
  const tiers = usePriceTiers().data;
  const billFields = useFieldConfig("bill").data;
  const isOffline = useOfflineMode();
  const today = useToday();
  const offered = useSalespersonList(ACTIVE_SALESPEOPLE, { enabled: askedSalesperson(me) });
  const hasSalespeople = offered.data !== undefined;
  return useMemo(
    () => shopOf({ settings, me, tiers, billFields, hasSalespeople, isOffline, today }),
    [settings, me, tiers, billFields, hasSalespeople, isOffline, today],
  );
}

/** For work: as it is at this moment, whatever is drawn. */
export function shopNow(queryClient: QueryClient, { db }: Pick<Platform, "db">): Shop {
  const settings = settingsNow(queryClient);
  if (!settings) throw new Error("Nobody sells before the shop's settings are known");
  const tiers = queryClient.getQueryData<OfflineRead<PriceTierResponse[]>>(PRICE_TIER_QUERY_KEYS.list(true));
  return shopOf({
    settings,
    me: queryClient.getQueryData(meQueryKey),
    tiers: tiers?.data,
    billFields: queryClient.getQueryData(FIELD_CONFIG_QUERY_KEYS.config("bill")),
    hasSalespeople: queryClient.getQueryData(salespersonQueryKeys.list(ACTIVE_SALESPEOPLE)) !== undefined,
    isOffline: db.supported && !isOnline(),
    today: businessToday(),
  });
}
