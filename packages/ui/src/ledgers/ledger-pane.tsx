import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { Plate } from "#ui/kit/figures/plate.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import {
  Table,
  TableBody,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { avatarColor } from "#ui/lib/avatar.ts";
import { unsignedRupees } from "./amounts.tsx";

interface LedgerPaneProps {
  /** Nothing until the first statement is there. */
  party: { name: string; contact: string; balance: string; balanceLabel: string } | undefined;
  /** The statement of the period that was chosen last. */
  read: { data: object | undefined; error: Error | null; refetch: () => unknown };
  period: DateRangeValue;
  onPeriod: (period: DateRangeValue) => void;
  typeFilter: ReactNode;
  /** What can be done with the statement in sight. */
  actions: ReactNode;
  guide: string;
  children: ReactNode;
}

/** One party's statement, under whose it is and what is owed. */
export function LedgerPane(props: LedgerPaneProps) {
  const { party, read, period, onPeriod, typeFilter, actions, guide, children } = props;
  const isCurrent = read.data !== undefined;
  const hasFailed = read.error !== null && !isCurrent;
  return (
    <section className="flex min-w-0 flex-1 flex-col">
      <header className="flex h-15 flex-none items-center gap-3 px-4">
        {party && (
          <>
            <Avatar name={party.name} colour={avatarColor(party.name)} />
            <div className="min-w-0 flex-1">
              <h2 className="truncate text-title font-semibold" title={party.name}>
                {party.name}
              </h2>
              <p className="truncate text-label text-ink-3">{party.contact}</p>
            </div>
            {!hasFailed && (
              <Plate inline label={party.balanceLabel} amount={unsignedRupees(party.balance).slice(1)} />
            )}
          </>
        )}
      </header>
      <div className="flex min-h-10.5 flex-none flex-wrap items-center gap-2 border-b border-line px-4 py-1">
        <PeriodButton value={period} onChange={onPeriod} guide={`${guide}.date-range`} />
        {typeFilter}
        <fieldset disabled={!isCurrent} className="ml-auto flex items-center gap-2">
          {!hasFailed && actions}
        </fieldset>
      </div>
      {hasFailed && <LoadFailed {...read} title={translate("ledger.loadError")} />}
      {!hasFailed && !party && <StatementSkeleton />}
      {!hasFailed && party && (
        // The last statement stays until the next is there, and pales when that takes its time.
        <div
          aria-busy={!isCurrent}
          className={classList(
            "flex min-h-0 flex-1 flex-col",
            !isCurrent && "opacity-50 transition-opacity delay-300",
          )}
        >
          {children}
        </div>
      )}
    </section>
  );
}

const COLUMNS = ["date", "reference", "description", "debit", "credit", "balance"] as const;

const StatementSkeleton = () => (
  <TableScroll>
    <Table className="table-fixed [--row-height:2.625rem]">
      <TableHead>
        <tr>
          {COLUMNS.map((column) => (
            <TableHeadCell key={column}>{translate(`reports.stmt.col.${column}`)}</TableHeadCell>
          ))}
        </tr>
      </TableHead>
      <TableBody>
        <TableSkeletonRows cols={COLUMNS.length} />
      </TableBody>
    </Table>
  </TableScroll>
);
