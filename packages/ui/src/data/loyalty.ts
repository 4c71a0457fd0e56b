import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { LOYALTY_QUERY_KEYS } from "./sales-keys.ts";

export interface QuotedBill {
  customerId: string | null;
  subtotal: string;
  discountAmount: string;
  total: string;
  /** The value of the goods alone: the most that points may cover. */
  goodsValue?: string;
}

/** What a customer's points are worth on this bill. While a new answer loads, their last one stays in sight. */
export function useLoyaltyQuote(bill: QuotedBill, enabled = true) {
  const { customerId, subtotal, discountAmount, total, goodsValue } = bill;
  return useQuery({
    queryKey: LOYALTY_QUERY_KEYS.quote(customerId, subtotal, discountAmount, total, goodsValue || null),
    enabled,
    placeholderData: (last, lastQuery) => (lastQuery?.queryKey.includes(customerId) ? last : undefined),
    queryFn: () => api.loyalty.quote({ customerId, subtotal, discountAmount, total, goodsValue }),
  });
}
