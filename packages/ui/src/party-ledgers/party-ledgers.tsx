/*
 * Lays out a page with a searchable, sortable list of parties on the left and the chosen party's
 * ledger on the right. Search text and order are local state that goes into the caller's
 * useParties; its rows become plain Party values through partyOf and are drawn as PartyRow. The
 * open party is kept in the address under the name of the side, so a row click changes the address
 * and the ledger follows from it. The page header sums what is owed over the rows loaded so far.
 */
import { type ReactNode, useRef, useState } from "react";
import { useSearchParams } from "react-router";
import { useOfWholeShop } from "#ui/data/branches.ts";
import type { PartySide } from "#ui/data/counterparty.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { useSought } from "#ui/kit/list/list-state.ts";
import { LoadMoreButton, type PagedList } from "#ui/kit/list/load-more-footer.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { useSearchOnOpening } from "#ui/kit/list/search-on-opening.ts";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { leadToShown } from "#ui/kit/record/beside-list.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import {
  BALANCE_TONE_CLASSES,
  type BalanceTone,
  formatRupeesTrim,
  isZeroAmount,
  sumAmountsExact,
} from "#ui/lib/money-format.ts";
import { unsignedRupees } from "./amounts.tsx";

/**
 * What the list needs of a party, whatever the caller's row looks like. The balance is a decimal
 * string, and a leading minus means money held in advance.
 */
interface Party {
  id: string;
  name: string;
  /** Under the name. */
  sub: string;
  balance: string;
}

interface PartyLedgersProps<Row, Sort extends string> {
  side: PartySide;
  title: string;
  /**
   * A hook passed as a prop, so it must stay the same one while the page is mounted. It receives
   * the search and order, and its rows are expected to be filtered and sorted already, as nothing
   * here does so.
   */
  useParties: (filter: { search?: string; sort: Sort }) => PagedList & {
    rows: readonly Row[];
    data: unknown;
    isPending: boolean;
    isError: boolean;
    isCurrent: boolean;
    refetch: () => unknown;
  };
  /**
   * Called for the loaded rows on every render, and again when the open one is looked up, so it
   * should be cheap and free of side effects.
   */
  partyOf: (row: Row) => Party;
  /** What is owed in all, and to or by those that are listed so far. */
  owed: Readonly<Record<"all" | "listed", TextKey>>;
  searchLabel: string;
  firstSort: Sort;
  sorts: readonly { value: Sort; label: string }[];
  /** Without any party, without a match, and before one is opened. */
  empty: Readonly<Record<"all" | "sought" | "opened", TextKey>>;
  /**
   * The row is undefined when the party in the address is not among those loaded, for instance on
   * a later page or left out by the search. The id alone has to be enough to show the ledger.
   */
  ledger: (id: string, row: Row | undefined) => ReactNode;
  /** "ledger.parties" */
  guide: string;
}

