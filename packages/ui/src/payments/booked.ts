import { useState } from "react";
import { type Paise, toPaise, toPaiseSigned } from "#shared/money/paise.ts";

/** A payment as the books show it. */
export interface BookedPayment {
  id: string;
  number?: string | null;
  method: string;
  amount: string;
}

type Tender = Pick<BookedPayment, "method" | "amount">;

/** Among a bill's payments there may be money that was given back. */
export const isBookedAs = (tender: Tender, payment: Tender) =>
  payment.method === tender.method && toPaiseSigned(payment.amount) === toPaise(tender.amount);

interface Booking {
  /** The payments that were there when its dialog opened. */
  known: readonly string[];
  tenders: readonly Tender[];
}

/**
 * What a tender became although its answer was lost: a payment like it that was not there before. A dialog that opened
 * after it counts it already; there it is news only to whoever takes the same once more.
 */
export const bookedSince = (
  tender: Tender,
  before: Pick<Booking, "known">,
  now: Booking,
  payments: readonly BookedPayment[],
) =>
  payments.find(
    (payment) =>
      isBookedAs(tender, payment) &&
      !before.known.includes(payment.id) &&
      (!now.known.includes(payment.id) || now.tenders.some((again) => isBookedAs(again, payment))),
  ) ?? null;

/**
 * What a payment dialog counts from: the books as they were when it opened, less what was booked in it since. After a
 * lost answer a later reading may count the very tender that is about to go out again.
 */
export function useOpening<Row>(read: Row | undefined) {
  const [opening, setOpening] = useState(read);
  const [booked, setBooked] = useState(0n);
  if (opening === undefined && read !== undefined) setOpening(read);
  return {
    row: opening ?? read,
    /** From here on it counts from this state of the books. */
    restart: setOpening,
    less: (figure: Paise): Paise => (figure > booked ? figure - booked : 0n),
    book: ({ amount }: BookedPayment) => setBooked((before) => before + toPaise(amount)),
    /** All that was paid since it opened, here or to a colleague. */
    bookAll: (paid: Paise) => setBooked((before) => (paid > before ? paid : before)),
  };
}
