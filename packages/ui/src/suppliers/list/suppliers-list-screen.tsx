import { useState } from "react";
import { useNavigate } from "react-router";
import type { SupplierWithPayablesResponse } from "#shared/commerce/suppliers.ts";
import { useRows } from "#ui/data/answer.ts";
import { useOfWholeShop } from "#ui/data/branches.ts";
import {
  useDeleteSupplier,
  useSetSupplierStatus,
  useSupplierCounts,
  useSupplierList,
} from "#ui/data/suppliers.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { shownColumns } from "#ui/kit/list/column-prefs.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { usePartyListControls } from "#ui/parties/list-controls.ts";
import { PartyList } from "#ui/parties/party-list.tsx";
import { PARTY_LISTS } from "#ui/parties/sections.ts";
import { usePartyStatus } from "#ui/parties/use-party-status.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { PaySupplierModal } from "#ui/payments/pay-supplier-modal.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { useWayTo } from "#ui/session/places.ts";
import { SupplierViewModal } from "../view/supplier-view-modal.tsx";
import { SupplierHeadCell } from "./cell.tsx";
import {
  SUPPLIER_COLUMN_LABELS,
  SUPPLIER_LIST_COLUMNS,
  SUPPLIER_LIST_FILTER_DEFAULTS,
  SUPPLIER_LIST_ID,
  SUPPLIER_LIST_TABS,
  SUPPLIER_SORTS,
  type SupplierListFilters,
  type SupplierListTab,
  supplierListQuery,
} from "./columns.ts";
import { supplierExportColumns } from "./export-columns.ts";
import { SupplierFilterPanel, supplierFilterNames } from "./filter-panel.tsx";
import { SupplierRow } from "./row.tsx";

const GUIDE = PARTY_LISTS.suppliers.guide;

/** Everyone whom the shop buys from. */
export function SuppliersListScreen() {
  const navigate = useNavigate();
  const canPay = usePermission("accounting.payable.pay");

  const counts = useSupplierCounts().data;
  usePageHeader({
    title: translate("suppliers.list.title"),
    meta: useOfWholeShop(
      counts && pluralize(counts.all, translate("suppliers.list.one"), translate("suppliers.list.many")),
    ),
  });

  const controls = usePartyListControls("suppliers", SUPPLIER_LIST_FILTER_DEFAULTS);
  const { filters, setFilters } = controls;
  const [tab, setTab] = useLeftState<SupplierListTab>("suppliers.tab", "all");
  const columns = useColumnPrefs(SUPPLIER_LIST_ID, SUPPLIER_LIST_COLUMNS, {
    order: [...SUPPLIER_LIST_COLUMNS],
    visible: [...SUPPLIER_LIST_COLUMNS],
  });
  const shown = shownColumns(columns);
  const list = useRows(useSupplierList(supplierListQuery(controls, tab, filters)));
  const profile = useOpenedRecord(list.rows);
  const wayTo = useWayTo();
  const [payee, setPayee] = useState<SupplierWithPayablesResponse | null>(null);
  const toast = useToast();
  const pay = (supplier: SupplierWithPayablesResponse) => {
    if (Number(supplier.payable) > 0) setPayee(supplier);
    else toast({ tone: "info", message: translate("suppliers.rowMenu.nothingPayable") });
  };

  const status = usePartyStatus<SupplierWithPayablesResponse>({
    section: "suppliers",
    controls,
    setStatus: useSetSupplierStatus(),
    remove: useDeleteSupplier(),
  });

  const edit = (id: string) => void navigate(SUPPLIER_ROUTES.edit(id));
  const tabName = tab !== "all" && SUPPLIER_LIST_TABS.find(({ key }) => key === tab)?.labelKey;
  const applyFilters = (next: SupplierListFilters) => {
    setFilters(next);
    if (next.status !== "all") setTab(next.status);
  };

  /** The tab says which status is shown: one that was chosen in the filters would win over it. */
  const chooseTab = (key: SupplierListTab) => {
    setTab(key);
    setFilters({ ...filters, status: "all" });
  };

  return (
    <>
      <PartyList
        section="suppliers"
        controls={controls}
        list={list}
        tabs={SUPPLIER_LIST_TABS.map(({ key, labelKey, ...look }) => (
          <TabPill
            key={key}
            {...look}
            label={translate(labelKey)}
            count={counts?.[key]}
            active={tab === key}
            onClick={() => chooseTab(key)}
            guide={`${GUIDE}.tab-${key}`}
          />
        ))}
        tabName={tabName && translate(tabName)}
        total={counts?.[tab]}
        filterPanel={(panel) => <SupplierFilterPanel {...panel} onApply={applyFilters} />}
        sorts={SUPPLIER_SORTS}
        exports={{
          right: "reports.export",
          filters: supplierFilterNames(filters),
          columns: supplierExportColumns,
        }}
        columns={columns}
        columnLabels={SUPPLIER_COLUMN_LABELS}
        heads={shown.map((column) => <SupplierHeadCell key={column} column={column} />)}
        row={(supplier, place) => (
          <SupplierRow
            key={supplier.id}
            supplier={supplier}
            columns={shown}
            onOrder={wayTo(PURCHASE_ORDER_ROUTES.newFor(supplier.id))}
            {...place}
          />
        )}
        profile={profile}
        status={status}
        onRecordPayment={canPay ? pay : undefined}
      />
      {profile.opened && (
        <SupplierViewModal
          supplier={profile.opened}
          onClose={profile.close}
          onStep={profile.step}
          onEdit={status.canEdit ? () => edit(profile.opened?.id ?? "") : undefined}
          onArchive={status.canEdit ? profile.leaveFor(status.toggleArchive) : undefined}
          onDelete={status.canEdit ? profile.leaveFor(status.remove) : undefined}
        />
      )}
      {payee && (
        <PaySupplierModal
          supplier={{ supplierId: payee.id, supplierName: payee.name }}
          onClose={() => setPayee(null)}
          onRecorded={() => setPayee(null)}
        />
      )}
      {status.dialogs}
    </>
  );
}
