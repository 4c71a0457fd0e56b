import { conflict } from "../refusal.ts";

interface Documents {
  all(): readonly object[];
}

/** Documents name their party by its record: without that they would lose name, GSTIN and balance. */
export function refuseWithDocuments(
  party: { id: string; name: string },
  field: "customerId" | "supplierId",
  tables: readonly Documents[],
): void {
  const isOfParty = (row: Partial<Record<typeof field, unknown>>) => row[field] === party.id;
  if (tables.some((table) => table.all().some(isOfParty)))
    throw conflict(`${party.name} has invoices. Archive instead.`);
}
