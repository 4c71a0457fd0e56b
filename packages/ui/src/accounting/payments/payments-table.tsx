import type { PaymentRow } from "#shared/commerce/payments.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TableCell, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import type { MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { paymentMethodName } from "#ui/lib/payment-method-name.ts";

export const PAYMENT_COLUMNS = 8;
/** Where room is short, who has paid is needed more than how. */
const METHOD_ROOM = "@max-[58rem]:hidden";

export const PaymentHeads = () => (
  <>
    <TableHeadCell className="w-28">{translate("payments.colDate")}</TableHeadCell>
    <TableHeadCell className="w-32">{translate("payments.colNumber")}</TableHeadCell>
    <TableHeadCell>{translate("payments.colParty")}</TableHeadCell>
    <TableHeadCell className="w-50 @max-[58rem]:w-38">{translate("payments.colType")}</TableHeadCell>
    <TableHeadCell className="w-33">{translate("payments.colAgainst")}</TableHeadCell>
    <TableHeadCell className={classList("w-32", METHOD_ROOM)}>
      {translate("payments.colMethod")}
    </TableHeadCell>
    <TableHeadCell align="right" className="w-33">
      {translate("payments.colAmount")}
    </TableHeadCell>
    <TableHeadCell className="w-14" />
  </>
);

interface PaymentTableRowProps {
  payment: PaymentRow;
  menu: readonly MenuEntry[];
  /** Nothing for a payment without an entry in the books. */
  onOpen: (() => void) | undefined;
}

export function PaymentTableRow({ payment, menu, onOpen }: PaymentTableRowProps) {
  const { kind, number, partyName, documentNumber, direction, edited } = payment;
  const isVoided = payment.status === "voided";
  const against = documentNumber ?? (kind === "receipt" ? translate("payments.onAccount") : "-");
  return (
    <TableRow
      named={number ?? documentNumber ?? partyName ?? ""}
      className={classList("group cursor-default", isVoided && "opacity-60")}
      onClick={onOpen}
      {...guideId("payments.list.row")}
    >
      <TableCell className="text-ink-2">{formatDayMonthYear(payment.date)}</TableCell>
      <TableCell title={number ?? undefined} className="input-mono font-medium">
        {number ?? "-"}
      </TableCell>
      <TableCell title={partyName ?? undefined}>{partyName ?? translate("payments.walkIn")}</TableCell>
      <TableCell>
        <span className="flex gap-1.5">
          <ToneBadge>{translate(`payments.kind.${kind}`)}</ToneBadge>
          {isVoided && <ToneBadge tone="error">{translate("payments.voidedBadge")}</ToneBadge>}
          {edited && !isVoided && <ToneBadge tone="warning">{translate("payments.editedBadge")}</ToneBadge>}
        </span>
      </TableCell>
      <TableCell title={against} className={documentNumber ? "input-mono" : "text-ink-3"}>
        {against}
      </TableCell>
      <TableCell className={classList("text-ink-2", METHOD_ROOM)}>
        {paymentMethodName(payment.method)}
      </TableCell>
      <TableCell align="right" className={classList("font-semibold", isVoided && "line-through")}>
        {direction === "in" ? "+" : "−"}
        {formatRupees(payment.amount)}
      </TableCell>
      <TableCell align="right" onClick={(event) => event.stopPropagation()}>
        {menu.length > 0 && (
          <span className="opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:opacity-100">
            <RowMenu items={menu} guide="payments.list.row-more" />
          </span>
        )}
      </TableCell>
    </TableRow>
  );
}
