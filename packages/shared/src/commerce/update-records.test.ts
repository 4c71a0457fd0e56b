/*
 * Loads the non-test modules under the parent folder, picks out the exported Zod objects named as
 * update or edit schemas, and checks how their fields parse undefined. A new schema is covered
 * once its name fits the pattern.
 */
import { expect, test } from "vitest";
import { z } from "zod";

declare global {
  interface ImportMeta {
    glob(patterns: string[], options: { eager: true }): Record<string, Record<string, unknown>>;
  }
}

const modules = import.meta.glob(["../**/*.ts", "!../**/*.test.ts"], { eager: true });

const updateRecords = Object.values(modules)
  .flatMap((module) => Object.entries(module))
  .filter(([name]) => /^(Update|Edit)\w+Schema$|(Update|Edit)(Input)?Schema$/.test(name))
  .flatMap(([name, record]) => (record instanceof z.ZodObject ? [{ name, record }] : []));

// A default would overwrite what an edit leaves out: notes changed, every line of the bill deleted.
test("no update record fills in a field that was left out", () => {
  const filled = updateRecords.flatMap(({ name, record }) =>
    Object.entries(record.shape)
      .filter(([, field]) => z.safeParse(field, undefined).data !== undefined)
      .map(([field]) => `${name}.${field}`),
  );
  expect(filled).toEqual([]);
  // Without this, a pattern or path that matched nothing would let the test pass on an empty list.
  expect(updateRecords.map(({ name }) => name)).toContain("UpdateDraftBillSchema");
});
