import type { SupplierSort, SupplierWithPayablesResponse } from "#shared/commerce/suppliers.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { useSupplierLedgerParties } from "#ui/data/ledgers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { balanceTone, PartyLedgers } from "./party-ledgers.tsx";
import { SupplierLedgerView } from "./supplier-ledger-view.tsx";

const BALANCE_LABELS = {
  owed: "ledger.supplier.payable",
  advance: "ledger.supplier.advance",
  settled: "ledger.supplier.settled",
} as const;

const SORTS = ["name", "recent", "code"] as const satisfies SupplierSort[];

const useSuppliers = (filter: Parameters<typeof useSupplierLedgerParties>[0]) =>
  useRows(useSupplierLedgerParties(filter));

const partyOf = ({
  id,
  name,
  payable: balance,
}: Pick<SupplierWithPayablesResponse, "id" | "name" | "payable">) => ({
  ...{ id, name, balance },
  sub: translate(BALANCE_LABELS[balanceTone(balance)]),
});

/** Who is owed what, and the account of one of them. */
export const SupplierLedgerPage = () => (
  <PartyLedgers
    side="supplier"
    title={translate("ledger.supplier.title")}
    useParties={useSuppliers}
    partyOf={partyOf}
    owed={{ all: "ledger.supplier.totalPayable", listed: "ledger.supplier.listedPayable" }}
    searchLabel={translate("ledger.supplier.searchParties")}
    firstSort="name"
    sorts={SORTS.map((value) => ({ value, label: translate(`ledger.supplier.sort.${value}`) }))}
    empty={{
      all: "suppliers.list.empty",
      sought: "ledger.supplier.noParties",
      opened: "ledger.supplier.pickAParty",
    }}
    ledger={(id) => <SupplierLedgerView supplierId={id} />}
    guide="ledger.supplier-parties"
  />
);
