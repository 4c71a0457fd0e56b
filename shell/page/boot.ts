import { keepBrowserKeysInPage } from "./browser-keys.ts";
import { keepOneWindow } from "./links.ts";
import { openTransport, type PageTransport, tellThrough } from "./transport.ts";

interface BootOptions {
  origin: string;
  /** Hands the main process the function that takes its messages. */
  announcement: string;
  bridge: { key: string; connect: (transport: PageTransport) => object };
}

const RESIZE_REST_MS = 200;

/** The browser's keys, and its menu that offers to reload, print and inspect, do nothing in this document. */
function keepBrowserOut() {
  keepBrowserKeysInPage();
  // The page may still open a menu of its own.
  addEventListener("contextmenu", (event) => event.preventDefault());
}

/** Runs in each document beside its own scripts: a preview that may run none would let the browser have every key. */
export function bootFrame() {
  if (window !== window.top) keepBrowserOut();
}

/** Runs in each new document before its own first script. */
export function boot(binding: (text: string) => void, { origin, announcement, bridge }: BootOptions) {
  if (window !== window.top || location.origin !== origin) return;
  const tell = tellThrough(binding);
  const { transport, receive } = openTransport(tell);
  console.debug(announcement, receive);
  keepOneWindow(tell);
  keepBrowserOut();
  markStorage();

  let resting: ReturnType<typeof setTimeout> | undefined;
  addEventListener("resize", () => {
    clearTimeout(resting);
    resting = setTimeout(() => tell({ kind: "resized" }), RESIZE_REST_MS);
  });

  try {
    Object.defineProperty(window, bridge.key, { value: freeze(bridge.connect(transport)), enumerable: true });
  } catch (error) {
    tell({ kind: "bridge-failed", message: error instanceof Error ? error.message : String(error) });
  }
}

/** Which document writes there now, and the last one that could write to its end. */
const WRITER = "shell.writer";
const WRITTEN_BY = "shell.writtenBy";

/** By these marks the next start knows whether the browser has saved everything. */
function markStorage() {
  try {
    const id = crypto.randomUUID();
    localStorage.setItem(WRITER, id);
    addEventListener("pagehide", () => localStorage.setItem(WRITTEN_BY, id));
  } catch {
    // No room for them: the counter's own copy counts then.
  }
}

/** Puts back what a power cut or a full disk took from the browser's own storage. */
export function restoreLocalStorage(origin: string, kept: Record<string, string>) {
  if (window !== window.top || location.origin !== origin) return;
  const writer = kept[WRITER];
  if (writer !== undefined && localStorage.getItem(WRITTEN_BY) === writer) return;
  const isMark = (key: string) => key === WRITER || key === WRITTEN_BY;
  for (const key of Object.keys(localStorage))
    if (!Object.hasOwn(kept, key) && !isMark(key)) localStorage.removeItem(key);
  for (const [key, value] of Object.entries(kept)) {
    if (!isMark(key) && localStorage.getItem(key) !== value) localStorage.setItem(key, value);
  }
}

function freeze<Value extends object>(value: Value): Value {
  for (const member of Object.values(value)) {
    if (typeof member === "object" && member !== null) freeze(member);
  }
  return Object.freeze(value);
}
