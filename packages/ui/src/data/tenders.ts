import { toPaise, toPaiseSigned } from "#shared/money/paise.ts";
import { isRefusal } from "#ui/api/errors.ts";
import { AlreadySavedError, isEarlierTry } from "./once-write.ts";

/** A payment as the books show it. */
export interface BookedPayment {
  id: string;
  number?: string | null;
  method: string;
  amount: string;
}

type Tender = Pick<BookedPayment, "method" | "amount">;

/** Among a bill's payments there may be money that was given back. */
const isBookedAs = (tender: Tender, payment: Tender) =>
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

/** One way to pay, as it is meant to go out. */
interface Decided<Sent> {
  /** What somebody has typed and chosen of it. The rest was proposed, and may be proposed otherwise the next time. */
  typed: string;
  tender: Sent;
}

interface Books<Sent> {
  /** The party's payments when the dialog opened. */
  known: readonly string[];
  record: (tender: Sent & Pick<Booking, "known">) => Promise<BookedPayment>;
  /** Something of what is owed was paid that the dialog did not count when it opened. */
  onBooked: (payment: BookedPayment) => void;
  /** Perhaps a colleague has taken the money meanwhile, which must not be asked for again. */
  onRefused: () => unknown;
}

/**
 * Money that is paid in one or several ways: each is a payment of its own, and they are recorded one after the other, none of
 * them twice. For one opening of a dialog, with `useSaveOnce` behind `record`.
 */
export function openTenders<Sent extends Tender>() {
  let unanswered: Decided<Sent & Pick<Booking, "known">>[] = [];
  const bookedHere: string[] = [];

  /**
   * After a lost answer all tenders go out again just as they were: the shares that are proposed by then may count the
   * first of them already, and would lead the others to other documents.
   */
  function asSentBefore(decided: readonly Decided<Sent>[], known: readonly string[]) {
    const asBefore = ({ typed }: Decided<Sent>) => unanswered.find((earlier) => earlier.typed === typed);
    // Beside another amount, only the one that may be booked already stays as it was.
    if (!decided.every(asBefore)) unanswered = unanswered.slice(0, 1);
    const knownNow = [...known, ...bookedHere];
    unanswered = decided.map(
      (now) => asBefore(now) ?? { ...now, tender: { ...now.tender, known: knownNow } },
    );
    return unanswered.map(({ tender }) => tender);
  }

  return {
    /** Shares were typed: all of it is meant as it stands now. */
    forget() {
      unanswered = [];
    },
    /** What was booked, also where the rest of it `failed`. */
    async send(
      decided: readonly Decided<Sent>[],
      { known, record, onBooked, onRefused }: Books<Sent>,
    ): Promise<{ booked: BookedPayment[]; failed?: { error: unknown } }> {
      const booked: BookedPayment[] = [];
      const book = (payment: BookedPayment) => {
        unanswered = unanswered.slice(1);
        booked.push(payment);
        // Of an earlier dialog, it was counted when this one opened.
        if (![...known, ...bookedHere].includes(payment.id)) onBooked(payment);
        bookedHere.push(payment.id);
      };
      try {
        for (const [at, tender] of asSentBefore(decided, known).entries()) {
          const payment = await record(tender);
          // An earlier try was taken after all: the rest, if there is one, was meant beside another amount.
          const isAllMeant = isEarlierTry(payment) && at === decided.length - 1;
          if (!isAllMeant && !isBookedAs(tender, payment))
            throw new AlreadySavedError(payment, payment.number);
          book(payment);
        }
        return { booked };
      } catch (error) {
        if (error instanceof AlreadySavedError) book(error.answer as BookedPayment);
        else if (isRefusal(error)) {
          unanswered = [];
          onRefused();
        }
        return { booked, failed: { error } };
      }
    },
  };
}
