import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { shallow } from "zustand/shallow";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { MeResponse } from "#shared/session/session.ts";
import { MODULES_SETTINGS_DEFAULTS } from "#shared/settings/modules.ts";
import { api } from "#ui/api/endpoints.ts";
import { resolveBillingPolicy } from "#ui/data/billing-rules.ts";
import { currentBranchIdNow, useCurrentBranchId } from "#ui/data/current-branch.ts";
import { useToday } from "#ui/data/day.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { type OfflineRead, useOfflineMode } from "#ui/data/offline-read.ts";
import { PRICE_TIER_QUERY_KEYS, usePriceTiers } from "#ui/data/price-tiers.ts";
import { readOf } from "#ui/data/reads.ts";
import { salespersonPages, useSalespersonList } from "#ui/data/salespersons.ts";
import { settingsNow, useSettings } from "#ui/data/settings.ts";
import { isOnline } from "#ui/lib/online.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { meQueryKey } from "#ui/session/keys.ts";
import { useMe } from "#ui/session/me.ts";
import { moduleEnabled } from "#ui/session/module-rules.ts";
import { isPermitted } from "#ui/session/permissions.ts";
import { priceTierOf } from "../sale/use-price-tier.ts";

const ACTIVE_SALESPEOPLE = { status: "active", search: "" } as const;

const askedSalesperson = (me: MeResponse | null | undefined) => {
  const { salespersonEnabled, salespersonInBilling } = me?.modules ?? MODULES_SETTINGS_DEFAULTS;
  return salespersonEnabled !== false && salespersonInBilling === "required";
};

/** What every sale goes by, as the page holds it at this moment. */
function known(queryClient: QueryClient, { db }: Pick<Platform, "db">) {
  const settings = settingsNow(queryClient);
  if (!settings) throw new Error("Nobody sells before the shop's settings are known");
  const tiers = queryClient.getQueryData<OfflineRead<PriceTierResponse[]>>(PRICE_TIER_QUERY_KEYS.list(true));
  return {
    settings,
    me: queryClient.getQueryData<MeResponse | null>(meQueryKey),
    tiers: tiers?.data,
    billFields: queryClient.getQueryData(readOf(api.fields.config, "bill").queryKey),
    /** Whether the bill's own field has salespeople to offer. */
    hasSalespeople: queryClient.getQueryData(salespersonPages(ACTIVE_SALESPEOPLE).queryKey) !== undefined,
    isOffline: db.supported && !isOnline(),
    branchId: currentBranchIdNow(queryClient),
    today: businessToday(),
  };
}

type Known = ReturnType<typeof known>;

/** The shop's rules, and what the person at the counter may do. */
function shopOf({ settings, me, tiers = [], billFields, hasSalespeople, isOffline, branchId, today }: Known) {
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
    /** Where its documents are made, and its money is received. */
    branchId,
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

let last: { known: Known; shop: Shop } | null = null;

/** The same object as long as nothing of it has changed: a long bill is reckoned anew for another. */
export function shopNow(queryClient: QueryClient, platform: Pick<Platform, "db">): Shop {
  const now = known(queryClient, platform);
  if (!last || !shallow(last.known, now)) last = { known: now, shop: shopOf(now) };
  return last.shop;
}

/** For a screen. */
export function useShop(): Shop {
  const offered = useSalespersonList(ACTIVE_SALESPEOPLE, { enabled: askedSalesperson(useMe().data) });
  const rules = [useSettings(), usePriceTiers().data, useFieldConfig("bill").data, offered.data];
  // Whatever has changed of these, the screen is drawn again, and finds it below.
  void [...rules, useOfflineMode(), useToday(), useCurrentBranchId()];
  return shopNow(useQueryClient(), usePlatform());
}
