/**
 * What a matching request gets in place of the honest answer:
 * - "silence": accepted and never answered
 * - "html": status 200 with a web page, as from a router's sign-in portal
 * - "lost-reply": the work is done, then the connection drops
 * - after something: the honest answer, held back until then
 * - a status with a code: the server's own refusal; without one: a bare answer of something in front of it
 */
export type Answer =
  | "honest"
  | "silence"
  | "html"
  | "lost-reply"
  | { after: Promise<unknown> }
  | { status: number; code?: string };

/** Tests write these at any time; they hold from the next request on. */
export interface Switches {
  answer: Answer;
  /** Matched against the method and path: "POST /api/v1/sync/bills". */
  only: RegExp;
  /** How many more requests get `answer`; after them the server is honest again. */
  times: number;
  delayMs: number;
  /** So far its computer's clock is ahead of time. */
  clockAheadMs: number;
  /** Clients below it are told to update. */
  minimumVersion: string;
  otpProvider: "betterauth" | "msg91";
  /** Further names in the sync manifest, as from a newer server. */
  unknownSyncTables: string[];
}

export function honestSwitches(): Switches {
  return {
    answer: "honest",
    only: /./,
    times: Number.POSITIVE_INFINITY,
    delayMs: 0,
    clockAheadMs: 0,
    minimumVersion: "0.0.0",
    otpProvider: "betterauth",
    unknownSyncTables: [],
  };
}

export function takeAnswer(switches: Switches, request: string): Answer {
  if (switches.answer === "honest" || !switches.only.test(request)) return "honest";
  const answer = switches.answer;
  switches.times -= 1;
  if (switches.times <= 0) Object.assign(switches, { answer: "honest", times: Number.POSITIVE_INFINITY });
  return answer;
}
