/*
 * Reads a customer id from the address, waits for that customer's record, hands it to `open` and
 * then takes the parameter out.
 */
import { useEffect, useRef } from "react";
import { useSearchParams } from "react-router";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { useCustomerView } from "#ui/data/customers.ts";
import { CUSTOMER_VIEW_PARAM } from "../routes.ts";

/** Opens the customer that the address names, once: going back does not open it again. */
export function useLinkedCustomer(open: (customer: CustomerWithBalanceResponse) => void): void {
  const [params, setParams] = useSearchParams();
  const id = params.get(CUSTOMER_VIEW_PARAM);
  const { data: read } = useCustomerView(id);
  // Keeps the newest callbacks out of the dependencies below, where a new `open` would run the
  // effect again. The effect that refreshes them must stay first, since effects run in order.
  const latest = useRef({ open, setParams });
  useEffect(() => {
    latest.current = { open, setParams };
  });
  useEffect(() => {
    if (!id || !read) return;
    latest.current.open(read.data);
    latest.current.setParams(
      (current) => {
        current.delete(CUSTOMER_VIEW_PARAM);
        return current;
      },
      { replace: true },
    );
  }, [id, read]);
}
