/*
 * Drives openOnce against a small server in memory, to show that a save repeated after silence or
 * pressed twice makes no second record. The server keeps records by key and takes one fault from a
 * queue for each request, so the order of the saves decides which of them fails. Forms opened from
 * the same books share one memory of unanswered writes, through which a new form hears of an
 * earlier one's try. Outcomes are turned into text, so that a case can compare what the user is
 * told, and then count the records.
 */
import { expect, test } from "vitest";
import { ApiError } from "#ui/api/errors.ts";
import { AlreadySavedError, type Attempt, noWritesUnderWay, type OnceWrite, openOnce } from "./once-write.ts";

interface Expense {
  amount: string;
  note: string;
}
type Saved = Expense & { number: string };

const LOST = new Error("Failed to fetch");
const REFUSED = new ApiError("VALIDATION_ERROR", "note: no", 422);
/**
 * Thrown after the record was stored, so it has to count as perhaps saved, and the key must be
 * kept for the next try.
 */
const FAILED = new ApiError("INTERNAL", "the server stumbled", 500);

/** A server that knows a repeated key; each fault is met by one request, after its work was done. */
function startBooks(faults: (Error | null)[] = [], { knowsKeys = true, canSearch = false } = {}) {
  const saved = new Map<string, Saved>();
  const underWay = noWritesUnderWay();
  const write: OnceWrite<Expense, Saved> = {
    about: () => "new expense",
    nameOf: ({ number }) => number,
    async send(input, key) {
      const fault = faults.shift();
      // A refusal is thrown before anything is stored, unlike the other faults, so the corrected
      // save that follows becomes EXP-1.
      if (fault === REFUSED) throw fault;
      const kept = knowsKeys ? key : crypto.randomUUID();
      // A repeated key gets the first record back with its old contents; that is how a correction
      // turns out not to have been saved.
      const answer = saved.get(kept) ?? { ...input, number: `EXP-${saved.size + 1}` };
      saved.set(kept, answer);
      await null;
      if (fault) throw fault;
      return answer;
    },
    isKeyed: knowsKeys,
    ...((canSearch || !knowsKeys) && { madeBefore: async () => [...saved.values()].at(-1) ?? null }),
  };
  const open = () => {
    const once = openOnce(underWay);
    return (input: Expense) =>
      once(write, input).then(
        ({ number }) => number,
        (error: Error) =>
          error instanceof AlreadySavedError ? error.message : `not saved: ${error.message}`,
      );
  };
  return { open, saved, write, faults };
}

const RENT = { amount: "100", note: "rent" };
const CORRECTED = { amount: "100", note: "rent for May" };
/**
 * As numbers 100.00 and 100 are equal, so only the emptied note shows that the stored record is
 * the earlier try.
 */
const WITHOUT_NOTE = { amount: "100.00", note: "" };

test("what was on its way when the power went is made once, and told of where it was changed since", async () => {
  for (const [typed, told] of [
    [RENT, "EXP-1"],
    [CORRECTED, "Already saved as EXP-1"],
  ] as const) {
    const { write, saved } = startBooks([LOST]);
    let left: Attempt | null = null;
    const kept = {
      read: () => left,
      write: (attempt: Attempt | null) => {
        left = attempt;
      },
    };
    /** Each page begins with an empty memory. */
    const saveOnNewPage = (input: Expense) =>
      openOnce(noWritesUnderWay())({ ...write, kept }, input).then(
        ({ number }) => number,
        (error: Error) => error.message,
      );
    expect(await saveOnNewPage(RENT)).toBe(LOST.message);
    // The new page takes up the kept attempt and sends under its key, so EXP-1 comes back. Its
    // note "rent" does not show "rent for May", and the corrected save is therefore told of the
    // earlier one.
    expect(await saveOnNewPage(typed)).toBe(told);
    expect(saved.size).toBe(1);
  }
});

test.each<[string, (Error | null)[], Expense[], string[], number]>([
  ["an unanswered save goes out again", [LOST], [RENT, RENT], ["not saved: Failed to fetch", "EXP-1"], 1],
  [
    "so does one that failed at the server",
    [FAILED],
    [RENT, RENT],
    ["not saved: the server stumbled", "EXP-1"],
    1,
  ],
  [
    "a corrected one is not a second record",
    [LOST],
    [RENT, CORRECTED],
    ["not saved: Failed to fetch", "Already saved as EXP-1"],
    1,
  ],
  [
    "nor is one with an emptied field",
    [LOST],
    [RENT, WITHOUT_NOTE],
    ["not saved: Failed to fetch", "Already saved as EXP-1"],
    1,
  ],
  ["a refused save may be corrected", [REFUSED], [RENT, CORRECTED], ["not saved: note: no", "EXP-1"], 1],
  ["after a success the form makes another", [], [RENT, RENT], ["EXP-1", "EXP-2"], 2],
])("%s", async (_, faults, tries, told, records) => {
  for (const knowsKeys of [true, false]) {
    // The queue is copied because send empties it, and the second pass needs the same faults.
    const books = startBooks([...faults], { knowsKeys });
    const save = books.open();
    const heard: string[] = [];
    for (const input of tries) heard.push(await save(input));
    expect(heard).toEqual(told);
    expect(books.saved.size).toBe(records);
  }
});

