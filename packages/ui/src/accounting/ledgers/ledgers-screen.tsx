/*
 * Shows a rail of accounts and parties beside the ledger picked from it. A click in the rail
 * writes the choice to the address, and the next render reads the address to decide between a
 * party's ledger, an account's ledger and a notice. Search text and period are kept under names of
 * their own, while the opened entry is plain state and is gone when the screen unmounts. The
 * screen also holds the period and filters for the account pane, and carries Tab from its last
 * control round to its first.
 */
import { type KeyboardEvent, useEffect, useState } from "react";
import { useNavigate, useSearchParams } from "react-router";
import { businessToday } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { useRead } from "#ui/data/reads.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { useSought } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { FOCUSABLE_SELECTOR } from "#ui/kit/overlay/dialog-focus.ts";
import { useCreateShortcut } from "#ui/kit/shortcuts/create.ts";
import { CustomerLedgerView } from "#ui/party-ledgers/customer-ledger-view.tsx";
import { SupplierLedgerView } from "#ui/party-ledgers/supplier-ledger-view.tsx";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { usePermission, usePermissionChecker } from "#ui/session/permissions.ts";
import { VoucherViewModal } from "../entries/voucher-view-modal.tsx";
import { PartyPicker } from "../party-picker.tsx";
import { AccountLedgerPane } from "./account-ledger-pane.tsx";
import { LEDGER_BOOKS, type LedgerBook } from "./books.ts";
import { ACCOUNT_LEDGER_LIST_ID, LEDGER_FILTER_DEFAULTS } from "./constants.ts";
import { LedgerRail } from "./rail.tsx";

/**
 * Stands in for a missing start, because a custom range is given both ends: a link with just
 * to=2026-03-31 runs from 2000-01-01 to 2026-03-31.
 */
const FIRST_DAY = "2000-01-01";

/** A link from a report may open a period of its own. */
function linkedRange(params: URLSearchParams): DateRangeValue | undefined {
  const [from, to] = [params.get("from"), params.get("to")];
  // With neither end in the address there is no linked period, which differs from a link that asks
  // for all time.
  if (!from && !to) return undefined;
  // A link with just from=2026-04-01 runs up to the current business day.
  return { preset: "custom", from: from ?? FIRST_DAY, to: to ?? businessToday() };
}

/** The ledger of every account, customer and supplier. What is shown stands in the address. */
export function LedgersScreen() {
  usePageHeader({ title: translate("accounting.ledger.title") });
  useRouteSidebarDefault(true);
  const navigate = useNavigate();
  const canCreate = usePermission("accounting.account.manage");
  // The hook is called either way, as React needs the same hooks on each render; without the
  // permission it is handed null instead of an action.
  useCreateShortcut(canCreate ? () => void navigate(ACCOUNTING_ROUTES.accountNew) : null);

  const [params, setParams] = useSearchParams();
  const [search, setSearch] = useLeftState("ledgers.search", "");
  const [range, setRange] = useLeftState<DateRangeValue>(
    "ledgers.range",
    { preset: "all" },
    linkedRange(params),
  );
  const [entryId, openEntry] = useState<string | null>(null);
  // The box shows search at once, while the reads and the rail's matching use query, which follows
  // later.
  const query = useSought(search);
  // An empty query adds no search key at all, so the arguments are then the same as those of the
  // chart read below.
  const read = useRead(api.accounting.accounts, { includeGroups: false, ...(query && { search: query }) });
  // The rows of the last search stay until those of the next are there, and the ledger with them.
  const known = useAnswer(null, read).data;
  // Empty until the first answer is there; the rail tells that apart from an empty result by its
  // loading flag.
  const accounts = known?.items ?? [];
  // The open account keeps its row and its filters whatever the search lists.
  const chart = useRead(api.accounting.accounts, { includeGroups: false }).data?.items ?? [];
  // Held here and not in the account pane: that pane is keyed by account and starts afresh for
  // another one, which would lose filters and period.
  const filtering = useSavedFilters(ACCOUNT_LEDGER_LIST_ID, LEDGER_FILTER_DEFAULTS);

  const isPermitted = usePermissionChecker();
  const books = (["customers", "suppliers"] as const).filter((book) =>
    isPermitted(LEDGER_BOOKS[book].permission),
  );
  // The address is matched against the permitted books only. A link to a book this person may not
  // see, or to an unknown one, gives null, and the account in the address counts again.
  const activeBook = books.find((book) => book === params.get("book")) ?? null;
  // An open book wins over an account, so the two panes are never shown together.
  const accountId = activeBook ? null : params.get("account");
  // Passing an object replaces the whole query, so account, from and to drop out when a book
  // opens. Without a partyId the book opens with nobody picked.
  const openBook = (book: LedgerBook, partyId?: string) =>
    setParams({ book, ...(partyId && { [LEDGER_BOOKS[book].party]: partyId }) });

  // The account is looked up in the full chart first and then in the search results, so a search
  // that doesn't list it leaves the pane's account in place. Until one of the two reads has it,
  // the pane gets undefined.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only watches how far Tab goes.
    <div className="flex min-h-0 flex-1" onKeyDown={keepTabInScreen}>
      <LedgerRail
        search={search}
        onSearch={setSearch}
        query={query}
        loading={read.isPending && !known}
        books={books}
        activeBook={activeBook}
        accounts={accounts}
        failure={
          read.isLoadingError && (
            <LoadFailed
              title={translate("accounting.coa.loadError")}
              error={read.error}
              refetch={read.refetch}
            />
          )
        }
        accountId={accountId}
        onAccount={(id) => setParams({ account: id })}
        onBook={openBook}
      />
      {activeBook && (
        <PartyLedgerPane
          book={activeBook}
          partyId={params.get(LEDGER_BOOKS[activeBook].party) ?? ""}
          onParty={(id) => openBook(activeBook, id)}
        />
      )}
      {accountId && (
        <AccountLedgerPane
          key={accountId}
          accountId={accountId}
          account={[...chart, ...accounts].find(({ id }) => id === accountId)}
          filtering={filtering}
          range={range}
          onRange={setRange}
          onOpenEntry={openEntry}
        />
      )}
      {!activeBook && !accountId && <CenteredNotice message="accounting.ledger.pickAnAccount" />}
      {entryId && <VoucherViewModal entryId={entryId} onClose={() => openEntry(null)} />}
    </div>
  );
}

