import type { CommissionEntryResponse, CommissionEntryStatus } from "#shared/commerce/commission.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { TableCell, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { avatarColor, nameInitials } from "#ui/lib/avatar.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";

const COMMISSION_UNPAID_STATUSES: readonly CommissionEntryStatus[] = ["unpaid", "partly_paid"];

interface CommissionLedgerTableProps {
  list: { isPending: boolean; isError: boolean; error: unknown; refetch: () => unknown };
  entries: readonly CommissionEntryResponse[];
  isNarrowed: boolean;
  /** For those who may pay. */
  onPay: ((salespersonId: string) => void) | undefined;
}

export const CommissionLedgerTable = ({ list, entries, isNarrowed, onPay }: CommissionLedgerTableProps) => (
  <TableFrame
    rows="list"
    list={list}
    columns={8}
    isEmpty={entries.length === 0}
    loadError={translate("commission.ledger.loadError")}
    empty={
      isNarrowed ? (
        <ListNotice icon="commission" title={translate("commission.ledger.noResults")} />
      ) : (
        <ListNotice
          icon="commission"
          title={translate("commission.ledger.empty")}
          hint={translate("commission.ledger.emptyHint")}
        />
      )
    }
    heads={
      <>
        <TableHeadCell className="w-[8%]">{translate("commission.ledger.colDate")}</TableHeadCell>
        <TableHeadCell className="w-[20%]">{translate("commission.ledger.colSalesperson")}</TableHeadCell>
        <TableHeadCell className="w-[12%]">{translate("commission.ledger.colBill")}</TableHeadCell>
        <TableHeadCell>{translate("commission.ledger.colCustomer")}</TableHeadCell>
        <TableHeadCell align="right" className="w-[12%]">
          {translate("commission.ledger.colBillAmount")}
        </TableHeadCell>
        <TableHeadCell align="right" className="w-[9%]">
          {translate("commission.ledger.colRate")}
        </TableHeadCell>
        <TableHeadCell align="right" className="w-[12%]">
          {translate("commission.ledger.colCommission")}
        </TableHeadCell>
        <TableHeadCell className="w-24" />
      </>
    }
  >
    {entries.map((entry) => (
      <CommissionLedgerRow key={entry.id} entry={entry} onPay={onPay} />
    ))}
  </TableFrame>
);

const rate = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 1, maximumFractionDigits: 2 });

function rateText({ rateApplied, commissionAmount }: CommissionEntryResponse): string {
  if (rateApplied !== null) return `${rate.format(Number(rateApplied))}%`;
  return `${formatRupeesTrim(commissionAmount)} ${translate("commission.ledger.rateFlat").toLowerCase()}`;
}

interface CommissionLedgerRowProps {
  entry: CommissionEntryResponse;
  onPay: ((salespersonId: string) => void) | undefined;
}

function CommissionLedgerRow({ entry, onPay }: CommissionLedgerRowProps) {
  const { salespersonName: name } = entry;
  const isOpen = COMMISSION_UNPAID_STATUSES.includes(entry.status);
  return (
    <TableRow
      named={entry.billNumber ?? name ?? ""}
      className={classList("group", !isOpen && "opacity-65")}
      onKeyDown={walkFromRow}
    >
      <TableCell>{formatCellDate(entry.earnedAt)}</TableCell>
      <TableCell>
        {name ? (
          <span className="flex items-center gap-2">
            <span
              aria-hidden="true"
              className="inline-flex size-6 flex-none items-center justify-center rounded-full text-cap font-semibold text-on-accent"
              style={{ backgroundColor: avatarColor(name) }}
            >
              {nameInitials(name)}
            </span>
            <span className="truncate font-medium" title={name}>
              {name}
            </span>
          </span>
        ) : (
          "-"
        )}
      </TableCell>
      <TableCell className="input-mono">{entry.billNumber ?? "-"}</TableCell>
      <TableCell className="truncate" title={entry.customerName ?? undefined}>
        {entry.customerName ?? "-"}
      </TableCell>
      <TableCell align="right">{formatRupeesTrim(entry.basisAmount)}</TableCell>
      <TableCell align="right">{rateText(entry)}</TableCell>
      <TableCell align="right" className="font-medium">
        {formatRupeesTrim(entry.commissionAmount)}
      </TableCell>
      <TableCell align="right">
        {isOpen && onPay && (
          <Button
            type="button"
            variant="ghost"
            size="sm"
            title={fillPlaceholders(translate("commission.ledger.payRow"), { name: name ?? "-" })}
            className="opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:opacity-100"
            leftIcon={<Icon name="rupeeSign" />}
            onClick={() => onPay(entry.salespersonId)}
            {...guideId("commission.commission-ledger.pay-row-btn")}
          >
            {translate("commission.ledger.pay")}
          </Button>
        )}
      </TableCell>
    </TableRow>
  );
}
