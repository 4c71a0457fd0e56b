import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { type NavigateOptions, useNavigate } from "react-router";
import type { MoneyMethod } from "#shared/accounting/money-accounts.ts";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { PaymentMethod } from "#shared/commerce/fields.ts";
import type { LoyaltyQuote } from "#shared/settings/loyalty.ts";
import { api } from "#ui/api/endpoints.ts";
import { CUSTOMER_QUERY_KEYS } from "#ui/data/customers.ts";
import { loyaltyQuoteQuery } from "#ui/data/loyalty.ts";
import { lastQuote, pointsOn, pointsValue, quotedBill } from "#ui/data/loyalty-points.ts";
import type { OfflineRead } from "#ui/data/offline-read.ts";
import { readOf } from "#ui/data/reads.ts";
import { type ToastRequest, useToast } from "#ui/kit/overlay/toast.tsx";
import { bookedAccount } from "#ui/kit/payment/booked-account.ts";
import {
  billPaymentsOf,
  changeOf,
  isTypedShort,
  leftPayment,
  paymentFor,
} from "#ui/kit/payment/payment-entry.ts";
import { ON_ACCOUNT_METHOD, type Tender, tendersIn } from "#ui/kit/payment/split-payment.ts";
import { moneyAccountField, tenderAccountMap } from "#ui/kit/payment/tender-accounts.ts";
import { keepTyping } from "#ui/kit/shortcuts/early-keys.ts";
import { useIsGone } from "#ui/lib/is-gone.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { buyerNow, customerOf } from "../sale/buyer.ts";
import { issuedOf } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";
import { proposalsOf, settersOf } from "../sale/use-open-bill.ts";
import { checksOf, rulesFor, termsOf, totalsOf } from "./reckon.ts";
import { shopNow } from "./shop.ts";

/** All that a sale needs to become a document, beside itself. No screen has to be drawn for it. */
export interface Till {
  queryClient: QueryClient;
  platform: Pick<Platform, "db" | "device" | "offlineBilling">;
  toast: (notice: ToastRequest) => void;
  /** Whether its screen is still there. */
  isOpen: () => boolean;
  goTo: (path: string, options?: NavigateOptions) => unknown;
}

export function useTill(): Till {
  const queryClient = useQueryClient();
  const platform = usePlatform();
  const toast = useToast();
  const navigate = useNavigate();
  const isGone = useIsGone();
  return useMemo(
    () => ({
      queryClient,
      platform,
      toast,
      isOpen: () => !isGone.current,
      goTo(path, options) {
        // The next customer's goods may be scanned before that screen is drawn: they are not for the one that is left.
        keepTyping();
        return navigate(path, options);
      },
    }),
    [queryClient, platform, toast, navigate, isGone],
  );
}

/** What changes a sale, by the shop's rules of this moment. */
export const changesOf = ({ queryClient, platform }: Till, id: string) => {
  const { tierOf, policy } = shopNow(queryClient, platform);
  return settersOf(id, tierOf, proposalsOf(policy));
};

/** A sale with all that it comes to at this moment; null once it has ended. */
export function saleNow({ queryClient, platform }: Till, id: string) {
  const bill = openBills.find(id);
  if (!bill) return null;
  const shop = shopNow(queryClient, platform);
  const issued = issuedOf(bill);
  const customerId = customerOf(bill.buyer)?.id;
  const view = CUSTOMER_QUERY_KEYS.view(customerId);
  const read = queryClient.getQueryData<OfflineRead<CustomerWithBalanceResponse>>(view);
  const { buyer, customer } = buyerNow(bill.buyer, read);
  const sale = { ...bill, buyer };

  const takesPoints = shop.hasLoyalty && sale.docType === "invoice" && !issued && customerId !== undefined;
  const rules = rulesFor(sale, shop);
  const quoted =
    takesPoints && sale.redeemPoints > 0 ? quotedBill(customerId, totalsOf(sale, shop, rules)) : null;
  const ownQuote = quoted && queryClient.getQueryData<LoyaltyQuote>(loyaltyQuoteQuery(quoted).queryKey);
  const quote = takesPoints ? (ownQuote ?? lastQuote(queryClient, customerId)) : undefined;
  const redeemPoints = pointsOn(ownQuote ?? undefined, sale.redeemPoints);
  const points = pointsValue(quote, redeemPoints);
  const totals = totalsOf(sale, shop, rules, issued?.pointsDiscount ?? points);
  const checks = checksOf(sale, shop, rules, totals);

  const editability = issued
    ? queryClient.getQueryData(readOf(api.bills.editability, issued.id).queryKey)
    : undefined;
  const terms = termsOf(sale, rules, totals, checks.paymentMode, editability);
  const payment = leftPayment(paymentFor(sale.payment, terms), terms);
  const accounts = sale.accounts ?? tenderAccountMap(terms.recorded ?? []);
  const tenders = issued ? (terms.recorded ? tendersIn(payment.split) : []) : billPaymentsOf(payment);
  const isRecorded = (method: MoneyMethod) => terms.recorded?.some((known) => known.method === method);
  const accountOf = (method: MoneyMethod) =>
    isRecorded(method)
      ? accounts[method]
      : bookedAccount(shop.settings, shop.branchId, "in", method, accounts[method]);
  return {
    /** As it is written down. */
    bill,
    shop,
    rules,
    totals,
    checks,
    editability,
    /** The points to spend when it is saved now. Unsaid until they are valued, so that a draft keeps its own. */
    redeemPoints: takesPoints && !quote && redeemPoints > 0 ? undefined : points === "0" ? 0 : redeemPoints,
    /** The amounts by which the shop says how many points it bears; null where none were typed. */
    quoted,
    buyer,
    customer,
    paid: {
      due: terms.due,
      // The till offers no other methods.
      payments: (tenders as Tender<PaymentMethod>[]).map((tender) => ({
        ...tender,
        ...moneyAccountField(accountOf(tender.method)),
      })),
      change: changeOf(payment),
      /** Nobody has chosen how it is paid. */
      isUsual: sale.payment === null,
      isOnAccount: payment.split.active.includes(ON_ACCOUNT_METHOD),
      isTypedShort:
        sale.payment !== null && checks.paymentMode !== ON_ACCOUNT_METHOD && isTypedShort(payment),
    },
  };
}

export type SaleNow = NonNullable<ReturnType<typeof saleNow>>;
