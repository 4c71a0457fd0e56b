/*
 * Fills a test database with what a counter holds before it can sell: its enrolment as meta
 * values, then a branch, the billing settings and two items. The rows go in through `applyPage`,
 * the mirror's own writer, instead of SQL written here.
 */
import type { Database } from "better-sqlite3";
import { META_KEYS, writeMeta } from "#main/mirror/meta.ts";
import { applyPage } from "#main/mirror/writers.ts";
import { pulledBranch, pulledItem, pulledSetting } from "#shared/sync/pulled-rows.fixture.ts";
import type { SyncItem } from "#shared/sync/tables.ts";

export const TEA = "11111111-1111-4111-8111-111111111111";
export const RICE = "22222222-2222-4222-8222-222222222222";
export const BRANCH = "33333333-3333-4333-8333-333333333333";

export function pull(db: Database, table: string, ...rows: unknown[]): void {
  // Each call is one page with no deletions and the same cursor "1"; only the table and its rows
  // differ.
  applyPage(db, table, { rows, deletedIds: [], cursor: "1" });
}

/** What a test changes about an item. */
export const item = (id: string, row: Partial<SyncItem>) => pulledItem({ id, ...row });

/** Enrols the counter as "A" in a registered shop in Kerala that sells tea and rice. */
export function openSmallShop(db: Database): Database {
  writeMeta(db, META_KEYS.deviceId, "44444444-4444-4444-8444-444444444444");
  writeMeta(db, META_KEYS.tenantId, "shop");
  writeMeta(db, META_KEYS.seriesCode, "A");
  writeMeta(db, META_KEYS.branchId, BRANCH);
  writeMeta(db, META_KEYS.enrolledAt, "2026-04-01T00:00:00.000Z");
  pull(db, "branches", pulledBranch({ id: BRANCH, gstin: "32ABCDE1234F1Z5", state: "Kerala" }));
  // Without this row `readBillingRules` falls back to `allowSaveDraft: false`.
  pull(db, "settings", pulledSetting("billing", "billing", { allowSaveDraft: true }));
  // Rice alone states its `gstType`; tea takes whatever `pulledItem` fills in.
  pull(
    db,
    "items",
    item(TEA, { name: "Tea", sellingPrice: "105.00", gstRate: "5", stockHint: "5" }),
    item(RICE, { name: "Rice", sellingPrice: "100.00", gstRate: "18.0", gstType: "exclusive" }),
  );
  return db;
}
