import { useEffect, useRef } from "react";
import { useLocation, useNavigate, useSearchParams } from "react-router";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { useCustomerView } from "#ui/data/customers.ts";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { CUSTOMER_VIEW_PARAM } from "#ui/paths/customers.ts";

/** The customer whose profile stands over the list: one of its rows, or whom the address names. */
export function useOpenedCustomer(customers: readonly CustomerWithBalanceResponse[]) {
  const profile = useOpenedRecord(customers);
  const [params, setParams] = useSearchParams();
  const linkedId = params.get(CUSTOMER_VIEW_PARAM);
  const navigate = useNavigate();
  const { key } = useLocation();
  const cameFromElsewhere = useRef(false);
  const openedId = profile.opened?.id;
  const isListed = customers.some(({ id }) => id === openedId);
  // Whom the list has not loaded is read alone, and again after a payment.
  const { data: read } = useCustomerView(linkedId ?? (isListed ? null : openedId));

  const latest = useRef({ open: profile.open, setParams, key });
  useEffect(() => {
    latest.current = { open: profile.open, setParams, key };
  });
  useEffect(() => {
    if (!linkedId || !read) return;
    latest.current.open(read.data);
    // The first page of a window has none before it.
    cameFromElsewhere.current = latest.current.key !== "default";
    // Once: going back does not open it again.
    latest.current.setParams(
      (current) => {
        current.delete(CUSTOMER_VIEW_PARAM);
        return current;
      },
      { replace: true },
    );
  }, [linkedId, read]);

  const alone = !isListed && read?.data.id === openedId ? read : undefined;
  const close = () => {
    if (cameFromElsewhere.current) void navigate(-1);
    else profile.close();
  };
  const open = (customer: CustomerWithBalanceResponse) => {
    cameFromElsewhere.current = false;
    profile.open(customer);
  };
  return { ...profile, open, close, opened: alone?.data ?? profile.opened, isStale: alone?.stale ?? false };
}