/** Whose ledger can be opened, and the one that is. The address names it. */
export function PartyLedgers<Row, Sort extends string>(props: PartyLedgersProps<Row, Sort>) {
  const { side, useParties, partyOf, owed, searchLabel, sorts, empty, guide } = props;
  const [params, setParams] = useSearchParams();
  const [search, setSearch] = useState("");
  const [sort, setSort] = useState(props.firstSort);
  const sought = useSought(search);
  // The search key is left out altogether when nothing is sought, rather than sent as an empty
  // text.
  const read = useParties({ ...(sought && { search: sought }), sort });
  const parties = read.rows.map(partyOf);
  // Decides what a failure looks like: with no rows the pending or error notice fills the list,
  // while rows already loaded stay and no notice is put above them.
  const isEmpty = parties.length === 0;
  // Null until a party is opened. A row click sets the parameters to this one alone, which drops
  // whatever else the query string held.
  const id = params.get(side);
  // Nothing is said about money until there is data, so a failed load does not read as zero owed.
  // With a further page to load the sum is partial, and the "listed" wording says so.
  usePageHeader({
    title: props.title,
    meta: useOfWholeShop(
      read.data ? owedText(parties, owed[read.hasNextPage ? "listed" : "all"]) : undefined,
    ),
  });
  // The aside carries this ref so that useSearchOnOpening can work on the list's own part of the
  // page.
  const sidebarRef = useRef<HTMLElement>(null);
  useSearchOnOpening(sidebarRef);
  return (
    <div className="flex min-h-0 flex-1">
      <aside
        onKeyDown={leadToShown}
        ref={sidebarRef}
        className="flex w-75 flex-none flex-col border-r border-line"
      >
        <div className="flex h-15 flex-none items-center px-4 *:w-full">
          <ListSearchBox
            value={search}
            onChange={setSearch}
            label={searchLabel}
            placeholder={searchLabel}
            guide={`${guide}.search`}
          />
        </div>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: it stands around its select. */}
        <label className="flex h-10.5 flex-none items-center gap-2 border-b border-line px-4 text-label text-ink-2">
          {translate("ledger.sort")}
          <SelectInput
            className="h-7!"
            value={sort}
            onChange={(event) => {
              // The event gives a plain string. Finding it among the sorts yields a value of type
              // Sort without a cast, and an unknown value changes nothing.
              const chosen = sorts.find(({ value }) => value === event.target.value);
              if (chosen) setSort(chosen.value);
            }}
            guide={`${guide}.sort`}
          >
            {sorts.map(({ value, label }) => (
              <option key={value} value={value}>
                {label}
              </option>
            ))}
          </SelectInput>
        </label>
        <div className="min-h-0 flex-1 overflow-y-auto">
          {isEmpty && (read.isPending || read.isError) && (
            <RowsPending title={translate("ledger.loadError")} error={read.error} refetch={read.refetch} />
          )}
          {isEmpty && !read.isPending && !read.isError && (
            <p className="px-4 py-6 text-ink-3">{translate(search ? empty.sought : empty.all)}</p>
          )}
          <Answered isCurrent={read.isCurrent}>
            {parties.map((party) => (
              <PartyRow
                key={party.id}
                party={party}
                isOpen={party.id === id}
                onOpen={() => setParams({ [side]: party.id })}
                guide={`${guide}.row`}
              />
            ))}
          </Answered>
          <div className="flex justify-center p-2">
            <LoadMoreButton list={read} guide={`${guide}.load-more`} />
          </div>
        </div>
      </aside>
      {id ? (
        props.ledger(
          id,
          read.rows.find((row) => partyOf(row).id === id),
        )
      ) : (
        <CenteredNotice message={empty.opened} />
      )}
    </div>
  );
}

/** "₹12,500 total outstanding": what is owed, without what is held in advance. */
const owedText = (parties: readonly Party[], words: TextKey) => {
  // Advances are dropped, not subtracted: "500.00" and "-500.50" give ₹500, because one party's
  // advance does not pay another's debt.
  const owed = parties.flatMap(({ balance }) => (balance.startsWith("-") ? [] : balance));
  return `${formatRupeesTrim(sumAmountsExact(...owed))} ${translate(words)}`;
};

/**
 * Zero is tested before the sign, or "0.00" would count as owed. "-500.50" gives "advance" and
 * "500.00" gives "owed".
 */
export function balanceTone(balance: string): BalanceTone {
  if (isZeroAmount(balance)) return "settled";
  return balance.startsWith("-") ? "advance" : "owed";
}

interface PartyRowProps {
  party: Party;
  isOpen: boolean;
  onOpen: () => void;
  guide: string;
}

/**
 * The amount is written without its sign, so the tone class is what tells an advance from a debt.
 * aria-current becomes undefined for the other rows, which leaves the attribute out instead of
 * writing "false".
 */
const PartyRow = ({ party: { name, sub, balance }, isOpen, onOpen, guide }: PartyRowProps) => (
  <PlainButton
    data-kb-row=""
    aria-current={isOpen || undefined}
    className={classList(
      "relative flex h-11 w-full items-center gap-2 border-b border-line-soft px-4 text-left hover:bg-hover focus-visible:-outline-offset-2",
      isOpen && "bg-accent-soft shadow-[inset_3px_0_0_var(--accent)] hover:bg-accent-soft-2",
    )}
    onClick={onOpen}
    guide={guide}
  >
    <Avatar name={name} />
    <span className="min-w-0 flex-1">
      <span className="block truncate font-medium" title={name}>
        {name}
      </span>
      <span className="block text-label text-ink-3">{sub}</span>
    </span>
    <span className={classList("font-medium", BALANCE_TONE_CLASSES[balanceTone(balance)])}>
      {unsignedRupees(balance)}
    </span>
  </PlainButton>
);
