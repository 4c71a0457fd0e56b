import { type ReactNode, useId, useState } from "react";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { type AllocationRow, type AllocationWords, allocatedIn, isRowOver } from "./allocation.ts";

interface AllocationTableProps {
  rows: readonly AllocationRow[];
  /** What is paid. */
  amount: Paise;
  /** The rows are on their way. */
  isPending: boolean;
  words: AllocationWords;
  /** What becomes of the money that no document takes. */
  restHint?: TextKey | undefined;
  guides: { toggle: string; row: string };
  onChange: (key: string, value: string) => void;
}

/** Which open documents a payment settles. Most payments leave it closed. */
export function AllocationTable(props: AllocationTableProps) {
  const { rows, amount, isPending, words, restHint, guides, onChange } = props;
  const rest = amount - allocatedIn(rows);
  const hasAmount = amount > 0n;
  return (
    <CollapsibleSummary
      title={translate(`${words}.allocation`)}
      summary={summaryText(props, rest)}
      tone={hasAmount && !isPending && rest > 0n ? "warning" : "default"}
      forceOpen={hasAmount && (rest < 0n || rows.some(isRowOver))}
      guide={guides.toggle}
    >
      {!hasAmount ? (
        <AllocationEmptyNote>{translate(`${words}.noAmount`)}</AllocationEmptyNote>
      ) : isPending ? (
        <RowsPending />
      ) : rows.length === 0 ? (
        <AllocationEmptyNote>{translate(`${words}.noneOpen`)}</AllocationEmptyNote>
      ) : (
        <div className="max-h-56 overflow-y-auto">
          <Table className="table-fixed">
            <TableHead>
              <tr>
                <TableHeadCell>{translate(`${words}.document`)}</TableHeadCell>
                <TableHeadCell className="w-[23%]">{translate("ledger.receipt.colDate")}</TableHeadCell>
                <TableHeadCell align="right" className="w-[18%]">
                  {translate("ledger.receipt.colOutstanding")}
                </TableHeadCell>
                <TableHeadCell align="right" className="w-[20%]">
                  {translate("ledger.receipt.allocate")}
                </TableHeadCell>
              </tr>
            </TableHead>
            <TableBody whole>
              {rows.map((row) => (
                <ShareRow
                  key={row.key}
                  row={row}
                  overText={translate(`${words}.over`)}
                  guide={guides.row}
                  onChange={(value) => onChange(row.key, value)}
                />
              ))}
            </TableBody>
          </Table>
        </div>
      )}
      {hasAmount && !isPending && (
        <AllocationFooter rows={rows} rest={rest} hint={translate(restHint ?? `${words}.onAccountHint`)} />
      )}
    </CollapsibleSummary>
  );
}

/** "2 invoices · ₹700.00 allocated · ₹0.00 on account" */
function summaryText({ rows, amount, isPending, words }: AllocationTableProps, rest: Paise): string {
  if (amount <= 0n) return translate("ledger.receipt.noAmountShort");
  if (isPending) return translate("common.loading");
  if (rows.length === 0) return translate(`${words}.noneOpenShort`);
  const settled = rows.filter((row) => allocatedIn([row]) > 0n).length;
  return translate("ledger.receipt.allocationSummary", {
    docs: pluralize(settled, translate(`${words}.one`), translate(`${words}.many`)),
    allocated: formatRupees(toRupees(amount - rest)),
    onAccount: formatRupees(toRupees(rest > 0n ? rest : 0n)),
  });
}

function AllocationEmptyNote({ children }: { children: string }) {
  return <p className="p-4 text-center text-ink-3">{children}</p>;
}

interface ShareRowProps {
  row: AllocationRow;
  overText: string;
  guide: string;
  onChange: (value: string) => void;
}

function ShareRow({ row, overText, guide, onChange }: ShareRowProps) {
  const { reference, date, daysOverdue, outstanding, value } = row;
  const isOver = isRowOver(row);
  const overId = useId();
  return (
    <TableRow>
      <TableCell className="font-medium whitespace-normal">{reference}</TableCell>
      <TableCell>
        {formatDayMonthYear(date) || "-"}
        {daysOverdue > 0 && <span className="ml-2 text-label text-danger-ink">+{daysOverdue}d</span>}
      </TableCell>
      <TableCell align="right">{formatRupees(outstanding)}</TableCell>
      <TableCell align="right">
        <TextInput
          inputMode="decimal"
          reads={readAmount}
          aria-label={`${translate("ledger.receipt.allocate")} ${reference}`}
          invalid={isOver}
          aria-describedby={isOver ? overId : undefined}
          className="h-6 text-right"
          value={value}
          onChange={(event) => onChange(event.target.value)}
          guide={guide}
        />
        {isOver && (
          <span id={overId} className="text-label whitespace-normal text-danger-ink">
            {overText}
          </span>
        )}
      </TableCell>
    </TableRow>
  );
}

function AllocationFooter(props: { rows: readonly AllocationRow[]; rest: Paise; hint: string }) {
  const { rows, rest, hint } = props;
  return (
    <footer className="flex flex-wrap justify-between gap-x-4 border-t border-line bg-sunken px-4 py-2 text-label">
      <span>
        {translate("ledger.receipt.allocated")}{" "}
        <b className="font-semibold">{formatRupees(toRupees(allocatedIn(rows)))}</b>
      </span>
      {rest < 0n ? (
        <span className="font-medium text-danger-ink">{translate("ledger.receipt.overAllocated")}</span>
      ) : (
        <span className={classList(rest > 0n && "text-warning-ink")}>
          {translate("ledger.receipt.onAccount")}{" "}
          <b className="font-semibold">{formatRupees(toRupees(rest))}</b>
          {rest > 0n && ` (${hint})`}
        </span>
      )}
    </footer>
  );
}

interface CollapsibleSummaryProps {
  title: string;
  /** What the closed block comes to. */
  summary: string;
  tone?: "default" | "warning";
  /** Something inside must be put right. */
  forceOpen?: boolean;
  guide: string;
  children: ReactNode;
}

/** A block that few open: closed, it says what is in it. */
function CollapsibleSummary(props: CollapsibleSummaryProps) {
  const { title, summary, tone = "default", forceOpen = false, guide, children } = props;
  const [isOpened, setIsOpened] = useState(false);
  const open = isOpened || forceOpen;
  return (
    <section className="rounded-(--radius) border border-line">
      <PlainButton
        aria-expanded={open}
        disabled={forceOpen}
        className="flex w-full items-center gap-2 rounded-(--radius) px-3 py-2 text-left enabled:hover:bg-hover"
        onClick={() => setIsOpened(!open)}
        guide={guide}
      >
        {!forceOpen && <Icon name={open ? "chevronDown" : "chevronRight"} className="text-ink-3" />}
        <span className="font-medium">{title}</span>
        <span
          className={classList(
            "min-w-0 flex-1 truncate text-right text-label",
            tone === "warning" ? "text-warning-ink" : "text-ink-3",
          )}
        >
          {summary}
        </span>
      </PlainButton>
      {open && <div className="border-t border-line">{children}</div>}
    </section>
  );
}
