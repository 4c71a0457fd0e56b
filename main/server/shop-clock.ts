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
const ChoiceSchema = z.object({ clock: z.enum(["computer", "server"]), aheadMs: z.number() });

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

  /** Until the server answers in this run. */
  function assumed({ server, computer: told }: Reading): number {
    const bySameClock = computer() + server - told;
    // A clock that was far off may have been set right since.
    const isFarOff = Math.abs(server - told) >= DAY_MS;
    const possible = [bySameClock, isFarOff ? computer() : bySameClock].filter((time) => time >= server);
    return possible.length ? Math.min(...possible) : server + watch() - startedAt;
  }

  function serverNow(): number {
    if (heard) return heard.time + watch() - heard.at;
    return last ? assumed(last) : computer();
  }
  /** So far the server's clock is ahead of this computer's. */
  const apart = () => serverNow() - computer();
  function believed(): ClockName | undefined {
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
      keep({ ...reading, chosen: { clock, aheadMs: apart() } });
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
      if (!heard && last && now() - lastKnown(last) >= HOUR_MS) keep({ ...last, dated: now() });
    },
  });
}
