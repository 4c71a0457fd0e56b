import { useState } from "react";
import { type Paise, toPaise } from "#shared/money/paise.ts";
import type { BookedPayment } from "#ui/data/tenders.ts";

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
