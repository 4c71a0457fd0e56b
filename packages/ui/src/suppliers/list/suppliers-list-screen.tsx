/*
 * Shows the supplier list with its tabs, the opened supplier and the payment dialog. The open tab
 * and the list's own filters, search and sort are merged into one query, and the rows that come
 * back feed both the table and the opened record. Tab and status filter can contradict each other,
 * so the two handlers below keep them in step: applying a status moves the tab, and choosing a tab
 * clears the status.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { SupplierWithPayablesResponse } from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useOfWholeShop } from "#ui/data/branches.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { useCountEach } from "#ui/data/reads.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { tabPills } from "#ui/kit/list/tab-pill.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { useRecordList } from "#ui/lists/record-list.tsx";
import { PartyList } from "#ui/parties/party-list.tsx";
import { usePartyStatus } from "#ui/parties/use-party-status.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { PaySupplierModal } from "#ui/payment-dialogs/pay-supplier-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { useWayTo } from "#ui/session/places.ts";
import { SupplierViewModal } from "../view/supplier-view-modal.tsx";
import { SUPPLIERS } from "./list.tsx";

/** The views above the list, and what each asks of the server. A status chosen in the filters wins over the tab's. */
const TABS = [
  { key: "all", labelKey: "words.all", asks: {} },
  { key: "active", labelKey: "words.active", asks: { status: "active" } },
  { key: "payables", labelKey: "suppliers.list.tabPayables", tone: "amber", asks: { hasPayables: true } },
  { key: "inactive", labelKey: "words.inactive", asks: { status: "inactive" } },
] as const;
/**
 * Drawn from TABS, so that chooseTab, the kept tab and the counts share one set of keys.
 */
type Tab = (typeof TABS)[number]["key"];

/** Everyone whom the shop buys from. */
export function SuppliersListScreen() {
  const navigate = useNavigate();
  const canPay = usePermission("accounting.payable.pay");

  // Holds a count for each tab, found by its key. It is undefined until answered, hence the guards
  // where it is read.
  const counts = useCountEach(api.suppliers.list, TABS).data;
  usePageHeader({
    title: SUPPLIERS.title,
    meta: useOfWholeShop(
      counts && pluralize(counts.all, translate("words.supplierOne"), translate("words.supplierMany")),
    ),
  });

  const shown = useRecordList(SUPPLIERS);
  const { filters, setFilters } = shown.state;
  const [tab, setTab] = useLeftState<Tab>("suppliers.tab", "all");
  const view = TABS.find(({ key }) => key === tab);
  // The order of the spreads matters: the list's own query comes second, so a status in it
  // replaces the tab's. With the payables tab, hasPayables stays beside whatever the filters add.
  const list = useRows(useSupplierList({ ...view?.asks, ...shown.query }));
  const profile = useOpenedRecord(list.rows);
  const wayTo = useWayTo();
  // The supplier being paid. Setting one opens the payment dialog, and null closes it.
  const [payee, setPayee] = useState<SupplierWithPayablesResponse | null>(null);
  const toast = useToast();
  const pay = (supplier: SupplierWithPayablesResponse) => {
    // The payable is turned into a number before comparing. "0.00" becomes 0 and leads to the
    // notice; a negative balance does too, and no dialog opens.
    if (Number(supplier.payable) > 0) setPayee(supplier);
    else toast({ tone: "info", message: translate("suppliers.rowMenu.nothingPayable") });
  };

  const status = usePartyStatus<SupplierWithPayablesResponse>("suppliers", shown);
  // Replaces the list's own setFilters in what PartyList receives, so that applying "inactive"
  // also opens the Inactive tab. A status of "all" leaves the tab as it is.
  const applyFilters = (next: typeof filters) => {
    setFilters(next);
    if (next.status !== "all") setTab(next.status);
  };

  /** The tab says which status is shown: one that was chosen in the filters would win over it. */
  const chooseTab = (key: Tab) => {
    // Without clearing the status, picking Active while the filter says "inactive" would still ask
    // for inactive suppliers. The other filters are kept.
    setTab(key);
    setFilters({ ...filters, status: "all" });
  };

  return (
    <>
      <PartyList
        section="suppliers"
        shown={{ ...shown, state: { ...shown.state, setFilters: applyFilters } }}
        list={list}
        tabs={tabPills(TABS, { open: tab, onOpen: chooseTab, counts, guide: SUPPLIERS.guide })}
        tab={view && tab !== "all" && translate(view.labelKey)}
        total={counts?.[tab]}
        menu={({ id }) => {
          // The way may be missing, and the row then gets an empty menu instead of an entry that
          // leads nowhere.
          const order = wayTo(PURCHASE_ORDER_ROUTES.newFor(id));
          const label = translate("suppliers.rowMenu.createPurchaseOrder");
          return order ? [{ label, icon: "purchase", onSelect: order }] : [];
        }}
        profile={profile}
        status={status}
        onRecordPayment={canPay ? pay : undefined}
      />
      {profile.opened && (
        <SupplierViewModal
          supplier={profile.opened}
          onClose={profile.close}
          onStep={profile.step}
          {...status.actionsOf(profile, (id) => void navigate(SUPPLIER_ROUTES.edit(id)))}
        />
      )}
      {payee && (
        <PaySupplierModal
          supplier={{ supplierId: payee.id, supplierName: payee.name }}
          onClose={() => setPayee(null)}
        />
      )}
    </>
  );
}
