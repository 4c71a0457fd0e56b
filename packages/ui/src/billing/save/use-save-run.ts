import { errorText } from "#ui/api/errors.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { type CartLine, isLineComplete } from "../cart/line.ts";
import { saveOnce } from "./in-flight.ts";

/** Why the cart cannot become a document at all. */
function cartProblem(lines: readonly CartLine[]): TextKey | null {
  if (!lines.length) return "billing.pos.emptyCart";
  return lines.every(isLineComplete) ? null : "billing.pos.customLineIncomplete";
}

/** Runs the saves of a billing screen, and tells the cashier how they went. */
export function useSaveRun(lines: readonly CartLine[]) {
  const toast = useToast();
  const refuse = (message: string) => toast({ tone: "error", message });
  return {
    refuse,
    confirm: (text: TextKey, number: string | null) =>
      toast({ tone: "success", message: fillPlaceholders(translate(text), { number: number ?? "" }) }),
    /** Does the work while no other save runs; the bill stays where it is when it fails. */
    run: (work: () => Promise<void>, failure: TextKey) =>
      saveOnce(async () => {
        const problem = cartProblem(lines);
        if (problem) return refuse(translate(problem));
        try {
          await work();
        } catch (error) {
          refuse(errorText(error, failure));
        }
      }),
  };
}
