import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** Holds customers' data: only the signed-in user can read the folder, and it is gone after `work`. */
export async function withTemporaryFile<Result>(
  name: string,
  contents: string | Uint8Array,
  work: (file: string) => Promise<Result>,
): Promise<Result> {
  const folder = await mkdtemp(join(tmpdir(), "tobrenk-print-"));
  try {
    const file = join(folder, name);
    await writeFile(file, contents);
    return await work(file);
  } finally {
    // What can't be removed must not turn a finished print into a failed one.
    await rm(folder, { recursive: true, force: true }).catch(() => {});
  }
}
