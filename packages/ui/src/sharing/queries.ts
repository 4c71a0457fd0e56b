/*
 * Server calls for sharing: giving a link another expiry, reading the messages of a document and
 * sending one. A changed link is put straight into the query cache, so a dialog that reads it
 * shows the new date without asking again.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import type { MessageDocKind, MessageSendRequest } from "#shared/messaging/messages.ts";
import type { ShareExpiry } from "#shared/settings/share-expiry.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { readOf } from "#ui/data/reads.ts";
import { useWrite } from "#ui/data/writes.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";

/** Gives a document's link another expiry. */
export function useChangeShareExpiry(kind: "bill" | "estimate", id: string) {
  const queryClient = useQueryClient();
  const toast = useToast();
  return useMutation({
    // One after the other: of two quick choices, the later one must be what the link keeps.
    scope: { id: "share-expiry" },
    mutationFn: async (expiry: ShareExpiry) =>
      kind === "bill" ? api.sharing.bill(id, { expiry }) : api.sharing.estimate(id, { expiry }),
    // The key must be the one the link is read by, or the dialog keeps showing the old date.
    onSuccess: (link) =>
      queryClient.setQueryData(readOf<[string], object>(api.sharing[kind], id).queryKey, link),
    onError: (error) => toast({ tone: "error", message: errorText(error) }),
  });
}

/**
 * A list read less than ten seconds ago is taken from the cache when a component asks again.
 */
export const useDocumentMessages = (kind: MessageDocKind, id: string, enabled: boolean) =>
  useQuery({ ...readOf(api.messages.forDocument, kind, id), staleTime: 10_000, enabled });

/**
 * Looked up by `MessageDocKind`, so a new kind needs its call here.
 */
const SEND_CALLS = {
  invoice: api.messages.sendInvoice,
  estimate: api.messages.sendEstimate,
  ledger: api.messages.sendLedger,
};

export const useSendDocumentMessage = (kind: MessageDocKind, id: string) =>
  useWrite((request: MessageSendRequest) => SEND_CALLS[kind](id, request));
