/*
 * Registers the calls by which the page saves bills, customers, estimates and drafts at this
 * counter, and the two about lines already sold. The four kinds of document share one path:
 * permission, check of the payload, write to the store, then the start of a sync pass. Bills,
 * estimates and drafts also pass a question about the clock, whose memory they share. Errors of
 * the disk are put into words on the way out.
 */
import { z } from "zod";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { noteDamage } from "#main/mirror/build-anew.ts";
import { finalizeOffline } from "#main/offline/bill.ts";
import { createOfflineCustomer, OfflineCustomerError } from "#main/offline/customer.ts";
import { createOfflineDraft } from "#main/offline/draft.ts";
import { createOfflineEstimate } from "#main/offline/estimate.ts";
import { accept, OfflineFinalizeError, OtherTotalError } from "#main/offline/refusal.ts";
import { noteIssue, readSoldLines } from "#main/offline/sold-lines.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import {
  type OfflineCart,
  OfflineCartSchema,
  OfflineCustomerDraftSchema,
  OfflineEstimateDraftSchema,
  OfflineSavedDraftCartSchema,
} from "#shared/sync/offline-documents.ts";
import type { FamilyServices } from "./services.ts";

interface BillingFamily extends Pick<FamilyServices, "calls" | "db" | "clock"> {
  /** Throws unless the person at the counter holds the key. */
  assertPermission: (key: string) => void;
  staff: Pick<StaffOnDuty, "actingUserId">;
  /** Starts a sync pass and waits for nothing. */
  pushOutboxNow: () => void;
}

/** What the cashier reads when the counter's own disk fails. Nothing was saved then. */
const DISK_TROUBLE = {
  SQLITE_BUSY: "Another program is using this counter's data. Nothing was saved yet: save again in a moment.",
  SQLITE_FULL: "The disk of this computer is full. Nothing was saved yet: make room on it, then save again.",
  SQLITE_IOERR:
    "The disk of this computer cannot be written to. Nothing was saved yet: make room on it, then save again.",
  SQLITE_CORRUPT:
    "The data of this counter is damaged. Nothing was saved yet: close Tobrenk and start it again, and it mends itself.",
};

/**
 * Runs the work and passes its answer through; a known disk error leaves with words for the
 * cashier and the original as its cause, any other leaves unchanged. The work must be synchronous,
 * since a promise that rejects later would slip past this catch.
 */
function inWords<Answer>(db: FamilyServices["db"], work: () => Answer): Answer {
  try {
    return work();
  } catch (error) {
    noteDamage(db, error);
    const code = error instanceof Error && "code" in error ? String(error.code) : "";
    // The code may go on: SQLITE_IOERR_WRITE.
    const [, words] = Object.entries(DISK_TROUBLE).find(([trouble]) => code.startsWith(trouble)) ?? [];
    throw words ? new Error(words, { cause: error }) : error;
  }
}

const LineIdsSchema = z.array(z.string());

/**
 * What sets one kind of document apart from the next; the path around it is the same for all four.
 */
interface Write<Schema extends z.ZodType> {
  permission: string;
  schema: Schema;
  otherwise: string;
  Refusal?: new (reason: string) => Error;
  /**
   * Gets the payload as the schema has put it out, and null for madeById when nobody is acting at
   * the counter.
   */
  write: (
    db: FamilyServices["db"],
    accepted: z.output<Schema>,
    now: Date,
    madeById: string | null,
  ) => unknown;
}

/** The page's only way to write to this counter's store: each document enters the outbox with its rows. */
export function registerBillingIpc(options: BillingFamily) {
  const { calls, db, clock, assertPermission, staff, pushOutboxNow } = options;

  // The order matters: the permission is asked before the payload is looked at, and the push comes
  // after the write has returned, so a refusal or a failed write starts no pass.
  function answer<Schema extends z.ZodType>(channel: string, work: Write<Schema>) {
    const { permission, schema, otherwise, Refusal, write } = work;
    calls.handle(channel, (payload) => {
      assertPermission(permission);
      const accepted = accept(schema, payload, otherwise, Refusal);
      const stored = inWords(db, () => write(db, accepted, clock(), staff.actingUserId()));
      pushOutboxNow();
      return stored;
    });
  }

  let wasAsked = false;
  /** Once is enough: whoever knows better saves again. */
  function askOfClock() {
    // A first save in doubt throws and sets wasAsked; the second, still in doubt, goes through.
    // Once a save finds no doubt the mark is cleared, so a later doubt is asked about again.
    const doubt = clock.doubt();
    const isNew = doubt !== null && !wasAsked;
    wasAsked = doubt !== null;
    if (isNew) throw new OfflineFinalizeError(doubt);
    const clocks = clock.twoClocks();
    if (clocks && !clocks.believed) clock.choose("server");
    clock.dated();
  }
  /** A document carries its day, in print and in the books. */
  const dated =
    <Given extends unknown[], Stored>(write: (...given: Given) => Stored) =>
    (...given: Given) => {
      // Asked before the write, so a question to the cashier leaves nothing stored.
      askOfClock();
      return write(...given);
    };

  answer(IPC_CHANNELS.billingFinalizeOffline, {
    permission: "billing.invoice.create",
    schema: OfflineCartSchema,
    otherwise: "That bill cannot be saved as typed",
    write: dated((store: FamilyServices["db"], cart: OfflineCart, now: Date, madeById: string | null) => {
      try {
        return finalizeOffline(store, cart, now, madeById);
      } catch (error) {
        // Another total is an answer and no failure: the page gets the reckoning as the result of
        // its call.
        if (error instanceof OtherTotalError) return error.reckoning;
        throw error;
      }
    }),
  });
  // Not wrapped in dated, so a doubt about the clock does not hold up a new customer.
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
    write: dated(createOfflineEstimate),
  });
  answer(IPC_CHANNELS.billingSaveOfflineDraft, {
    permission: "billing.invoice.create",
    schema: OfflineSavedDraftCartSchema,
    otherwise: "That draft cannot be saved as typed",
    write: dated(createOfflineDraft),
  });
  // Stands outside the shared path: a failed note is answered with false and starts no pass. Only
  // a literal true counts as sent.
  calls.handle(IPC_CHANNELS.billingNoteIssue, (given, isSent) => {
    // Parsed before the try, so a malformed list rejects the call and is not mistaken for trouble
    // with the disk.
    const lineIds = LineIdsSchema.parse(given);
    try {
      return noteIssue(db, lineIds, isSent === true);
    } catch (error) {
      // A refusal is meant for the cashier and must reach the page; what remains is logged and
      // answered with false.
      if (error instanceof OfflineFinalizeError) throw error;
      // A full disk stops no sale that the server can book.
      console.error("[billing] what is on its way could not be noted", error);
      return false;
    }
  });
  // Whoever has these random ids had the bill on the screen.
  calls.handle(IPC_CHANNELS.billingSoldLines, (lineIds) => readSoldLines(db, LineIdsSchema.parse(lineIds)));
}
