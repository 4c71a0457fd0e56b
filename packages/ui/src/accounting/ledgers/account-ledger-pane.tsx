/*
 * Shows the ledger of one account with its period, party, kind and rate filters, and lets the user
 * export or print it. The chart row decides which filters apply: its roles give the party kind,
 * and its tax settings say whether rates can be chosen. All choices flow into one query, which
 * drives both the paged reading for the table and the complete fetch for a file or a printout. The
 * last page read supplies the head figures, while the rows of all pages are joined for
 * LedgerTable.
 */
import { useState } from "react";
import { type AccountLedgerResponse, LEDGER_ENTRY_KINDS } from "#shared/accounting/account-ledgers.ts";
import { accountSplitsByRate, rateOptionLabel, taxHeadRateOptions } from "#shared/accounting/rate-ledgers.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { api } from "#ui/api/endpoints.ts";
import { fetchWholeLedger, type LedgerFilter } from "#ui/data/accounting.ts";
import { CUSTOMER_CHOICES, SUPPLIER_CHOICES, useChoiceNames } from "#ui/data/choices.ts";
import { useDateRange } from "#ui/data/day.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { ofOneBranch } from "#ui/data/one-branch.ts";
import { usePages } from "#ui/data/reads.ts";
import { narrowedDetails } from "#ui/export/heading.ts";
import { useExport } from "#ui/export/use-export.ts";
import { usePrintTable } from "#ui/export/use-print-table.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { FilterButton } from "#ui/kit/filters/filter-button.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import type { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ExportButton } from "#ui/kit/list/export-button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { TableBones } from "#ui/kit/list/table.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { rateLedgerLabels } from "#ui/party-ledgers/statement.ts";
import { ledgerFixedColumns, useLedgerColumns } from "#ui/party-ledgers/use-ledger-columns.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ACCOUNT_TYPE_LABELS } from "../labels.ts";
import { PartyPicker } from "../party-picker.tsx";
import {
  ACCOUNT_LEDGER_LIST_ID,
  LEDGER_COLUMN_LABELS,
  LEDGER_COLUMNS,
  LEDGER_PAGE_SIZE,
  type LedgerFilters,
} from "./constants.ts";
import { LedgerTable } from "./ledger-table.tsx";
import { isDebitNormal } from "./rows.ts";

/**
 * Prefix of the guide ids in the pane's toolbar, also handed to the column settings.
 */
const GUIDE = "accounting.ledger";

interface AccountLedgerPaneProps {
  /**
   * The ledger is read by this id alone, so reading can start before the account's chart row is
   * there.
   */
  accountId: string;
  /** Its row of the chart, once that is read. */
  account: AccountWithBalance | undefined;
  /** Holds for whichever account is opened next, too. */
  filtering: ReturnType<typeof useSavedFilters<LedgerFilters>>;
  range: DateRangeValue;
  /**
   * The period belongs to the parent; the pane only reports a new choice and is given it back
   * through range.
   */
  onRange: (range: DateRangeValue) => void;
  onOpenEntry: (entryId: string) => void;
}

/**
 * Decides whether the ledger can be narrowed to a customer or a supplier. Receivable is tested
 * first and wins if an account has both roles. An account not read yet, or one with neither role,
 * gives null, which hides the party picker and the party column.
 */
function partyKindOf(account: AccountWithBalance | undefined) {
  if (account?.roles.includes("accounts_receivable")) return "customer";
  return account?.roles.includes("accounts_payable") ? "supplier" : null;
}

