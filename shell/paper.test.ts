import { readlinkSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { openPaper } from "./paper.ts";
import { testFolder } from "./test-folder.fixture.ts";
import { html } from "./window/test-shell.fixture.ts";

/** Several browsers start one after the other. */
const BROWSERS_MS = 60_000;

const PIXEL = Buffer.from(
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==",
  "base64",
);

test(
  "a document becomes a PDF of its own page size, with its pictures and without its scripts",
  async () => {
    const userDataDir = testFolder();
    const file = join(userDataDir, "bill.html");
    const asked: string[] = [];
    const paper = openPaper({
      userDataDir,
      async onPicture({ url }) {
        asked.push(url);
        return { status: 200, headers: { "content-type": "image/png" }, body: PIXEL };
      },
    });
    onTestFinished(() => paper.close());
    const page = `<style>@page { size: 72mm 140mm }</style><img src="https://photos.example/logo.png"><img src="file:///etc/hostname">`;
    const script = `<script>document.querySelector("img").src = "https://photos.example/script.png"; document.body.style.breakBefore = "page";
    document.body.append(Object.assign(document.createElement("p"), { style: "break-before: page", textContent: "more" }))</script>`;
    writeFileSync(file, html(page + script).body ?? "");

    // Two at once share the browser, and one after its end starts it anew.
    const [first] = await Promise.all([1, 2].map(() => paper.toPdf(file, { timeoutMs: 15_000 })));
    await paper.close();
    const again = await paper.toPdf(file, { timeoutMs: 15_000 });
    for (const pdf of [first, again]) {
      const text = Buffer.from(pdf ?? []).toString("latin1");
      expect(text.slice(0, 5)).toBe("%PDF-");
      expect(text.match(/\/MediaBox \[.*?\]/g)).toEqual(["/MediaBox [0 0 204 396.95999]"]);
    }
    expect(new Set(asked)).toEqual(new Set(["https://photos.example/logo.png"]));
  },
  BROWSERS_MS,
);

test.skipIf(process.platform === "win32")(
  "a browser that says nothing is replaced for the next document",
  async () => {
    const userDataDir = testFolder();
    const mute = join(userDataDir, "mute.sh");
    writeFileSync(mute, "#!/bin/sh\nexec sleep 60\n", { mode: 0o755 });
    const file = join(userDataDir, "bill.html");
    writeFileSync(file, "Bill");
    const paper = openPaper({ userDataDir, hangMs: 1_000 });
    onTestFinished(() => paper.close());
    vi.stubEnv("TOBRENK_BROWSER", mute);
    await expect(paper.toPdf(file, { timeoutMs: 100 })).rejects.toThrow("took too long");
    vi.unstubAllEnvs();
    expect(await paper.toPdf(file, { timeoutMs: 25_000 }).catch(String)).toBeInstanceOf(Uint8Array);
  },
  BROWSERS_MS,
);

test("a browser that falls over is reported, one that is closed is not", async () => {
  const userDataDir = testFolder();
  const file = join(userDataDir, "bill.html");
  writeFileSync(file, "Bill");
  const gone: unknown[] = [];
  const paper = openPaper({ userDataDir, onGone: (end) => gone.push(end.exitCode) });
  onTestFinished(() => paper.close());
  await paper.toPdf(file, { timeoutMs: 25_000 });
  await paper.close();
  await paper.toPdf(file, { timeoutMs: 25_000 });
  // The browser's own lock names its computer and its process.
  const [pid] = readlinkSync(join(userDataDir, "paper", "SingletonLock"))
    .split("-")
    .reverse();
  process.kill(Number(pid), "SIGKILL");
  await expect.poll(() => gone, { timeout: 10_000 }).toEqual([null]);
}, 60_000);

test("a document that never finishes loading is given up", async () => {
  const userDataDir = testFolder();
  const file = join(userDataDir, "slow.html");
  const paper = openPaper({ userDataDir, onPicture: () => new Promise(() => {}) });
  onTestFinished(() => paper.close());
  writeFileSync(file, `<img src="https://photos.example/slow.png">`);
  await expect(paper.toPdf(file, { timeoutMs: 1_500 })).rejects.toThrow(
    "The document took too long to render.",
  );
});
