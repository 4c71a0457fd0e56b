import { useCustomer } from "#ui/data/customers.ts";
import { useItemLookup } from "#ui/data/items.ts";

interface Document {
  customerId: string | null;
  items: readonly { itemId: string | null }[];
}

const NO_ITEMS = new Map<string, never>();

/** Reads what a saved document does not say itself: its customer, who may be gone, and its items as they are sold now. */
export function useKnownOf(document: Document | undefined) {
  const customer = useCustomer(document?.customerId);
  const ids = new Set(document?.items.flatMap(({ itemId }) => itemId ?? []));
  const items = useItemLookup([...ids], { toSell: true });
  const isCustomerSettled = !document?.customerId || customer.isSuccess || customer.isError;
  const catalogue = ids.size === 0 ? NO_ITEMS : items.data;
  return {
    isError: items.isError,
    known: document && isCustomerSettled && catalogue ? { customer: customer.data ?? null, catalogue } : null,
  };
}
