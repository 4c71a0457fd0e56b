import { expect, test } from "vitest";
import { parseSetCookie } from "./cookies.ts";

const now = new Date("2026-03-01T00:00:00Z");
const plain = { value: "1", path: "/", secure: false, httpOnly: false, expired: false };
const inAnHour = now.getTime() / 1000 + 3600;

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
