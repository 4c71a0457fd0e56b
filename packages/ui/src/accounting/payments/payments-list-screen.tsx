/*
 * Shows payments of every kind in one paged table, narrowed by tab, status, search text and
 * period. The narrowing goes into the list query, and the rows that come back feed both the table
 * and the count in the page header. Rights are worked out from permissions and billing settings,
 * and they decide whether the create button appears and what each row's menu offers. What is open
 * is held in two places: the `entry` search parameter for the voucher, and the local `opened`
 * state for the payment dialogs.
 */
import { useState } from "react";
import { useSearchParams } from "react-router";
import type { PaymentListType, PaymentRow, PaymentRowStatus } from "#shared/commerce/payments.ts";
import { documentEditRuleFor } from "#shared/settings/billing.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { usePages } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import { FilterButton } from "#ui/kit/filters/filter-button.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import type { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { ListFilterBar, ListTabBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import type { MenuAction, MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { usePermissionChecker } from "#ui/session/permissions.ts";
import { useWayTo } from "#ui/session/places.ts";
import { VoucherViewModal } from "../entries/voucher-view-modal.tsx";
import { LIST_PERIODS, loadedCountText, PAGE_SIZE, PagedTable } from "../paged-table.tsx";
import { EditPaymentDialog } from "./edit-payment-dialog.tsx";
import { NewPaymentDialog } from "./new-payment-dialog.tsx";
import { PaymentTargetDialog } from "./payment-target-dialog.tsx";
import { paymentColumns, takeBackPayment } from "./payments-table.tsx";
import type { PaymentTarget } from "./pick-lists.tsx";

/**
 * `as const` keeps the tab names as literals, from which the type of the tab state is derived,
 * while `satisfies` checks them against `PaymentListType`. "all" is known to this screen alone and
 * is never sent as a type.
 */
const TABS = [
  { tab: "all", label: "words.all" },
  { tab: "received", label: "payments.tabReceived" },
  { tab: "paid", label: "payments.tabPaid" },
  { tab: "refund", label: "payments.tabRefund" },
] as const satisfies { tab: PaymentListType | "all"; label: string }[];

interface PaymentFilters {
  status: PaymentRowStatus | "all";
}
const FILTER_DEFAULTS: PaymentFilters = { status: "all" };

/**
 * One value stands for the three dialogs, so two of them cannot be open together. Picking in "new"
 * sets "target", which closes the picker and opens the recording dialog in the same render.
 */
type Opened =
  { dialog: "new" } | { dialog: "target"; target: PaymentTarget } | { dialog: "edit"; payment: PaymentRow };

