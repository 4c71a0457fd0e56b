import {
  type QueryClient,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import type { ListPaymentsQuery, PaymentEditKind, PaymentRow } from "#shared/commerce/payments.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";

export const paymentQueryKeys = {
  all: ["accounting", "payments"],
  list: (filter: object) => ["accounting", "payments", filter],
  editability: (kind: PaymentEditKind, id: string) => ["accounting", "payments", "editability", kind, id],
} as const;

export const usePaymentsList = (filter: Filters<Omit<ListPaymentsQuery, "cursor">>) =>
  useInfiniteQuery({
    queryKey: paymentQueryKeys.list(filter),
    initialPageParam: null as string | null,
    queryFn: ({ pageParam: cursor }) => api.payments.list({ ...filter, cursor }),
    getNextPageParam: (page) => page.nextCursor,
  });

/** Read anew each time: it says what the payment may become now. */
export const usePaymentEditability = (kind: PaymentEditKind, id: string) =>
  useQuery({
    queryKey: paymentQueryKeys.editability(kind, id),
    staleTime: 0,
    queryFn: () => api.payments.editability(kind, id),
  });

/** Money that moves changes what is owed wherever that is shown. */
const CHANGED_BY_PAYMENTS = [
  "accounting",
  "ledger",
  "bills",
  "customers",
  "suppliers",
  "supplier-ledger",
  "purchase-receipts",
  "purchase-orders",
  "dashboard",
];

function refreshPaymentData(queryClient: QueryClient): void {
  for (const family of CHANGED_BY_PAYMENTS) void queryClient.invalidateQueries({ queryKey: [family] });
}

export function usePaymentsRefresher(): () => void {
  const queryClient = useQueryClient();
  return () => refreshPaymentData(queryClient);
}

function usePaymentWrite<Input>(write: (input: Input) => Promise<unknown>) {
  const refresh = usePaymentsRefresher();
  return useMutation({ mutationFn: write, onSuccess: refresh });
}

/** Only receipts and payments to suppliers are edited or deleted. */
export const editKindOf = ({ kind }: Pick<PaymentRow, "kind">): PaymentEditKind =>
  kind === "receipt" ? "receipt" : "supplier_payment";

interface TakenBack {
  row: PaymentRow;
  reason: string;
}

export const useVoidPayment = () =>
  usePaymentWrite(({ row: { kind, id }, reason }: TakenBack) => {
    if (kind === "receipt") return api.receipts.void(id, { reason });
    if (kind === "supplier_payment") return api.payments.voidSupplierPayment(id, { reason });
    return api.payments.voidCollection(id, { reason });
  });

export const useRemovePayment = () =>
  usePaymentWrite(({ row, reason }: TakenBack) => api.payments.remove(editKindOf(row), row.id, { reason }));

interface EditedPayment {
  row: PaymentRow;
  input: Parameters<typeof api.payments.edit>[2];
}

export const useEditPayment = () =>
  usePaymentWrite(({ row, input }: EditedPayment) => api.payments.edit(editKindOf(row), row.id, input));