test("a refusal after silence ends nothing: the server checks the contents before it looks at the key", async () => {
  const books = startBooks([LOST, REFUSED]);
  const save = books.open();
  // The refusal leaves the open attempt and its key in place, so the third save is answered with
  // what the first one stored.
  expect([await save(RENT), await save(CORRECTED), await save(RENT)].at(-1)).toBe("EXP-1");
});

test("a second press joins the first; one after a correction makes no second record", async () => {
  const books = startBooks();
  const save = books.open();
  // The second call has equal contents and shares the running promise. The third waits for it and
  // then fails without being sent, as the same form has just saved.
  expect(await Promise.all([save(RENT), save(RENT), save(CORRECTED)])).toEqual([
    "EXP-1",
    "EXP-1",
    "Already saved as EXP-1",
  ]);
  expect(books.saved.size).toBe(1);
});

test("whoever opens the form anew after silence hears of the earlier try first, and may then save another", async () => {
  const books = startBooks([LOST], { knowsKeys: false });
  await books.open()(RENT);
  const save = books.open();
  // The search finds a record that this form did not send, so even equal contents are reported
  // first. That also forgets the old try, and the next save gets a key of its own.
  expect([await save(RENT), await save(RENT)]).toEqual(["Already saved as EXP-1", "EXP-2"]);
});

test("an older record like it is not taken for the try of a form whose key the server knows", async () => {
  const books = startBooks([null, LOST], { canSearch: true });
  await books.open()(RENT);
  const { send } = books.write;
  // The second request never arrives.
  books.write.send = () => Promise.reject(LOST);
  const save = books.open();
  await save(RENT);
  books.write.send = send;
  // The replaced send never took LOST from the queue, and it would otherwise hit the last save.
  books.faults.length = 0;
  // A search would have found EXP-1, but a form with its own keyed attempt skips it. The server
  // has not seen that key, so a new record is right.
  expect(await save(RENT)).toBe("EXP-2");
});

test("a form that was about something else before leaves nothing open behind it", async () => {
  const books = startBooks([LOST], { canSearch: true });
  books.write.about = ({ note }) => note;
  const save = books.open();
  expect([await save(RENT), await save(CORRECTED)].at(-1)).toBe("Already saved as EXP-1");
  // The lost try was remembered under "rent", the later save ran under "rent for May". Forgetting
  // goes by key as well as by name, or this form would be told of EXP-1.
  expect(await books.open()(RENT)).toBe("EXP-2");
});

test("where the answer shows nothing, the unanswered request goes out again before a corrected one", async () => {
  const underWay = noWritesUnderWay();
  const booked = new Map<string, number>();
  let isLost = true;
  const write: OnceWrite<number, { stock: number }> = {
    about: () => "stock of rice",
    answersBlindly: true,
    async send(quantity, key) {
      if (!booked.has(key)) booked.set(key, quantity);
      if (isLost) throw LOST;
      return { stock: [...booked.values()].reduce((sum, one) => sum + one, 0) };
    },
  };
  const once = openOnce(underWay);
  await expect(once(write, 10)).rejects.toBe(LOST);
  isLost = false;
  // The 10 goes out again under its old key and is not booked twice; the 12 is never sent, because
  // a stock total cannot show which quantity was booked.
  await expect(once(write, 12)).rejects.toThrow(AlreadySavedError);
  expect([...booked.values()]).toEqual([10]);

  // Refused, it was not booked the first time either.
  write.answersBlindly = (before, now) => before !== now;
  isLost = true;
  const second = openOnce(underWay);
  await expect(second(write, -5)).rejects.toBe(LOST);
  const { send } = write;
  write.send = (quantity, key) => (quantity < 0 ? Promise.reject(REFUSED) : send(quantity, key));
  // Takes the lost -5 out of the books, to agree with a server that refuses it.
  booked.delete([...booked.keys()].at(-1) ?? "");
  isLost = false;
  // First -5 is sent again and refused, which proves it was not booked; then 5 goes out under the
  // same key, and 10 + 5 makes 15.
  await expect(second(write, 5)).resolves.toEqual({ stock: 15 });
});
