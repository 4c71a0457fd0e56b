import type { z } from "zod";

/**
 * For tests: what a record refuses, each as "path: message". The validator's own wording is left out, so
 * a plain bound shows as its path alone.
 */
export function refusals(record: z.ZodType, value: unknown): string[] {
  const issues = record.safeParse(value).error?.issues ?? [];
  return issues.map(({ path, message }) => {
    const where = path.join(".") || "record";
    return /^(Invalid|Too )/.test(message) ? where : `${where}: ${message}`;
  });
}

export const ID = "6f1c2d3e-4b5a-4c6d-8e7f-9a0b1c2d3e4f";
