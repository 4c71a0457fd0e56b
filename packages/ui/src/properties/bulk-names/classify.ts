import { findNearName, normalizeName, splitNameList } from "#ui/lib/names.ts";

export interface ExistingName {
  id: string;
  label: string;
}

export type BulkNameRow =
  | { name: string; status: "new" | "duplicate" }
  | { name: string; status: "exists" | "near"; match: ExistingName };

/** What becomes of each name of a typed list in a shop that has these already. */
export function classifyBulkNames(typed: string, existing: readonly ExistingName[]): BulkNameRow[] {
  const known = new Map(existing.map((entry) => [normalizeName(entry.label), entry]));
  const met = new Set<string>();
  return splitNameList(typed).map((name) => {
    const normalized = normalizeName(name);
    if (met.has(normalized)) return { name, status: "duplicate" };
    met.add(normalized);
    const same = known.get(normalized);
    if (same) return { name, status: "exists", match: same };
    const near = findNearName(name, existing);
    return near ? { name, status: "near", match: near } : { name, status: "new" };
  });
}

/** A name like one that the shop has is created only when someone ticked it. */
export const namesToCreate = (rows: readonly BulkNameRow[], ticked: ReadonlySet<string>) =>
  rows
    .filter(({ name, status }) => status === "new" || (status === "near" && ticked.has(name)))
    .map(({ name }) => name);

export interface BulkNameFailure {
  name: string;
  error: unknown;
}

/** One after the other, so that the shop keeps them in the order in which they were typed. */
export async function createEachName(
  names: readonly string[],
  create: (name: string) => Promise<unknown>,
): Promise<BulkNameFailure[]> {
  const failures: BulkNameFailure[] = [];
  for (const name of names) {
    try {
      await create(name);
    } catch (error) {
      failures.push({ name, error });
    }
  }
  return failures;
}
