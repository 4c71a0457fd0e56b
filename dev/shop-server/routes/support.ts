/*
 * Answers the support screen with the server's status, a diagnostics extract and a backup button.
 * The three share one backups record in memory: backup-now changes it, and the other two read it.
 * Diagnostics is built on status, so the versions and uptime in both come from the same place.
 */
import { SERVER_PROTOCOL_VERSION } from "#shared/server/hello.ts";
import { encodePairingCode } from "#shared/server/pairing-code.ts";
import type { BackupHealth, ServerStatus } from "#shared/server/status.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import { Table } from "../table.ts";
import { SERVER_VERSION } from "./first-run.ts";

/**
 * One record for the whole process, not one per shop. It starts again from these values whenever
 * the server restarts.
 */
const backups: BackupHealth = {
  state: "running",
  lastAttemptAt: null,
  lastLocalAt: null,
  lastSecondAt: null,
  lastSecondError: null,
  lastVerifiedAt: null,
  lastVerifyError: null,
  localCount: 0,
  directory: "/practice/backups",
  secondDirectory: null,
  recoveryKey: "practice shop, nothing to recover",
};

/** Who holds the pairing code or the recovery key has the shop, so they go only to those who run it. */
function status(call: Call): ServerStatus {
  const runsShop = call.may("settings.global");
  const { hostname: host, port } = new URL(call.frame.origin);
  return {
    serverId: call.practice.serverId,
    edition: "standalone",
    appVersion: SERVER_VERSION,
    protocolVersion: SERVER_PROTOCOL_VERSION,
    platform: process.platform,
    uptimeSeconds: Math.round(process.uptime()),
    pairingCode: (runsShop && encodePairingCode({ host, port: Number(port) })) || null,
    lanAddress: host,
    disk: { state: "unknown", mechanism: null },
    backups: runsShop ? backups : { ...backups, recoveryKey: null },
    hostedUpdateVersion: null,
  };
}

/** What the shop sends to support: versions, dates and how many records there are, never what is in them. */
function diagnostics(call: Call) {
  // Picks fields by name, so the pairing code and recovery key in the status don't slip into the
  // extract.
  const { edition, appVersion, protocolVersion, platform, uptimeSeconds } = status(call);
  // A shop also has properties that are not tables; they are left out, since the extract needs a
  // size for each entry.
  const tables = Object.entries(call.shop).filter(([, table]) => table instanceof Table);
  return {
    madeAt: call.time,
    server: { edition, appVersion, protocolVersion, platform, uptimeSeconds },
    backups: { lastAttemptAt: backups.lastAttemptAt, count: backups.localCount },
    records: Object.fromEntries(tables.map(([name, table]) => [name, table.size])),
    recentErrors: [],
  };
}

export const supportRoutes = [
  route("GET /support/status", "shop", status),
  route("GET /support/diagnostics", "settings.global", diagnostics),
  route("POST /support/backup-now", "settings.global", (call) => {
    // Changes the shared object in place, so the next status shows it. No file is written here:
    // the times and the count move on, and the fields for the second place stay as they were.
    Object.assign(backups, {
      lastAttemptAt: call.time,
      lastLocalAt: call.time,
      localCount: backups.localCount + 1,
    });
    return { ran: true, backups };
  }),
];
