import type { Database } from "better-sqlite3";
import type { MirrorEstimate, MirrorSearch } from "#bridge/types.ts";
import { OfflineEstimateSchema } from "#shared/sync/offline-documents.ts";
import { boundedLimit, tokenClauses } from "../search.ts";

/** The estimates made on this counter, as the server got or will get them. */
export function readLocalEstimates(db: Database, { search, limit }: MirrorSearch): MirrorEstimate[] {
  const found = tokenClauses(search, ["number", "customer_name", "customer_phone"]);
  return db
    .prepare<unknown[], { body: string; convertedBillId: string | null }>(
      `SELECT body, converted_bill_id AS convertedBillId
       FROM local_estimates JOIN outbox ON outbox.idempotency_key = local_estimates.idempotency_key
       WHERE body IS NOT NULL AND former_shop IS NULL${found.sql} ORDER BY created_at_client DESC LIMIT ?`,
    )
    .all(...found.patterns, boundedLimit(limit))
    .flatMap(({ body, convertedBillId }) => {
      // One that an earlier version wrote otherwise hides no other.
      const estimate = OfflineEstimateSchema.safeParse(JSON.parse(body)).data;
      return estimate ? [{ ...estimate, convertedBillId }] : [];
    });
}
