import { conflict } from "../refusal.ts";
import type { Shop } from "../store.ts";

interface Documents {
  all(): readonly object[];
}

/** Documents name their party by its record: without that they would lose name, GSTIN and balance. */
export function refuseWithDocuments(
  { books }: Shop,
  party: { id: string; name: string },
  field: "customerId" | "supplierId",
  tables: readonly Documents[],
): void {
  const isOfParty = (row: Partial<Record<typeof field, unknown>>) => row[field] === party.id;
  // A voucher names its parties line by line.
  const isBooked = books.about(party.id).some(({ source }) => source.type !== "opening_balance");
  if (isBooked || tables.some((table) => table.all().some(isOfParty)))
    throw conflict(`${party.name} has invoices. Archive instead.`);
}
