import { appendFileSync, mkdirSync, renameSync, statSync } from "node:fs";
import { join } from "node:path";

export const LOG_FILENAME = "tobrenk-main.log";
/** Newest first. */
export const LOG_PREVIOUS_FILENAMES = ["tobrenk-main.previous.log", "tobrenk-main.previous-2.log"] as const;
export const LOG_MAX_BYTES = 2 * 1024 * 1024;
export const LOG_REPEAT_WINDOW_MS = 10_000;
/** One that goes on all the same: an outage of a day would fill every file with it. */
const LOG_LASTING_WINDOW_MS = 3_600_000;
export const LOG_REPEAT_MAX_KEYS = 256;
export const LOG_MAX_LINES_PER_SECOND = 50;
/** The longest detail taken from an error report of the page. */
export const RENDERER_REPORT_MAX_CHARS = 4_000;

interface Burst {
  tag: string;
  detail: string;
  since: number;
  suppressed: number;
  /** So long it is held back, and then counted. */
  windowMs: number;
}

/** The counter's own diary. It never disturbs the application: every failure inside it is swallowed. */
export interface MainLog {
  /** From here on lines go to the file too. */
  initLog(resolveDir: () => string, header?: string): void;
  logMain(tag: string, detail: string): void;
  /** Writes what is held back; for the end of the run. */
  flushLog(): void;
}

interface MainLogOptions {
  print?: (text: string) => void;
}

function stamp(at: number, tag: string, detail: string): string {
  return `${new Date(at).toISOString()} [${tag}] ${detail}\n`;
}

/** What was searched for stands there: names and phone numbers of customers, in a file that support gets to read. */
const withoutQueries = (text: string) =>
  text.replace(/((?:\b[a-z][\w+.-]*:\/)?\/[^\s?#"']*)[?#][^\s"')]*/gi, "$1");

function rotate(dir: string, file: string): boolean {
  const [previous, older] = LOG_PREVIOUS_FILENAMES;
  try {
    if (statSync(file).size < LOG_MAX_BYTES) return false;
  } catch {
    return false;
  }
  try {
    renameSync(join(dir, previous), join(dir, older));
  } catch {
    // There is none yet.
  }
  try {
    renameSync(file, join(dir, previous));
    return true;
  } catch {
    return false;
  }
}

export function createMainLog({ print = console.log }: MainLogOptions = {}): MainLog {
  let resolveDir: (() => string) | null = null;
  let logDir: string | null = null;
  let header: string | null = null;
  const repeats = new Map<string, Burst>();
  let sweepTimer: NodeJS.Timeout | null = null;
  let second = 0;
  let writtenThisSecond = 0;
  let droppedThisSecond = 0;

  function target(): string | null {
    if (logDir || !resolveDir) return logDir;
    try {
      const dir = resolveDir();
      mkdirSync(dir, { recursive: true });
      logDir = dir;
    } catch {
      // The next line tries again.
    }
    return logDir;
  }

  function append(text: string) {
    print(text.trimEnd());
    const dir = target();
    if (!dir) return;
    const file = join(dir, LOG_FILENAME);
    const first = rotate(dir, file) && header ? stamp(Date.now(), "log-rotated", header) : "";
    try {
      appendFileSync(file, first + text);
    } catch {
      // A full disk loses the line, not the sale.
    }
  }

  function reportDropped() {
    if (!droppedThisSecond) return;
    const lines = `${droppedThisSecond} lines over the ${LOG_MAX_LINES_PER_SECOND}/s limit`;
    droppedThisSecond = 0;
    append(stamp(Date.now(), "log-dropped", lines));
  }

  function admit(at: number): boolean {
    if (Math.floor(at / 1000) !== second) {
      reportDropped();
      second = Math.floor(at / 1000);
      writtenThisSecond = 0;
    }
    if (writtenThisSecond >= LOG_MAX_LINES_PER_SECOND) {
      droppedThisSecond += 1;
      return false;
    }
    writtenThisSecond += 1;
    return true;
  }

  /** Says how often a held line came again; one that did not is forgotten. */
  function summarise(key: string, burst: Burst, at: number, isOver = false) {
    const { tag, detail, since, suppressed } = burst;
    repeats.delete(key);
    if (!suppressed) return;
    if (!isOver) repeats.set(key, { ...burst, since: at, suppressed: 0, windowMs: LOG_LASTING_WINDOW_MS });
    const seconds = Math.max(1, Math.round((at - since) / 1000));
    append(stamp(at, tag, `repeated ${suppressed} more times in ${seconds}s — ${detail}`));
  }

  function sweep() {
    const at = Date.now();
    for (const [key, burst] of [...repeats]) {
      if (at - burst.since >= burst.windowMs) summarise(key, burst, at);
    }
    if (repeats.size || !sweepTimer) return;
    clearInterval(sweepTimer);
    sweepTimer = null;
  }

  /** A console that is gone, for one, must not bring the counter down. */
  function quietly(work: () => void) {
    try {
      work();
    } catch {
      // Nothing is left to write it to.
    }
  }

  function write(tag: string, text: string) {
    const at = Date.now();
    const detail = withoutQueries(text);
    const key = `${tag}\0${detail}`;
    const held = repeats.get(key);
    if (held) held.suppressed += 1;
    if (held && at - held.since >= held.windowMs) summarise(key, held, at);
    if (held) return;
    const [oldest] = repeats;
    if (oldest && repeats.size >= LOG_REPEAT_MAX_KEYS) summarise(...oldest, at, true);
    repeats.set(key, { tag, detail, since: at, suppressed: 0, windowMs: LOG_REPEAT_WINDOW_MS });
    sweepTimer ??= setInterval(() => quietly(sweep), LOG_REPEAT_WINDOW_MS).unref();
    if (admit(at)) append(stamp(at, tag, detail));
  }

  return {
    initLog(resolver, text) {
      resolveDir = resolver;
      header = text ?? null;
    },
    logMain: (tag, detail) => quietly(() => write(tag, detail)),
    flushLog: () =>
      quietly(() => {
        const at = Date.now();
        for (const [key, burst] of [...repeats]) summarise(key, burst, at, true);
        reportDropped();
      }),
  };
}
