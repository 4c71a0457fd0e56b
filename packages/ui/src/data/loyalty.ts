import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { useAnswer } from "./last-answer.ts";
import { readOf } from "./reads.ts";
import { LOYALTY_QUERY_KEYS } from "./sales-keys.ts";

export interface QuotedBill {
  customerId: string | null;
  subtotal: string;
  discountAmount: string;
  total: string;
  /** The value of the goods alone: the most that points may cover. */
  goodsValue?: string;
}

/** How many members the loyalty screen lists. */
const LOYALTY_MEMBERS_PAGE_SIZE = 25;

/** The first members that fit. */
export const useLoyaltyMembers = (search: string, tierId: string, enabled = true) =>
  useAnswer(
    null,
    useQuery({
      ...readOf(api.loyalty.members, { search, tierId, limit: LOYALTY_MEMBERS_PAGE_SIZE, withTotal: true }),
      enabled,
    }),
  );

export const loyaltyQuoteQuery = ({
  customerId,
  subtotal,
  discountAmount,
  total,
  goodsValue,
}: QuotedBill) => ({
  queryKey: LOYALTY_QUERY_KEYS.quote(customerId, subtotal, discountAmount, total, goodsValue || null),
  queryFn: () => api.loyalty.quote({ customerId, subtotal, discountAmount, total, goodsValue }),
});

/** What a customer's points are worth on this bill. While a new answer loads, their last one stays in sight. */
export const useLoyaltyQuote = (bill: QuotedBill, enabled = true) =>
  useQuery({ ...loyaltyQuoteQuery(bill), enabled });
