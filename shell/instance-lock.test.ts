import { spawn } from "node:child_process";
import { randomBytes } from "node:crypto";
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { takeInstanceLock } from "./instance-lock.ts";
import { testFolder } from "./test-folder.fixture.ts";

const comes = () => true;

test("a second counter calls the first one forward and leaves; the next one starts after the first has ended", async () => {
  const folder = testFolder();
  const comeForward = vi.fn(() => true);
  const first = await takeInstanceLock(folder, comeForward);
  expect(await takeInstanceLock(folder, comes)).toBeNull();
  expect(comeForward).toHaveBeenCalled();
  first?.release();
  const next = await takeInstanceLock(folder, comes);
  expect(next).not.toBeNull();
  next?.release();
});

test("a second start beside a counter that hangs says so", async () => {
  const folder = testFolder();
  const hanging = await takeInstanceLock(folder, () => false);
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() });
  onTestFinished(() => void vi.useRealTimers());
  const second = takeInstanceLock(folder, comes);
  vi.setSystemTime(Date.now() + 11_000);
  await expect(second).rejects.toThrow("running on this computer already");
  hanging?.release();
});

test("a counter that is started again while the former one still ends waits for that", async () => {
  const folder = testFolder();
  const closing = await takeInstanceLock(folder, () => {
    setTimeout(() => closing?.release());
    return false;
  });
  const next = await takeInstanceLock(folder, comes);
  expect(next).not.toBeNull();
  next?.release();
});

test("a killed counter blocks no later start", async () => {
  const folder = testFolder();
  const code = `
    import { takeInstanceLock } from ${JSON.stringify(import.meta.resolve("./instance-lock.ts"))};
    console.log(Boolean(await takeInstanceLock(${JSON.stringify(folder)}, () => true)));
    setInterval(() => {}, 1000);`;
  const other = spawn(process.execPath, ["--import", "tsx", "--input-type=module", "-e", code], {
    stdio: ["ignore", "pipe", "inherit"],
  });
  expect(
    await new Promise((resolve) => other.stdout.once("data", (text) => resolve(String(text).trim()))),
  ).toBe("true");
  expect(await takeInstanceLock(folder, comes)).toBeNull();
  const ended = new Promise((resolve) => other.on("exit", resolve));
  other.kill("SIGKILL");
  await ended;
  const next = await takeInstanceLock(folder, comes);
  expect(next).not.toBeNull();
  next?.release();
});

test("a damaged lock keeps no counter from starting, and holds again once it is made anew", async () => {
  const folder = testFolder();
  writeFileSync(join(folder, "counter.lock"), randomBytes(700));
  const first = await takeInstanceLock(folder, comes);
  expect(await takeInstanceLock(folder, comes)).toBeNull();
  first?.release();
});
