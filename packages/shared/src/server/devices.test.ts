/*
 * Checks what device requests accept and how raw values are read: runtime names, enrolment, list
 * queries and version headers.
 */
import { expect, test } from "vitest";
import { EnrolDeviceSchema, ListDevicesQuerySchema, normalizeDevicePlatform } from "./devices.ts";
import { AppVersionSchema } from "./headers.ts";

test.each([
  [" DARWIN ", "macos"],
  ["WIN32", "windows"],
  ["freebsd", undefined],
  ["", undefined],
  [undefined, undefined],
])("the runtime name %o is the platform %s", (raw, platform) => {
  expect(normalizeDevicePlatform(raw)).toBe(platform);
});

// Each case overrides one field of a valid request. "darwin" is refused because the schema takes
// only normalized platform names; the alias has to be translated first.
test.each([
  [{ displayName: " Front counter " }, true],
  [{ displayName: "   " }, false],
  [{ displayName: "x".repeat(61) }, false],
  [{ platform: "darwin" }, false],
  [{ idempotencyKey: "counter-1" }, false],
])("enrolling with %o is valid: %s", (changes, valid) => {
  const request = {
    idempotencyKey: "6f9619ff-8b86-4d11-b42d-00c04fc964ff",
    deviceType: "desktop",
    displayName: "Counter",
    ...changes,
  };
  expect(EnrolDeviceSchema.safeParse(request).success).toBe(valid);
});

// A refused query has no `data`, so undefined stands for failure. Query values arrive as text:
// "100" becomes a number and an empty `withTotal` becomes false.
test.each([
  [{}, { limit: 50 }],
  [
    { limit: "100", withTotal: "1" },
    { limit: 100, withTotal: true },
  ],
  [{ withTotal: "" }, { limit: 50, withTotal: false }],
  [{ limit: "0" }, undefined],
  [{ limit: "101" }, undefined],
])("the query %o reads as %o", (query, read) => {
  expect(ListDevicesQuerySchema.safeParse(query).data).toEqual(read);
});

// The pattern is tied only to the start, so a tail such as "-beta" passes, while a leading "v"
// does not.
test.each([
  ["1.2.3", true],
  ["10.0.1", true],
  ["1.2.3-beta", true],
  ["1.2", false],
  ["v1.2.3", false],
])("%s is a version: %s", (version, valid) => {
  expect(AppVersionSchema.safeParse(version).success).toBe(valid);
});
