import { useLayoutEffect, useMemo } from "react";
import { useStore } from "zustand";
import type { CustomerResponse, CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { useCustomer } from "#ui/data/customers.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { useMe } from "#ui/session/me.ts";
import { blankBillExtras } from "../cart/extras.ts";
import { billPartyFromCustomer, billPartyOfCustomer, blankBillParty } from "../cart/party.ts";
import { linesAtTier } from "../cart/prices.ts";
import { type BillContent, type BillingScreen, issuedOf, type OpenBill } from "./open-bill.ts";
import { dropSoldLines } from "./sold-bills.ts";
import { openBills } from "./store.ts";
import { type TierOf, usePriceTierOf } from "./use-price-tier.ts";

/** Takes the new value, or a function of the one there is. */
type Setter<Field extends keyof BillContent> = (
  change: BillContent[Field] | ((value: BillContent[Field]) => BillContent[Field]),
) => void;

/**
 * What changes one bill. All of it reads the store when it is called, so that several work in one event, and keeps to its
 * bill when another one is in front by then.
 */
function settersOf(id: string, tierOf: TierOf) {
  const setter =
    <Field extends keyof BillContent>(field: Field): Setter<Field> =>
    (change) =>
      openBills.patch(id, (bill) => ({
        [field]: typeof change === "function" ? change(bill[field]) : change,
      }));

  /** Prices follow the tier at the moment in which it changes, never because something was read anew. */
  const repriced = (bill: OpenBill, change: Partial<OpenBill>): Partial<OpenBill> => {
    const tier = tierOf({ ...bill, ...change });
    return tier.id === tierOf(bill).id ? change : { ...change, lines: linesAtTier(bill.lines, tier) };
  };

  return {
    patch: (change: Partial<BillContent>) => openBills.patch(id, change),
    setLines: setter("lines"),
    setCharges: setter("charges"),
    setDetails: setter("details"),
    setParty: setter("party"),
    setRedeemPoints: setter("redeemPoints"),
    /** The day until which an estimate stands is no day to pay an invoice. */
    setDocType: (docType: BillContent["docType"]) => openBills.patch(id, { docType, dueDate: "" }),
    setPriceTierId: (priceTierId: string) => openBills.patch(id, (bill) => repriced(bill, { priceTierId })),
    /** Takes over what the customer's record says, too. */
    setCustomer: (given: CustomerWithBalanceResponse | null) =>
      openBills.patch(id, (bill) => {
        const isOther = given?.id !== bill.customer?.id;
        // Points belong to the customer they were chosen for.
        const points = isOther && { redeemPoints: 0 };
        if (!given) {
          // His address and GSTIN leave with him: the next buyer's bill must not carry them.
          const details =
            bill.details && bill.customer ? { ...bill.details, party: blankBillParty } : bill.details;
          return repriced(bill, { customer: null, details, ...points });
        }
        const { balanceDue: _, ...customer } = given;
        const details = {
          party: { ...(bill.details?.party ?? blankBillParty), ...billPartyFromCustomer(given) },
          extras: bill.details?.extras ?? blankBillExtras,
        };
        return repriced(bill, { customer, party: billPartyOfCustomer(given), details, ...points });
      }),
    /** The lines as they stand now: several goods may arrive before the screen is drawn again. */
    linesNow: () => openBills.find(id)?.lines ?? [],
    tierNow: () => tierOf(openBills.find(id) ?? { priceTierId: "", customer: null }),
    clear: (kept?: Partial<BillContent>) => openBills.clear(id, kept),
  };
}

/** The shops whose bills were looked through since the page started. */
const looked = new Set<string>();

/** Whether the store holds the bills of the shop that is signed in. Before that, none may be added. */
export function useOpenBillsReady(): boolean {
  const tenantId = useMe().data?.tenantId;
  const { offlineBilling } = usePlatform();
  const toast = useToast();
  useLayoutEffect(() => {
    if (!tenantId) return;
    openBills.adoptTenant(tenantId);
    if (looked.has(tenantId)) return;
    looked.add(tenantId);
    dropSoldLines(offlineBilling).then(
      (numbers) => {
        for (const number of numbers) {
          const message = fillPlaceholders(translate("billing.offline.soldBefore"), { number });
          toast({ tone: "info", message, duration: 0 });
        }
      },
      // What was sold stays on the screen then, and the counter's own books know it when it is saved.
      () => {},
    );
  }, [tenantId, offlineBilling, toast]);
  const held = useStore(openBills, (state) => state.tenantId);
  return Boolean(tenantId) && tenantId === held;
}

/** Binds a billing screen to the bill that it shows. */
export function useOpenBill(screen: BillingScreen) {
  useOpenBillsReady();
  const bill = useStore(openBills, ({ bills, inFront }) => bills.find(({ id }) => id === inFront[screen]));
  if (!bill) throw new Error("Every screen has a bill");
  const tierOf = usePriceTierOf();
  const setters = useMemo(() => settersOf(bill.id, tierOf), [bill.id, tierOf]);
  return { ...bill, ...setters, customer: useCustomerNow(bill.customer), issued: issuedOf(bill), bill };
}

export type OpenBillState = ReturnType<typeof useOpenBill>;

/** The customer as the server knows it now; until it answers, as the bill keeps it. */
function useCustomerNow(kept: CustomerResponse | null): CustomerWithBalanceResponse | null {
  const { data } = useCustomer(kept?.id);
  return useMemo(() => {
    if (!kept) return null;
    return data?.id === kept.id ? data : { ...kept, balanceDue: "0.00" };
  }, [kept, data]);
}
