import { useRef } from "react";
import type { MoneyMethod } from "#shared/accounting/money-accounts.ts";
import type { Allocation } from "#shared/documents/settlement.ts";
import { toRupees } from "#shared/money/paise.ts";
import { ApiError } from "#ui/api/errors.ts";

interface DecidedTender<Method extends MoneyMethod> {
  method: Method;
  amount: string;
  date: string;
  /** Null for the account that the shop's settings name. */
  accountId: string | null;
}

/** One tender, ready to be recorded. */
export interface AllocatedTender<Method extends MoneyMethod> extends DecidedTender<Method> {
  allocations: { key: string; amount: string }[];
  idempotencyKey: string;
}

/**
 * A tender whose answer was lost goes out again just as it was, and is not taken twice: the shares that are proposed
 * by then may count it already. After any change, also of the details that go with it, it is another tender.
 */
export function useTenderOnce<Method extends MoneyMethod>(
  record: (tender: AllocatedTender<Method>) => Promise<unknown>,
  details: readonly string[],
) {
  const unanswered = useRef<{ contents: string; tender: AllocatedTender<Method> }>(null);
  return {
    async send(decided: DecidedTender<Method>, shares: readonly Allocation[]): Promise<void> {
      const contents = JSON.stringify([decided, details]);
      if (unanswered.current?.contents !== contents) {
        const allocations = shares.map(({ key, paise }) => ({ key, amount: toRupees(paise) }));
        const tender = { ...decided, allocations, idempotencyKey: crypto.randomUUID() };
        unanswered.current = { contents, tender };
      }
      try {
        await record(unanswered.current.tender);
        unanswered.current = null;
      } catch (failure) {
        if (isRefusal(failure)) unanswered.current = null;
        throw failure;
      }
    },
    /** Someone has typed other shares. */
    forget() {
      unanswered.current = null;
    },
  };
}

/** The server has said no: nothing was recorded. */
const isRefusal = (failure: unknown) =>
  failure instanceof ApiError && failure.status >= 400 && failure.status < 500;
