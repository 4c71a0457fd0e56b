/*
 * Joins the shared `billTabsStore` to the billing screen. The hook subscribes to the store, picks
 * the bill in front and hands out its fields, setters bound to that bill's id, and a short
 * description of each tab for the strip. A change goes through a setter to `patchTab`, and comes
 * back by way of the subscription as new fields. The customer takes a longer road: the bill keeps
 * it without its balance, and the server's answer is laid over it on the way out.
 */
import { useEffect, useMemo } from "react";
import { useStore } from "zustand";
import type { CustomerResponse, CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { DiscountType } from "#shared/settings/billing.ts";
import { useCustomer } from "#ui/data/customers.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { useMe } from "#ui/session/me.ts";
import type { BillParty } from "../cart/party.ts";
import { type BillTab, billTabLabel, isHeldTab } from "./bill-tab.ts";
import { MAX_BILL_TABS } from "./saved-tabs.ts";
import { dropSoldTabs } from "./sold-tabs.ts";
import { billTabsStore } from "./store.ts";

/** Takes the new value, or a function of the one there is. */
type Setter<Value> = (change: Value | ((current: Value) => Value)) => void;

/**
 * Setters of one bill. They read the store when they are called, so that several work in one event, and they
 * keep to their bill when another one is in front by then.
 */
function settersOf(id: string, defaultDiscountType: DiscountType) {
  const tabNow = () => billTabsStore.getState().tabs.find((tab) => tab.id === id);

  // `read` gives the value that a function starts from. The discount type passes its own, so that
  // the function gets the default and not undefined on a bill where none was chosen.
  function setter<Field extends keyof BillTab>(
    field: Field,
    read = (tab: BillTab): BillTab[Field] => tab[field],
  ): Setter<BillTab[Field]> {
    return (change) => {
      const tab = tabNow();
      // The bill may be closed by now: the change is dropped, and a function passed in is not
      // called.
      if (!tab) return;
      const value = typeof change === "function" ? change(read(tab)) : change;
      billTabsStore.patchTab(id, { [field]: value });
    };
  }

  return {
    setLines: setter("lines"),
    setCartDiscount: setter("cartDiscount"),
    setDiscountType: setter("discountType", (tab) => tab.discountType ?? defaultDiscountType),
    setRoundOff: setter("roundOff"),
    setSalespersonId: setter("salespersonId"),
    setPriceTierId: setter("priceTierId"),
    setInvoiceSeries: setter("invoiceSeries"),
    setWhatsapp: setter("whatsapp"),
    setCharges: setter("charges"),
    setDraft: setter("draft"),
    setEdit: setter("edit"),
    setDetails: setter("details"),
    setParty: (party: BillParty) => billTabsStore.patchTab(id, { party }),
    setRedeemPoints: (redeemPoints: number) => billTabsStore.patchTab(id, { redeemPoints }),
    /** Points belong to the customer they were chosen for. */
    setCustomer(customer: (CustomerResponse & { balanceDue?: string }) | null) {
      if (!customer) return billTabsStore.patchTab(id, { customer: null, redeemPoints: 0 });
      // The balance is left off the stored bill, since it ages there; `useCustomerNow` adds it
      // again.
      const { balanceDue: _, ...kept } = customer;
      // Must be read before the patch, which makes the ids equal. Choosing c1 again keeps 50
      // points; going from c1, or from nobody, to c2 sets them to 0.
      const isSame = tabNow()?.customer?.id === customer.id;
      billTabsStore.patchTab(id, { customer: kept, ...(!isSame && { redeemPoints: 0 }) });
    },
    clearActive: () => billTabsStore.clearTab(id),
  };
}

/** Binds the point of sale to the bill in front. */
export function useActiveBillTab(defaultDiscountType: DiscountType = "pct") {
  const { tabs, activeId } = useStore(billTabsStore);
  const tenantId = useMe().data?.tenantId;
  const { offlineBilling } = usePlatform();
  const toast = useToast();
  useEffect(() => {
    if (!tenantId) return;
    // The tenant is set before the sold tabs are looked for, so that the search works on the store
    // of this tenant.
    billTabsStore.adoptTenant(tenantId);
    void dropSoldTabs(offlineBilling).then((numbers) => {
      for (const number of numbers) {
        const message = fillPlaceholders(translate("billing.offline.soldBefore"), { number });
        toast({ tone: "info", message, duration: 0 });
      }
    });
  }, [tenantId, offlineBilling, toast]);

  const active = tabs.find((tab) => tab.id === activeId) ?? tabs[0];
  if (!active) throw new Error("There is always one open bill");
  const setters = useMemo(() => settersOf(activeId, defaultDiscountType), [activeId, defaultDiscountType]);
  const strip = useMemo(
    () =>
      tabs.map((tab) => ({
        id: tab.id,
        label: billTabLabel(tab, activeId),
        held: isHeldTab(tab, activeId),
        dirty: tab.id === activeId && tab.lines.length > 0,
      })),
    [tabs, activeId],
  );

  // The order counts: the last four keys must follow the spread of `active`, whose own values may
  // be undefined there.
  return {
    ...active,
    ...setters,
    tabs: strip,
    activeId,
    canAddTab: tabs.length < MAX_BILL_TABS,
    activate: billTabsStore.activate,
    newTab: billTabsStore.newTab,
    closeTab: billTabsStore.closeTab,
    discountType: active.discountType ?? defaultDiscountType,
    redeemPoints: active.redeemPoints ?? 0,
    estimate: active.estimate ?? null,
    customer: useCustomerNow(active.customer),
  };
}

/** The customer as the server knows it now; until it answers, as the bill keeps it. */
export function useCustomerNow(kept: CustomerResponse | null): CustomerWithBalanceResponse | null {
  const { data } = useCustomer(kept?.id);
  return useMemo(() => {
    if (!kept) return null;
    // An answer for another customer does not count. Until the right one is there, "0.00" only
    // fills the field and says nothing of what is owed.
    return data?.id === kept.id ? data : { ...kept, balanceDue: "0.00" };
  }, [kept, data]);
}
