/*
 * Shows the customer list with its tabs, and beside it the opened profile and the receipt form.
 * The record list's state yields filters and a query; the tab adds its own terms, and the rows
 * that come back feed the table and the profile. Whether the screen counts as offline is known
 * only after the rows are read, since stale rows count as offline too. A payment can start from
 * the list or from the profile, and both set the same payer.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { useOfWholeShop } from "#ui/data/branches.ts";
import { useCustomerCounts, useCustomerList } from "#ui/data/customers.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { tabPills } from "#ui/kit/list/tab-pill.tsx";
import { useRecordList } from "#ui/lists/record-list.tsx";
import { PartyList } from "#ui/parties/party-list.tsx";
import { usePartyStatus } from "#ui/parties/use-party-status.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { RecordReceiptModal } from "#ui/sales/receipts/record-receipt-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { CustomerViewModal } from "../view/customer-view-modal.tsx";
import { CUSTOMERS } from "./list.tsx";
import { useOpenedCustomer } from "./use-opened-customer.ts";

/** The views above the list, and what each asks of the server; nobody can be made a VIP yet. */
const TABS = [
  { key: "all", labelKey: "words.all", asks: {} },
  { key: "active", labelKey: "words.active", asks: { status: "active" } },
  { key: "with-dues", labelKey: "customers.list.tabWithDues", asks: { dueBand: "has-due" } },
  { key: "vip", labelKey: "customers.list.tabVip", asks: null },
  { key: "inactive", labelKey: "words.inactive", asks: { status: "inactive" } },
] as const;
type Tab = (typeof TABS)[number]["key"];

/** Everyone whom the shop sells to by name. */
export function CustomersListScreen() {
  const navigate = useNavigate();
  const hasNoNetwork = useOfflineMode();
  // Without this permission neither the list nor the profile gets a payment action.
  const canTakeMoney = usePermission("billing.payment.record");

  // Undefined until the counts have arrived; the header then has no count to word, while a count
  // of 0 is still worded.
  const count = useCustomerCounts().data?.all;
  usePageHeader({
    title: CUSTOMERS.title,
    meta: useOfWholeShop(
      count === undefined
        ? undefined
        : pluralize(count, translate("words.customerOne"), translate("words.customerMany")),
    ),
  });

  const shown = useRecordList(CUSTOMERS);
  const { filters, setFilters } = shown.state;
  const [chosenTab, setTab] = useLeftState<Tab>("customers.tab", "all");
  // Who filters by dues has asked for others than the tab would show.
  const tab = chosenTab === "with-dues" && filters.dueBand !== "all" ? "all" : chosenTab;
  // Looked up by the tab in force, not the chosen one: with "with-dues" chosen and a dueBand of
  // "no-due", the tab is "all", which asks for nothing of its own.
  const view = TABS.find(({ key }) => key === tab);
  // The counter's own copy can only be searched.
  const { search } = shown.query;
  // The query is spread last, so a filter beats the tab on the same key. This must go by
  // hasNoNetwork, as isOffline is worked out from this very list.
  const list = useRows(useCustomerList(hasNoNetwork ? { search } : { ...view?.asks, ...shown.query }));
  // The network can be up while the shop's server is away.
  const isOffline = hasNoNetwork || list.isStale;

  const profile = useOpenedCustomer(list.rows);
  // Whoever is set here has the receipt form open for them; null closes it.
  const [payer, setPayer] = useState<CustomerWithBalanceResponse | null>(null);

  const status = usePartyStatus<CustomerWithBalanceResponse>("customers", shown);
  // Choosing a tab clears the dues filter. With "no-due" left in place, a press on With Dues would
  // be turned straight back to "all" by the rule for tab above.
  const chooseTab = (key: Tab) => {
    setTab(key);
    setFilters({ ...filters, dueBand: "all" });
  };

  // The count covers all customers, so it serves as the total only on the "all" tab and online.
  // Offline the other tabs go inert, since a search is all that can be asked there. The receipt
  // form is a sibling of the profile, so it can open without one.
  return (
    <>
      <PartyList
        section="customers"
        shown={shown}
        list={list}
        tabs={tabPills(
          TABS.map(({ key, labelKey, asks }) => ({
            key,
            labelKey,
            inert: asks === null || (isOffline && key !== "all"),
          })),
          {
            open: tab,
            onOpen: chooseTab,
            counts: count === undefined ? {} : { all: count },
            guide: CUSTOMERS.guide,
          },
        )}
        tab={view && tab !== "all" && translate(view.labelKey)}
        total={isOffline || tab !== "all" ? undefined : count}
        // The counter's own copy knows what a customer owes, and little more.
        unused={isOffline ? ["company"] : []}
        menu={(_, onEdit) => [
          ...(onEdit
            ? [
                { label: translate("common.edit"), icon: "edit", onSelect: onEdit } as const,
                { kind: "separator" } as const,
              ]
            : []),
          reminder(translate("customers.rowMenu.remindWhatsapp"), "whatsapp"),
          reminder(translate("customers.rowMenu.remindEmail"), "email"),
        ]}
        profile={profile}
        status={status}
        onRecordPayment={canTakeMoney ? setPayer : undefined}
        isOffline={isOffline}
      />
      {profile.opened && (
        <CustomerViewModal
          customer={profile.opened}
          offline={isOffline || profile.isStale}
          onClose={profile.close}
          onStep={profile.step}
          onRecordPayment={canTakeMoney ? () => setPayer(profile.opened) : undefined}
          {...status.actionsOf(profile, (id) => void navigate(CUSTOMER_PATHS.edit(id)))}
        />
      )}
      {payer && <RecordReceiptModal customerId={payer.id} name={payer.name} onClose={() => setPayer(null)} />}
    </>
  );
}

/** Still to come. */
const reminder = (label: string, icon: IconName) => ({ label, icon, inert: true, onSelect: () => {} });
