/*
 * Shows one customer's statement: figures on top, a table of movements with running balances, and
 * a footer with the totals. Customer and period go into the read, while the search and the type
 * filter narrow the rows already read. The narrowed rows reach the table and the exported file,
 * but the figures, the totals and the opening and closing balances are taken from the answer as it
 * came. For the balance cells a signed amount is split into a bare amount and a side.
 */
import {
  type CustomerStatementResponse,
  STATEMENT_ROW_TYPES,
  type StatementRow,
  type StatementRowType,
} from "#shared/reports/party-statements.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useCustomerList } from "#ui/data/customers.ts";
import { useCustomerStatementReport } from "#ui/data/reports.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterButton } from "#ui/kit/filters/filter-button.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { ListFooter, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { SEARCH_DEBOUNCE_MS } from "#ui/kit/list/list-state.ts";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { formatRupees, sumAmountsExact } from "#ui/lib/money-format.ts";
import { StatementTypeBadge } from "#ui/party-ledgers/customer-statement-table.tsx";
import { customerStatementExport } from "#ui/party-ledgers/statement-export.ts";
import {
  DateRangeButton,
  PERIOD_DATE_PRESETS,
  ReportSearchBox,
  useReportPeriod,
} from "../frame/controls.tsx";
import { ReportFigures } from "../frame/kpi-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import {
  ReportBody,
  ReportEmptyMessage,
  SpareRow,
  TableCaption,
  TableCard,
  TableTotals,
} from "../frame/table-card.tsx";
import { isNegative, withoutSign } from "../statements/amounts.ts";
import { PlainAmountCell, SidedAmount } from "../statements/cells.tsx";
import { StatementCustomerPicker } from "./customer-picker.tsx";
import {
  type BalanceSense,
  balanceSense,
  balanceWithSense,
  shownStatementRows,
  statementRowDescription,
} from "./statement.ts";

/**
 * The starting filter, with no type chosen. The annotation is needed because a bare empty array
 * would not be typed as holding row types, and TypeFilter takes the type of its controls from this
 * constant.
 */
const ALL_TYPES: { types: StatementRowType[] } = { types: [] };

/** One customer's bills, payments and returns, with what is owed after each. */
export function CustomerStatementReport() {
  // Null until a customer is picked, by hand or by the fallback below. Both hand over a fuller
  // record, which fits because an id and a name are all that is asked for.
  const [customer, pick] = useLeftState<{ id: string; name: string } | null>(
    "customer-statement.customer",
    null,
  );
  const { range, button } = useReportPeriod("customer-statement", "month");
  // The raw text, so that the box follows the typing at once; the rows use the delayed copy below.
  const [search, setSearch] = useLeftState("customer-statement.search", "");
  const types = useSavedFilters("report.customer-statement", ALL_TYPES);
  // Trimmed before the delay, so a space typed at the end doesn't change what is sought.
  const sought = useDebouncedValue(search.trim(), SEARCH_DEBOUNCE_MS);
  const first = useCustomerList({}).data?.pages[0]?.items[0];
  // Runs while rendering. The check on `customer` keeps a choice already made from being replaced
  // by the first of the list. If the list is empty nobody is chosen, and the prompt to pick
  // someone is shown instead of a statement.
  if (!customer && first) pick(first);
  const { from, to } = range;
  // Called even without a customer, with an undefined id, because hooks must run in the same order
  // on each render.
  const read = useCustomerStatementReport({ customerId: customer?.id, from, to });
  const { data, answered, isCurrent } = read;
  // Before there is an answer this is an empty list. With no rows left, the frame is given no file
  // to export either.
  const rows = shownStatementRows(data?.rows ?? [], types.filters.types, sought);

  const chosenTypes = types.filters.types.map((type) => translate(`ledger.types.${type}`));
  // Tells the export what its rows were narrowed to: two types A and B and the search rice give A,
  // B, “rice”. An empty search is an empty string, which filter(Boolean) drops, so without filters
  // the whole text is empty. It takes the delayed search, as the rows do, so that the two agree.
  const narrowedTo = [...chosenTypes, sought && `“${sought}”`].filter(Boolean).join(", ");
  // Built from the read's `answered` dates, whereas the date button shows the chosen ones, so the
  // two can differ until a new period has been read.
  const span = formatCompactDateSpan(answered.from, answered.to);
  return (
    <ReportFrame
      title={translate("reports.stmt.title")}
      subtitle={customer ? `${customer.name} · ${span}` : span}
      file={data && rows.length > 0 && (() => customerStatementExport(data, rows, false, narrowedTo))}
      controls={
        <>
          <ReportSearchBox
            value={search}
            onChange={setSearch}
            label={translate("reports.stmt.searchPlaceholder")}
            guide="reports.stmt.search"
          />
          <DateRangeButton
            {...button}
            label={formatCompactDateSpan(from, to)}
            presets={PERIOD_DATE_PRESETS}
            guide="reports.stmt.date-range"
          />
          <TypeFilter controls={types} />
          <ToolbarDivider />
          <StatementCustomerPicker name={customer?.name} onPick={pick} />
        </>
      }
      summary={data && <CustomerFigures answer={data} />}
      isCurrent={isCurrent}
      guide="reports.stmt"
    >
      {customer ? (
        <ReportBody read={read} keepsLast>
          {(answer) => (
            <TableCard
              caption={<Caption answer={answer} />}
              footer={<StatementFooter answer={answer} />}
              guide="reports.stmt.statement"
            >
              <CustomerStatementTable answer={answer} rows={rows} />
            </TableCard>
          )}
        </ReportBody>
      ) : (
        <ReportEmptyMessage message={translate("reports.stmt.pickToBegin")} />
      )}
    </ReportFrame>
  );
}

