import type { SupplierSort } from "#shared/commerce/suppliers.ts";
import { useOfWholeShop } from "#ui/data/branches.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { useSupplierLedgerParties } from "#ui/data/ledgers.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { SUPPLIER_LEDGER_SORTS } from "./constants.ts";
import { PartyListRow, PartyListSidebar } from "./party-list.tsx";
import { SupplierLedgerView } from "./supplier-ledger-view.tsx";
import { balanceTone, owedText, useLedgerParty } from "./use-ledger-party.ts";

const GUIDE = "ledger.supplier-parties";
const BALANCE_LABELS = {
  owed: "ledger.supplier.payable",
  advance: "ledger.supplier.advance",
  settled: "ledger.supplier.settled",
} as const;

/** Who is owed what, and the account of one of them. */
export function SupplierLedgerPage() {
  const { id, open, list, filter } = useLedgerParty<SupplierSort>("supplier", "name");
  const read = useRows(useSupplierLedgerParties(filter));
  const suppliers = read.rows;
  const payables = suppliers.map(({ payable }) => payable);
  usePageHeader({
    title: translate("ledger.supplier.title"),
    meta: useOfWholeShop(
      read.data &&
        owedText(
          payables,
          read.hasNextPage ? "ledger.supplier.listedPayable" : "ledger.supplier.totalPayable",
        ),
    ),
  });
  return (
    <div className="flex min-h-0 flex-1">
      <PartyListSidebar
        {...list}
        searchLabel={translate("ledger.supplier.searchParties")}
        sortOptions={SUPPLIER_LEDGER_SORTS.map((value) => ({
          value,
          label: translate(`ledger.supplier.sort.${value}`),
        }))}
        read={read}
        emptyText={translate(list.search ? "ledger.supplier.noParties" : "suppliers.list.empty")}
        guide={GUIDE}
      >
        {suppliers.map((supplier) => {
          const tone = balanceTone(supplier.payable);
          return (
            <PartyListRow
              key={supplier.id}
              name={supplier.name}
              sub={translate(BALANCE_LABELS[tone])}
              balance={supplier.payable}
              tone={tone}
              active={supplier.id === id}
              onSelect={() => open(supplier.id)}
              guide={`${GUIDE}.row`}
            />
          );
        })}
      </PartyListSidebar>
      {id ? <SupplierLedgerView supplierId={id} /> : <CenteredNotice message="ledger.supplier.pickAParty" />}
    </div>
  );
}
