import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { z } from "zod";
import { readJson } from "#main/read-json.ts";

export const ENROLMENT_KEY_FILENAME = "counter-identity.json";

const NOTE =
  "Identifies this counter to Tobrenk. Deleting it makes this machine enrol as a NEW counter and take a new counter code.";

const IdentityFileSchema = z.object({ enrolmentKey: z.string().min(1) });

/** Keeps the key outside the mirror, so that a mirror built anew enrols as the same counter. */
export interface EnrolmentKeySidecar {
  read: () => string | null;
  write: (key: string) => void;
}

export function enrolmentKeyFile(userDataDir: string): EnrolmentKeySidecar {
  const file = join(userDataDir, ENROLMENT_KEY_FILENAME);
  return {
    // Without it the mirror's key is written there again.
    read: () => readJson(file, IdentityFileSchema)?.enrolmentKey ?? null,
    write: (enrolmentKey) => {
      try {
        writeFileSync(file, `${JSON.stringify({ enrolmentKey, note: NOTE }, null, 2)}\n`);
      } catch {
        // The mirror has the key; the next attempt writes the file.
      }
    },
  };
}
