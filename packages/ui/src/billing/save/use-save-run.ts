import { errorText } from "#ui/api/errors.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { unreadableMessage } from "../cart/checks.ts";
import { type CartLine, isLineComplete } from "../cart/line.ts";
import { saveOnce } from "./in-flight.ts";

/** Why the cart cannot become a document at all. */
function cartProblem(lines: readonly CartLine[]): string | null {
  if (!lines.length) return translate("billing.pos.emptyCart");
  if (!lines.every(isLineComplete)) return translate("billing.pos.customLineIncomplete");
  return unreadableMessage(lines);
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
        if (problem) return refuse(problem);
        try {
          await work();
        } catch (error) {
          refuse(errorText(error, failure));
        }
      }),
  };
}