/**
 * The row reads a draft and changes it through `choose`. The picked ids are matched against
 * STATEMENT_ROW_TYPES instead of being stored as they come, which keeps them in that fixed order
 * whatever the order of clicking and gives them their exact type again.
 */
const TypeFilter = ({ controls }: { controls: ReturnType<typeof useSavedFilters<typeof ALL_TYPES>> }) => (
  <FilterButton
    controls={controls}
    firstRow="type"
    guide="reports.stmt.filter"
    rows={(draft, choose) => (
      <PickManyRow
        id="type"
        label={translate("reports.filter.type")}
        searchLabel={translate("reports.filter.searchTypes")}
        source={STATEMENT_ROW_TYPES.map((type) => ({ id: type, name: translate(`ledger.types.${type}`) }))}
        chosen={draft.types}
        onChange={(ids) => choose({ types: STATEMENT_ROW_TYPES.filter((type) => ids.includes(type)) })}
        guide="reports.stmt.filter-type"
      />
    )}
  />
);

/**
 * The balance due is marked bad above zero: 500.00 outstanding and 120.00 carried forward give
 * 620.00 and the mark, while a sum of zero or less goes without. The overdue caption needs both
 * the flag and a date, since without the date there would be nothing to format.
 */
function CustomerFigures({ answer }: { answer: CustomerStatementResponse }) {
  const { customer, outstanding, carriedForward, isOverdue, overdueSince } = answer;
  // What was owed before the books began is owed as well.
  const due = sumAmountsExact(outstanding, carriedForward);
  // A missing phone or email drops out together with its separator. With neither, the empty text
  // is turned into undefined below, so no caption is passed.
  const contact = [customer.phone, customer.email].filter(Boolean).join(" · ");
  return (
    <ReportFigures
      figures={{
        "info-bar": [
          translate("reports.stmt.customer"),
          customer.name,
          { icon: "user", caption: contact || undefined },
        ],
        "kpi-billed": [translate("reports.stmt.totalBilled"), formatRupees(answer.totalBilled)],
        "kpi-paid": [translate("reports.stmt.totalPaid"), formatRupees(answer.totalPaid)],
        "kpi-due": [
          translate("reports.stmt.balanceDue"),
          formatRupees(due),
          {
            isBad: Number(due) > 0,
            caption:
              isOverdue && overdueSince
                ? `${translate("reports.stmt.overdueSince")} ${formatDayMonthYear(overdueSince)}`
                : undefined,
          },
        ],
      }}
      main="kpi-due"
      guide="reports.stmt"
    />
  );
}

/** "Showing all 14 transactions for 1 Sep – 30 Sep 2026" */
const Caption = ({ answer }: { answer: CustomerStatementResponse }) => (
  <TableCaption>
    {translate("reports.stmt.showing")}{" "}
    <b className="font-medium text-ink-2">
      {translate("reports.stmt.all")} {answer.transactionCount}
    </b>{" "}
    {translate("reports.stmt.transactionsFor")} {formatCompactDateSpan(answer.period.from, answer.period.to)}
  </TableCaption>
);

function StatementFooter({ answer }: { answer: CustomerStatementResponse }) {
  const { totalDebit, totalCredit, netMovement, closingBalance, closingSense, isOverdue, period } = answer;
  // A negative movement is worded as credit, with a minus; whatever isNegative turns down gets a
  // plus and the debit word.
  const isCredit = isNegative(netMovement);
  // The sign is taken off before formatting and put back in front, so it can't appear twice. A
  // movement of -250.00 becomes a minus, the formatted 250.00 and the credit word.
  const movement = `${isCredit ? "-" : "+"}${formatRupees(withoutSign(netMovement))} ${translate(isCredit ? "reports.stmt.cr" : "reports.stmt.dr")}`;
  return (
    <ListFooter {...guideId("reports.stmt.footer")}>
      {translate("reports.stmt.totalDebits")}: {formatRupees(totalDebit)} |{" "}
      {translate("reports.stmt.totalCredits")}: {formatRupees(totalCredit)} |{" "}
      {translate("reports.stmt.netMovement")}: {movement}
      <span className="ml-auto">
        {translate("reports.stmt.balanceAsOf")} {formatDayMonthYear(period.to)}:{" "}
        <b className="font-semibold text-ink">
          {balanceWithSense(closingBalance, closingSense)}
          {isOverdue && ` (${translate("reports.stmt.overdue")})`}
        </b>
      </span>
    </ListFooter>
  );
}

