/*
 * Sets up the shared PartyLedgers page for customers. It supplies the hook that reads the rows,
 * the function that reduces a row to what the list shows, the sort orders with their labels, and
 * the view for the ledger that is opened.
 */
import {
  LEDGER_PARTY_SORT_FIELDS,
  type LedgerPartyRow,
  type LedgerPartySort,
} from "#shared/commerce/ledgers.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { useLedgerParties } from "#ui/data/ledgers.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CustomerLedgerView } from "./customer-ledger-view.tsx";
import { balanceTone, PartyLedgers } from "./party-ledgers.tsx";

const SORT_LABELS: Readonly<Record<LedgerPartySort, TextKey>> = {
  balance: "ledger.sortBalance",
  name: "ledger.sortName",
  recent: "ledger.sortRecent",
};

/**
 * Calls hooks itself, so PartyLedgers has to call it as one, on every render. Standing outside the
 * component, it stays the same function throughout.
 */
const useParties = (filter: Parameters<typeof useLedgerParties>[0]) => useRows(useLedgerParties(filter));

/**
 * The line under the name depends on the balance first: with the tone "advance" it says that the
 * customer is in credit, and the age band is ignored.
 */
const partyOf = ({ customerId: id, name, balance, ageBand }: LedgerPartyRow) => ({
  ...{ id, name, balance },
  sub: translate(balanceTone(balance) === "advance" ? "ledger.inCredit" : `ledger.band.${ageBand}`),
});

/** Who owes what, and the account of one of them. */
export const CustomerLedgerPage = () => (
  <PartyLedgers
    side="customer"
    title={translate("ledger.title")}
    useParties={useParties}
    partyOf={partyOf}
    owed={{ all: "ledger.totalOutstanding", listed: "ledger.listedOutstanding" }}
    searchLabel={translate("ledger.searchParties")}
    firstSort="balance"
    sorts={LEDGER_PARTY_SORT_FIELDS.map((value) => ({ value, label: translate(SORT_LABELS[value]) }))}
    empty={{ all: "customers.list.empty", sought: "ledger.noParties", opened: "ledger.pickAParty" }}
    ledger={(id, party) => <CustomerLedgerView customerId={id} party={party} />}
    guide="ledger.parties"
  />
);
