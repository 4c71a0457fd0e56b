import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useLocation, useNavigate, useSearchParams } from "react-router";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { errorText } from "#ui/api/errors.ts";
import { useCustomerView } from "#ui/data/customers.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useOpenedRecord } from "#ui/kit/record/use-opened-record.ts";
import { CUSTOMER_VIEW_PARAM } from "#ui/paths/customers.ts";

/** The customer whose profile stands over the list: one of its rows, or whom the address names. */
export function useOpenedCustomer(customers: readonly CustomerWithBalanceResponse[]) {
  const profile = useOpenedRecord(customers);
  const [params, setParams] = useSearchParams();
  const linkedId = params.get(CUSTOMER_VIEW_PARAM);
  const navigate = useNavigate();
  const { key } = useLocation();
  const [firstKey] = useState(key);
  const cameFromElsewhere = useRef(false);
  const openedId = profile.opened?.id;
  const isListed = customers.some(({ id }) => id === openedId);
  // Whom the list has not loaded is read alone, and again after a payment.
  const { data: read, error } = useCustomerView(linkedId ?? (isListed ? null : openedId));

  const toast = useToast();
  const followLink = useEffectEvent(() => {
    if (read) profile.open(read.data);
    // Old bills still lead to a customer who was deleted.
    else toast({ tone: "error", message: errorText(error, "customers.form.loadError") });
    // A link that was followed on the list itself has no other screen before it, nor has the first page of a window.
    cameFromElsewhere.current = key === firstKey && firstKey !== "default";
    // Once: going back does not open it again.
    setParams(
      (current) => {
        current.delete(CUSTOMER_VIEW_PARAM);
        return current;
      },
      { replace: true },
    );
  });
  const isAnswered = Boolean(read || error);
  useEffect(() => {
    if (linkedId && isAnswered) followLink();
  }, [linkedId, isAnswered]);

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
