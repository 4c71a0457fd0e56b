/*
 * Drives a real browser through the test shell and checks what the page, the main process and the
 * disk each see of the other. A test opens a shell, often with an onRequest that serves the page
 * it needs, acts through shell.evaluate or through a Puppeteer page from hands, and then reads
 * what the shell has recorded, such as requests, events and outside. Effects that cross processes
 * come late, so they are polled for. Tests about a second start pass the same userDataDir to both
 * shells, since that folder is what links them.
 */
import { spawn } from "node:child_process";
import { mkdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import puppeteer, { type Page } from "puppeteer-core";
import { describe, expect, onTestFinished, test, vi } from "vitest";
import { testFolder } from "./test-folder.fixture.ts";
import type { DesktopShell, PageRequest } from "./types.ts";
import { NETWORK_ERROR } from "./types.ts";
import { browserProcess } from "./window/browser-process.fixture.ts";
import { html, openTestShell } from "./window/test-shell.fixture.ts";

/**
 * Attaches Puppeteer over the shell's own DevTools transport, for the real clicks and key presses
 * that a page script can't make. The null viewport keeps Puppeteer from forcing its default size
 * on the window.
 */
async function hands(shell: DesktopShell): Promise<Page> {
  const browser = await puppeteer.connect({ transport: await shell.devtools(), defaultViewport: null });
  const [page] = await browser.pages();
  if (!page) throw new Error("The window has no page.");
  return page;
}

/**
 * Only addresses with "/api/" get the answer under test; the page itself gets a plain document. As
 * onRequest is async, a throw inside answer becomes a rejected promise.
 */
const api = (answer: (request: PageRequest) => ReturnType<typeof html> | typeof NETWORK_ERROR) => ({
  onRequest: async (request: PageRequest) => (request.url.includes("/api/") ? answer(request) : html("")),
});

test("the page finds the frozen bridge before its first script, and nothing else of the shell", async () => {
  const shell = await openTestShell({
    onRequest: async () =>
      html(`<script>
        const frame = document.documentElement.appendChild(document.createElement("iframe"));
        window.found = ["bridge", "shellBinding", "shellBoot"].map((name) => [typeof window[name], typeof frame.contentWindow[name]].join());
        window.frozen = Object.isFrozen(bridge);
      </script>`),
  });
  // Each pair gives the type in the page and then in a new iframe: the bridge is in the page
  // alone, the two other names are in neither.
  expect(await shell.evaluate("[...found, frozen]")).toEqual([
    "object,undefined",
    "undefined,undefined",
    "undefined,undefined",
    true,
  ]);
});

test("a first page that comes without its bridge is loaded again", async () => {
  // The first run throws, but the assignment inside the Error's argument has by then left a mark
  // in sessionStorage. That outlives a reload in the same tab, so the second run finds it and
  // returns the bridge.
  const script = `(transport) => {
    if (!sessionStorage.tried) throw new Error(sessionStorage.tried = "busy");
    return { ...transport };
  }`;
  const shell = await openTestShell({ bridge: { key: "bridge", script } });
  expect(await shell.evaluate("typeof bridge.invoke")).toBe("function");
});

test("calls, failures and pushes cross, also after the page has cleared its console", async () => {
  const shell = await openTestShell();
  // Sends the bytes back twice and the missing argument as it came. Plain JSON would lose both the
  // Uint8Array and the undefined, which would turn into null inside an array.
  shell.calls.handle("double", (bytes, times) => [bytes, bytes, times]);
  shell.calls.handle("refuse", () => {
    throw new TypeError("os-error|The printer is off.");
  });
  const reports: unknown[] = [];
  shell.calls.receive("report", (payload) => reports.push(payload));

  // The first listener stops itself while it handles 2, so of the pushes 1, 2 and 3 it keeps [1,
  // 2]. The second one throws at each push, which must not keep later pushes from the first.
  await shell.evaluate(`console.clear();
    window.pushed = [];
    const stop = bridge.subscribe("news", (payload) => { pushed.push(payload); if (payload === 2) stop(); });
    bridge.subscribe("news", () => { throw new Error("a listener's own fault"); });
    bridge.send("report", { kind: "renderer-error" })`);
  for (const payload of [1, 2, 3]) shell.calls.push("news", payload);

  expect(
    await shell.evaluate(`bridge.invoke("double", new Uint8Array([7]), undefined)
    .then(([a, b, times]) => [a instanceof Uint8Array, b[0], times === undefined])`),
  ).toEqual([true, 7, true]);
  // The page's error names the channel, the class of the thrown error and its full message, with
  // the "|" untouched.
  expect(await shell.evaluate(`bridge.invoke("refuse").catch((error) => error.message)`)).toBe(
    "Error invoking remote method 'refuse': TypeError: os-error|The printer is off.",
  );
  // Read without a wait: this counts on the pushes reaching the page before the answers to the
  // invokes that followed them.
  expect(await shell.evaluate("pushed")).toEqual([1, 2]);
  expect(reports).toEqual([{ kind: "renderer-error" }]);
});

describe("requests", () => {
  test("stand on the private scheme, carry their body, and leave no cookie in the browser", async () => {
    const shell = await openTestShell(
      api(() => ({
        ...html("done"),
        status: 201,
        headers: { "Set-Cookie": "session=1; Path=/", "x-kind": "bill" },
      })),
    );
    const answer =
      await shell.evaluate(`fetch("/api/v1/bills?draft=1#top", { method: "POST", body: new Blob(["₹5"]) })
      .then(async (reply) => [reply.status, reply.headers.get("x-kind"), (await reply.text()).length > 4, document.cookie])`);
    // Status and own header come through, while document.cookie shows nothing of the Set-Cookie
    // that came with them.
    expect(answer).toEqual([201, "bill", true, ""]);
    const request = shell.requests.at(-1);
    // The page itself stands on PAGE_ORIGIN, yet the handler sees APP_ORIGIN in both the address
    // and the origin header. The fragment "#top" is gone, the query stays.
    expect(request).toMatchObject({
      method: "POST",
      url: "tobrenk://app/api/v1/bills?draft=1",
      headers: { origin: "tobrenk://app" },
    });
    expect(Buffer.from(request?.body ?? []).toString()).toBe("₹5");
  });

  test("fail in the page when the server is away or the handler breaks", async () => {
    const shell = await openTestShell(
      api(({ url }) => {
        // One path for each way to fail: a handler that throws and one that answers NETWORK_ERROR.
        // The page can't tell them apart.
        if (url.endsWith("broken")) throw new Error("broken");
        return NETWORK_ERROR;
      }),
    );
    const failure = (path: string) => shell.evaluate(`fetch("${path}").catch(String)`);
    expect(await failure("/api/away")).toBe("TypeError: Failed to fetch");
    expect(await failure("/api/broken")).toBe("TypeError: Failed to fetch");
  });

  test("that the page gives up are aborted in the main process", async () => {
    let signal: AbortSignal | undefined;
    const shell = await openTestShell({
      async onRequest(request) {
        if (!request.url.includes("/api/")) return html("");
        signal = request.signal;
        // Never settles, so the request stays open until the page gives it up.
        return new Promise(() => {});
      },
    });
    // An AbortController has a signal property, so it can serve as fetch's options as it is. The
    // closing 0 lets evaluate return at once instead of waiting for the fetch.
    await shell.evaluate(
      "window.control = new AbortController(); fetch('/api/slow', control).catch(() => {}); 0",
    );
    // While signal is undefined this fails and is tried again, so the abort below comes only after
    // the request has reached the handler.
    await vi.waitFor(() => expect(signal?.aborted).toBe(false), 10_000);
    await shell.evaluate("control.abort()");
    await vi.waitFor(() => expect(signal?.aborted).toBe(true), 10_000);
  });

  test("with a picked file that the browser keeps back fail instead of losing it", async () => {
    const file = join(testFolder(), "photo.jpg");
    writeFileSync(file, "picture");
    const shell = await openTestShell({ onRequest: async () => html("<input type=file>") });
    const input = await (await hands(shell)).$("input[type=file]");
    await input?.uploadFile(file);
    // Runs the given statement to fill the form, then returns the status of the reply, or the
    // failure as text.
    const send = (body: string) =>
      shell.evaluate(`(async () => { const [file] = document.querySelector("input").files; const form = new FormData();
        ${body}; return fetch("/api/photo", { method: "POST", body: form }).then((reply) => reply.status, String); })()`);
    expect(await send(`form.set("photo", file)`)).toBe("TypeError: Failed to fetch");
    // Copying the bytes into a Blob moves them from the picked file into the page's memory, so the
    // request can carry them and goes through.
    expect(await send(`form.set("photo", new Blob([await file.arrayBuffer()]))`)).toBe(200);
    expect(Buffer.from(shell.requests.at(-1)?.body ?? []).toString()).toContain("picture");
  });

  test("reach other sites only for pictures and connections, sandboxed previews included", async () => {
    const shell = await openTestShell({
      onRequest: async () =>
        html(`<iframe sandbox srcdoc="<img src='https://photos.example/logo.png'>"></iframe>`),
    });
    // Only onerror settles this promise, so a script that loaded would leave the test hanging.
    // Once it returns, the script has already failed and the list of hosts can be judged.
    await shell.evaluate(`new Promise((done) => { const script = document.createElement("script");
      script.src = "https://scripts.example/a.js"; script.onerror = done; document.head.append(script); }).then(() => 0)`);
    const hosts = () => shell.requests.map(({ url }) => new URL(url).host);
    await vi.waitFor(() => expect(hosts()).toContain("photos.example"), 10_000);
    expect(hosts()).not.toContain("scripts.example");
  });
});

test("links outside open outside, and no second window appears", async () => {
  const shell = await openTestShell({
    onRequest: async () =>
      html(`<a id=outside href="https://example.org/help">Help</a> <a id=files href="ftp://example.org/">Files</a>
        <a id=inside target=_blank href="/items">Items</a>`),
  });
  const page = await hands(shell);
  await page.click("#outside");
  await page.click("#outside", { button: "middle" });
  // Neither this ftp link nor the inside link after it may turn up in shell.outside.
  await page.click("#files");
  await page.click("#inside");
  // Tries the two ways that need no click. The closing 0 gives evaluate a plain value in place of
  // a window.
  await shell.evaluate(
    "window.open('https://example.org/open'); location.href = 'https://example.org/go'; 0",
  );
  // The first address stands twice because the middle click counts like the plain one.
  await vi.waitFor(
    () =>
      expect(shell.outside).toEqual([
        "https://example.org/help",
        "https://example.org/help",
        "https://example.org/open",
        "https://example.org/go",
      ]),
    10_000,
  );
  // Still "/": neither the inside link nor the change of location.href has moved the page, and the
  // browser holds no page beside it.
  expect(await shell.evaluate("location.pathname")).toBe("/");
  expect(await page.browser().pages()).toHaveLength(1);
});

test("the browser's tools that were opened before the page kept its keys do not stay", async () => {
  const page = await hands(await openTestShell());
  const tools = await page.createCDPSession();
  const url = "devtools://devtools/bundled/devtools_app.html";
  // Opens the tools as a target of their own over the protocol, without any key press that the
  // page could have stopped.
  const { targetId } = await tools.send("Target.createTarget", { url });
  const targets = async () =>
    (await tools.send("Target.getTargets")).targetInfos.map((known) => known.targetId);
  // Closing takes the shell a moment, so the list is fetched again until the id is gone.
  await expect.poll(targets).not.toContain(targetId);
});

test("the page's shortcuts run first; then the browser's action is stopped, whoever keeps the key", async () => {
  const shell = await openTestShell({
    onRequest: async () =>
      html(`<input id=quiet><script>
        window.seen = [];
        quiet.addEventListener("keydown", (event) => { event.stopPropagation(); window.last = event; });
        addEventListener("keydown", (event) => { seen.push(event.key + event.defaultPrevented); window.last = event; });
      </script>`),
  });
  const { keyboard } = await hands(shell);
  await keyboard.press("F5");
  // "F5false" is what the page's listener saw while it ran; the same event read afterwards is
  // prevented. So the shell steps in after the page's own shortcuts.
  expect(await shell.evaluate("[...seen, last.defaultPrevented]")).toEqual(["F5false", true]);
  // The input stops the event before it gets to the window's listener, so seen stays at 1 entry,
  // and still F6 ends up prevented.
  await shell.evaluate("quiet.focus()");
  await keyboard.press("F6");
  expect(await shell.evaluate("[seen.length, last.key, last.defaultPrevented]")).toEqual([1, "F6", true]);
  // Ordinary typing must go on working, so the shell may not prevent every key.
  await keyboard.type("ok");
  expect(await shell.evaluate("quiet.value")).toBe("ok");
});

test("a preview that may run no scripts leaves the browser no key and no menu either", async () => {
  const shell = await openTestShell({
    onRequest: async () => html('<iframe sandbox srcdoc="<h1>Invoice</h1>"></iframe>'),
  });
  const page = await hands(shell);
  const tools = await page.createCDPSession();
  const { frameTree } = await tools.send("Page.getFrameTree");
  const frameId = frameTree.childFrames?.[0]?.frame.id ?? "";
  // The sandbox bars the preview's own scripts. An isolated world made over the protocol still
  // lets the test listen inside that frame.
  const { executionContextId: contextId } = await tools.send("Page.createIsolatedWorld", { frameId });
  const inPreview = async (expression: string) =>
    (await tools.send("Runtime.evaluate", { contextId, expression, returnByValue: true })).result.value;
  // Keeps the events themselves, because defaultPrevented may change after this listener has run.
  await inPreview(`const seen = [];
    for (const name of ["keydown", "contextmenu"]) addEventListener(name, (event) => seen.push(event));`);

  // The right click asks for the menu and also moves the focus into the preview, so the keys below
  // arrive there.
  await page.click("iframe", { button: "right" });
  // The keys go down in turn and stay down. Control and Shift alone pass; only "I", which
  // completes the shortcut, is prevented.
  for (const key of ["Control", "Shift", "I"] as const) await page.keyboard.down(key);
  expect(
    await inPreview("seen.map((event) => [event.key ?? event.type, event.defaultPrevented].join())"),
  ).toEqual(["contextmenu,true", "Control,false", "Shift,false", "I,true"]);
});

test("a page that falls over comes back where it was, with its bridge", async () => {
  const shell = await openTestShell({}, "/items/42");
  shell.calls.handle("alive", () => true);
  const page = await hands(shell);
  const session = await page.createCDPSession();
  // The page that should answer is the one that crashes, so the call isn't awaited and its failure
  // is ignored.
  session.send("Page.crash").catch(() => {});
  const gone = expect.objectContaining({ type: "page-gone" });
  // Waits for the crash to be noticed first, so that the answer below can't come from the old
  // page.
  await vi.waitFor(() => expect(shell.events).toContainEqual(gone), 10_000);
  await vi.waitFor(async () => expect(await shell.evaluate("bridge.invoke('alive')")).toBe(true), 10_000);
  expect(await shell.evaluate("location.pathname")).toBe("/items/42");
});

test("a killed browser loses nothing of what the counter has kept of the page", async () => {
  const userDataDir = testFolder();
  // Copies localStorage in the page's first script, so atStart shows what was in place before the
  // page's code ran.
  const onRequest = async () => html("<script>window.atStart = { ...localStorage }</script>");
  const shell = await openTestShell({ userDataDir, onRequest });
  const closed = new Promise<void>((resolve) => shell.onAllClosed(resolve));
  // Writes one key twice and removes another, so the kept copy has to follow changes and
  // deletions, not just new keys.
  await shell.evaluate(
    "localStorage.bill = 'first'; localStorage.old = 1; localStorage.bill = '₹ 1,180'; delete localStorage.old",
  );
  const kept = () => JSON.parse(readFileSync(join(userDataDir, "page-storage.json"), "utf8"));
  // The kill gives the browser no chance to save, so the value must be in the shell's own file
  // before it.
  await vi.waitFor(() => expect(kept()).toMatchObject({ bill: "₹ 1,180" }), 10_000);
  process.kill(await browserProcess(shell), "SIGKILL");
  await closed;
  expect(shell.hasWindow()).toBe(false);

  const next = await openTestShell({ userDataDir, onRequest });
  expect(await next.evaluate("[atStart.bill, 'old' in atStart]")).toEqual(["₹ 1,180", false]);
  // Now the page holds something newer than the copy it started with. A reload must not put the
  // old value back over it.
  await next.evaluate("localStorage.bill = 'newer'; location.reload()");
  await vi.waitFor(async () => expect(await next.evaluate("atStart.bill")).toBe("newer"), 10_000);
  // This write happens while the page is closing, so close has to take it in before the browser is
  // gone.
  await next.evaluate("addEventListener('pagehide', () => { localStorage.bill = 'last' })");
  await next.close();

  const last = await openTestShell({ userDataDir, onRequest });
  expect(await last.evaluate("atStart.bill")).toBe("last");
});

test("a browser that could save nothing on a full disk costs no bill, though it closed as always", async () => {
  const userDataDir = testFolder();
  const shell = await openTestShell({ userDataDir });
  await shell.evaluate("localStorage.bill = 'on hold'");
  const kept = () => readFileSync(join(userDataDir, "page-storage.json"), "utf8");
  await vi.waitFor(() => expect(kept()).toContain("on hold"), 10_000);
  await shell.close();
  // Without its own Local Storage folder the browser knows nothing of the bill, so at the next
  // start it can come only from page-storage.json.
  rmSync(join(userDataDir, "browser", "Default", "Local Storage"), { recursive: true });
  const next = await openTestShell({ userDataDir });
  expect(await next.evaluate("localStorage.bill")).toBe("on hold");
});

/** A screen for a visible window, where the computer can make one. */
async function openScreen() {
  // Xvfb picks a free display and writes its number to descriptor 3, the fourth entry of stdio.
  // "99" and a line break become ":99" below.
  const screen = spawn("Xvfb", ["-displayfd", "3"], { stdio: ["ignore", "ignore", "ignore", "pipe"] });
  const display = await new Promise((resolve) => {
    // The error event comes when the program can't be started, and null then tells the caller that
    // there is no screen.
    screen.on("error", () => resolve(null));
    screen.stdio[3]?.once("data", resolve);
  });
  onTestFinished(() => void screen.kill("SIGKILL"));
  return display === null
    ? null
    : { display: `:${String(display).trim()}`, end: () => screen.kill("SIGKILL") };
}

test("a desktop that ends under the open window loses nothing of what the counter has kept", async ({
  skip,
}) => {
  // skip ends the test by throwing, so screen is never null below.
  const screen = (await openScreen()) ?? skip("this computer has no Xvfb");
  // Set before the shell opens, since a browser reads DISPLAY when it starts.
  vi.stubEnv("DISPLAY", screen.display);
  onTestFinished(() => void vi.unstubAllEnvs());
  const userDataDir = testFolder();
  const shell = await openTestShell({ userDataDir, headless: false });
  const closed = new Promise<void>((resolve) => shell.onAllClosed(resolve));
  // Without a listener the browser still saves everything itself.
  await shell.evaluate("addEventListener('pagehide', () => {}); localStorage.bill = 'open'");
  const kept = () => JSON.parse(readFileSync(join(userDataDir, "page-storage.json"), "utf8"));
  await vi.waitFor(() => expect(kept()).toMatchObject({ bill: "open" }), 10_000);
  // Takes the display away from a running browser, which then has no orderly close. The bill is
  // already in the file.
  screen.end();
  await closed;
  const next = await openTestShell({ userDataDir });
  expect(await next.evaluate("localStorage.bill")).toBe("open");
});

test.skipIf(process.platform === "win32")(
  "a computer that has another name since a power cut starts",
  async () => {
    const userDataDir = testFolder();
    // The browser hasn't run here yet, so its folder must be made before the link can stand in it.
    mkdirSync(join(userDataDir, "browser"));
    // Chromium marks a profile as in use with a link that names the host and the process. One that
    // names another host normally keeps it from starting.
    symlinkSync("name-of-before-4711", join(userDataDir, "browser", "SingletonLock"));
    const shell = await openTestShell({ userDataDir });
    expect(await shell.evaluate("document.title")).toBe("Counter");
  },
);

test("no browser outlives a killed main process", async () => {
  // Runs the shell in a Node process of its own, which the test can kill without ending itself.
  // Code given with -e has no file to resolve relative imports from, so the modules are named by
  // their full addresses.
  const code = `
    import { startShell } from ${JSON.stringify(import.meta.resolve("./start.ts"))};
    import { browserProcess } from ${JSON.stringify(import.meta.resolve("./window/browser-process.fixture.ts"))};
    const shell = await startShell({ userDataDir: ${JSON.stringify(testFolder())}, headless: true,
      window: { width: 800, height: 600, minWidth: 1, minHeight: 1 }, bridge: { key: "bridge", script: "() => ({})" },
      onRequest: async () => ({ status: 200, headers: {}, body: Buffer.from('Counter') }),
      isExternallyOpenable: () => false, onWindowEvent() {} });
    await shell.openWindow("tobrenk://app/");
    console.log(await browserProcess(shell));`;
  // tsx lets the child load the TypeScript modules. Its stderr is passed through, so a failed
  // start shows its reason in the test's output.
  const main = spawn(process.execPath, ["--import", "tsx", "--input-type=module", "-e", code], {
    stdio: ["ignore", "pipe", "inherit"],
  });
  // The child prints nothing but the browser's process id, so the first chunk is taken as the
  // number.
  const browser = await new Promise<number>((resolve) =>
    main.stdout.once("data", (text) => resolve(Number(text))),
  );
  const isAlive = () => {
    try {
      // Signal 0 is never delivered; it only checks that the process exists, and throws once it is
      // gone.
      return process.kill(browser, 0);
    } catch {
      return false;
    }
  };
  // Without this check a browser that never ran would pass the test.
  expect(isAlive()).toBe(true);
  // SIGKILL lets no exit handler run in the main process, so no clean-up there can be what ends
  // the browser.
  main.kill("SIGKILL");
  await vi.waitFor(() => expect(isAlive()).toBe(false), 10_000);
});
