/*
 * Gathers what a sale goes by, from the shop's settings and the rights of the person at the
 * counter to price tiers, branch and day, into one object. Each source can be read in two ways: at
 * once, without a screen, or through a hook that redraws the screen. Both ways end in the same
 * reading at the moment of asking, so a screen and the code that saves a bill work from the same
 * object. That object is kept for the whole module and built again only when a source gives
 * another value.
 */
import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { shallow } from "zustand/shallow";
import { businessToday } from "#shared/rules/business-date.ts";
import type { FieldFormConfig } from "#shared/rules/custom-fields.ts";
import type { MeResponse } from "#shared/session/session.ts";
import { MODULES_SETTINGS_DEFAULTS } from "#shared/settings/modules.ts";
import { api } from "#ui/api/endpoints.ts";
import { resolveBillingPolicy } from "#ui/data/billing-rules.ts";
import { currentBranchIdNow, useCurrentBranchId } from "#ui/data/current-branch.ts";
import { useToday } from "#ui/data/day.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { priceTiersQuery, usePriceTiers } from "#ui/data/price-tiers.ts";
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

/**
 * The cache key and the hook are both built from this, so the immediate reading finds the list
 * that the hook has loaded.
 */
const ACTIVE_SALESPEOPLE = { status: "active", search: "" } as const;

const askedSalesperson = (me: MeResponse | null | undefined) => {
  const { salespersonEnabled, salespersonInBilling } = me?.modules ?? MODULES_SETTINGS_DEFAULTS;
  // Only an explicit `false` switches it off: with `salespersonEnabled` undefined and "required"
  // set, a salesperson is still asked for.
  return salespersonEnabled !== false && salespersonInBilling === "required";
};

interface Source {
  /** As the page holds it at this moment. */
  now: (queryClient: QueryClient, db: Platform["db"]) => unknown;
  /** A hook, by which a screen reads it and is drawn again when it has changed. */
  hear: () => unknown;
}

/** What every sale goes by. */
const SOURCES = {
  settings: { now: settingsNow, hear: useSettings },
  me: { now: (cache) => cache.getQueryData<MeResponse | null>(meQueryKey), hear: () => useMe().data },
  tiers: {
    // Reads the cache and fetches nothing: until the tiers have loaded this is undefined, and
    // `shopOf` goes on with an empty list.
    now: (cache, db) => cache.getQueryData(priceTiersQuery({ db }).queryKey)?.data,
    hear: () => usePriceTiers().data,
  },
  billFields: {
    now: (cache) => cache.getQueryData<FieldFormConfig>(readOf(api.fields.config, "bill").queryKey),
    hear: () => useFieldConfig("bill").data,
  },
  /** Whom the bill's own field offers. */
  salespeople: {
    now: (cache) => cache.getQueryData(salespersonPages(ACTIVE_SALESPEOPLE).queryKey),
    // A hook may not be called conditionally, so the condition is handed over as `enabled`.
    hear: () => useSalespersonList(ACTIVE_SALESPEOPLE, { enabled: askedSalesperson(useMe().data) }).data,
  },
  isOffline: { now: (_, db) => db.supported && !isOnline(), hear: useOfflineMode },
  branchId: { now: currentBranchIdNow, hear: useCurrentBranchId },
  today: { now: businessToday, hear: useToday },
} satisfies Record<string, Source>;

/**
 * `satisfies` above keeps each source's own return type; annotating `SOURCES` as a `Record` would
 * turn every value here into `unknown`.
 */
type Known = { [Name in keyof typeof SOURCES]: ReturnType<(typeof SOURCES)[Name]["now"]> };

/** The shop's rules, and what the person at the counter may do. */
function shopOf({ settings, me, tiers = [], billFields, salespeople, isOffline, branchId, today }: Known) {
  if (!settings) throw new Error("Nobody sells before the shop's settings are known");
  const can = (permission: string) => isPermitted(me, permission);
  const rights = {
    canEditPrice: can("billing.price.edit"),
    canEditIssued: can("billing.invoice.edit_issued"),
    canOverrideDiscount: can("billing.discount.override"),
  };
  const policy = resolveBillingPolicy(settings.billing, rights, settings.company);
  // Being offline loosens some demands: a required salesperson is waived if the list was never
  // loaded, but still asked for if it is in the cache.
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
    needsSalesperson: askedSalesperson(me) && !(isOffline && !salespeople),
    tierOf: priceTierOf(policy, tiers),
  };
}

export type Shop = ReturnType<typeof shopOf>;

let last: { known: Known; shop: Shop } | null = null;

/** The same object as long as nothing of it has changed: a long bill is reckoned anew for another. */
export function shopNow(queryClient: QueryClient, { db }: Pick<Platform, "db">): Shop {
  const now = Object.fromEntries(
    Object.entries(SOURCES).map(([name, source]) => [name, source.now(queryClient, db)]),
  ) as Known;
  // `now` is a new object on every call, so its values are compared one by one, by identity. A
  // source must therefore return the same reference while nothing has changed, or the shop is
  // rebuilt each time.
  if (!last || !shallow(last.known, now)) last = { known: now, shop: shopOf(now) };
  return last.shop;
}

/** For a screen. */
export function useShop(): Shop {
  // The results are dropped, as the calls serve only to subscribe. `SOURCES` is fixed, so the
  // hooks run in the same order on every render.
  for (const { hear } of Object.values(SOURCES)) hear();
  return shopNow(useQueryClient(), usePlatform());
}
