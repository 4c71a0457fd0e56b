/*
 * Shows one party's statement for a chosen period, with a filter by kind, a choice of columns, and
 * actions for payment, sharing, export and print. The period goes through useDateRange into the
 * caller's useStatement; the answer is narrowed by keep and then handed to table and, on demand,
 * to file, so screen, export and print work from the same rows. Statement shape, kinds, columns
 * and payment dialog come from the caller, while what differs between customers and suppliers is
 * looked up in SIDES. An earlier answer may stay in view while a new one is awaited, but the
 * actions are disabled meanwhile.
 */
import type { UseQueryResult } from "@tanstack/react-query";
import { type ComponentProps, type ReactNode, useState } from "react";
import { businessToday, formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { PartySide } from "#ui/data/counterparty.ts";
import { useDateRange } from "#ui/data/day.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { useExport } from "#ui/export/use-export.ts";
import { usePrintTable } from "#ui/export/use-print-table.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { exportMenuGroup } from "#ui/kit/list/export-formats.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import {
  Table,
  TableBody,
  TableHead,
  TableHeadCell,
  TableScroll,
  TableSkeletonRows,
} from "#ui/kit/list/table.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import type { MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { isZeroAmount } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { unsignedRupees } from "./amounts.tsx";
import { ShareLedgerButton } from "./share-button.tsx";
import { TypeFilter } from "./type-filter.tsx";
import { ledgerFixedColumns, useLedgerColumns } from "./use-ledger-columns.ts";

/**
 * Money due is a debit for a customer and a credit for a supplier, so a closing balance of the
 * opposite sense takes aheadLabel. Each guide is a prefix to which the controls add their own
 * ending, as in "ledger.customer-ledger.share".
 */
const SIDES = {
  customer: {
    guide: "ledger.customer-ledger",
    paymentRight: "billing.payment.record",
    owed: { sense: "dr", label: "ledger.outstanding" },
    aheadLabel: "ledger.inCredit",
  },
  supplier: {
    guide: "ledger.supplier-ledger",
    paymentRight: "accounting.payable.pay",
    owed: { sense: "cr", label: "ledger.supplier.payable" },
    aheadLabel: "ledger.supplier.advance",
  },
} as const;

/**
 * The least a statement must carry for balanceLabel and the header. A caller's statement may hold
 * more, and the type parameter keeps those fields visible to keep, file and table.
 */
interface ShownStatement {
  period: { to: string };
  closingBalance: string;
  closingSense: "dr" | "cr";
}

interface LedgerViewProps<Statement extends ShownStatement, Kind extends string, Column extends string> {
  side: PartySide;
  id: string;
  /**
   * A hook passed as a prop and called on every render of the view, so the same hook must be given
   * for as long as the view is mounted.
   */
  useStatement: (id: string, days: ReturnType<typeof useDateRange>) => UseQueryResult<Statement>;
  partyOf: (statement: Statement) => { id: string; name: string; contact: string };
  /** Which rows can be shown alone; the first leaves nothing out. */
  kinds: readonly { value: Kind; label: string }[];
  /**
   * Called just for a kind other than the first. It returns a whole statement, because its result
   * takes the place of the original in table and file.
   */
  keep: (statement: Statement, kind: Kind) => Statement;
  /** The name of the choice, and the columns. */
  columns: readonly [list: string, labels: Readonly<Record<Column, TextKey>>, all: readonly Column[]];
  /**
   * The kind is the label of the filter, not its value, and is undefined when the first kind is
   * chosen.
   */
  file: (kept: Statement, showRates: boolean, kind: string | undefined) => Promise<ExportSpec>;
  /** The dialog in which money is taken or paid. */
  paymentDialog: (name: string, close: () => void) => ReactNode;
  /**
   * isFiltered follows from the choice of kind, not from a count of rows, so it is true even if
   * the filter removed nothing.
   */
  table: (shown: {
    statement: Statement;
    columns: readonly Column[];
    showRates: boolean;
    isFiltered: boolean;
  }) => ReactNode;
}

