import { useState } from "react";
import { useNavigate } from "react-router";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { useRows } from "#ui/data/answer.ts";
import { useOfWholeShop } from "#ui/data/branches.ts";
import {
  useCustomerCounts,
  useCustomerList,
  useDeleteCustomer,
  useSetCustomerStatus,
} from "#ui/data/customers.ts";
import { useOfflineMode } from "#ui/data/offline-read.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { usePartyListControls } from "#ui/parties/list-controls.ts";
import { PartyList } from "#ui/parties/party-list.tsx";
import { PARTY_LISTS } from "#ui/parties/sections.ts";
import { usePartyStatus } from "#ui/parties/use-party-status.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { RecordReceiptModal } from "#ui/sales/receipts/record-receipt-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { CustomerViewModal } from "../view/customer-view-modal.tsx";
import { CustomerHeadCell } from "./cell.tsx";
import {
  CUSTOMER_COLUMN_LABELS,
  CUSTOMER_COLUMNS_LIST_ID,
  CUSTOMER_LIST_COLUMNS,
  CUSTOMER_LIST_FILTER_DEFAULTS,
  CUSTOMER_LIST_TABS,
  CUSTOMER_PENDING_COLUMNS,
  CUSTOMER_SORTS,
  type CustomerListTab,
  customerListQuery,
  shownCustomerColumns,
} from "./columns.ts";
import { customerExportColumns } from "./export-columns.ts";
import { CustomerFilterPanel, customerFilterNames } from "./filter-panel.tsx";
import { CustomerRow } from "./row.tsx";
import { useOpenedCustomer } from "./use-opened-customer.ts";

const GUIDE = PARTY_LISTS.customers.guide;

/** Everyone whom the shop sells to by name. */
export function CustomersListScreen() {
  const navigate = useNavigate();
  const hasNoNetwork = useOfflineMode();
  const canTakeMoney = usePermission("billing.payment.record");

  const count = useCustomerCounts().data?.all;
  usePageHeader({
    title: translate("customers.list.title"),
    meta: useOfWholeShop(
      count === undefined
        ? undefined
        : pluralize(count, translate("customers.list.one"), translate("customers.list.many")),
    ),
  });

  const controls = usePartyListControls("customers", CUSTOMER_LIST_FILTER_DEFAULTS);
  const { filters, setFilters } = controls;
  const [chosenTab, setTab] = useLeftState<CustomerListTab>("customers.tab", "all");
  // Who filters by dues has asked for others than the tab would show.
  const tab = chosenTab === "with-dues" && filters.dueBand !== "all" ? "all" : chosenTab;
  const columns = useColumnPrefs(CUSTOMER_COLUMNS_LIST_ID, CUSTOMER_LIST_COLUMNS, {
    order: [...CUSTOMER_LIST_COLUMNS],
    visible: [...CUSTOMER_LIST_COLUMNS],
  });
  const list = useRows(useCustomerList(customerListQuery(controls, filters, hasNoNetwork, tab)));
  // The network can be up while the shop's server is away.
  const isOffline = hasNoNetwork || list.isStale;
  const shownColumns = shownCustomerColumns(columns, isOffline);

  const profile = useOpenedCustomer(list.rows);
  const [payer, setPayer] = useState<CustomerWithBalanceResponse | null>(null);

  const status = usePartyStatus<CustomerWithBalanceResponse>({
    section: "customers",
    controls,
    setStatus: useSetCustomerStatus(),
    remove: useDeleteCustomer(),
  });

  const edit = (id: string) => void navigate(CUSTOMER_PATHS.edit(id));
  const tabName = tab !== "all" && CUSTOMER_LIST_TABS.find(({ key }) => key === tab)?.labelKey;

  return (
    <>
      <PartyList
        section="customers"
        controls={controls}
        list={list}
        tabs={CUSTOMER_LIST_TABS.map(({ key, labelKey, asks }) => (
          <TabPill
            key={key}
            active={tab === key}
            inert={asks === null || (isOffline && key !== "all")}
            label={translate(labelKey)}
            count={key === "all" ? count : undefined}
            onClick={() => {
              setTab(key);
              setFilters({ ...filters, dueBand: "all" });
            }}
            guide={`${GUIDE}.tab-${key}`}
          />
        ))}
        tabName={tabName && translate(tabName)}
        total={isOffline || tab !== "all" ? undefined : count}
        filterPanel={(panel) => <CustomerFilterPanel {...panel} />}
        sorts={CUSTOMER_SORTS}
        exports={{
          right: "customers.export",
          filters: customerFilterNames(filters),
          columns: customerExportColumns,
        }}
        columns={columns}
        columnLabels={CUSTOMER_COLUMN_LABELS}
        inertColumns={CUSTOMER_PENDING_COLUMNS}
        heads={shownColumns.map((column) => (
          <CustomerHeadCell key={column} column={column} sort={controls.sort} order={controls.order} />
        ))}
        row={(customer, place) => (
          <CustomerRow key={customer.id} customer={customer} columns={shownColumns} {...place} />
        )}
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
          onEdit={status.canEdit ? () => edit(profile.opened?.id ?? "") : undefined}
          onArchive={status.canEdit ? profile.leaveFor(status.toggleArchive) : undefined}
          onDelete={status.canEdit ? profile.leaveFor(status.remove) : undefined}
        />
      )}
      {payer && <RecordReceiptModal customerId={payer.id} name={payer.name} onClose={() => setPayer(null)} />}
      {status.dialogs}
    </>
  );
}
