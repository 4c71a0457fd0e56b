/*
 * Pins the edge of the online window: 299 seconds of silence still pass and 300 do not.
 */
import { expect, test } from "vitest";
import { isOnlineNow } from "./device-filter.ts";

test("a device is online until it has been silent for five minutes", () => {
  const seenAt = "2026-06-01T10:00:00Z";
  const after = (seconds: number) => isOnlineNow(seenAt, Date.parse(seenAt) + seconds * 1000);
  expect([after(299), after(300)]).toEqual([true, false]);
});
