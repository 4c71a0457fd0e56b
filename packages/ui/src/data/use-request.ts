import { useState } from "react";
import { AuthApiError, errorText } from "#ui/api/errors.ts";

/** The server's own words for a refusal, or that it was not reached. */
export const refusalText = (error: unknown): string =>
  error instanceof AuthApiError ? error.message : errorText(error);

/** The requests of one form: one error line for all, and a main button that is busy meanwhile. */
export function useRequest(explain: (error: unknown) => string = refusalText) {
  const [error, setError] = useState<string | null>(null);
  const [isBusy, setBusy] = useState(false);

  async function run(request: () => Promise<void>): Promise<void> {
    setError(null);
    setBusy(true);
    try {
      await request();
    } catch (failure) {
      setError(explain(failure));
    } finally {
      setBusy(false);
    }
  }
  return { error, setError, isBusy, run };
}
