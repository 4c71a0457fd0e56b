import type { Database } from "better-sqlite3";
import type { ServerApi } from "#main/server/api.ts";
import { readEnrolment } from "./enrolment.ts";
import { osLabel } from "./os-label.ts";

export const DEVICE_HEARTBEAT_INTERVAL_MS = 30_000;
export const DEVICE_HEARTBEAT_PATH = "/api/v1/devices/heartbeat";

/** Tells the shop's list of devices that this counter is switched on. Gives what ends it. */
export function startHeartbeat(db: Database, api: Pick<ServerApi, "callApiReporting">): () => void {
  async function beat() {
    const enrolment = readEnrolment(db);
    if (!enrolment) return;
    const osVersion = osLabel();
    const body = { deviceId: enrolment.deviceId, ...(osVersion && { osVersion }) };
    await api.callApiReporting("POST", DEVICE_HEARTBEAT_PATH, JSON.stringify(body));
  }
  // A beat that is lost says what it should: the counter cannot be seen.
  const tryBeat = () => void beat().catch(() => {});
  const timer = setInterval(tryBeat, DEVICE_HEARTBEAT_INTERVAL_MS);
  tryBeat();
  return () => clearInterval(timer);
}
