import type { ComponentProps } from "react";
import type { PurchaseOrderStatus } from "#shared/commerce/purchase-orders.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatIsoDate } from "#ui/kit/dates/shown-dates.ts";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { ProfileNote, ProfileSpinner } from "#ui/parties/profile.tsx";
import { useSupplierOrders } from "./queries.ts";

const TONES: Record<PurchaseOrderStatus, ComponentProps<typeof ToneBadge>["tone"]> = {
  draft: "neutral",
  sent: "accent",
  partial: "warning",
  received: "success",
  cancelled: "error",
};

/** What was ordered from a supplier, the newest first. */
export function SupplierOrders({ supplierId }: { supplierId: string }) {
  const { data, isPending } = useSupplierOrders(supplierId);
  if (isPending) return <ProfileSpinner />;
  if (!data?.items.length) return <ProfileNote>{translate("suppliers.viewModal.noOrders")}</ProfileNote>;
  return (
    <TableScroll className="flex-1">
      <Table rows="compact" className="table-fixed">
        <TableHead>
          <tr>
            <TableHeadCell>{translate("suppliers.viewModal.poNumber")}</TableHeadCell>
            <TableHeadCell className="w-36">{translate("suppliers.viewModal.date")}</TableHeadCell>
            <TableHeadCell className="w-44">{translate("suppliers.viewModal.status")}</TableHeadCell>
            <TableHeadCell align="right" className="w-24">
              {translate("suppliers.viewModal.items")}
            </TableHeadCell>
            <TableHeadCell align="right" className="w-36">
              {translate("suppliers.viewModal.value")}
            </TableHeadCell>
          </tr>
        </TableHead>
        <TableBody>
          {data.items.map(({ id, poNumber, poDate, status, lines, total }) => (
            <TableRow key={id}>
              <TableCell className="input-mono font-medium">{poNumber}</TableCell>
              <TableCell>{formatIsoDate(poDate)}</TableCell>
              <TableCell>
                <ToneBadge tone={TONES[status]}>
                  {translate(`suppliers.viewModal.orderStatus.${status}`)}
                </ToneBadge>
              </TableCell>
              <TableCell align="right">{lines.length}</TableCell>
              <TableCell align="right" className="font-medium">
                {formatRupeesTrim(total)}
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </TableScroll>
  );
}
