import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Plate } from "#ui/kit/figures/plate.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import {
  Table,
  TableBody,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { avatarColor } from "#ui/lib/avatar.ts";
import { PartyAvatar } from "#ui/parties/avatar.tsx";
import { unsignedRupees } from "./amounts.tsx";

interface LedgerPaneProps {
  /** Nothing until the first statement is there. */
  party: { name: string; contact: string; balance: string; balanceLabel: string } | undefined;
  /** What chooses the rows. */
  controls: ReactNode;
  /** What can be done with the statement in sight. */
  actions: ReactNode;
  /** The statement in sight is the one asked for. */
  isCurrent: boolean;
  error: Error | null;
  onRetry: () => void;
  children: ReactNode;
}

/** One party's statement under whose it is and what is owed. */
export function LedgerPane(props: LedgerPaneProps) {
  const { party, controls, actions, isCurrent, error, onRetry, children } = props;
  return (
    <section className="flex min-w-0 flex-1 flex-col">
      <header className="flex h-15 flex-none items-center gap-3 px-4">
        {party && (
          <>
            <PartyAvatar name={party.name} colour={avatarColor(party.name)} />
            <div className="min-w-0 flex-1">
              <h2 className="truncate text-title font-semibold" title={party.name}>
                {party.name}
              </h2>
              <p className="truncate text-label text-ink-3">{party.contact}</p>
            </div>
            <Plate inline label={party.balanceLabel} amount={unsignedRupees(party.balance).slice(1)} />
          </>
        )}
      </header>
      <div className="flex min-h-10.5 flex-none flex-wrap items-center gap-2 border-b border-line px-4 py-1">
        {controls}
        <span className="flex-1" />
        <fieldset disabled={!isCurrent} className="contents">
          {!error && actions}
        </fieldset>
      </div>
      {error ? (
        <ListNotice failed title={translate("ledger.loadError")}>
          <Button type="button" variant="ghost" onClick={onRetry}>
            {translate("common.retry")}
          </Button>
        </ListNotice>
      ) : party ? (
        <div
          aria-busy={!isCurrent}
          className={classList(
            "flex min-h-0 flex-1 flex-col",
            !isCurrent && "opacity-50 transition-opacity delay-300",
          )}
        >
          {children}
        </div>
      ) : (
        <StatementSkeleton />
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

/** In place of the rows. */
export const NoRowsOfKind = () => <p className="px-4 py-6 text-ink-3">{translate("ledger.filter.empty")}</p>;
