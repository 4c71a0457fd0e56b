import { spawn } from "node:child_process";
import { once } from "node:events";
import { join, resolve } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { startCounter } from "./counter.ts";

const entry = join(resolve(import.meta.dirname, ".."), "dist/main/start.js");

test("the page speaks to the shop's server through the counter alone, also after the server was gone", async () => {
  const counter = await startCounter();
  onTestFinished(counter.close);
  await counter.signIn("owner");

  /** What the page's own script gets: the status of who is signed in, or why there is none. */
  const ask = () =>
    counter.page.evaluate(() =>
      fetch("/api/v1/me").then(
        ({ status }) => status,
        ({ name }: Error) => name,
      ),
    );
  // The session's cookie stays in the main process, and goes with each call.
  expect(await counter.page.evaluate(() => [location.origin, document.cookie])).toEqual([
    "https://app.tobrenk.invalid",
    "",
  ]);
  expect(await ask()).toBe(200);
  await counter.stopServer();
  expect(await ask()).toBe("TypeError");
  await counter.startServer();
  expect(await ask()).toBe(200);

  const second = spawn(process.execPath, [entry, "--headless", `--user-data-dir=${counter.userDataDir}`], {
    stdio: "ignore",
  });
  expect(await once(second, "exit")).toEqual([0, null]);
  expect(await ask()).toBe(200);
});
