/*
 * Offers the invoices, purchase orders, customers or suppliers that a new payment can be for, and
 * turns the clicked row into a `PaymentTarget`. Each list reads by the search text and hands its
 * rows to a common frame, which chooses between the rows, the pending or failed state and the
 * empty text. The frame takes missing `data` as "not known yet", so a list must withhold it until
 * an empty result can be believed.
 */
import { type ReactNode, useEffect } from "react";
import type { BillResponse } from "#shared/commerce/bills.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { PayableRow } from "#shared/reports/party-balances.ts";
import { api } from "#ui/api/endpoints.ts";
import { useBillList } from "#ui/data/bills.ts";
import { useCustomerList } from "#ui/data/customers.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { usePurchaseOrders } from "#ui/data/purchasing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

/** What money is paid for. */
export type PaymentTarget =
  | { kind: "invoice"; bill: Pick<BillResponse, "id" | "billNumber" | "customerName" | "total"> }
  | { kind: "purchase"; order: PurchaseOrderResponse }
  | { kind: "customer"; id: string; name: string; due?: string }
  | { kind: "supplier"; supplier: PayableRow };

interface PickListProps {
  search: string;
  onPick: (target: PaymentTarget) => void;
}

/**
 * Nothing here loads a second page, so an invoice beyond this many is reached by searching.
 */
const INVOICE_PICK_LIMIT = 25;
/**
 * How many unpaid orders are enough to stop looking further. It is no cap: whatever the loaded
 * pages hold is shown.
 */
const PURCHASE_PICK_LIMIT = 25;

/**
 * An empty search is left out of the query instead of being sent as an empty text.
 */
const sought = (search: string) => (search ? { search } : {});
const due = (amount: string) => translate("payments.new.due", { amount: formatRupees(amount) });

export function InvoicePickList({ search, onPick }: PickListProps) {
  // The query itself asks for finalized invoices with something due, so the rows need no filter
  // afterwards.
  const list = useBillList({
    status: "finalized",
    dueBand: "has-due",
    limit: INVOICE_PICK_LIMIT,
    ...sought(search),
  });
  return (
    <PickListFrame list={list} emptyText={translate("payments.new.noneInvoice")}>
      {(list.data?.pages.flatMap(({ items }) => items) ?? []).map((bill) => (
        <PickRow
          key={bill.id}
          title={bill.billNumber ?? "-"}
          sub={bill.customerName ?? translate("words.walkIn")}
          right={due(bill.balanceDue)}
          onClick={() => onPick({ kind: "invoice", bill })}
        />
      ))}
    </PickListFrame>
  );
}

export function PurchasePickList({ search, onPick }: PickListProps) {
  const list = usePurchaseOrders(sought(search));
  const { hasNextPage, isFetching, isError, fetchNextPage } = list;
  const orders = list.data?.pages.flatMap(({ items }) => items) ?? [];
  // An order is owed for what has arrived of it.
  const unpaid = orders.filter(
    ({ balance, paymentStatus }) => paymentStatus !== null && paymentStatus !== "paid" && Number(balance) > 0,
  );
  // The newest orders may all be paid, and older ones not.
  const looksFurther = unpaid.length < PURCHASE_PICK_LIMIT && hasNextPage && !isError;
  // Loads page after page until 25 unpaid orders are found, no page is left or a read fails. If
  // the first page holds 10 unpaid ones, the next is fetched once `isFetching` turns false, which
  // runs this effect again. Without the `isFetching` test a second request could start during the
  // first, and without `isError` in `looksFurther` a failing read would be repeated endlessly.
  useEffect(() => {
    if (looksFurther && !isFetching) void fetchNextPage();
  }, [looksFurther, isFetching, fetchNextPage]);
  // Withholding `data` keeps the frame from saying there is nothing to pay while older pages are
  // still unread or could not be read. Unpaid orders already found are shown meanwhile.
  return (
    <PickListFrame
      list={{ ...list, data: looksFurther || isError ? undefined : list.data }}
      emptyText={translate("payments.new.nonePurchase")}
    >
      {unpaid.map((order) => (
        <PickRow
          key={order.id}
          title={order.poNumber}
          sub={order.supplierName}
          right={due(order.balance)}
          onClick={() => onPick({ kind: "purchase", order })}
        />
      ))}
    </PickListFrame>
  );
}

export function CustomerPickList({ search, onPick }: PickListProps) {
  // Customers who owe nothing stay in the list and can be picked; only the amount at the right is
  // left out for them.
  const list = useCustomerList(sought(search));
  return (
    <PickListFrame list={list} emptyText={translate("payments.new.noneCustomer")}>
      {(list.data?.pages.flatMap(({ items }) => items) ?? []).map(({ id, name, phone, balanceDue }) => (
        <PickRow
          key={id}
          title={name}
          sub={phone}
          right={
            Number(balanceDue) > 0
              ? translate("payments.new.owed", { amount: formatRupees(balanceDue) })
              : null
          }
          onClick={() => onPick({ kind: "customer", id, name })}
        />
      ))}
    </PickListFrame>
  );
}

export function SupplierPickList({ search, onPick }: PickListProps) {
  const list = useReadAnswer(api.accounting.payables, sought(search));
  // No name of an earlier search may be taken.
  const data = list.isCurrent ? list.data?.rows : undefined;
  // Amounts are strings, hence `Number`: a payable of "0.00" is dropped. If that drops every row,
  // `data` is still an array, so the empty text appears and not the pending state.
  return (
    <PickListFrame list={{ ...list, data }} emptyText={translate("payments.new.noneSupplier")}>
      {(data ?? [])
        .filter(({ payable }) => Number(payable) > 0)
        .map((supplier) => (
          <PickRow
            key={supplier.supplierId}
            title={supplier.supplierName}
            sub={supplier.gstin}
            right={due(supplier.payable)}
            onClick={() => onPick({ kind: "supplier", supplier })}
          />
        ))}
    </PickListFrame>
  );
}

interface PickListFrameProps {
  /**
   * Only whether `data` is there matters to the frame, not its shape. An empty array counts as
   * there.
   */
  list: { data?: unknown; error: unknown; refetch: () => unknown };
  emptyText: string;
  children: readonly ReactNode[];
}

function PickListFrame({ list, emptyText, children }: PickListFrameProps) {
  // Rows come before everything else, so those already found stay visible even when a later read
  // is running or has failed.
  if (children.length > 0) return children;
  if (!list.data) return <RowsPending {...list} title={translate("payments.new.loadError")} />;
  return <p className="py-4 text-ink-3">{emptyText}</p>;
}

interface PickRowProps {
  title: string;
  sub?: string | null;
  right?: string | null;
  onClick: () => void;
}

const PickRow = ({ title, sub, right, onClick }: PickRowProps) => (
  <PlainButton
    data-kb-row=""
    className="flex h-11 w-full items-center gap-3 border-b border-line-soft px-2 text-left hover:bg-hover focus-visible:-outline-offset-2"
    onClick={onClick}
    guide="payments.new.pick-row"
  >
    <span className="min-w-0 flex-1">
      <span className="block truncate font-medium">{title}</span>
      {sub && <span className="block truncate text-label text-ink-3">{sub}</span>}
    </span>
    {right && <span className="text-ink-2">{right}</span>}
  </PlainButton>
);
