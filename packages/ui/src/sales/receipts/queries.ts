import { useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { LEDGER_QUERY_KEYS } from "#ui/data/sales-keys.ts";

/** What a customer owes, and which invoices so much money would settle. */
export const useReceiptSuggestion = (customerId: string, amount: string) =>
  useQuery({
    queryKey: LEDGER_QUERY_KEYS.suggestion(customerId, amount),
    staleTime: 0,
    queryFn: () => api.receipts.suggest({ customerId, amount }),
  });
