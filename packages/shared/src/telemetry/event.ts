/*
 * Checks usage events that arrive in batches and gives the shape of the tally that answers them.
 * The batch schema runs the schema for one event on each entry, so a single bad event fails the
 * parse of the whole batch.
 */
import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";

/** The vocabulary of event names; other names are accepted as well. */
export const TELEMETRY_EVENT_TYPES = ["user.login", "feature.used", "sync.completed", "app.opened"] as const;
export const TELEMETRY_EVENT_MAX_LEN = 120;
export const TELEMETRY_ID_MAX_LEN = 64;
export const TELEMETRY_IDEMPOTENCY_MAX_LEN = 128;
export const TELEMETRY_INGEST_MAX_BATCH = 500;

export const TelemetryEventInputSchema = z.object({
  event: z.string().min(1).max(TELEMETRY_EVENT_MAX_LEN),
  tenantId: Uuid.nullish(),
  actorUserId: z.string().max(TELEMETRY_ID_MAX_LEN).nullish(),
  deviceId: z.string().max(TELEMETRY_ID_MAX_LEN).nullish(),
  /** Counts and metadata only: never amounts, document contents or personal data. */
  payload: z.record(z.string(), z.unknown()).nullish(),
  occurredAtClient: z.iso.datetime({ offset: true }).nullish(),
  idempotencyKey: z.string().min(1).max(TELEMETRY_IDEMPOTENCY_MAX_LEN),
});

/**
 * An empty list fails, as does one of 501 events.
 */
export const TelemetryBatchSchema = z.object({
  events: z.array(TelemetryEventInputSchema).min(1).max(TELEMETRY_INGEST_MAX_BATCH),
});

/**
 * Zero passes, as for a batch without duplicates; fractions and negative numbers do not.
 */
const count = z.int().min(0);
export const TelemetryBatchResultSchema = z.object({ received: count, accepted: count, duplicates: count });
