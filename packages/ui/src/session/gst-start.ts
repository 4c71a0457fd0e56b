import { useQuery } from "@tanstack/react-query";
import { useEffect } from "react";
import { useNavigate } from "react-router";
import { z } from "zod";
import { create } from "zustand";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { FIRST_GST_RATE } from "#shared/money/gst.ts";
import { shopDayStart, shopTime } from "#shared/rules/business-date.ts";
import { isTaxed, resolveTaxPolicy } from "#shared/rules/tax-policy.ts";
import { useBranches } from "#ui/data/branches.ts";
import { useToday } from "#ui/data/day.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { readActiveItems } from "#ui/data/items.ts";
import { useSettings } from "#ui/data/settings.ts";
import { readStored, writeStored } from "#ui/lib/stored.ts";
import { readStoredJson } from "#ui/lib/stored-json.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { useMe } from "./me.ts";
import { usePermission } from "./permissions.ts";

/** The registrations under which GST is charged, if only from a later day on. Undefined until they are known. */
function useTaxedRegistrations() {
  const { gstin, gstRegistrationType: scheme, gstFrom } = useSettings().company;
  const registrations = useBranches().data?.registrations;
  return (
    registrations &&
    [{ gstin, scheme, gstFrom }, ...registrations].filter((own) =>
      isTaxed(resolveTaxPolicy({ gstin: own.gstin, scheme: own.scheme }, "")),
    )
  );
}

/** Whether some branch charges GST, if only from a later day on. Undefined until it is known. */
export function useChargesGst(): boolean | undefined {
  const taxed = useTaxedRegistrations();
  return taxed && taxed.length > 0;
}

/** The goods that were entered while no bill carried GST: nobody need have chosen their rates. */
const UnchosenSchema = z.object({
  /** What was there until then is answered. */
  after: z.string(),
  /** Null as long as GST has not begun. */
  to: z.string().nullable(),
  /** Of these somebody has picked the rate that they have, too. */
  chosen: z.array(z.string()),
  /** False from an answer until the day on which GST begins. */
  isAsked: z.boolean(),
});
type Unchosen = z.infer<typeof UnchosenSchema>;

/**
 * What this counter keeps of a shop that charges no GST: that it has seen it so, or that somebody said it is not
 * registered. Every new shop stands on "Unregistered", so its settings don't tell. Once it is registered, whose rates are open.
 */
type Untaxed = "seen" | "unregistered" | Unchosen;

const keyOf = (shop: string) => `tobrenk.untaxed.${shop}`;
const useKept = create<Record<string, Untaxed | null>>(() => ({}));

function readKept(shop: string): Untaxed | null {
  const text = readStored(keyOf(shop));
  if (text === "seen" || text === "unregistered") return text;
  if (!text) return null;
  if (text.startsWith("since "))
    return { after: "", to: text.slice("since ".length), chosen: [], isAsked: true };
  return UnchosenSchema.safeParse(readStoredJson(keyOf(shop))).data ?? null;
}

/** What the shop still has to answer before its bills carry the right GST, by whoever may; and how that ends. */
export function useGstStart() {
  const shop = useMe().data?.tenantId ?? "";
  const mayRegister = usePermission("settings.global");
  const mayEditItems = usePermission("inventory.item.manage");
  const hasGstin = Boolean(useSettings().company.gstin);
  const taxed = useTaxedRegistrations();
  const chargesGst = taxed && taxed.length > 0;
  const today = useToday();
  const kept = useKept((all) => all[shop]) ?? readKept(shop);
  const keep = (untaxed: Untaxed | null) => {
    writeStored(keyOf(shop), typeof untaxed === "object" && untaxed ? JSON.stringify(untaxed) : untaxed);
    useKept.setState({ [shop]: untaxed });
  };
  const unchosen = typeof kept === "object" ? kept : null;
  const [begins = ""] = (taxed ?? []).map(({ gstFrom }) => gstFrom?.trim() ?? "").sort();
  const hasBegun = chargesGst === true && today >= begins;
  const isFirstSeen = chargesGst === false && (!kept || unchosen);
  const isFirstCharged = chargesGst && kept && !unchosen;
  const isPutOff = chargesGst && !kept && !hasBegun;
  const now = () => shopTime().toISOString();
  const keepFromNow = () => keep({ after: now(), to: null, chosen: [], isAsked: false });
  useEffect(() => {
    if (isFirstSeen) keep("seen");
    // The day of a GSTIN is often entered after it, when all rates have been answered for.
    if (isPutOff) keepFromNow();
    if (isFirstCharged) keep({ after: "", to: hasBegun ? now() : null, chosen: [], isAsked: true });
    // Whoever enters goods from that day on sees what they are taxed at.
    if (unchosen && unchosen.to === null && hasBegun)
      keep({ ...unchosen, to: begins ? new Date(shopDayStart(begins)).toISOString() : now(), isAsked: true });
  });

  return {
    asksGstin: mayRegister && chargesGst === false && !hasGstin && kept !== "unregistered",
    /** Of which goods nobody has said yet that their rates are right. */
    asksRatesOf: mayEditItems && chargesGst && unchosen?.isAsked ? unchosen : null,
    isUnregistered: () => keep("unregistered"),
    /** Goods that are entered before GST begins are asked about on that day. */
    ratesAreRight: () => (chargesGst && !hasBegun ? keepFromNow() : keep(null)),
    /** Somebody has picked the rate of these: that they have the usual one is no accident any more. */
    rateIsPicked(ids: readonly string[], rate: string) {
      if (!unchosen) return;
      const others = unchosen.chosen.filter((id) => !ids.includes(id));
      keep({ ...unchosen, chosen: rate === FIRST_GST_RATE ? [...others, ...ids] : others });
    },
  };
}

/** The items with the rate that every new one has: nobody need have chosen it while no bill carried any. */
export const readUnchosenRates = () => readActiveItems({ gstRate: FIRST_GST_RATE });

/** Those of them that were there before GST was charged: whoever added the others saw what it would be. */
export function unchosenOf(
  items: readonly ItemWithCostResponse[],
  { after, to, chosen }: Unchosen,
): ItemWithCostResponse[] {
  const isBetween = (at: number) => !(at <= Date.parse(after)) && !(at > Date.parse(to ?? ""));
  const picked = new Set(chosen);
  return items.filter(({ id, createdAt }) => isBetween(Date.parse(createdAt)) && !picked.has(id));
}

export const useUnchosenRates = (unchosen: Unchosen) =>
  useQuery({
    queryKey: [...ITEM_QUERY_KEYS.counts, "unchosen-rates"],
    queryFn: readUnchosenRates,
    select: (items) => unchosenOf(items, unchosen),
  }).data;

/** Leads to the grid where the GST rates of these items are chosen. */
export function useRatesGrid() {
  const navigate = useNavigate();
  return (items: readonly ItemWithCostResponse[]) =>
    navigate(ITEM_ROUTES.bulkEdit, {
      state: { itemIds: items.map(({ id }) => id), columns: ["gstRate", "gstType"] },
    });
}
