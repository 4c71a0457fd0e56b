import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";

/** For settings that are written at once: says why the last change was refused, until the next one is tried. */
export function useAttempt(fallback?: TextKey) {
  const [failure, setFailure] = useState<string | null>(null);
  const forget = () => setFailure(null);
  /** True when the change was made. */
  async function attempt(change: () => Promise<unknown>): Promise<boolean> {
    forget();
    try {
      await change();
      return true;
    } catch (error) {
      setFailure(errorText(error, fallback));
      return false;
    }
  }
  return { failure, attempt, forget };
}
