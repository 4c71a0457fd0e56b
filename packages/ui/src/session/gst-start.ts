import { useQuery } from "@tanstack/react-query";
import { useEffect } from "react";
import { useNavigate } from "react-router";
import { create } from "zustand";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { FIRST_GST_RATE } from "#shared/money/gst.ts";
import { shopTime } from "#shared/rules/business-date.ts";
import { isTaxed, resolveTaxPolicy } from "#shared/rules/tax-policy.ts";
import { useBranches } from "#ui/data/branches.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { readActiveItems } from "#ui/data/items.ts";
import { useSettings } from "#ui/data/settings.ts";
import { readStored, writeStored } from "#ui/lib/stored.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { useMe } from "./me.ts";
import { usePermission } from "./permissions.ts";

/** Whether some branch charges GST, if only from a later day on. Undefined until it is known. */
export function useChargesGst(): boolean | undefined {
  const { gstin, gstRegistrationType: scheme } = useSettings().company;
  const registrations = useBranches().data?.registrations;
  return (
    registrations &&
    [{ gstin, scheme }, ...registrations].some((own) =>
      isTaxed(resolveTaxPolicy({ gstin: own.gstin, scheme: own.scheme }, "")),
    )
  );
}

/**
 * What this counter keeps of a shop that charges no GST: that it has seen it so, or that somebody said it is not
 * registered. Every new shop stands on "Unregistered", so its settings don't tell. Once GST is charged, since when.
 */
type Untaxed = "seen" | "unregistered" | `since ${string}`;

const keyOf = (shop: string) => `tobrenk.untaxed.${shop}`;
const useKept = create<Record<string, Untaxed | null>>(() => ({}));

/** What the shop still has to answer before its bills carry the right GST, by whoever may; and how that ends. */
export function useGstStart() {
  const shop = useMe().data?.tenantId ?? "";
  const mayRegister = usePermission("settings.global");
  const mayEditItems = usePermission("inventory.item.manage");
  const hasGstin = Boolean(useSettings().company.gstin);
  const chargesGst = useChargesGst();
  const kept = useKept((all) => all[shop]) ?? readStored(keyOf(shop));
  const keep = (untaxed: Untaxed | null) => {
    writeStored(keyOf(shop), untaxed);
    useKept.setState({ [shop]: untaxed });
  };
  const since = kept?.startsWith("since ") ? kept.slice("since ".length) : null;
  const isFirstSeen = chargesGst === false && (!kept || since);
  const isFirstCharged = chargesGst && kept && !since;
  useEffect(() => {
    if (isFirstSeen) keep("seen");
    if (isFirstCharged) keep(`since ${shopTime().toISOString()}`);
  });

  return {
    asksGstin: mayRegister && chargesGst === false && !hasGstin && kept !== "unregistered",
    /** Since when bills carry GST, where nobody has said yet that the rates of the older items are right. */
    asksRatesOf: mayEditItems && chargesGst ? since : null,
    isUnregistered: () => keep("unregistered"),
    ratesAreRight: () => keep(null),
  };
}

/** The items with the rate that every new one has: nobody need have chosen it while no bill carried any. */
export const readUnchosenRates = () => readActiveItems({ gstRate: FIRST_GST_RATE });

/** Those of them that were there before GST was charged: whoever added the others saw what it would be. */
export const useUnchosenRates = (since: string) =>
  useQuery({
    queryKey: [...ITEM_QUERY_KEYS.counts, "unchosen-rates"],
    queryFn: readUnchosenRates,
    select: (items) => items.filter(({ createdAt }) => Date.parse(createdAt) <= Date.parse(since)),
  }).data;

/** Leads to the grid where the GST rates of these items are chosen. */
export function useRatesGrid() {
  const navigate = useNavigate();
  return (items: readonly ItemWithCostResponse[]) =>
    navigate(ITEM_ROUTES.bulkEdit, {
      state: { itemIds: items.map(({ id }) => id), columns: ["gstRate", "gstType"] },
    });
}
