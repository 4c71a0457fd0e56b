import { uptime } from "node:os";
import { z } from "zod";
import { readJson } from "#main/read-json.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { replaceFile } from "#shell/replace-file.ts";

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
/** A reply tells whole seconds, and takes its time to arrive. */
const SLACK_MS = 3_000;

/** One moment, as both clocks told it; and when a document was last dated here without the server. */
const ReadingSchema = z.object({ server: z.number(), computer: z.number(), dated: z.number().optional() });
type Reading = z.output<typeof ReadingSchema>;

/** The shop's time: that of its server, whatever this computer's clock says. */
export interface ShopClock {
  (): Date;
  /** Told the date of each of the server's own answers; true when the time is another one now. */
  hear(date: unknown): boolean;
  /** For what has to last its time: whatever a server says meanwhile, or whoever answers in its place, this only goes on. */
  steady(): Date;
  /** So far the shop's time is ahead of this computer's clock. */
  aheadMs(): number;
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
}

const dayOf = (time: number) => formatDayMonthYear(new Date(time).toISOString());

export function openShopClock({
  file,
  computer = Date.now,
  watch = () => uptime() * 1000,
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

  function now(): number {
    if (heard) return heard.time + watch() - heard.at;
    return last ? assumed(last) : computer();
  }
  /** The last moment before now that is known. */
  const lastKnown = ({ server, dated = 0 }: Reading) => (dated <= now() ? Math.max(server, dated) : server);
  const aheadMs = () => Math.round(now() - computer());
  /** Somebody, or a dead battery, has set the computer's clock in this run. */
  const wasSet = () => Math.abs(computer() - computerAtStart - (watch() - startedAt)) >= HOUR_MS;

  const atStart = now();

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
      const isOther = Math.abs(time - now()) > SLACK_MS;
      if (isOther || !heard) heard = { time, at: watch() };
      const reading = { server: time, computer: computer() };
      const isKept =
        last &&
        Math.abs(last.server - last.computer - (reading.server - reading.computer)) <= SLACK_MS &&
        Math.abs(time - last.server) < HOUR_MS;
      if (!isKept) keep(reading);
      return isOther;
    },
    steady: () => new Date(atStart + watch() - startedAt),
    aheadMs,
    settled: () => saving,
    doubt() {
      const shown = `This computer's clock says ${dayOf(computer())}`;
      const way = `Set the clock that is wrong, or save again to print ${dayOf(now())}.`;
      if (Math.abs(aheadMs()) >= DAY_MS) return `${shown}, the shop's server ${dayOf(now())}. ${way}`;
      if (heard || !last || dayOf(now()) === dayOf(lastKnown(last))) return null;
      if (!wasSet() && now() - lastKnown(last) <= DAY_MS) return null;
      return `${shown}, and the shop's server last answered on ${dayOf(last.server)}. ${way}`;
    },
    dated() {
      if (!heard && last && now() - lastKnown(last) >= HOUR_MS) keep({ ...last, dated: now() });
    },
  });
}
