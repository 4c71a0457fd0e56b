import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { type Browser, type BrowserEnd, startBrowser } from "./pipe/browser.ts";
import type { Session } from "./pipe/connection.ts";
import { PAGE_ORIGIN } from "./private-origin.ts";
import { NETWORK_ERROR, type PageRequestHandler, type Paper } from "./types.ts";
import { answerRequests } from "./window/requests.ts";

interface Options {
  userDataDir: string;
  /** Fetches the https pictures of a document; without it they stay empty. */
  onPicture?: PageRequestHandler;
  /** Hears that the browser behind it fell over. */
  onGone?: (end: BrowserEnd) => void;
  /** A job that takes so much longer than its document may shows that the browser itself hangs. */
  hangMs?: number;
}

/** The browser behind it takes some 340 MB: it ends after this time without a job. */
const IDLE_MS = 5 * 60_000;
const HANG_MS = 60_000;
const TOO_LONG = "The document took too long to render.";

export function openPaper(options: Options): Paper {
  const { userDataDir, onPicture, onGone, hangMs = HANG_MS } = options;
  let running: Promise<Browser> | null = null;
  let lastEnded: Promise<unknown> = Promise.resolve();
  let jobs = 0;
  let resting: NodeJS.Timeout | undefined;

  function start(): Promise<Browser> {
    // Two browsers can't share the folder.
    const started = lastEnded.then(() =>
      startBrowser({
        profileDir: join(userDataDir, "paper"),
        headless: true,
        flags: ["--no-startup-window"],
      }),
    );
    const forget = (end?: BrowserEnd) => {
      if (running !== started) return;
      running = null;
      if (end) onGone?.(end);
    };
    lastEnded = started.then(({ ended }) => ended).then(forget, () => forget());
    running = started;
    return started;
  }

  async function close() {
    clearTimeout(resting);
    const closing = running?.catch(() => null);
    running = null;
    const browser = await closing;
    await browser?.close();
  }

  /** The document stands on the page's origin, not on "file:": it can reach no other file. */
  async function load(session: Session, html: Uint8Array) {
    answerRequests(session, {
      async onRequest(request) {
        if (request.url.startsWith("https:")) return (await onPicture?.(request)) ?? NETWORK_ERROR;
        if (request.url !== "tobrenk://app/") return NETWORK_ERROR;
        return { status: 200, headers: { "content-type": "text/html; charset=utf-8" }, body: html };
      },
      onOutside: () => {},
      onWindowEvent: () => {},
    });
    const loaded = new Promise<void>((resolve) => session.on("Page.loadEventFired", () => resolve()));
    await session.send("Emulation.setScriptExecutionDisabled", { value: true });
    await session.send("Page.enable");
    await session.send("Fetch.enable", { patterns: [{ urlPattern: "*" }] });
    await session.send("Page.navigate", { url: `${PAGE_ORIGIN}/` });
    await loaded;
    await session.send("Runtime.evaluate", {
      expression: "document.fonts.ready.then(() => true)",
      awaitPromise: true,
    });
  }

  async function render(html: Uint8Array, timeoutMs: number): Promise<Uint8Array> {
    const { connection } = await (running ?? start());
    const { targetId } = await connection.send("Target.createTarget", { url: "about:blank" });
    try {
      const { sessionId } = await connection.send("Target.attachToTarget", { targetId, flatten: true });
      const session = connection.session(sessionId);
      const tooLate = sleep(timeoutMs, true, { ref: false });
      if (await Promise.race([load(session, html), tooLate])) throw new Error(TOO_LONG);
      const { data } = await session.send("Page.printToPDF", {
        printBackground: true,
        preferCSSPageSize: true,
      });
      return new Uint8Array(Buffer.from(data, "base64"));
    } finally {
      connection.post("Target.closeTarget", { targetId });
    }
  }

  return {
    async toPdf(htmlFile, { timeoutMs }) {
      const html = await readFile(htmlFile);
      clearTimeout(resting);
      jobs += 1;
      try {
        const hanging = sleep(timeoutMs + hangMs, null, { ref: false });
        const pdf = await Promise.race([render(html, timeoutMs), hanging]);
        if (pdf) return pdf;
        // The next job gets a new browser.
        void close();
        throw new Error(TOO_LONG);
      } finally {
        jobs -= 1;
        if (jobs === 0) resting = setTimeout(close, IDLE_MS).unref();
      }
    },
    close,
  };
}
