/*
 * Draws a sidebar list of parties with a search box, an order and a button for more, and the rows
 * that go into it. It holds no search, order or selection itself: the caller passes the values and
 * handlers, builds the PartyListRow elements and hands them over as children. The state of the
 * caller's query, given as read, decides between rows, a pending or failed notice and the empty
 * text.
 */
import { type ReactNode, useRef } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { LoadMoreButton, type PagedList } from "#ui/kit/list/load-more-footer.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { useSearchOnOpening } from "#ui/kit/list/search-on-opening.ts";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { leadToShown } from "#ui/kit/record/beside-list.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { BALANCE_TONE_CLASSES, type BalanceTone } from "#ui/lib/money-format.ts";
import { unsignedRupees } from "./amounts.tsx";

/**
 * Search and order are controlled from outside, so onSearch and onSort must lead to new props, or
 * the fields will not change.
 */
interface PartyListSidebarProps<Sort extends string> {
  search: string;
  onSearch: (text: string) => void;
  searchLabel: string;
  sort: Sort;
  onSort: (sort: Sort) => void;
  /**
   * Also the list of permitted values: a choice that is not found here is ignored.
   */
  sortOptions: readonly { value: Sort; label: string }[];
  /** "ledger.parties" */
  guide: string;
  /**
   * The state of the query behind the children. It has no rows of its own, so the caller must
   * build the children from the same query, or the notices will not match the list.
   */
  read: PagedList & {
    isPending: boolean;
    isError: boolean;
    isCurrent: boolean;
    error: unknown;
    refetch: () => unknown;
  };
  /** Stands in place of rows that were sought in vain. */
  emptyText: string;
  /**
   * An array with one node for each party, since its length tells whether the list is empty. A
   * mapped array given as the sole child arrives as it is, even with a single row; a placeholder
   * among the children would count as a party and hide the notices.
   */
  children: readonly ReactNode[];
}

/** Whose ledger can be opened, beside the one that is. */
export function PartyListSidebar<Sort extends string>(props: PartyListSidebarProps<Sort>) {
  const { search, onSearch, searchLabel, sort, onSort, sortOptions, guide } = props;
  const { read, emptyText, children } = props;
  // With rows present neither a running load nor a failure puts a notice above them. With none, a
  // pending or failed read shows RowsPending, and the empty text waits until the read has
  // succeeded, so a failure is not taken for an empty list.
  const isEmpty = children.length === 0;
  // Ties useSearchOnOpening to this aside, which holds the search box and the rows.
  const sidebarRef = useRef<HTMLElement>(null);
  useSearchOnOpening(sidebarRef);
  return (
    <aside
      onKeyDown={leadToShown}
      ref={sidebarRef}
      className="flex w-75 flex-none flex-col border-r border-line"
    >
      <div className="flex h-15 flex-none items-center px-4 *:w-full">
        <ListSearchBox
          value={search}
          onChange={onSearch}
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
            // The select reports a plain string; looking it up gives back a value typed as Sort
            // without a cast.
            const chosen = sortOptions.find(({ value }) => value === event.target.value);
            if (chosen) onSort(chosen.value);
          }}
          {...guideId(`${guide}.sort`)}
        >
          {sortOptions.map(({ value, label }) => (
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
        {isEmpty && !read.isPending && !read.isError && <p className="px-4 py-6 text-ink-3">{emptyText}</p>}
        <Answered isCurrent={read.isCurrent}>{children}</Answered>
        <div className="flex justify-center p-2">
          <LoadMoreButton list={read} guide={`${guide}.load-more`} />
        </div>
      </div>
    </aside>
  );
}

interface PartyListRowProps {
  name: string;
  sub: string;
  balance: string;
  /**
   * Chosen by the caller, not worked out from the balance. The two must agree, because the amount
   * is written without its sign and the colour alone marks an advance.
   */
  tone: BalanceTone;
  active: boolean;
  onSelect: () => void;
  guide: string;
}

/**
 * Keeps no state: a click calls onSelect, and the row is marked once the caller passes active. For
 * inactive rows aria-current is undefined, so the attribute is absent rather than "false". The
 * type "button" keeps a click from submitting a form around the list.
 */
export const PartyListRow = ({ name, sub, balance, tone, active, onSelect, guide }: PartyListRowProps) => (
  <button
    type="button"
    data-kb-row=""
    aria-current={active || undefined}
    className={classList(
      "relative flex h-11 w-full items-center gap-2 border-b border-line-soft px-4 text-left hover:bg-hover focus-visible:-outline-offset-2",
      active && "bg-accent-soft shadow-[inset_3px_0_0_var(--accent)] hover:bg-accent-soft-2",
    )}
    onClick={onSelect}
    {...guideId(guide)}
  >
    <Avatar name={name} />
    <span className="min-w-0 flex-1">
      <span className="block truncate font-medium" title={name}>
        {name}
      </span>
      <span className="block text-label text-ink-3">{sub}</span>
    </span>
    <span className={classList("font-medium", BALANCE_TONE_CLASSES[tone])}>{unsignedRupees(balance)}</span>
  </button>
);