/** What moved on one account, with the balance after each entry. */
export function AccountLedgerPane(props: AccountLedgerPaneProps) {
  const { accountId, account, range, onRange, onOpenEntry } = props;
  const { filters } = props.filtering;
  const exportFile = useExport();
  const choiceNames = useChoiceNames();
  const printTable = usePrintTable();
  const mayExport = usePermission("accounting.export");
  // Kept in the pane's own state, apart from the saved filters. An empty string stands for all
  // parties.
  const [partyId, setPartyId] = useState("");

  const partyKind = partyKindOf(account);
  // False until the chart row is read, which also lets the code below treat the account as present
  // wherever this is true.
  const splits = account !== undefined && accountSplitsByRate(account);
  const words = rateLedgerLabels();
  // The option's value becomes the id: the saved filters hold it and the query sends it, while the
  // name is only for display.
  const rates = (splits ? taxHeadRateOptions(account) : []).map((option) => ({
    id: option.value,
    name: rateOptionLabel(option, account?.taxHead !== null, words),
  }));
  // The saved filters outlive a change of account, so they may hold rates that this account does
  // not offer. Those are kept out of the query but not erased from the filters. With 5 and 18
  // saved and only 18 on offer, just 18 is sent.
  const ratesInForce = filters.rates.filter((rate) => rates.some(({ id }) => id === rate));

  // The list id, not the account id, identifies the column settings. What is not picked out by
  // name here goes on to ColumnsPopover as it is.
  const { shown, showRates, options, ...columns } = useLedgerColumns(
    ACCOUNT_LEDGER_LIST_ID,
    LEDGER_COLUMN_LABELS,
    LEDGER_COLUMNS,
    GUIDE,
    splits,
  );

  const { from, to } = useDateRange(range);
  // A condition that does not hold spreads an empty string, null or false, which adds no key, so
  // an unset filter is absent from the query instead of being sent empty. The party key is
  // computed: customer gives customerId and supplier gives supplierId.
  const query: LedgerFilter = {
    limit: LEDGER_PAGE_SIZE,
    ...(from && { dateFrom: from }),
    ...(to && { dateTo: to }),
    ...(partyKind && partyId && { [`${partyKind}Id`]: partyId }),
    ...(filters.kinds.length > 0 && { kinds: filters.kinds }),
    ...(ratesInForce.length > 0 && { rates: ratesInForce }),
  };
  const ledger = usePages(api.accounting.ledger, accountId, query);
  const { data, isCurrent } = useAnswer(null, ledger);
  const pages = data?.pages ?? [];
  // Undefined until a page has been read; the markup then chooses between the placeholder and the
  // error. Once there is a head, the table is shown even if a later read fails.
  const head = pages.at(-1);
  const exported = async () => {
    // Loaded on demand, so the export code is fetched only when somebody exports or prints.
    const { accountLedgerExport } = await import("./export.ts");
    // Only the id of the party is held here, so its name has to be looked up for the heading. With
    // no party chosen the list of ids is empty.
    const party = partyKind ? await choiceNames(PARTY_CHOICES[partyKind], partyId ? [partyId] : []) : "";
    const kinds = filters.kinds.map((kind) => translate(`accounting.ledger.kind.${kind}`));
    const rateNames = rates.filter(({ id }) => ratesInForce.includes(id)).map(({ name }) => name);
    // Describes the filters in words for the head of the file. The customer label stands in where
    // the account has no party kind, because the translation key needs one; the party text is
    // empty in that case.
    const details = narrowedDetails({ sought: "", range, dates: { from, to } }, false, [
      [translate(`accounting.ledger.${partyKind ?? "customer"}Filter`), party],
      [translate("accounting.ledger.filterType"), kinds.join(", ")],
      [translate("accounting.ledger.filterRate"), rateNames.join(", ")],
    ]);
    // Fetches the ledger anew with the same query rather than using the pages on screen, which may
    // hold only the first part of the period.
    return accountLedgerExport(await fetchWholeLedger(accountId, query), showRates, details);
  };
  // Passes the function and not a running fetch, so nothing is read until Export or Print calls
  // this.
  const give = () => ofOneBranch(exported);

  return (
    <section className="flex min-w-0 flex-1 flex-col">
      <Answered isCurrent={isCurrent}>
        <LedgerHead ledger={head} />
      </Answered>
      <ListFilterBar>
        <PeriodButton value={range} onChange={onRange} guide={`${GUIDE}.date-range`} />
        {partyKind && (
          <PartyPicker
            kind={partyKind}
            value={partyId}
            onChange={setPartyId}
            ariaLabel={translate(`accounting.ledger.${partyKind}Filter`)}
            placeholder={translate(ALL_PARTIES[partyKind])}
            allLabel={translate(ALL_PARTIES[partyKind])}
            className="h-7! w-48!"
            guide={`${GUIDE}.party-filter`}
          />
        )}
        <LedgerFilterButton controls={props.filtering} rates={rates} />
        <span className="flex-1" />
        <ExportButton
          right="accounting.export"
          size="tool"
          onExport={(format) => void exportFile(format, give())}
          guide={`${GUIDE}.export`}
        />
        {mayExport && (
          <Button
            variant="ghost"
            icon="print"
            onClick={() => void printTable(give())}
            guide={`${GUIDE}.print`}
          >
            {translate("accounting.ledger.print")}
          </Button>
        )}
        <ColumnsPopover {...columns} options={options} fixed={ledgerFixedColumns()} guide={GUIDE} />
      </ListFilterBar>
      {!head && ledger.isPending && <TableBones />}
      {!head && ledger.isError && (
        <LoadFailed
          title={translate("accounting.ledger.loadError")}
          error={ledger.error}
          refetch={ledger.refetch}
        />
      )}
      {head && (
        <Answered isCurrent={isCurrent}>
          <LedgerTable
            head={head}
            rows={pages.flatMap((page) => page.rows)}
            columns={partyKind ? shown : shown.filter((column) => column !== "party")}
            showRates={showRates}
            onOpenEntry={onOpenEntry}
            list={ledger}
          />
        </Answered>
      )}
    </section>
  );
}

