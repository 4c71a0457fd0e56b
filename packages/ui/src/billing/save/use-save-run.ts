import { useMutation } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { Phone } from "#shared/commerce/fields.ts";
import { errorText } from "#ui/api/errors.ts";
import { useTellLeftOut } from "#ui/goods/use-tell-left-out.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { holdsUnfinished } from "#ui/kit/fields/unfinished.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { isNamelessCharge } from "../cart/charges.ts";
import { unsavableMessage } from "../cart/checks.ts";
import { isLineComplete } from "../cart/line.ts";
import { partyOf } from "../cart/party.ts";
import { focusCustomer, focusIncompleteRow } from "../controls/cart-keys.ts";
import { type BillContent, billLabel, isBlankCustomLine, type OpenBill } from "../open-bill/open-bill.ts";
import { openBills } from "../open-bill/store.ts";
import { makeRoom, refuseUnread, saveOnce } from "./in-flight.ts";

type Saved = Pick<BillContent, "lines" | "charges" | "buyer">;

interface Problem {
  message: string;
  /** Puts the cursor where it is mended. */
  lead?: () => void;
}

/** Why the bill cannot become a document at all, not even a draft. */
function problemOf({ lines, charges, buyer }: Saved): Problem | null {
  if (!lines.length) return { message: translate("billing.pos.emptyCart") };
  if (!lines.every(isLineComplete)) {
    return { message: translate("billing.pos.customLineIncomplete"), lead: () => focusIncompleteRow("line") };
  }
  const phone = partyOf(buyer).phone.trim();
  if (phone && !Phone.safeParse(phone).success) {
    return { message: translate("billing.pos.customerPhoneInvalid"), lead: focusCustomer };
  }
  if (charges.some(isNamelessCharge)) {
    return { message: translate("billing.pos.chargeNameNeeded"), lead: () => focusIncompleteRow("charge") };
  }
  const message = unsavableMessage(lines, charges);
  return message ? { message } : null;
}

/** What is sold and charged, to tell what was changed since. */
const soldOn = ({ lines, charges }: Pick<Saved, "lines" | "charges">) => [
  ...lines.filter((line) => !isBlankCustomLine(line)),
  ...charges.map(({ uid, label, amount }) => ({ uid, name: label, quantity: amount })),
];

const isInFront = (bill: OpenBill) => openBills.frontOn(bill.screen) === bill;

/** Ends when somebody looks at the bill, or it is gone. */
function untilSeen(billId: string): AbortSignal {
  const seen = new AbortController();
  const stop = openBills.subscribe(() => {
    const bill = openBills.find(billId);
    if (bill && !isInFront(bill)) return;
    stop();
    seen.abort();
  });
  return seen.signal;
}

/** What one bill was refused for says nothing of the next one, nor of what has been mended since. */
function useEndOf(subject: string | null) {
  const end = useRef(new AbortController());
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the leaving of the subject that counts.
  useEffect(
    () => () => {
      end.current.abort();
      end.current = new AbortController();
    },
    [subject],
  );
  return end;
}

/** Runs the saves of a billing screen, and tells the cashier how they went. */
export function useSaveRun(billId: string, content: Saved, blockedReason: string | null) {
  const toast = useToast();
  const tellLeftOut = useTellLeftOut();
  const leaving = useEndOf(billId);
  const mending = useEndOf(blockedReason);
  // A write like any other: a refusal may mean that the session has changed.
  const { mutateAsync } = useMutation({ mutationFn: (work: () => Promise<void>) => work() });
  /** `stays`: until it is mended. Whoever scans on would put the next customer's goods onto this bill. */
  function refuse(reason: string, stays = false) {
    makeRoom(billId);
    const bill = openBills.find(billId);
    if (bill && !isInFront(bill)) return tellAside(reason);
    const ends = stays ? [leaving, mending] : [leaving];
    const until = AbortSignal.any(ends.map(({ current }) => current.signal));
    toast({ tone: "error", message: reason, until, ...(stays && { duration: 0 }) });
  }
  /** Its customer has paid and gone: that must not vanish with the next sale. */
  function tellAside(reason: string) {
    const bill = openBills.find(billId);
    if (!bill) return;
    const message = `${billLabel(bill, false)}: ${reason}`;
    toast({ tone: "warning", message, duration: 0, until: untilSeen(billId) });
  }
  function refuseLate(reason: string) {
    refuse(reason);
    refuseUnread(billId, () => tellAside(reason));
  }
  return {
    refuse: refuseLate,
    confirm: (text: TextKey, number: string | null, more: readonly string[] = []) => {
      const saved = fillPlaceholders(translate(text), { number: number ?? "" });
      toast({ tone: "success", message: [saved, ...more].join(" · ") });
      const bill = openBills.find(billId);
      if (bill) tellLeftOut(number ?? "", soldOn(content), soldOn(bill));
    },
    /** Of something that is saved, and needs a look all the same. */
    warn: (text: TextKey, values: Record<string, string>) =>
      toast({ tone: "warning", message: fillPlaceholders(translate(text), values), duration: 0 }),
    /**
     * Does the work unless the bill is being saved already; it stays as it is when that fails. The shop's rules do not hold
     * for a draft.
     */
    run: (work: () => Promise<void>, failure: TextKey, isDraft = false) =>
      saveOnce(billId, async () => {
        // Not every button that saves is stopped by itself.
        if (holdsUnfinished()) return;
        const problem = problemOf(content) ?? (blockedReason && !isDraft ? { message: blockedReason } : null);
        if (problem) {
          refuse(problem.message, blockedReason !== null);
          // The next customer's keys go on where they are.
          if (openBills.isInFront(billId)) problem.lead?.();
          return;
        }
        try {
          await mutateAsync(work);
        } catch (error) {
          refuseLate(errorText(error, failure));
        }
      }),
  };
}
