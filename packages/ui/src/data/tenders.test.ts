import { expect, test } from "vitest";
import { ApiError } from "#ui/api/errors.ts";
import { AlreadySavedError, keepTry, noWritesUnderWay, openOnce } from "./once-write.ts";
import { type BookedPayment, bookedSince, openTenders } from "./tenders.ts";

interface Tender {
  method: string;
  amount: string;
  /** The invoice that is proposed for it. */
  share: string;
}
type Sent = Tender & { known: readonly string[] };

/** What happens to one request: it is done and answered, done without an answer, lost on its way, refused. */
type Fate = "done" | "silent" | "lost" | "refused";

const pay = (method: string, amount: string, share = "INV-1"): Tender => ({ method, amount, share });

/** `keeps`: the question after a lost answer is answered with "Keep it as saved". */
function startBooks(fates: Fate[], keeps: boolean) {
  const booked = new Map<string, BookedPayment & Pick<Tender, "share">>();
  const once = openOnce(noWritesUnderWay());
  const sending = openTenders<Tender>();
  const told: string[] = [];
  const record = async (tender: Sent): Promise<BookedPayment> => {
    const write = {
      about: () => "payment",
      nameOf: ({ number }: BookedPayment) => number,
      madeBefore: async (before: Sent, now: Sent) =>
        bookedSince(before, before, { ...now, tenders: [now] }, [...booked.values()]),
      async send({ method, amount, share }: Sent, key: string) {
        const fate = fates.shift() ?? "done";
        if (fate === "refused") throw new ApiError("CONFLICT", "no", 409);
        if (fate === "lost") throw new TypeError("Failed to fetch");
        const id = `P${booked.size + 1}`;
        const payment = booked.get(key) ?? { id, number: id, method, amount, share };
        booked.set(key, payment);
        if (fate === "silent") throw new TypeError("Failed to fetch");
        return payment;
      },
    };
    try {
      return await once(write, tender);
    } catch (error) {
      if (keeps && error instanceof AlreadySavedError)
        return keepTry(error as AlreadySavedError<BookedPayment>);
      throw error;
    }
  };
  return {
    books: () => [...booked.values()].map(({ method, amount, share }) => `${method} ${amount} ${share}`),
    told,
    async press(...tenders: Tender[]) {
      const decided = tenders.map((tender) => ({ typed: `${tender.method} ${tender.amount}`, tender }));
      const { booked: now, failed } = await sending.send(decided, {
        known: [],
        record,
        onBooked: ({ amount }) => told.push(`less ${amount}`),
        onRefused: () => told.push("read again"),
      });
      told.push(
        `${now.map(({ method }) => method).join("+") || "nothing"} ${failed ? "then failed" : "and done"}`,
      );
    },
  };
}

interface Case {
  fates: Fate[];
  presses: Tender[][];
  keeps?: true;
  books: string[];
  told: string[];
}

const CASH = pay("cash", "700");
const UPI = pay("upi", "300", "INV-2");

test.each<[string, Case]>([
  [
    "each way to pay is recorded",
    {
      fates: [],
      presses: [[CASH, UPI]],
      books: ["cash 700 INV-1", "upi 300 INV-2"],
      told: ["less 700", "less 300", "cash+upi and done"],
    },
  ],
  [
    "after a refusal the rest alone is left, as it is proposed by then",
    {
      fates: ["done", "refused"],
      presses: [[CASH, UPI], [pay("upi", "300", "INV-3")]],
      books: ["cash 700 INV-1", "upi 300 INV-3"],
      told: ["less 700", "read again", "cash then failed", "less 300", "upi and done"],
    },
  ],
  [
    "after silence all goes out as it was, whatever is proposed by then",
    {
      fates: ["silent"],
      presses: [
        [CASH, UPI],
        [pay("cash", "700", "INV-2"), pay("upi", "300", "INV-3")],
      ],
      books: ["cash 700 INV-1", "upi 300 INV-2"],
      told: ["nothing then failed", "less 700", "less 300", "cash+upi and done"],
    },
  ],
  [
    "so it does when it had never arrived",
    {
      fates: ["lost"],
      presses: [[CASH], [pay("cash", "700", "INV-9")]],
      books: ["cash 700 INV-1"],
      told: ["nothing then failed", "less 700", "cash and done"],
    },
  ],
  [
    "a corrected amount is no second payment: the first counts, and the dialog stays",
    {
      fates: ["silent"],
      presses: [[CASH], [pay("cash", "70")]],
      books: ["cash 700 INV-1"],
      told: ["nothing then failed", "less 700", "cash then failed"],
    },
  ],
  [
    "unless somebody keeps the first as it was saved",
    {
      fates: ["silent"],
      presses: [[CASH], [pay("cash", "70")]],
      keeps: true,
      books: ["cash 700 INV-1"],
      told: ["nothing then failed", "less 700", "cash and done"],
    },
  ],
  [
    "what was meant beside another amount does not go out with the one that is kept",
    {
      fates: ["silent"],
      presses: [
        [CASH, UPI],
        [pay("cash", "70"), UPI],
      ],
      keeps: true,
      books: ["cash 700 INV-1"],
      told: ["nothing then failed", "less 700", "cash then failed"],
    },
  ],
])("%s", async (_, { fates, presses, keeps = false, books, told }) => {
  const shop = startBooks([...fates], keeps);
  for (const tenders of presses) await shop.press(...tenders);
  expect(shop.books()).toEqual(books);
  expect(shop.told).toEqual(told);
});
