import { useEffect, useMemo } from "react";
import { useLocation } from "react-router";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { type BillParty, billPartyOfCustomer, emptyBillParty } from "../cart/party.ts";
import type { BillDetails } from "../cart/use-bill-details.ts";
import { type BillHandoff, handoffOf } from "../handoff/handoff.ts";

interface OpenBill {
  id: string;
  customer: CustomerResponse | null;
  details: BillDetails | null;
  party?: BillParty;
  setParty: (party: BillParty) => void;
}

/** Whom the bill was made out to when it came into its tab. */
function firstParty(customer: OpenBill["customer"], details: OpenBill["details"]): BillParty {
  if (customer) return billPartyOfCustomer(customer);
  const { name = "", phone = "" } = details?.party ?? {};
  return { ...emptyBillParty(), name, phone };
}

/** Whom the bill in front is for, as typed. Each open bill keeps its own, also over a power cut. */
export function useBillParty(bill: OpenBill, handed: BillHandoff | null) {
  const { customer, details, party, setParty } = bill;
  const first = useMemo(() => firstParty(customer, details), [customer, details]);

  // A handed-over bill leaves the history entry at the moment when it stands in its tab.
  const { state } = useLocation();
  const arrived = handoffOf(state) ? undefined : handed?.party;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, for the tab in front at that moment.
  useEffect(() => {
    if (arrived) setParty(arrived);
  }, [arrived]);

  return [party ?? first, setParty] as const;
}