/** All money that moved for the shop's documents, in one list. */
export function PaymentsListScreen() {
  const [params, setParams] = useSearchParams();
  // The open voucher lives in the address, so it survives a reload. Opening one adds a history
  // step and the browser's back button closes it; closing it in the dialog replaces that step, so
  // going back does not open it again.
  const entryId = params.get("entry");
  const openEntry = (entry: string) => setParams({ entry });
  const rights = usePaymentRights();
  const [tab, setTab] = useLeftState<(typeof TABS)[number]["tab"]>("payments.tab", "all");
  const state = useListState("payments", { sort: "date", order: "desc", filters: FILTER_DEFAULTS });
  // The query takes `sought`, while the search box shows and changes `state.search`.
  const { sought } = state;
  const { status } = state.filters;
  const { from, to } = state.dates;
  const [opened, open] = useState<Opened | null>(null);
  const close = () => open(null);
  const menuOf = usePaymentMenu(rights, openEntry, (payment) => open({ dialog: "edit", payment }));

  // A filter at its default is left out of the query, because spreading `false` or an empty value
  // adds no key. The tab "refund" with the status "voided" asks for { limit, type: "refund",
  // status: "voided" }; with nothing narrowed only the limit is sent.
  const list = useRows(
    usePages(api.payments.list, {
      limit: PAGE_SIZE,
      ...(tab !== "all" && { type: tab }),
      ...(status !== "all" && { status }),
      ...(sought && { search: sought }),
      ...(from && { from }),
      ...(to && { to }),
    }),
  );
  const payments = list.rows;
  // Counts the rows loaded so far, not all that match, which is why the text is also told whether
  // another page follows.
  const found = loadedCountText(payments.length, list.hasNextPage, translate("payments.countSuffix"));
  usePageHeader({ title: translate("words.payments"), meta: found });

  return (
    <>
      <ListTabBar>
        {TABS.map(({ tab: value, label }) => (
          <TabPill
            key={value}
            label={translate(label)}
            active={value === tab}
            onClick={() => setTab(value)}
            guide={`payments.list.tab-${value}`}
          />
        ))}
        {(rights.canReceive || rights.canPay) && (
          <ListCreateButton
            label={translate("payments.new.title")}
            onClick={() => open({ dialog: "new" })}
            guide="payments.list.new"
          />
        )}
      </ListTabBar>
      <ListFilterBar>
        <ListSearchBox
          value={state.search}
          onChange={state.setSearch}
          label={translate("payments.searchPlaceholder")}
          guide="payments.list.search"
        />
        <ToolbarDivider />
        <PeriodButton
          value={state.range}
          onChange={state.setRange}
          presets={LIST_PERIODS}
          guide="payments.list.date-range"
        />
        <StatusFilter controls={state} />
      </ListFilterBar>
      <PagedTable
        list={list}
        columns={paymentColumns(menuOf)}
        keyOf={({ kind, id }) => `${kind}:${id}`}
        rowProps={({ journalEntryId, number, documentNumber, partyName, status }) => ({
          named: number ?? documentNumber ?? partyName ?? "",
          className: classList("group cursor-default", status === "voided" && "opacity-60"),
          // Nothing for a payment without an entry in the books.
          onClick: journalEntryId ? () => openEntry(journalEntryId) : undefined,
          ...guideId("payments.list.row"),
        })}
        loadError={translate("payments.loadError")}
        empty={translate(tab !== "all" || state.isNarrowed ? "payments.emptyFiltered" : "payments.empty")}
        found={found}
        moreGuide="payments.list.load-more"
      />
      {entryId && (
        <VoucherViewModal key={entryId} entryId={entryId} onClose={() => setParams({}, { replace: true })} />
      )}
      {opened?.dialog === "new" && (
        <NewPaymentDialog
          {...rights}
          onClose={close}
          onPick={(target) => open({ dialog: "target", target })}
        />
      )}
      {opened?.dialog === "target" && <PaymentTargetDialog target={opened.target} onClose={close} />}
      {opened?.dialog === "edit" && <EditPaymentDialog payment={opened.payment} onClose={close} />}
    </>
  );
}

