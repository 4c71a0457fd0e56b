import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { useIsGone } from "#ui/lib/is-gone.ts";

/** For settings that are written at once: says why the last change was refused, until the next one is tried. */
export function useAttempt(fallback?: TextKey) {
  const [failure, setFailure] = useState<string | null>(null);
  const isGone = useIsGone();
  const forget = () => setFailure(null);
  /** True when the change was made; not for a dialog that was closed meanwhile, which would close the next one. */
  async function attempt(change: () => Promise<unknown>): Promise<boolean> {
    forget();
    try {
      await change();
      return !isGone.current;
    } catch (error) {
      setFailure(errorText(error, fallback));
      return false;
    }
  }
  return { failure, attempt, forget };
}