/** Whose ledger it is and where it stands. */
function LedgerHead({ ledger }: { ledger: AccountLedgerResponse | undefined }) {
  // An empty header of the same height keeps the toolbar and table from jumping when the ledger
  // arrives.
  if (!ledger) return <header className="h-15 flex-none" />;
  const { account, movementCount, closingBalance } = ledger;
  const { code, name, type } = account;
  // Only exactly one movement takes the singular; zero reads as plural.
  const entries = movementCount === 1 ? "entryThisPeriod" : "entriesThisPeriod";
  // The Dr or Cr in the label comes from the account type through isDebitNormal. The rupee sign is
  // removed from the amount after formatting.
  return (
    <header className="flex h-15 flex-none items-center gap-4 px-4">
      <div className="min-w-0 flex-1">
        <h2 className="flex items-baseline gap-2 text-title font-semibold">
          <span className="truncate" title={name}>
            {name}
          </span>
          <span className="input-mono text-label font-normal text-ink-3">{code}</span>
        </h2>
        <p className="text-label text-ink-3">
          {ACCOUNT_TYPE_LABELS[type]} · {movementCount} {translate(`accounting.ledger.${entries}`)}
        </p>
      </div>
      <Plate
        inline
        label={translate(`accounting.ledger.closingBalance${isDebitNormal(type) ? "Dr" : "Cr"}`)}
        amount={formatRupees(closingBalance).replace("₹", "")}
      />
    </header>
  );
}

/**
 * Keyed by what partyKindOf returns, so a further kind needs an entry in both maps. They may stand
 * below the component because they are read only when it renders or exports, after the module has
 * loaded.
 */
const PARTY_CHOICES = { customer: CUSTOMER_CHOICES, supplier: SUPPLIER_CHOICES };
const ALL_PARTIES = {
  customer: "accounting.ledger.allCustomers",
  supplier: "accounting.ledger.allSuppliers",
} as const;

/**
 * The badge counts groups, not picked values: three kinds and no rate make 1, and kinds together
 * with rates make 2. Rates count only where the account offers some. Picked kinds are filtered out
 * of LEDGER_ENTRY_KINDS, so they keep that order whatever order they were clicked in.
 */
interface LedgerFilterButtonProps {
  /**
   * The same object from which the pane reads its filters, so what is applied here reaches the
   * query.
   */
  controls: ReturnType<typeof useSavedFilters<LedgerFilters>>;
  /** Empty for an account that does not split by rate. */
  rates: readonly { id: string; name: string }[];
}

/** Which entries of a ledger are shown. */
const LedgerFilterButton = ({ controls, rates }: LedgerFilterButtonProps) => (
  <FilterButton
    controls={controls}
    firstRow="kind"
    countOf={(of) => Number(of.kinds.length > 0) + Number(rates.length > 0 && of.rates.length > 0)}
    guide="accounting.ledger.filter"
    rows={(draft, choose) => (
      <>
        <PickManyRow
          id="kind"
          label={translate("accounting.ledger.filterType")}
          source={LEDGER_ENTRY_KINDS.map((id) => ({ id, name: translate(`accounting.ledger.kind.${id}`) }))}
          chosen={draft.kinds}
          onChange={(ids) => choose({ kinds: LEDGER_ENTRY_KINDS.filter((kind) => ids.includes(kind)) })}
          searchLabel={translate("reports.filter.searchTypes")}
          guide="accounting.ledger.filter-type"
        />
        {rates.length > 0 && (
          <PickManyRow
            id="rate"
            label={translate("accounting.ledger.filterRate")}
            source={rates}
            chosen={draft.rates}
            onChange={(ids) => choose({ rates: ids })}
            searchLabel={translate("accounting.ledger.searchRates")}
            guide="accounting.ledger.filter-rate"
          />
        )}
      </>
    )}
  />
);