/** What can be done with a payment, and where it leads. */
function usePaymentMenu(
  rights: ReturnType<typeof usePaymentRights>,
  onEntry: (entryId: string) => void,
  onEdit: (payment: PaymentRow) => void,
) {
  const wayTo = useWayTo();
  // Builds an entry that goes to one of the given paths, named in order of preference. When
  // `wayTo` yields nothing to call, the result is empty too and the entry drops out of the menu.
  // For a supplier the edit page comes first and the ledger second, so someone who may only view
  // suppliers still gets a way in.
  const leading = (entry: Omit<MenuAction, "onSelect">, ...paths: string[]) => {
    const onSelect = wayTo(...paths);
    return onSelect && { ...entry, onSelect };
  };
  return (payment: PaymentRow): MenuEntry[] => {
    const { journalEntryId, documentId, partyType, partyId } = payment;
    // Each condition leaves either an entry or its own falsy value in the array. The order here is
    // the order in the menu: places to go first, then editing, then a separator before the two
    // entries that take the payment back.
    const entries: (MenuEntry | false | null | "" | undefined)[] = [
      journalEntryId && {
        label: translate("payments.rowView"),
        icon: "acctJournal",
        onSelect: () => onEntry(journalEntryId),
      },
      documentId &&
        leading(
          { label: translate("payments.rowOpenInvoice"), icon: "receipt" },
          BILLING_ROUTES.bill(documentId),
        ),
      partyId &&
        partyType === "customer" &&
        leading(
          { label: translate("payments.rowOpenCustomer"), icon: "customers" },
          CUSTOMER_PATHS.ledgerOf(partyId),
        ),
      partyId &&
        partyType === "supplier" &&
        leading(
          { label: translate("payments.rowOpenSupplier"), icon: "supplier" },
          SUPPLIER_ROUTES.edit(partyId),
          SUPPLIER_ROUTES.ledgerOf(partyId),
        ),
      rights.edits(payment) && {
        label: translate("payments.rowEdit"),
        icon: "edit",
        // Only reports the choice; the screen opens the edit dialog, since it owns the `opened`
        // state.
        onSelect: () => onEdit(payment),
      },
      (rights.voids(payment) || rights.deletes(payment)) && { kind: "separator" },
      rights.voids(payment) && {
        label: translate("payments.void.title"),
        icon: "trash",
        danger: true,
        // The `void` operator drops the promise on purpose: the dialog that asks for the reason
        // carries on by itself, and the menu does not wait for it.
        onSelect: () => void takeBackPayment(payment, "void"),
      },
      rights.deletes(payment) && {
        label: translate("payments.remove.title"),
        icon: "trash",
        danger: true,
        onSelect: () => void takeBackPayment(payment, "remove"),
      },
    ];
    // `typeof null` is "object" as well, so null needs its own test. An empty result is allowed,
    // and the table then shows no menu button for the row.
    return entries.filter((entry) => typeof entry === "object" && entry !== null);
  };
}

/**
 * Offers the status as a single choice. "all" is an ordinary value of this filter, and the list
 * query turns it into no status at all.
 */
const StatusFilter = ({ controls }: { controls: ReturnType<typeof useSavedFilters<PaymentFilters>> }) => (
  <FilterButton
    controls={controls}
    firstRow="status"
    guide="payments.list.filter"
    rows={({ status }, choose) => (
      <PickOneRow
        id="status"
        label={translate("words.status")}
        options={[
          { value: "all", label: translate("payments.statusAll") },
          { value: "active", label: translate("words.active"), dot: "var(--success-ink)" },
          { value: "voided", label: translate("words.voided"), dot: "var(--ink-3)" },
        ]}
        chosen={status}
        onChange={(chosen) => choose({ status: chosen })}
        guide="payments.list"
        chipsGuide="payments.list.status"
      />
    )}
  />
);

/** What this person may do with payments. The server has marked which ones allow it. */
function usePaymentRights() {
  const isPermitted = usePermissionChecker();
  // The shop's editing rule for payments limits editing and deleting separately. Voiding does not
  // depend on it.
  const rule = documentEditRuleFor(useSettings().billing.documentEditing, "payment");
  const canPay = isPermitted("accounting.payable.pay");
  // What editing and deleting have in common: the row must be marked editable, the person needs
  // the right to change issued payments, and for a payment to a supplier also the right to pay.
  // Without that last right a receipt can still be changed, but a supplier payment cannot.
  const changes = (row: PaymentRow) =>
    row.editable &&
    isPermitted("accounting.payment.edit_issued") &&
    (row.kind !== "supplier_payment" || canPay);
  return {
    canReceive: isPermitted("billing.payment.record"),
    canPay,
    // Voiding a supplier payment takes the right to pay suppliers; receipts, refunds and
    // collections take the right to void invoices. In both cases the row must be marked voidable.
    voids: (row: PaymentRow) =>
      row.voidable && (row.kind === "supplier_payment" ? canPay : isPermitted("billing.invoice.void")),
    edits: (row: PaymentRow) => rule.allowEdit && changes(row),
    deletes: (row: PaymentRow) => rule.allowDelete && changes(row),
  };
}
