import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import type { MessageDocKind, MessageSendRequest } from "#shared/messaging/messages.ts";
import type { ShareExpiry } from "#shared/settings/share-expiry.ts";
import type { LedgerShareQuery } from "#shared/settings/sharing.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { type MaybeId, useById } from "#ui/data/reads.ts";
import { useWrite } from "#ui/data/writes.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";

const shareKeys = {
  bill: (id: MaybeId) => ["sharing", "bill", id] as const,
  estimate: (id: MaybeId) => ["sharing", "estimate", id] as const,
  ledger: (filter: LedgerShareQuery) => ["sharing", "ledger", filter] as const,
};

const LINK_FRESH = { staleTime: 60_000 };

/** A bill's public link; the server makes one when there is none. */
export const useBillShare = (id: MaybeId) => useById(shareKeys.bill(id), id, api.sharing.bill, LINK_FRESH);

export const useEstimateShare = (id: MaybeId) =>
  useById(shareKeys.estimate(id), id, api.sharing.estimate, LINK_FRESH);

export const useLedgerShares = (filter: LedgerShareQuery) =>
  useQuery({
    queryKey: shareKeys.ledger(filter),
    queryFn: () => api.sharing.ledgerShares(filter),
  });

export const useCreateLedgerShare = () => useWrite(api.sharing.createLedgerShare);
export const useRevokeLedgerShare = () => useWrite(api.sharing.revokeLedgerShare);

/** Gives a document's link another expiry. */
export function useChangeShareExpiry(kind: "bill" | "estimate", id: string) {
  const queryClient = useQueryClient();
  const toast = useToast();
  return useMutation({
    // One after the other: of two quick choices, the later one must be what the link keeps.
    scope: { id: "share-expiry" },
    mutationFn: async (expiry: ShareExpiry) =>
      kind === "bill" ? api.sharing.bill(id, { expiry }) : api.sharing.estimate(id, { expiry }),
    onSuccess: (link) => queryClient.setQueryData(shareKeys[kind](id), link),
    onError: (error) => toast({ tone: "error", message: errorText(error) }),
  });
}

export const useDocumentMessages = (kind: MessageDocKind, id: string, enabled: boolean) =>
  useQuery({
    queryKey: ["messages", "document", kind, id],
    queryFn: () => api.messages.forDocument(kind, id),
    staleTime: 10_000,
    enabled,
  });

const SEND_CALLS = {
  invoice: api.messages.sendInvoice,
  estimate: api.messages.sendEstimate,
  ledger: api.messages.sendLedger,
};

export const useSendDocumentMessage = (kind: MessageDocKind, id: string) =>
  useWrite((request: MessageSendRequest) => SEND_CALLS[kind](id, request));
