import { ApiError, errorText, isRefusal, UNANSWERED, wasNeverSent } from "#ui/api/errors.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { normalizeName } from "#ui/lib/names.ts";

/** A request that makes or books something, and that must not do so twice. */
export interface OnceWrite<Input, Answer> {
  /** The server gives back the first record for a repeated key, where its record has one. */
  send: (input: Input, key: string) => Promise<Answer>;
  /** "payment on bill 17": under it an unanswered try is remembered, also when form and screen have gone. */
  about: (input: Input) => string;
  /** Looks for what an unanswered try may have made, where neither key nor a fresh reading shows it. */
  madeBefore?: (input: Input, now: Input) => Promise<Answer | null>;
  /** The record keeps its key, and the server answers for it: only another opening of the form has to look. */
  isKeyed?: boolean;
  /**
   * Where the answer doesn't show what was booked, or not what was changed since, only the unanswered request itself can
   * tell: it goes out again first.
   */
  answersBlindly?: boolean | ((before: Input, now: Input) => boolean);
  /** What people call the record: "GRN-12". */
  nameOf?: (answer: Answer) => string | null | undefined;
  /** What is saved, and what a second record would add, in figures: see `further.ts`. */
  further?: (saved: Answer, again: Input) => string;
  /** It lies in the counter's own branch, or moves that one's stock or money. */
  isOfBranch?: boolean;
  /** Remembers what was sent beyond the page: the power may go before the answer comes. See `kept-work.ts`. */
  kept?: KeptTry | undefined;
}

export interface KeptTry {
  read: () => Attempt | null;
  write: (attempt: Attempt | null) => void;
}

/** An earlier try was saved after all, and it does not hold what was changed since. */
export class AlreadySavedError<Answer = unknown> extends ApiError {
  readonly answer: Answer;

  constructor(answer: Answer, name: string | null | undefined) {
    const text = name
      ? translate("common.alreadySaved.as", { name })
      : translate("common.alreadySaved.plain");
    super("ALREADY_SAVED", text, 409);
    this.answer = answer;
  }
}

const keptTries = new WeakSet<object>();

/** Somebody keeps an earlier try as it was saved. */
export function keepTry<Answer>({ answer }: AlreadySavedError<Answer>): Answer {
  if (answer instanceof Object) keptTries.add(answer);
  return answer;
}

/** Whether a save was answered with an earlier try that was kept: what was changed since then is not in it. */
export const isEarlierTry = (answer: object) => keptTries.has(answer);

export interface Attempt {
  inputs: unknown[];
  key: string;
}

/** What one counter has sent and not heard of again. */
export interface WritesUnderWay {
  unanswered: Map<string, Attempt>;
  running: Map<string, { contents: string; opening: object; answer: Promise<unknown> }>;
}

export const noWritesUnderWay = (): WritesUnderWay => ({ unanswered: new Map(), running: new Map() });

/** What tells a file from another; the rest of a request is text already. */
const fileAsText = (_: string, value: unknown) =>
  value instanceof File ? [value.name, value.size, value.lastModified] : value;
export const contentsOf = (input: unknown) => JSON.stringify(input, fileAsText) ?? "";

/** The server has said no, or never heard of it: nothing was done. */
export const wasNotDone = (error: unknown) => isRefusal(error) || wasNeverSent(error);

/** Also says of a write that may have been done all the same that it can be sent again; an unanswered one says so itself. */
export function failedWriteText(error: unknown, fallbackKey?: TextKey): string {
  const text = errorText(error, fallbackKey);
  const isTold = wasNotDone(error) || (error instanceof ApiError && error.code === UNANSWERED);
  return isTold ? text : `${text} ${translate("common.perhapsSaved")}`;
}

/** What is refused now was not saved before: what has been corrected since may go out. */
function nullIfRefused(error: unknown): null {
  if (isRefusal(error)) return null;
  throw error;
}

/**
 * One opening of a form or dialog: it has one key, whatever is changed in it, until something was saved. Another
 * opening has another, or the second payment of ₹1,000 would be answered with the receipt of the first.
 */
