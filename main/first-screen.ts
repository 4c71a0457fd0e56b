/*
 * Polls the page until its root element holds visible text, and throws once the time limit has
 * passed.
 */
import { setTimeout as sleep } from "node:timers/promises";
import type { DesktopShell } from "#shell/types.ts";

const LIMIT_MS = 30_000;
const LOOK_EVERY_MS = 5;
/**
 * Runs inside the page; a missing root or one with nothing but blanks gives false.
 */
const HAS_TEXT = `Boolean(document.getElementById("root")?.innerText.trim())`;

/** Resolves when the page shows its first words. */
export async function firstScreen(shell: Pick<DesktopShell, "evaluate">): Promise<void> {
  const end = Date.now() + LIMIT_MS;
  while (Date.now() < end) {
    if (await shell.evaluate(HAS_TEXT)) return;
    await sleep(LOOK_EVERY_MS);
  }
  throw new Error(`The page has drawn nothing after ${LIMIT_MS / 1000} s.`);
}
