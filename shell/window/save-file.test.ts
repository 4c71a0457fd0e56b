import { mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { testFolder } from "../test-folder.fixture.ts";
import type { DesktopShell } from "../types.ts";
import { html, openTestShell } from "./test-shell.fixture.ts";

const PAGE = `<a id=diagnostics href="/api/diagnostics" download>Save</a>
  <a id=sheet download="Items under ₹50.csv">Export</a>
  <script>sheet.href = URL.createObjectURL(new Blob(["Rice"]))</script>`;

async function openShop() {
  const userDataDir = testFolder();
  const saved = vi.fn();
  const shell = await openTestShell({
    userDataDir,
    onFileSaved: saved,
    async onRequest({ url }) {
      if (!url.includes("/api/")) return html(PAGE);
      const disposition = 'attachment; filename="diagnostics.json"';
      return { status: 200, headers: { "content-disposition": disposition }, body: Buffer.from("{}") };
    },
  });
  return { shell, saved, userDataDir };
}

test("files of the counter and of the page are saved under their names, and the page hears of its own", async () => {
  const { shell, saved, userDataDir } = await openShop();
  const path = await shell.saveFile(Buffer.from("%PDF"), "Bill ₹1,180 & more.pdf");
  expect(path).toBe(join(userDataDir, "Bill ₹1,180 & more.pdf"));
  expect(readFileSync(path ?? "", "utf8")).toBe("%PDF");

  for (const [id, name, contents] of [
    ["diagnostics", "diagnostics.json", "{}"],
    ["sheet", "Items under ₹50.csv", "Rice"],
  ] as const) {
    saved.mockClear();
    await shell.evaluate(`${id}.click()`);
    await vi.waitFor(() => expect(saved).toHaveBeenCalledExactlyOnceWith(join(userDataDir, name)), 10_000);
    expect(readFileSync(join(userDataDir, name), "utf8")).toBe(contents);
  }
});

async function sendFilesTo(shell: DesktopShell, params: object) {
  const tools = await shell.devtools();
  const done = new Promise<void>((resolve) => {
    tools.onmessage = () => resolve();
  });
  tools.send(JSON.stringify({ id: 1, method: "Browser.setDownloadBehavior", params }));
  await done;
}

test("nothing is saved when the person cancels", async () => {
  const { shell, saved, userDataDir } = await openShop();
  await sendFilesTo(shell, { behavior: "deny", eventsEnabled: true });
  expect(await shell.saveFile(Buffer.from("%PDF"), "bill.pdf")).toBeNull();
  await shell.evaluate("sheet.click()");
  expect(await shell.saveFile(Buffer.from("%PDF"), "bill.pdf")).toBeNull();
  expect(saved).not.toHaveBeenCalled();
  expect(readdirSync(userDataDir).filter((name) => /pdf|csv/.test(name))).toEqual([]);
});

test("a place that takes no file is told, to the page as to the counter", async () => {
  const { shell, saved, userDataDir } = await openShop();
  const file = join(userDataDir, "no folder");
  writeFileSync(file, "");
  await sendFilesTo(shell, { behavior: "allow", downloadPath: join(file, "below"), eventsEnabled: true });
  await expect(shell.saveFile(Buffer.from("%PDF"), "bill.pdf")).rejects.toThrow("could not be saved");
  await shell.evaluate("sheet.click()");
  await vi.waitFor(() => expect(saved).toHaveBeenCalledExactlyOnceWith(null), 10_000);
});

test("a browser folder of an earlier version also asks where files go, and keeps its own settings", async () => {
  const userDataDir = testFolder();
  const folder = join(userDataDir, "browser", "Default");
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, "Preferences"), '{"download":{"directory_upgrade":true},"intl":{"x":1}}');
  const shell = await openTestShell({ userDataDir });
  await shell.close();
  expect(JSON.parse(readFileSync(join(folder, "Preferences"), "utf8"))).toMatchObject({
    download: { directory_upgrade: true, prompt_for_download: true },
    download_bubble: { partial_view_enabled: false },
    intl: { x: 1 },
  });
});
