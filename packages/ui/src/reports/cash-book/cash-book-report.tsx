import { useState } from "react";
import type { CashBookAccount, CashBookResponse } from "#shared/reports/cash-statements.ts";
import { VoucherViewModal } from "#ui/accounting/entry/voucher-view-modal.tsx";
import { fetchWholeCashBook, useCashBookPages } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListFooter } from "#ui/kit/list/bars.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { LoadMoreButton } from "#ui/kit/list/load-more-footer.tsx";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BOOK_PERIOD_PRESETS, DateRangeButton, useReportPeriod } from "../frame/controls.tsx";
import { KpiCard, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { ReportBody, TableCard } from "../frame/table-card.tsx";
import { formatSignedRupees } from "../statements/amounts.ts";
import { BranchScopeNote } from "../statements/notices.tsx";
import { cashBookExport } from "./cash-book.ts";
import { CashBookTable } from "./cash-book-table.tsx";

/** The day book of one cash or bank account. */
export function CashBankBook() {
  const [accountId, setAccountId] = useLeftState<string | null>("cash-book.account", null);
  const { range, button } = useReportPeriod("cash-book", "month");
  const [openEntry, setOpenEntry] = useState<string | null>(null);
  const canOpen = usePermission("accounting.view");
  const { from, to } = range;
  const read = useCashBookPages({ accountId, from, to });
  // The page read last: its figures hold what came in since the first.
  const book = read.data?.pages.at(-1);
  const [lastBook, setLastBook] = useState<CashBookResponse>();
  if (book && book !== lastBook) setLastBook(book);

  // While another book is on the way, the picker stays and keeps the focus.
  const accounts = lastBook?.accounts ?? [];
  const account = book?.account ?? accounts.find(({ id }) => id === accountId) ?? lastBook?.account;
  const isBank = account !== undefined && account.kind !== "cash";
  const subtitle = account ? `${account.name} · ${formatCompactDateSpan(from, to)}` : "";
  return (
    <ReportFrame
      title={translate(isBank ? "reports.cb.bankTitle" : "reports.cb.title")}
      subtitle={subtitle}
      file={
        book &&
        (async () => ({
          fileBase: isBank ? "bank-book" : "cash-book",
          table: cashBookExport(await fetchWholeCashBook({ accountId: book.account.id, from, to })),
        }))
      }
      controls={
        <>
          {account && <MoneyAccountSelect account={account} accounts={accounts} onChange={setAccountId} />}
          <DateRangeButton {...button} presets={BOOK_PERIOD_PRESETS} guide="reports.cb.date-range" />
        </>
      }
      summary={
        <>
          <BranchScopeNote guide="reports.cb.branch-scope" />
          {book && <CashBookFigures book={book} />}
        </>
      }
      guide="reports.cb"
    >
      <ReportBody read={read} keepsLast>
        {({ pages }) => (
          <TableCard
            footer={
              read.hasNextPage && (
                <ListFooter className="justify-center">
                  <LoadMoreButton list={read} />
                </ListFooter>
              )
            }
            guide="reports.cb.table"
          >
            {book && (
              <CashBookTable
                book={book}
                rows={pages.flatMap(({ rows }) => rows)}
                onOpen={canOpen ? setOpenEntry : undefined}
              />
            )}
          </TableCard>
        )}
      </ReportBody>
      {openEntry && <VoucherViewModal entryId={openEntry} onClose={() => setOpenEntry(null)} />}
    </ReportFrame>
  );
}

interface MoneyAccountSelectProps {
  account: CashBookAccount;
  accounts: readonly CashBookAccount[];
  onChange: (accountId: string) => void;
}

const MoneyAccountSelect = ({ account, accounts, onChange }: MoneyAccountSelectProps) => (
  <SelectDropdown
    ariaLabel={translate("reports.cb.account")}
    value={account.id}
    onChange={onChange}
    options={accounts.map(({ id, name, kind }) => ({
      value: id,
      label: name,
      hint: translate(kind === "cash" ? "reports.cb.kindCash" : "reports.cb.kindBank"),
    }))}
    className="h-7! w-55!"
    guide="reports.cb.account"
  />
);

const CashBookFigures = ({ book }: { book: CashBookResponse }) => (
  <ReportKpiGrid>
    <KpiCard
      label={translate("reports.cb.opening")}
      value={formatSignedRupees(book.opening)}
      guide="reports.cb.metric-opening"
    />
    <KpiCard
      label={translate("reports.cb.receipts")}
      value={formatRupees(book.totalReceipts)}
      guide="reports.cb.metric-receipts"
    />
    <KpiCard
      label={translate("reports.cb.payments")}
      value={formatRupees(book.totalPayments)}
      guide="reports.cb.metric-payments"
    />
    <KpiCard
      main
      label={translate("reports.cb.closing")}
      value={formatSignedRupees(book.closing)}
      guide="reports.cb.metric-closing"
    />
  </ReportKpiGrid>
);
