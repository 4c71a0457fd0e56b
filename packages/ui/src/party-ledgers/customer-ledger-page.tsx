import { LEDGER_PARTY_SORT_FIELDS, type LedgerPartySort } from "#shared/commerce/ledgers.ts";
import { useOfWholeShop } from "#ui/data/branches.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { useLedgerParties } from "#ui/data/ledgers.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { CustomerLedgerView } from "./customer-ledger-view.tsx";
import { PartyListRow, PartyListSidebar } from "./party-list.tsx";
import { balanceTone, owedText, useLedgerParty } from "./use-ledger-party.ts";

const GUIDE = "ledger.parties";
const SORT_LABELS: Readonly<Record<LedgerPartySort, TextKey>> = {
  balance: "ledger.sortBalance",
  name: "ledger.sortName",
  recent: "ledger.sortRecent",
};

/** Who owes what, and the account of one of them. */
export function CustomerLedgerPage() {
  const { id, open, list, filter } = useLedgerParty<LedgerPartySort>("customer", "balance");
  const read = useRows(useLedgerParties(filter));
  const parties = read.rows;
  const balances = parties.map(({ balance }) => balance);
  usePageHeader({
    title: translate("ledger.title"),
    meta: useOfWholeShop(
      read.data &&
        owedText(balances, read.hasNextPage ? "ledger.listedOutstanding" : "ledger.totalOutstanding"),
    ),
  });
  return (
    <div className="flex min-h-0 flex-1">
      <PartyListSidebar
        {...list}
        searchLabel={translate("ledger.searchParties")}
        sortOptions={LEDGER_PARTY_SORT_FIELDS.map((value) => ({
          value,
          label: translate(SORT_LABELS[value]),
        }))}
        read={read}
        emptyText={translate(list.search ? "ledger.noParties" : "customers.list.empty")}
        guide={GUIDE}
      >
        {parties.map((party) => (
          <PartyListRow
            key={party.customerId}
            name={party.name}
            sub={translate(isInCredit(party) ? "ledger.inCredit" : `ledger.band.${party.ageBand}`)}
            balance={party.balance}
            tone={balanceTone(party.balance)}
            active={party.customerId === id}
            onSelect={() => open(party.customerId)}
            guide={`${GUIDE}.row`}
          />
        ))}
      </PartyListSidebar>
      {id ? (
        <CustomerLedgerView customerId={id} party={parties.find(({ customerId }) => customerId === id)} />
      ) : (
        <CenteredNotice message="ledger.pickAParty" />
      )}
    </div>
  );
}

const isInCredit = ({ balance }: { balance: string }) => balanceTone(balance) === "advance";
