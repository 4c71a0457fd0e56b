/*
 * Lists the ledgers that can be opened and reports clicks to its parent, which holds the choice.
 * The three kinds of rows are searched in different places: books are matched here by label,
 * accounts arrive already narrowed by the parent, and parties are read by small components that
 * are mounted only during a search. Whatever has no rows loses its heading too.
 */
import { type ReactNode, useRef } from "react";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { useCustomerList } from "#ui/data/customers.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { useSearchOnOpening } from "#ui/kit/list/search-on-opening.ts";
import { leadToShown } from "#ui/kit/record/beside-list.ts";
import { RailButton } from "../rail-button.tsx";
import { LEDGER_BOOKS, type LedgerBook } from "./books.ts";
import { RAIL_PARTY_HIT_LIMIT } from "./constants.ts";
import { groupLedgerAccounts } from "./rows.ts";

interface LedgerRailProps {
  /**
   * The text in the box as typed; the lists go by query instead.
   */
  search: string;
  onSearch: (text: string) => void;
  /** What is sought, once the typing pauses. */
  query: string;
  /**
   * True only while no accounts have been received at all, not on each new search.
   */
  loading: boolean;
  /** Those that this person may see. */
  books: readonly LedgerBook[];
  activeBook: LedgerBook | null;
  /**
   * Shown as they come, without further matching against the query.
   */
  accounts: readonly AccountWithBalance[];
  /** Why there are none. */
  failure: ReactNode;
  accountId: string | null;
  onAccount: (id: string) => void;
  /**
   * Called without partyId for the book itself, and with it for a party found by the search.
   */
  onBook: (book: LedgerBook, partyId?: string) => void;
}

/** Every account, and every party, whose ledger can be opened. */
export function LedgerRail(props: LedgerRailProps) {
  const { query, loading, books, activeBook, accountId, onAccount, onBook } = props;
  const railRef = useRef<HTMLElement>(null);
  // Puts the focus in the search box when the page opens; the page test relies on that for its
  // first key presses.
  useSearchOnOpening(railRef);
  const sought = query.toLowerCase();
  // Labels are compared as translated, so matching follows the language on screen. An empty query
  // is part of any label and keeps all permitted books.
  const found = books.filter((book) => translate(LEDGER_BOOKS[book].label).toLowerCase().includes(sought));
  // Pending rows replace the lists only when nothing is sought; during a search, books and parties
  // may show while accounts still load. The failure stands below the groups, so the books stay
  // usable when the accounts could not be read.
  return (
    <aside
      onKeyDown={leadToShown}
      ref={railRef}
      className="flex w-64 flex-none flex-col border-r border-line"
    >
      <div className="flex h-11 flex-none items-center border-b border-line px-4 *:w-full">
        <ListSearchBox
          value={props.search}
          onChange={props.onSearch}
          label={translate("accounting.ledger.findPlaceholder")}
          guide="accounting.ledger.search"
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto pb-2">
        {loading && !sought ? (
          <RowsPending />
        ) : (
          <>
            <RailGroup label={translate("accounting.ledger.groupParties")}>
              {found.map((book) => (
                <RailButton
                  key={book}
                  label={translate(LEDGER_BOOKS[book].label)}
                  lead={<Icon name="user" className="text-ink-3" />}
                  active={book === activeBook}
                  onClick={() => onBook(book)}
                  guide="accounting.ledger.party-book"
                />
              ))}
            </RailGroup>
            {sought && books.includes("customers") && <CustomerHits query={sought} onBook={onBook} />}
            {sought && books.includes("suppliers") && <SupplierHits query={sought} onBook={onBook} />}
            {groupLedgerAccounts(props.accounts).map((group) => (
              <RailGroup key={group.label} label={group.label}>
                {group.rows.map(({ id, code, name }) => (
                  <RailButton
                    key={id}
                    label={name}
                    lead={<span className="input-mono w-9 flex-none text-label text-ink-3">{code}</span>}
                    active={id === accountId}
                    onClick={() => onAccount(id)}
                    guide="accounting.ledger.account-row"
                  />
                ))}
              </RailGroup>
            ))}
            {props.failure}
          </>
        )}
      </div>
    </aside>
  );
}

/**
 * Pass a single array as the children. With no rows its length is 0 and the heading vanishes as
 * well; with a second child beside it, length would count the children and not the rows.
 */
const RailGroup = ({ label, children }: { label: string; children: readonly ReactNode[] }) =>
  children.length > 0 && (
    <section>
      <h3 className="px-4 pt-3 pb-1 text-label font-medium text-ink-3">{label}</h3>
      {children}
    </section>
  );

interface HitsProps {
  query: string;
  onBook: LedgerRailProps["onBook"];
}

/**
 * A component of its own because it calls a hook, which the rail may not do conditionally.
 * Mounting it only for a search by someone permitted means that no customers are read otherwise.
 */
function CustomerHits({ query, onBook }: HitsProps) {
  // Just the first page is used. Before an answer, or without one, the list is empty and so the
  // group stays hidden.
  const hits = useCustomerList({ search: query }).data?.pages[0]?.items ?? [];
  return (
    <RailGroup label={translate("accounting.ledger.groupCustomers")}>
      {partyHits(hits, (id) => onBook("customers", id))}
    </RailGroup>
  );
}

function SupplierHits({ query, onBook }: HitsProps) {
  const hits = useSupplierList({ search: query }).data?.pages[0]?.items ?? [];
  return (
    <RailGroup label={translate("accounting.ledger.groupSuppliers")}>
      {partyHits(hits, (id) => onBook("suppliers", id))}
    </RailGroup>
  );
}

/**
 * Cuts the hits to the limit so that the accounts below stay within reach. A missing phone turns
 * from null into undefined, which leaves the button's value unset.
 */
const partyHits = (
  hits: readonly { id: string; name: string; phone: string | null }[],
  onOpen: (id: string) => void,
) =>
  hits
    .slice(0, RAIL_PARTY_HIT_LIMIT)
    .map(({ id, name, phone }) => (
      <RailButton
        key={id}
        label={name}
        value={phone ?? undefined}
        active={false}
        onClick={() => onOpen(id)}
        guide="accounting.ledger.party-hit"
      />
    ));
