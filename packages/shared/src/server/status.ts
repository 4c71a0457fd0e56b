/*
 * Zod schemas describe what a server reports of itself: its identity and versions, its disk, its
 * backups and an update offer. BackupHealthSchema is part of both the status and the result of a
 * backup run, so a change to it reaches both replies.
 */
import { z } from "zod";
import { EditionSchema } from "./build-settings.ts";

export const CounterUpdateReasonSchema = z.enum(["up-to-date", "server-behind"]);

export const CounterUpdateOfferSchema = z.object({
  available: z.boolean(),
  reason: CounterUpdateReasonSchema.nullable(),
  version: z.string().nullable(),
  feedUrl: z.string().nullable(),
});

/**
 * Coercion turns query text into a number first: "3" gives 3, while "0", "1.5" and "abc" are
 * refused. An absent protocol passes as undefined.
 */
export const CounterUpdateQuerySchema = z.object({ protocol: z.coerce.number().int().positive().optional() });

export const DiskEncryptionStateSchema = z.enum(["on", "off", "unknown"]);

/**
 * Nullable is not optional here: a time or error that does not exist must be sent as null, and a
 * missing key fails the parse.
 */
export const BackupHealthSchema = z.object({
  state: z.enum(["running", "not-standalone", "no-directory", "no-passphrase"]),
  lastAttemptAt: z.string().nullable(),
  lastLocalAt: z.string().nullable(),
  lastSecondAt: z.string().nullable(),
  /** Present while the second destination cannot be written. */
  lastSecondError: z.string().nullable(),
  lastVerifiedAt: z.string().nullable(),
  lastVerifyError: z.string().nullable(),
  localCount: z.int(),
  directory: z.string().nullable(),
  secondDirectory: z.string().nullable(),
  /** Without it a backup cannot be opened on a replacement machine. */
  recoveryKey: z.string().nullable(),
});
export type BackupHealth = z.infer<typeof BackupHealthSchema>;

export const ServerStatusSchema = z.object({
  serverId: z.string(),
  edition: EditionSchema,
  appVersion: z.string(),
  protocolVersion: z.int(),
  platform: z.string(),
  uptimeSeconds: z.int(),
  /** Null, together with the address, on a machine without a local network. */
  pairingCode: z.string().nullable(),
  lanAddress: z.string().nullable(),
  disk: z.object({ state: DiskEncryptionStateSchema, mechanism: z.string().nullable() }),
  backups: BackupHealthSchema,
  hostedUpdateVersion: z.string().nullable(),
});
export type ServerStatus = z.infer<typeof ServerStatusSchema>;

export const BackupRunResultSchema = z.object({ ran: z.boolean(), backups: BackupHealthSchema });
export type BackupRunResult = z.infer<typeof BackupRunResultSchema>;
