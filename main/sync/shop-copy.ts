import type { Database } from "better-sqlite3";
import { z } from "zod";
import { readEnrolment } from "#main/device/enrolment.ts";
import type { DeviceMonitor } from "#main/device/state.ts";
import { META_KEYS, readMeta, writeMeta } from "#main/mirror/meta.ts";
import { LOCAL_BILL_RETENTION_DAYS, purgeExpiredLocalBills, wipeMirrorData } from "#main/mirror/retention.ts";
import { readSettings } from "#main/mirror/tables/settings.ts";
import { forgetFormerIssues } from "#main/offline/sold-lines.ts";
import { dropFormerManagers } from "#main/staff/managers.ts";
import { dropFormerProofs } from "#main/staff/password-proof.ts";
import { readUsers } from "#main/staff/users.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { SyncDeviceUserSchema } from "#shared/staff/pin.ts";
import { SyncManifestSchema } from "#shared/sync/tables.ts";
import type { OwnShop } from "./own-shop.ts";
import { appliableTables, type PullOptions, type PullQuery, SYNC_PAGE_SIZE, syncDown } from "./pull.ts";

/**
 * What every counter holds. The series say how far its numbers have run, and the settings whether it may hold the rest:
 * a mirror that was built anew must know both before it has anything to sell. How the office numbers by now never comes
 * without the numbers that the server has given that way.
 */
const FIRST_TABLES = ["series", "settings", "branches", "templates"];

export function offlineAccessAllowed(db: Database): boolean {
  return settingsBundleFrom(readSettings(db), "").security.offlineAccessEnabled;
}

const StaffPageSchema = z.object({
  hasMore: z.literal(false),
  rows: z.array(SyncDeviceUserSchema.pick({ id: true, permissions: true })),
});

interface ShopCopyOptions {
  db: Database;
  ask: (method: string, path: string) => Promise<unknown>;
  silences: () => number;
  monitor: DeviceMonitor;
  assertOwnShop: OwnShop["assertOwnShop"];
  clock: () => Date;
}

/** Keeps this counter's copy of the shop as the shop's server has it, and as far as the shop allows one. */
export function createShopCopy(options: ShopCopyOptions) {
  const { db, ask, silences, monitor, assertOwnShop, clock } = options;
  /** How often the server had been silent when it last told which of this counter's numbers its books have. */
  let toldAfter: number | null = null;

  /** By the last word on it: a shop that allows no copy leaves no settings here either. */
  const allowsOffline = () => !readMeta(db, META_KEYS.billsOnlineOnly);

  async function fetchPage(deviceId: string, table: string, query: PullQuery) {
    const search = new URLSearchParams({ deviceId, limit: String(query.limit) });
    if (query.cursor) search.set("cursor", query.cursor);
    // Somebody of another shop may have signed in since the page before.
    await assertOwnShop();
    return ask("GET", `/api/v1/sync/${table}?${search}`);
  }

  async function offeredTables(deviceId: string): Promise<string[]> {
    const manifest = await ask("GET", `/api/v1/sync/manifest?deviceId=${deviceId}`);
    const { tables, skipped } = appliableTables(SyncManifestSchema.parse(manifest).tables);
    if (skipped.length > 0) {
      console.warn(
        `[sync] server offers ${skipped.length} table(s) this build cannot store: ${skipped.join(", ")}. Update the app to mirror them.`,
      );
    }
    return tables;
  }

  async function copyTables(
    deviceId: string,
    tables: string[],
    more: Pick<PullOptions, "onProgress"> = {},
  ): Promise<void> {
    const before = silences();
    const fetch = (table: string, query: PullQuery) => fetchPage(deviceId, table, query);
    const onComplete: PullOptions["onProgress"] = (progress) => {
      if (progress.table === "series") toldAfter = before;
      more.onProgress?.(progress);
    };
    await syncDown(db, { tables, now: clock, fetchPage: fetch, onProgress: onComplete });
  }

  async function pullTables(deviceId: string): Promise<void> {
    const offered = await offeredTables(deviceId);
    const first = FIRST_TABLES.filter((table) => offered.includes(table));
    const rest = offered.filter((table) => !FIRST_TABLES.includes(table));
    const pull = (tables: string[], before: number) =>
      copyTables(deviceId, tables, {
        onProgress: ({ table, tableIndex, rows }) => {
          const place = { tableIndex: before + tableIndex, tableCount: offered.length };
          monitor.show({ phase: "syncing", table, ...place, rows });
        },
      });
    await pull(first, 0);
    // Not everybody may read the settings, and the cashier wants to know why nothing can be billed in an outage.
    if (first.includes("settings")) {
      writeMeta(db, META_KEYS.billsOnlineOnly, offlineAccessAllowed(db) ? "" : "1");
    }
    if (allowsOffline()) await pull(rest, first.length);
  }

  function wipeUnlessAllowed() {
    try {
      if (allowsOffline()) return;
      const { keptUndelivered } = wipeMirrorData(db);
      const kept = keptUndelivered
        ? `, keeping ${keptUndelivered} undelivered bill(s) until the outbox drains`
        : "";
      console.log(`[mirror] offline access is off for this shop - local copy wiped${kept}`);
    } catch (error) {
      console.error("[mirror] offline-access wipe failed", error);
    }
  }

  function purge() {
    try {
      forgetFormerIssues(db);
      const { bills, payments } = purgeExpiredLocalBills(db, clock());
      if (bills + payments === 0) return;
      console.log(
        `[mirror] purged ${bills} bill(s) and ${payments} payment(s) older than ${LOCAL_BILL_RETENTION_DAYS} days`,
      );
    } catch (error) {
      console.error("[mirror] retention purge failed", error);
    }
  }

  /** Not to keep it. */
  async function readStaff(deviceId: string) {
    const page = await fetchPage(deviceId, "users", { limit: SYNC_PAGE_SIZE }).catch(() => null);
    return StaffPageSchema.safeParse(page).data?.rows ?? [];
  }

  async function pullOnly(...tables: string[]): Promise<void> {
    const enrolment = readEnrolment(db);
    if (!enrolment) return;
    await copyTables(enrolment.deviceId, tables);
  }

  return {
    allowsOffline,
    pullOnly,
    /** False after a start and after each silence, until the server has told which numbers its books have. */
    knowsBooks: () => toldAfter === silences(),
    async pullAll(deviceId: string): Promise<void> {
      await pullTables(deviceId);
      wipeUnlessAllowed();
      dropFormerManagers(db, allowsOffline() ? readUsers(db) : await readStaff(deviceId));
      dropFormerProofs(db);
      purge();
    },
  };
}
