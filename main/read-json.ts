import { readFileSync } from "node:fs";
import type { z } from "zod";

/** Null for a file that is missing, damaged or something else than it should be. */
export function readJson<Schema extends z.ZodType>(file: string, schema: Schema): z.output<Schema> | null {
  try {
    return schema.parse(JSON.parse(readFileSync(file, "utf8")));
  } catch {
    return null;
  }
}
