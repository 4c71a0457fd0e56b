import { uptime } from "node:os";
import { z } from "zod";
import { readJson } from "#main/read-json.ts";
import { businessDate, formatDayMonthYear, shopDayStart } from "#shared/rules/business-date.ts";
import type { ClockName, TwoClocks } from "#shared/sync/device-state.ts";
import { replaceFile } from "#shell/replace-file.ts";

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
/** A reply tells whole seconds, and takes its time to arrive. */
const SLACK_MS = 3_000;

/** Which of two clocks is right, as somebody has said; it holds as long as they are so far apart. */
const ChoiceSchema = z.object({
  clock: z.enum(["computer", "server"]),
  aheadMs: z.number(),
  /** Said after a night, without the server: the difference has gone on. */
  outlastsNights: z.boolean().optional(),
});

/** One moment, as both clocks told it; and when a document was last dated here without the server. */
const ReadingSchema = z.object({
  server: z.number(),
  computer: z.number(),
  dated: z.number().optional(),
  chosen: ChoiceSchema.optional(),
});
type Reading = z.output<typeof ReadingSchema>;

/** The shop's time: that of its server, whatever this computer's clock says, unless somebody has said otherwise. */
export interface ShopClock {
  (): Date;
  /** Told the date of each of the server's own answers; true when the time is another one now. */
  hear(date: unknown): boolean;
  /** For what has to last its time: whatever a server says meanwhile, or whoever answers in its place, this only goes on. */
  steady(): Date;
  /** So far the shop's time is ahead of this computer's clock. */
  aheadMs(): number;
  /** What the two clocks say, when they print another day, and whom somebody believes; null when it makes no difference. */
  twoClocks(): TwoClocks | null;
  /** Somebody has said which one is right. */
  choose(clock: ClockName): void;
  /** By its server, though somebody may have said that it is wrong. */
  serverTime(): Date;
  /** What to ask before a day is printed that one of the two clocks contradicts; null when they agree. */
  doubt(): string | null;
  /** Told of each document that is dated here: nobody is asked again on each morning of a long outage. */
  dated(): void;
  /** Resolves when the disk holds what the server told last. */
  settled(): Promise<void>;
}

interface ShopClockOptions {
  /** Keeps what the server last told for the next start. */
  file: string;
  computer?: () => number;
  /** A watch that nobody sets, and that goes on while the computer sleeps. */
  watch?: () => number;
  /** The day that this computer shows at that time, in whatever zone it is set to. */
  shownDay?: (time: number) => string;
}

const localDay = (time: number) => new Date(time).toLocaleDateString("sv-SE");

const dayOf = (time: number) => formatDayMonthYear(new Date(time).toISOString());

/** Nobody leaves a counter switched off for so long and then sells without the server. */
const LONGEST_REST_MS = 31 * DAY_MS;

/**
 * What became of the difference between the two clocks while the counter was off: it goes on, or somebody has set this
 * computer's right. "unclear" when both may be.
 */
function sinceLastRun(
  { server, computer: told, dated = 0, chosen }: Reading,
  computer: number,
): "goes on" | "gone" | "unclear" | "impossible" {
  const times = { "goes on": computer + server - told, gone: computer };
  if (Math.abs(server - told) < HOUR_MS) return times["goes on"] >= server ? "goes on" : "impossible";
  const after = (known: number, longest = Number.POSITIVE_INFINITY) =>
    (["goes on", "gone"] as const).filter((fate) => times[fate] >= known && times[fate] - known <= longest);
  const known = Math.max(server, dated);
  const possible = [after(known, LONGEST_REST_MS), after(known), after(server)].find(
    ({ length }) => length > 0,
  );
  if (!possible) return "impossible";
  const [fate = "goes on", other] = possible;
  if (!other || chosen?.clock === "computer") return fate;
  // Only a day that was skipped makes somebody's answer doubtful again.
  return chosen?.outlastsNights && times["goes on"] - known <= DAY_MS ? "goes on" : "unclear";
}

