import { open, rename } from "node:fs/promises";
import { setTimeout as sleep } from "node:timers/promises";

/** What Windows says while a virus scanner still reads the new file. */
const HELD = new Set(["EPERM", "EACCES", "EBUSY"]);
const TRIES = 20;
const REST_MS = 50;

/**
 * The new contents whole, or the old ones: a power cut leaves no half-written file. Only this account can read it.
 */
export async function replaceFile(file: string, contents: string) {
  const fresh = `${file}.new`;
  const handle = await open(fresh, "w", 0o600);
  try {
    await handle.writeFile(contents);
    await handle.sync();
  } finally {
    await handle.close();
  }
  for (let tries = 1; ; tries += 1) {
    try {
      return await rename(fresh, file);
    } catch (error) {
      if (tries === TRIES || !HELD.has((error as NodeJS.ErrnoException).code ?? "")) throw error;
      await sleep(REST_MS);
    }
  }
}
