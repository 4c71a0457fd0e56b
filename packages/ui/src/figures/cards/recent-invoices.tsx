/*
 * Lists recent bills in a compact table where each row opens its bill. The rows are drawn in the
 * order they are handed in. The payment state is worked out by `paymentStateOf` from the total and
 * the amount paid, and its result picks both the tone and the text of the chip.
 */
import { useNavigate } from "react-router";
import type { DashboardRecentBill } from "#shared/reports/dashboards.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatRecentTime } from "#ui/kit/dates/shown-dates.ts";
import { OpenableRow } from "#ui/kit/list/openable-row.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableScroll } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { SectionNote } from "../card-section.tsx";
import { paymentMethodLabel } from "../labels.ts";
import { paymentStateOf } from "../short-lists.ts";

/**
 * The keys are the states themselves: `PaymentStateChip` takes its type from them and builds
 * `dashboard.status_paid` and the like, so a new state needs a tone here and a translation. `as
 * const` keeps the tones as literals instead of plain strings.
 */
const PAYMENT_STATE_TONES = { paid: "success", partial: "warning", due: "error" } as const;

export const PaymentStateChip = ({ state }: { state: keyof typeof PAYMENT_STATE_TONES }) => (
  <ToneBadge tone={PAYMENT_STATE_TONES[state]}>{translate(`dashboard.status_${state}`)}</ToneBadge>
);

/** The bills made last. */
export function RecentInvoicesTable({ rows }: { rows: readonly DashboardRecentBill[] }) {
  // The hook has to run before the early return, so that it is called on each render, with rows or
  // without.
  const navigate = useNavigate();
  // Past this point gaps are filled cell by cell: no bill number or payment method gives a dash,
  // and no customer name gives the walk-in label, without a tooltip.
  if (rows.length === 0) return <SectionNote flush>{translate("dashboard.noBillsYet")}</SectionNote>;
  return (
    <TableScroll className="border-t border-line">
      <Table rows="compact">
        <TableHead>
          <tr>
            <TableHeadCell>{translate("dashboard.colInvoice")}</TableHeadCell>
            <TableHeadCell className="w-1/3">{translate("words.customer")}</TableHeadCell>
            <TableHeadCell align="right">{translate("words.amount")}</TableHeadCell>
            <TableHeadCell>{translate("dashboard.colMode")}</TableHeadCell>
            <TableHeadCell>{translate("dashboard.colTime")}</TableHeadCell>
            <TableHeadCell>{translate("words.status")}</TableHeadCell>
          </tr>
        </TableHead>
        <TableBody>
          {rows.map((row) => (
            <OpenableRow key={row.id} onOpen={() => void navigate(BILLING_ROUTES.bill(row.id))}>
              <TableCell className="font-medium">{row.billNumber ?? "—"}</TableCell>
              <TableCell className="max-w-0" title={row.customerName ?? undefined}>
                {row.customerName ?? translate("words.walkIn")}
              </TableCell>
              <TableCell align="right" className="font-medium">
                {formatRupees(row.total)}
              </TableCell>
              <TableCell className="text-ink-2">
                {row.paymentMethod ? paymentMethodLabel(row.paymentMethod) : "—"}
              </TableCell>
              <TableCell className="text-ink-2">{formatRecentTime(row.finalizedAt)}</TableCell>
              <TableCell>
                <PaymentStateChip state={paymentStateOf(row.total, row.amountPaid)} />
              </TableCell>
            </OpenableRow>
          ))}
        </TableBody>
      </Table>
    </TableScroll>
  );
}