/** One party's statement, under whose it is, what is owed and what can be done with it. Begins with the whole account. */
export function LedgerView<Statement extends ShownStatement, Kind extends string, Column extends string>(
  props: LedgerViewProps<Statement, Kind, Column>,
) {
  const { side, id, useStatement, kinds, keep, file, table, paymentDialog } = props;
  const { guide, paymentRight } = SIDES[side];
  const [period, setPeriod] = useState<DateRangeValue>({ preset: "all" });
  // Undefined until a kind is picked, which counts the same as the first of kinds: isFiltered is
  // false for both, and TypeFilter shows the first as chosen.
  const [kind, setKind] = useState<Kind>();
  // What is left in columns after shown and showRates is spread into ColumnsPopover, so the names
  // the hook returns must match that component's props.
  const { shown, showRates, ...columns } = useLedgerColumns(...props.columns, guide);
  const read = useStatement(id, useDateRange(period));
  // This can still be an earlier answer when read.data is undefined. Freshness is therefore judged
  // by read below, not by whether a statement is at hand.
  const statement = useAnswer(null, read).data;
  const party = statement && props.partyOf(statement);
  const isFiltered = kind !== undefined && kind !== kinds[0]?.value;
  // The header goes on reading statement and not kept, so the closing balance shown there does not
  // change with the filter.
  const kept = statement && isFiltered ? keep(statement, kind) : statement;
  const kindLabel = isFiltered ? kinds.find(({ value }) => value === kind)?.label : undefined;
  const canRecordPayment = usePermission(paymentRight);
  const [isPaying, setPaying] = useState(false);
  // While false, the fieldset disables its buttons, so no payment, share or file starts from the
  // figures of other days. The period and kind controls stand outside the fieldset and stay
  // usable.
  const isCurrent = read.data !== undefined;
  // A refetch that fails after data has arrived leaves read.data in place, and the statement stays
  // on screen. With no data for the days asked for, the error takes the place of the table, and
  // the header drops the balance even if an older statement is at hand.
  const hasFailed = read.error !== null && !isCurrent;
  return (
    <section className="flex min-w-0 flex-1 flex-col">
      <header className="flex h-15 flex-none items-center gap-3 px-4">
        {party && (
          <>
            <Avatar name={party.name} />
            <div className="min-w-0 flex-1">
              <h2 className="truncate text-title font-semibold" title={party.name}>
                {party.name}
              </h2>
              <p className="truncate text-label text-ink-3">{party.contact}</p>
            </div>
            {!hasFailed && statement && (
              <Plate
                inline
                label={balanceLabel(side, statement)}
                amount={unsignedRupees(statement.closingBalance).slice(1)}
              />
            )}
          </>
        )}
      </header>
      <div className="flex min-h-10.5 flex-none flex-wrap items-center gap-2 border-b border-line px-4 py-1">
        <PeriodButton value={period} onChange={setPeriod} guide={`${guide}.date-range`} />
        <TypeFilter
          options={kinds}
          value={kind ?? kinds[0]?.value ?? null}
          onChange={setKind}
          guide={`${guide}.type-filter`}
        />
        <fieldset disabled={!isCurrent} className="ml-auto flex items-center gap-2">
          {!hasFailed && party && kept && (
            <>
              {canRecordPayment && (
                <Button
                  icon="recordPayment"
                  onClick={() => setPaying(true)}
                  guide={`${guide}.record-payment`}
                >
                  {translate("ledger.recordPayment")}
                </Button>
              )}
              <ShareLedgerButton size="md" partyKind={side} party={party} guide={`${guide}.share`} />
              <FileMenu exported={() => file(kept, showRates, kindLabel)} columns={columns} guide={guide} />
            </>
          )}
        </fieldset>
      </div>
      {hasFailed && <LoadFailed {...read} title={translate("ledger.loadError")} />}
      {!hasFailed && !party && <StatementSkeleton />}
      {!hasFailed && kept && (
        <Answered isCurrent={isCurrent}>
          {table({ statement: kept, columns: shown, showRates, isFiltered })}
        </Answered>
      )}
      {isPaying && paymentDialog(party?.name ?? "", () => setPaying(false))}
    </section>
  );
}

/** "Outstanding", or "In credit as of 10 Dec 2026" for a period that has ended. */
function balanceLabel(side: PartySide, { period, closingBalance, closingSense }: ShownStatement): string {
  const { owed, aheadLabel } = SIDES[side];
  // A zero balance is not ahead, whichever sense comes with it. For a customer, "-500.50" with
  // "cr" differs from the owed sense "dr" and gives "In credit".
  const isAhead = closingSense !== owed.sense && !isZeroAmount(closingBalance);
  const label = translate(isAhead ? aheadLabel : owed.label);
  // Dates written year first sort correctly as plain strings. A period ending today or later gets
  // the bare label; one that ended on 2026-06-30 gets "as of 30 Jun 2026" once that day is past.
  if (period.to >= businessToday()) return label;
  return translate("ledger.asOf", { label, date: formatDayMonthYear(period.to) });
}

interface FileMenuProps<Column extends string> {
  /**
   * A function rather than a ready promise, so nothing is built until a menu entry is picked.
   */
  exported: () => Promise<ExportSpec>;
  columns: Omit<ComponentProps<typeof ColumnsPopover<Column>>, "fixed" | "guide">;
  guide: string;
}

function FileMenu<Column extends string>({ exported, columns, guide }: FileMenuProps<Column>) {
  const canExport = usePermission("reports.export");
  const exportFile = useExport();
  const printTable = usePrintTable();
  // The export entries need the reports.export right, while print is offered without it. Both call
  // exported afresh on each use.
  const items: MenuEntry[] = [
    ...(canExport ? exportMenuGroup((format) => void exportFile(format, exported())) : []),
    { label: translate("ledger.print"), icon: "print", onSelect: () => void printTable(exported()) },
  ];
  return (
    <>
      <RowMenu items={items} guide={`${guide}.more`} size={28} />
      <ColumnsPopover {...columns} fixed={ledgerFixedColumns()} guide={guide} />
    </>
  );
}

/**
 * Each name is both a React key and the ending of a translation key. The length also sets the
 * cells in a skeleton row, which keeps placeholders under their headings.
 */
const COLUMNS = ["date", "reference", "description", "debit", "credit", "balance"] as const;

/**
 * Shown before there is a party to name. It has the same six headings whatever columns the user
 * has chosen, since it takes no props.
 */
const StatementSkeleton = () => (
  <TableScroll>
    <Table rows="compact" className="table-fixed">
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