interface CustomerStatementTableProps {
  answer: CustomerStatementResponse;
  /** Those that the filters leave; the balances around them are of the whole period. */
  rows: readonly StatementRow[];
}

/**
 * These ids end the heading keys, as in `reports.stmt.col.date`. The cells of MovementRow follow
 * this order by hand, texts first and amounts after, so a new column has to be added there as
 * well.
 */
const TEXTS = ["date", "reference", "type", "description"] as const;
/**
 * Three columns of 13%, so 39% of the table's width together.
 */
const AMOUNTS = ["debit", "credit", "balance"] as const;
/**
 * Description has no width and takes what is left. At the minimum of 205 units the other three
 * texts take 28 + 36 + 26 = 90 and the amounts about 80, which leaves it about 35.
 */
const WIDTHS = { date: "w-28", reference: "w-36", type: "w-26", description: undefined };

/**
 * The opening row spans 1 + 5 + 1 and the foot 1 + 3 + 1 + 1 + 1, seven columns both times. A
 * period without a start shows a dash for its date. The message about no matches needs an answer
 * that had rows before filtering, so a period without movements goes from the opening balance to
 * the closing one with no message between.
 */
const CustomerStatementTable = ({ answer, rows }: CustomerStatementTableProps) => (
  <Table rows="compact" className="h-full min-w-205 table-fixed">
    <TableHead>
      <tr>
        {TEXTS.map((column) => (
          <TableHeadCell key={column} className={WIDTHS[column]}>
            {translate(`reports.stmt.col.${column}`)}
          </TableHeadCell>
        ))}
        {AMOUNTS.map((column) => (
          <TableHeadCell key={column} align="right" className="w-[13%]">
            {translate(`reports.stmt.col.${column}`)}
          </TableHeadCell>
        ))}
      </tr>
    </TableHead>
    <TableBody>
      <TableRow group>
        <TableCell>{answer.period.from ? formatDayMonthYear(answer.period.from) : "-"}</TableCell>
        <TableCell colSpan={5}>{translate("reports.stmt.openingBalance")}</TableCell>
        <BalanceCell amount={answer.openingBalance} />
      </TableRow>
      {rows.map((row, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a return and what cancelled it have one type and id.
        <MovementRow key={index} row={row} />
      ))}
      {rows.length === 0 && answer.rows.length > 0 && (
        <TableRow>
          <TableCell colSpan={7} className="text-ink-3">
            {translate("common.noMatches")}
          </TableCell>
        </TableRow>
      )}
      <SpareRow span={7} />
    </TableBody>
    <TableTotals>
      <tr>
        <TableCell>{formatDayMonthYear(answer.period.to)}</TableCell>
        <TableCell colSpan={3}>{translate("reports.stmt.closingBalance")}</TableCell>
        <TableCell align="right">{formatRupees(answer.totalDebit)}</TableCell>
        <TableCell align="right">{formatRupees(answer.totalCredit)}</TableCell>
        <BalanceCell amount={answer.closingBalance} sense={answer.closingSense} />
      </tr>
    </TableTotals>
  </Table>
);

/**
 * The balance is passed without a sense, so its side is found from the amount alone. A missing
 * reference leaves its cell empty instead of showing a bare #.
 */
function MovementRow({ row }: { row: StatementRow }) {
  // Serves as both the cell's text and its title, since the fixed layout may cut a long one short.
  const description = statementRowDescription(row);
  return (
    <TableRow>
      <TableCell className="text-ink-2">{formatDayMonthYear(row.date)}</TableCell>
      <TableCell className="font-medium">{row.reference && `#${row.reference}`}</TableCell>
      <TableCell>
        <StatementTypeBadge row={row} />
      </TableCell>
      <TableCell title={description}>{description}</TableCell>
      <PlainAmountCell amount={row.debit} />
      <PlainAmountCell amount={row.credit} />
      <BalanceCell amount={row.balance} />
    </TableRow>
  );
}

/**
 * `sense` is given for the closing balance and left out for the opening and running ones. The
 * trailing ! makes the overflow class important, so that it wins over another overflow style on
 * the cell.
 */
function BalanceCell({ amount, sense }: { amount: string; sense?: BalanceSense }) {
  // Worked out from the signed amount, before withoutSign drops the sign for display; after that,
  // 250.00 owed and 250.00 in credit would look the same.
  const side = balanceSense(amount, sense);
  return (
    <TableCell align="right" className="overflow-visible! font-medium">
      <SidedAmount amount={withoutSign(amount)} side={side} />
    </TableCell>
  );
}
