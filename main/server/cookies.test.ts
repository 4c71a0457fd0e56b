/*
 * Checks how a Set-Cookie text is read and what the cookie jar leaves on disk. The first test runs
 * single texts against a fixed clock. The second opens a fresh jar on the same file after each
 * step, which stands for a restart and shows only what was really saved.
 */
import { mkdirSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { openCookieJar, parseSetCookie } from "./cookies.ts";
import { mirrorWriting } from "./shop.fixture.ts";

const now = new Date("2026-03-01T00:00:00Z");
const plain = { value: "1", path: "/", secure: false, httpOnly: false, expired: false };
const inAnHour = now.getTime() / 1000 + 3600;

// Max-Age wins over Expires, even when Expires is long past. A Max-Age that is no number, such as
// "soon", is ignored and Expires counts again, while a bare Max-Age reads as 0 and so has expired.
test.each([
  ["a=1", { name: "a", ...plain }],
  [" a = 1=2 ; Path= ; Domain=x.example; SameSite=Lax", { name: "a", ...plain, value: "1=2" }],
  ["a=1; path=/shop; SECURE; HttpOnly", { name: "a", ...plain, path: "/shop", secure: true, httpOnly: true }],
  [
    "a=1; Max-Age=3600; Expires=Sat, 01 Jan 2000 00:00:00 GMT",
    { name: "a", ...plain, expirationDate: inAnHour },
  ],
  [
    "a=1; Expires=Sun, 01 Mar 2026 01:00:00 GMT; Max-Age=soon",
    { name: "a", ...plain, expirationDate: inAnHour },
  ],
  ["a=1; Expires=Sat, 01 Jan 2000 00:00:00 GMT", { name: "a", ...plain, expired: true }],
  ["a=1; Max-Age=0", { name: "a", ...plain, expired: true }],
  ["a=1; Max-Age", { name: "a", ...plain, expired: true }],
  ["a", null],
  ["=1", null],
  [" =1", null],
])("%s", (text, cookie) => {
  expect(parseSetCookie(text, now)).toEqual(cookie);
});

test("whoever signs out with a full disk is not signed in again at the next start", async () => {
  const file = join(testFolder(), "server-sessions");
  const open = () => openCookieJar({ file, secrets: mirrorWriting, clock: () => now });
  const cookies = open();
  const signIn = (text: string) => cookies.persistApiCookies([`${text}; Max-Age=3600`], "http://shop");
  signIn("session=the owner's");
  await cookies.settled();
  // Nothing can be written beside the file any more.
  mkdirSync(`${file}.new`);
  signIn("theme=dark");
  await cookies.settled();
  // The failed write of the theme leaves the former file as it was, so the owner's session is
  // still there.
  expect(open().read("http://shop")).toHaveLength(1);
  // Taking the session out marks the file as outdated, so when this write fails too the file is
  // deleted.
  cookies.takeOut("http://shop");
  await cookies.settled();
  expect(open().read("http://shop")).toEqual([]);
});
