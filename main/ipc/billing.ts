import type { z } from "zod";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { finalizeOffline } from "#main/offline/bill.ts";
import { createOfflineCustomer, OfflineCustomerError } from "#main/offline/customer.ts";
import { createOfflineDraft } from "#main/offline/draft.ts";
import { createOfflineEstimate } from "#main/offline/estimate.ts";
import { accept } from "#main/offline/refusal.ts";
import {
  OfflineCartSchema,
  OfflineCustomerDraftSchema,
  OfflineEstimateDraftSchema,
  OfflineSavedDraftCartSchema,
} from "#shared/sync/offline-documents.ts";
import type { FamilyServices } from "./services.ts";

export interface BillingFamily extends Pick<FamilyServices, "calls" | "db" | "clock"> {
  /** Throws unless the person at the counter holds the key. */
  assertPermission: (key: string) => void;
  /** Starts a sync pass and waits for nothing. */
  pushOutboxNow: () => void;
}

interface Write<Schema extends z.ZodType> {
  permission: string;
  schema: Schema;
  otherwise: string;
  Refusal?: new (reason: string) => Error;
  write: (db: FamilyServices["db"], accepted: z.output<Schema>, now: Date) => unknown;
}

/** The page's only way to write to this counter's store: each document enters the outbox with its rows. */
export function registerBillingIpc({ calls, db, clock, assertPermission, pushOutboxNow }: BillingFamily) {
  function answer<Schema extends z.ZodType>(channel: string, work: Write<Schema>) {
    const { permission, schema, otherwise, Refusal, write } = work;
    calls.handle(channel, (payload) => {
      assertPermission(permission);
      const stored = write(db, accept(schema, payload, otherwise, Refusal), clock());
      pushOutboxNow();
      return stored;
    });
  }

  answer(IPC_CHANNELS.billingFinalizeOffline, {
    permission: "billing.invoice.create",
    schema: OfflineCartSchema,
    otherwise: "That bill cannot be saved as typed",
    write: finalizeOffline,
  });
  answer(IPC_CHANNELS.billingCreateOfflineCustomer, {
    permission: "customers.create",
    schema: OfflineCustomerDraftSchema,
    otherwise: "That customer cannot be saved as typed",
    Refusal: OfflineCustomerError,
    write: createOfflineCustomer,
  });
  answer(IPC_CHANNELS.billingCreateOfflineEstimate, {
    permission: "estimates.create",
    schema: OfflineEstimateDraftSchema,
    otherwise: "That estimate cannot be saved as typed",
    write: createOfflineEstimate,
  });
  answer(IPC_CHANNELS.billingSaveOfflineDraft, {
    permission: "billing.invoice.create",
    schema: OfflineSavedDraftCartSchema,
    otherwise: "That draft cannot be saved as typed",
    write: createOfflineDraft,
  });
}
