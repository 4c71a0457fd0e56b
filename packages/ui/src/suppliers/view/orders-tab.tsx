/*
 * Reads the purchase orders of one supplier and lists them, with a quick view for the one that is
 * pressed. Missing data, whether still on its way or refused, leads to the pending panel with its
 * retry; an empty list leads to a note; anything else to the table. The opened order is the only
 * state declared here.
 */
import { useState } from "react";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { OpenableRow } from "#ui/kit/list/openable-row.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableScroll } from "#ui/kit/list/table.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { ProfileNote } from "#ui/kit/record/profile.tsx";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { PurchaseOrderQuickView } from "#ui/purchasing/orders/quick-view.tsx";
import { PurchaseOrderStatusPill } from "#ui/purchasing/status-pills.tsx";

/** What was ordered from a supplier, the newest first. */
export function SupplierOrders({ supplierId }: { supplierId: string }) {
  const { data, error, refetch } = useRead(api.purchasing.ordersFrom, supplierId);
  // Holds the order itself and not its id, so the quick view shows the row as it was when pressed,
  // even if the list is read again meanwhile. Null means that none is open.
  const [opened, open] = useState<PurchaseOrderResponse | null>(null);
  // Asks for data and not for the error: an error that comes along with data does not take the
  // table away.
  if (!data) {
    return <DetailPending error={error} title={translate("purchasing.list.loadError")} refetch={refetch} />;
  }
  const orders = data.items;
  // Reached only with an answer in hand, so a failed read is never told as a supplier without
  // orders.
  if (orders.length === 0) return <ProfileNote>{translate("suppliers.viewModal.noOrders")}</ProfileNote>;
  // With a fixed table layout the head cells set the widths, and the order number takes what the
  // other four columns leave. The items column counts the lines of an order, not the quantities on
  // them. The quick view stays mounted and is driven by the order or null it is given.
  return (
    <TableScroll className="flex-1">
      <Table rows="compact" className="table-fixed">
        <TableHead>
          <tr>
            <TableHeadCell>{translate("suppliers.viewModal.poNumber")}</TableHeadCell>
            <TableHeadCell className="w-36">{translate("words.date")}</TableHeadCell>
            <TableHeadCell className="w-44">{translate("words.status")}</TableHeadCell>
            <TableHeadCell align="right" className="w-24">
              {translate("words.items")}
            </TableHeadCell>
            <TableHeadCell align="right" className="w-36">
              {translate("words.value")}
            </TableHeadCell>
          </tr>
        </TableHead>
        <TableBody>
          {orders.map((order) => (
            <OpenableRow key={order.id} onOpen={() => open(order)} guide="suppliers.supplier-modal.po-row">
              <TableCell className="input-mono font-medium">{order.poNumber}</TableCell>
              <TableCell>{formatDayMonthYear(order.poDate)}</TableCell>
              <TableCell>
                <PurchaseOrderStatusPill status={order.status} />
              </TableCell>
              <TableCell align="right">{order.lines.length}</TableCell>
              <TableCell align="right" className="font-medium">
                {formatRupeesTrim(order.total)}
              </TableCell>
            </OpenableRow>
          ))}
        </TableBody>
      </Table>
      <PurchaseOrderQuickView order={opened} onClose={() => open(null)} />
    </TableScroll>
  );
}