export function openShopClock({
  file,
  computer = Date.now,
  watch = () => uptime() * 1000,
  shownDay = localDay,
}: ShopClockOptions): ShopClock {
  /** Null as long as the server has never answered here. */
  let last = readJson(file, ReadingSchema);
  let saving = Promise.resolve();
  const startedAt = watch();
  const computerAtStart = computer();
  let heard: { time: number; at: number } | null = null;

  let difference = last && sinceLastRun(last, computerAtStart);

  /** Until the server answers in this run. */
  function assumed({ server, computer: told }: Reading): number {
    if (difference === "impossible") return server + watch() - startedAt;
    return difference === "gone" ? computer() : computer() + server - told;
  }

  function serverNow(): number {
    if (heard) return heard.time + watch() - heard.at;
    return last ? assumed(last) : computer();
  }
  /** So far the server's clock is ahead of this computer's. */
  const apart = () => serverNow() - computer();
  function believed(): ClockName | undefined {
    if (!heard && difference === "unclear") return undefined;
    const { clock, aheadMs = 0 } = last?.chosen ?? {};
    return Math.abs(apart()) >= HOUR_MS && Math.abs(apart() - aheadMs) < HOUR_MS ? clock : undefined;
  }
  /** Within the day that it shows: whoever believes this computer has read that one. */
  function computerNow(): number {
    const start = shopDayStart(shownDay(computer()));
    return Math.min(Math.max(computer(), start), start + DAY_MS - 1);
  }
  const now = () => (believed() === "computer" ? computerNow() : serverNow());

  function twoClocks(): TwoClocks | null {
    const serverAheadMs = apart();
    if (Math.abs(serverAheadMs) < HOUR_MS) return null;
    const days = { computer: shownDay(computer()), server: businessDate(serverNow()) };
    const clock = believed();
    if (!clock && days.computer === days.server) return null;
    return { ...days, serverAheadMs, ...(clock && { believed: clock }) };
  }

  /** The last moment before now that is known. */
  function lastKnown({ server, computer: told, dated = 0 }: Reading): number {
    const known = believed() === "computer" ? told : server;
    return dated <= now() ? Math.max(known, dated) : known;
  }
  const aheadMs = () => Math.round(now() - computer());
  /** Somebody, or a dead battery, has set the computer's clock in this run. */
  const wasSet = () => Math.abs(computer() - computerAtStart - (watch() - startedAt)) >= HOUR_MS;

  /** Somebody has set this computer's clock back since the server was last heard. */
  const isSetBack = last !== null && computerAtStart < last.computer;
  // A server's clock that has jumped ahead must not age anything before somebody has said that it is right.
  const atStart = believed() || isSetBack ? now() : Math.min(now(), computerAtStart);

  function keep(reading: Reading) {
    last = reading;
    saving = saving
      .then(() => replaceFile(file, JSON.stringify(reading)))
      .catch(() => {
        // A full disk costs what is known of the difference at the next start, never the answer.
      });
  }

  return Object.assign(() => new Date(now()), {
    hear(date: unknown) {
      const time = Date.parse(String(date));
      if (!time) return false;
      const isOther = Math.abs(time - serverNow()) > SLACK_MS;
      if (isOther || !heard) heard = { time, at: watch() };
      const reading = { server: time, computer: computer(), chosen: last?.chosen };
      const isKept =
        last &&
        Math.abs(last.server - last.computer - (reading.server - reading.computer)) <= SLACK_MS &&
        Math.abs(time - last.server) < HOUR_MS;
      if (!isKept) keep(reading);
      return isOther;
    },
    twoClocks,
    choose(clock: ClockName) {
      const reading = { server: serverNow(), computer: computer() };
      const chosen = { clock, aheadMs: apart(), outlastsNights: !heard };
      const wasUnclear = !heard && difference === "unclear";
      difference = "goes on";
      // Set right since the server was last heard, this clock is the shop's from now on.
      if (wasUnclear && clock === "computer") keep({ server: reading.computer, computer: reading.computer });
      else keep({ ...reading, chosen });
    },
    serverTime: () => new Date(serverNow()),
    steady: () => new Date(atStart + watch() - startedAt),
    aheadMs,
    settled: () => saving,
    doubt() {
      const clocks = twoClocks();
      const shown = `This computer's clock says ${formatDayMonthYear(shownDay(computer()))}`;
      const way = `Set the clock that is wrong, or save again to print ${dayOf(now())}.`;
      if (clocks && !clocks.believed) return `${shown}, the shop's server ${dayOf(now())}. ${way}`;
      if (heard || !last || dayOf(now()) === dayOf(lastKnown(last))) return null;
      if (!wasSet() && now() - lastKnown(last) <= DAY_MS) return null;
      return `${shown}, and the shop's server last answered on ${dayOf(last.server)}. ${way}`;
    },
    dated() {
      if (!last || now() - lastKnown(last) < HOUR_MS) return;
      const time = now();
      if (heard || difference !== "gone") return keep({ ...last, dated: time });
      // Certain today; after a day without sales the former difference would look possible again.
      difference = "goes on";
      keep({ server: time, computer: time });
    },
  });
}
