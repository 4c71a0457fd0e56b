import { returnsSettlement } from "#shared/documents/settlement.ts";
import { api } from "#ui/api/endpoints.ts";
import { useActivity } from "#ui/data/activity.ts";
import { useBillView } from "#ui/data/bills.ts";
import { useRead } from "#ui/data/reads.ts";
import { returnItemsOf } from "#ui/data/sales-returns.ts";

/** Everything that the detail of a bill shows. */
export function useBillDetail(id: string) {
  const { data: read, error, refetch } = useBillView(id);
  const returnsRead = useRead(api.returns.ofBill, id);
  const returns = returnItemsOf(returnsRead);
  const bill = read?.data;
  const stale = read?.stale ?? false;
  // Only an edited bill has a trail of its own.
  const trail = useActivity("bill", bill && bill.editCount > 0 ? bill.id : null).data?.entries ?? [];
  return {
    error,
    refetch,
    stale,
    shown: bill && {
      bill,
      returns,
      /** Set while it is not known what came back: nothing that counts it may be shown. */
      returnsUnread: returnsRead.data || stale ? null : returnsRead,
      trail,
      // The counter's own copy of a bill holds no payments, though it may be paid.
      paymentsKnown: !stale,
      settlement: returnsSettlement({ ...bill, payments: stale ? null : bill.payments }, returns),
    },
  };
}

export type ShownBill = NonNullable<ReturnType<typeof useBillDetail>["shown"]>;
