import type { Database } from "better-sqlite3";
import { z } from "zod";
import type { MirrorEstimate, MirrorSearch } from "#bridge/types.ts";
import { EstimateDetailResponseSchema } from "#shared/commerce/estimates.ts";
import { OfflineEstimateSchema } from "#shared/sync/offline-documents.ts";
import { boundedLimit, tokenClauses } from "../search.ts";

interface StoredEstimate {
  body: string;
  convertedBillId: string | null;
  deliveredAt: string | null;
  shown: string | null;
}

/** The estimates made on this counter: as they were made, or as this counter has billed or changed them at the server since. */
export function readLocalEstimates(db: Database, { search, limit }: MirrorSearch): MirrorEstimate[] {
  const found = tokenClauses(search, ["number", "customer_name", "customer_phone"]);
  return db
    .prepare<unknown[], StoredEstimate>(
      `SELECT body, converted_bill_id AS convertedBillId, synced_at AS deliveredAt, shown
       FROM local_estimates JOIN outbox ON outbox.idempotency_key = local_estimates.idempotency_key
       WHERE body IS NOT NULL AND former_shop IS NULL${found.sql} ORDER BY created_at_client DESC LIMIT ?`,
    )
    .all(...found.patterns, boundedLimit(limit))
    .flatMap(({ body, convertedBillId, deliveredAt, shown }) => {
      // One that an earlier version wrote otherwise hides no other.
      const estimate = OfflineEstimateSchema.safeParse(JSON.parse(body)).data;
      const { data: changed } = EstimateDetailResponseSchema.safeParse(JSON.parse(shown ?? "null"));
      return estimate ? [{ ...estimate, convertedBillId, deliveredAt, ...(changed && { changed }) }] : [];
    });
}

const BilledSchema = z.object({
  id: z.string(),
  status: z.literal("finalized"),
  convertedFromEstimateId: z.string(),
});

/** Takes from the server's answer what has become of an estimate that was made here. */
export function noteEstimate(db: Database, answer: unknown): void {
  const bill = BilledSchema.safeParse(answer).data;
  if (bill) {
    db.prepare("UPDATE local_estimates SET converted_bill_id = ? WHERE id = ?").run(
      bill.id,
      bill.convertedFromEstimateId,
    );
    return;
  }
  const estimate = EstimateDetailResponseSchema.safeParse(answer).data;
  if (!estimate) return;
  db.prepare(
    "UPDATE local_estimates SET shown = ?, converted_bill_id = coalesce(?, converted_bill_id) WHERE id = ?",
  ).run(JSON.stringify(estimate), estimate.convertedBillId, estimate.id);
}

export const forgetEstimate = (db: Database, id: string): void =>
  void db.prepare("DELETE FROM local_estimates WHERE id = ? AND synced_at IS NOT NULL").run(id);