export function openOnce(underWay: WritesUnderWay) {
  const opening = {};
  let key: string | null = null;
  let mine: Attempt | null = null;
  let isBegun = false;

  async function attempt<Input, Answer>(write: OnceWrite<Input, Answer>, about: string, input: Input) {
    if (!isBegun) mine = write.kept?.read() ?? null;
    isBegun = true;
    key ??= mine?.key ?? null;
    const found = mine ?? underWay.unanswered.get(about);
    const forget = () => {
      // A form may have been about something else before: another supplier, another order.
      for (const [name, attempt] of underWay.unanswered)
        if (name === about || attempt.key === key) underWay.unanswered.delete(name);
      key = null;
      mine = null;
    };
    const isMine = found === mine;
    const isChanged = found?.inputs.some((earlier) => contentsOf(earlier) !== contentsOf(input)) ?? false;
    const last = found?.inputs.at(-1) as Input | undefined;

    if (found && last !== undefined) {
      const { madeBefore, answersBlindly } = write;
      const isBlind = typeof answersBlindly === "function" ? answersBlindly(last, input) : answersBlindly;
      let made: Answer | null | undefined;
      if (isMine && isChanged && isBlind) made = await write.send(last, found.key).catch(nullIfRefused);
      else if (!isMine || !write.isKeyed) made = await madeBefore?.(last, input);
      if (made) {
        forget();
        if (isMine && !isChanged) return made;
        throw new AlreadySavedError(made, write.nameOf?.(made));
      }
    }

    key ??= crypto.randomUUID();
    const sent = { key, inputs: [...(mine?.inputs ?? []), input] };
    write.kept?.write(sent);
    let answer: Answer;
    try {
      answer = await write.send(input, key);
    } catch (error) {
      // The server checks the contents before it looks at the key: after silence a refusal speaks of this try only.
      if (!wasNotDone(error)) {
        mine = sent;
        underWay.unanswered.set(about, mine);
      } else {
        if (!mine) key = null;
        write.kept?.write(mine);
      }
      throw error;
    }
    const isEarlier = isMine && found?.inputs.some((earlier) => isRather(answer, earlier, input));
    forget();
    if (isEarlier) throw new AlreadySavedError(answer, write.nameOf?.(answer));
    return answer;
  }

  return async function once<Input, Answer>(write: OnceWrite<Input, Answer>, input: Input): Promise<Answer> {
    const about = write.about(input);
    const contents = contentsOf(input);
    const running = underWay.running.get(about);
    if (running?.contents === contents) return running.answer as Promise<Answer>;

    async function inTurn() {
      const before = await running?.answer.catch(() => null);
      // The form's own save got through while something was changed in it.
      if (before && running?.opening === opening) {
        throw new AlreadySavedError(before, write.nameOf?.(before as Answer));
      }
      return attempt(write, about, input);
    }
    const answer = inTurn().finally(() => {
      if (underWay.running.get(about)?.answer === answer) underWay.running.delete(about);
    });
    underWay.running.set(about, { contents, opening, answer });
    return answer;
  };
}

const fieldsOf = (input: unknown): Record<string, unknown> =>
  typeof input === "object" && input !== null ? { ...input } : { input };

const isEmpty = (value: unknown) => value === undefined || value === null || value === "";

/** Whether the record holds an earlier try instead of what was sent now; only what was changed can tell. */
function isRather(record: unknown, earlier: unknown, sent: unknown): boolean {
  const [stored, before, now] = [fieldsOf(record), fieldsOf(earlier), fieldsOf(sent)];
  return Object.keys({ ...before, ...now })
    .filter((name) => contentsOf(before[name]) !== contentsOf(now[name]))
    .some((name) =>
      isEmpty(now[name])
        ? !isEmpty(stored[name]) && shows(stored[name], before[name])
        : !shows(stored[name], now[name]),
    );
}

/**
 * Whether a record can come from what was sent. What the record doesn't have says nothing, nor does what was left
 * empty: the server may have filled it.
 */
export function shows(record: unknown, sent: unknown): boolean {
  if (record === undefined || isEmpty(sent)) return true;
  if (Array.isArray(sent)) {
    return (
      !Array.isArray(record) ||
      (record.length === sent.length && sent.every((one, at) => shows(record[at], one)))
    );
  }
  if (typeof sent === "object") {
    const fields = fieldsOf(record);
    return Object.entries(sent).every(([name, value]) => shows(fields[name], value));
  }
  return typeof record === "object" && record !== null ? true : meansTheSame(sent, record);
}

const plain = (value: unknown) => normalizeName(String(value));

const isDate = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text);

/** An amount comes back with other decimals than it was typed with, a date perhaps with a time. */
const meansTheSame = (sent: unknown, stored: unknown) =>
  plain(sent) === plain(stored) ||
  (isDate(plain(sent)) && plain(stored).startsWith(plain(sent))) ||
  (/^[\d.]+$/.test(plain(sent)) && stored !== null && Number(sent) === Number(stored));
