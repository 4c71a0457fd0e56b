/*
 * Draws the rows of the commission ledger, with a pay button on those that still have something to
 * pay. The fixed columns are built once, and the pay column is added on each render because it
 * needs the caller's handler. Whether an entry is open decides both its fading and its button.
 * Loading and errors are left to ColumnFrame, which gets the list's state.
 */
import type { CommissionEntryResponse, CommissionEntryStatus } from "#shared/commerce/commission.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ColumnFrame } from "#ui/kit/list/column-frame.tsx";
import type { Column } from "#ui/kit/list/columns.tsx";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { SEEN_ON_ROW } from "#ui/kit/list/row-actions-cell.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";

/**
 * A partly paid entry stays open, so it can still be paid and is not faded.
 */
const COMMISSION_UNPAID_STATUSES: readonly CommissionEntryStatus[] = ["unpaid", "partly_paid"];

interface CommissionLedgerTableProps {
  list: { isPending: boolean; isError: boolean; error: unknown; refetch: () => unknown };
  entries: readonly CommissionEntryResponse[];
  /**
   * Chooses between "no results" and the first-use notice when there are no entries.
   */
  isNarrowed: boolean;
  /** For those who may pay. */
  onPay: ((salespersonId: string) => void) | undefined;
}

/**
 * Keeps at least one decimal and at most two: 5 gives "5.0" and 7.256 gives "7.26".
 */
const rate = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 1, maximumFractionDigits: 2 });

function rateText({ rateApplied, commissionAmount }: CommissionEntryResponse): string {
  // Null alone means that there is no percentage; a rate of zero still prints as "0.0%".
  if (rateApplied !== null) return `${rate.format(Number(rateApplied))}%`;
  // Without a percentage, the commission itself is shown as the rate, followed by the word for
  // flat in lower case.
  return `${formatRupeesTrim(commissionAmount)} ${translate("commission.ledger.rateFlat").toLowerCase()}`;
}

/**
 * Labels are translated once, when the module loads, and not again on render.
 */
const COLUMNS: readonly Column<CommissionEntryResponse>[] = [
  {
    label: translate("words.date"),
    width: 70,
    cell: (entry) => formatCellDate(entry.earnedAt),
  },
  {
    label: translate("words.salesperson"),
    width: 150,
    cell: ({ salespersonName: name }) =>
      name ? (
        <span className="flex items-center gap-2">
          <Avatar className="size-6 text-cap" name={name} />
          <span className="truncate font-medium" title={name}>
            {name}
          </span>
        </span>
      ) : (
        "-"
      ),
  },
  {
    label: translate("commission.ledger.colBill"),
    width: 116,
    look: "input-mono",
    cell: (entry) => entry.billNumber ?? "-",
  },
  {
    label: translate("words.customer"),
    width: 116,
    look: "truncate",
    title: (entry) => entry.customerName,
    cell: (entry) => entry.customerName ?? "-",
  },
  {
    label: translate("commission.ledger.colBillAmount"),
    width: 90,
    isAmount: true,
    cell: (entry) => formatRupeesTrim(entry.basisAmount),
  },
  { label: translate("commission.ledger.colRate"), width: 80, isAmount: true, cell: rateText },
  {
    label: translate("words.commission"),
    width: 90,
    isAmount: true,
    look: "font-medium",
    cell: (entry) => formatRupeesTrim(entry.commissionAmount),
  },
];

/**
 * Shared by the row's look and its pay button, so a faded row has no button.
 */
const isOpen = ({ status }: CommissionEntryResponse) => COMMISSION_UNPAID_STATUSES.includes(status);

/**
 * A row is named by its bill number, then by the salesperson, and by an empty string if it has
 * neither.
 */
export const CommissionLedgerTable = ({ list, entries, isNarrowed, onPay }: CommissionLedgerTableProps) => (
  <ColumnFrame
    rows="list"
    list={list}
    data={entries}
    keyOf={({ id }) => id}
    rowProps={(entry) => ({
      named: entry.billNumber ?? entry.salespersonName ?? "",
      className: classList("group", !isOpen(entry) && "opacity-65"),
      onKeyDown: walkFromRow,
    })}
    columns={[
      ...COLUMNS,
      {
        label: "",
        width: 80,
        isAmount: true,
        // Needs both an open entry and a handler. It hands over the salesperson's id, not the
        // entry's, so the dialog opens for the person and not for this one bill.
        cell: (entry) =>
          isOpen(entry) &&
          onPay && (
            <Button
              variant="ghost"
              size="sm"
              title={translate("commission.ledger.payRow", { name: entry.salespersonName ?? "-" })}
              className={SEEN_ON_ROW}
              icon="rupeeSign"
              onClick={() => onPay(entry.salespersonId)}
              guide="commission.commission-ledger.pay-row-btn"
            >
              {translate("commission.ledger.pay")}
            </Button>
          ),
      },
    ]}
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
  />
);