/** People go round in the ledgers: after the last control comes the first. */
function keepTabInScreen(event: KeyboardEvent<HTMLElement>): void {
  const screen = event.currentTarget;
  // Shift is left out of this check because it decides the direction further down.
  const isPlainTab = event.key === "Tab" && !event.altKey && !event.ctrlKey && !event.metaKey;
  // React also passes up events from portals, whose elements lie outside this one in the page; the
  // focus is then not in the screen and Tab is left alone.
  if (!isPlainTab || event.defaultPrevented || !screen.contains(document.activeElement)) return;
  // Gathered anew on each press, since rows and panes come and go. Controls with a negative
  // tabIndex or not rendered visibly are no stops for Tab either.
  const stops = [...screen.querySelectorAll<HTMLElement>(FOCUSABLE_SELECTOR)].filter(
    (stop) => stop.tabIndex >= 0 && stop.checkVisibility(),
  );
  // With stops A, B, C, Tab on C goes to A and Shift+Tab on A goes to C; on B the browser moves by
  // itself.
  const [from, to] = event.shiftKey ? [stops.at(0), stops.at(-1)] : [stops.at(-1), stops.at(0)];
  if (!to || document.activeElement !== from) return;
  // Without this the browser would still make its own move after the focus was set.
  event.preventDefault();
  to.focus();
}

interface PartyLedgerPaneProps {
  book: LedgerBook;
  /** Empty for nobody yet. */
  partyId: string;
  /**
   * The screen writes the id to the address, and it comes back as partyId.
   */
  onParty: (id: string) => void;
}

/** The ledger of one customer or supplier. */
function PartyLedgerPane({ book, partyId, onParty }: PartyLedgerPaneProps) {
  // Here party is the kind that the picker lists; the screen uses the same value as the name of
  // the address parameter holding the id.
  const { party, label, partyLabel, pick, nobody } = LEDGER_BOOKS[book];
  // The menu opens where the picker stands, and that moves while the sidebar closes.
  const [isPlaced, setPlaced] = useState(false);
  // Runs once per mount. Switching books keeps isPlaced true, while the picker, keyed by book,
  // starts afresh.
  useEffect(() => {
    // Waits a frame so that transitions set off by this render have begun and can be found.
    const frame = requestAnimationFrame(() => {
      // Only transitions count: an endless CSS animation, such as a spinner, would never finish. A
      // cancelled transition rejects, hence allSettled; with none running the menu may open right
      // away.
      const moves = document.getAnimations().filter((animation) => animation instanceof CSSTransition);
      void Promise.allSettled(moves.map(({ finished }) => finished)).then(() => setPlaced(true));
    });
    return () => cancelAnimationFrame(frame);
  }, []);
  return (
    <section className="flex min-w-0 flex-1 flex-col">
      <header className="flex h-11 flex-none items-center gap-3 border-b border-line px-4">
        <h2 className="text-title font-semibold">{translate(label)}</h2>
        <PartyPicker
          key={book}
          kind={party}
          value={partyId}
          onChange={onParty}
          ariaLabel={translate(partyLabel)}
          placeholder={translate(pick)}
          autoOpen={isPlaced && !partyId}
          className="h-7! max-w-72"
          guide="accounting.ledger.party-pick"
        />
      </header>
      {!partyId && <CenteredNotice message={nobody} />}
      {partyId && book === "customers" && <CustomerLedgerView customerId={partyId} />}
      {partyId && book === "suppliers" && <SupplierLedgerView supplierId={partyId} />}
    </section>
  );
}
