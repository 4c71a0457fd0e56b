/*
 * Checks that a server's address and port survive the trip into a typed code and back, and that
 * damaged codes and unusable addresses give undefined instead of an error.
 */
import { expect, test } from "vitest";
import { base32Decode, crc32, encodePairingCode, group, parsePairingCode } from "./pairing-code.ts";

const server = { host: "192.168.1.20", port: 3001 };

test("a code leads back to its server, however it is typed", () => {
  expect(encodePairingCode(server)).toBe("PAIR-R2M02-50BQ4-1D");
  expect(encodePairingCode({ host: "192.168.001.020", port: 3001 })).toBe("PAIR-R2M02-50BQ4-1D");
  // Case, dashes, blanks and the leading "PAIR" do not matter, and the letters O and l are read as
  // 0 and 1.
  for (const typed of [
    "PAIR-R2M02-50BQ4-1D",
    "pair-r2m02-50bq4-1d",
    "PAIR R2M02\u00a050BQ4 1D",
    "R2M0250BQ41D",
    "pairR2MO2-5OBQ4-lD",
  ]) {
    expect(parsePairingCode(typed), typed).toEqual(server);
  }
  for (const host of ["10.0.0.7", "172.16.4.1", "203.0.113.9"]) {
    const address = { host, port: 65535 };
    const code = encodePairingCode(address) ?? "";
    expect(parsePairingCode(code)).toEqual(address);
    // Without its dashes, the code has its first check symbol at index 14, after "PAIR" and ten
    // symbols of address and port.
    expect(code.replaceAll("-", "").charAt(14)).toMatch(/[0-3]/);
  }
});

// Ten symbols hold 50 bits, but address and port fill 48. The last two must be zero, so "Q5" in
// place of "Q4" is refused.
test.each([
  ["one symbol wrong", "PAIR-R2M03-50BQ4-1D"],
  ["wrong check", "PAIR-R2M02-50BQ4-1E"],
  ["check outside 0 to 3", "PAIR-R2M02-50BQ4-9D"],
  ["too short", "PAIR-R2M02-50BQ4-1"],
  ["too long", "PAIR-R2M02-50BQ4-1DD"],
  ["a letter U", "PAIR-R2M02-50BU4-1D"],
  ["stray bits behind the port", "PAIR-R2M02-50BQ5-1D"],
  ["nothing", ""],
])("refuses a code with %s", (_, code) => {
  expect(parsePairingCode(code)).toBeUndefined();
});

test.each([
  ["127.0.0.1", 3001],
  ["0.1.2.3", 3001],
  ["169.254.7.7", 3001],
  ["192.168.1", 3001],
  ["192.168.1.256", 3001],
  ["192.168.1.20", 0],
  ["192.168.1.20", 65536],
  ["192.168.1.20", 30.5],
])("no code for %s port %s", (host, port) => {
  expect(encodePairingCode({ host, port })).toBeUndefined();
});

test("the parts of the codec", () => {
  // 0xcbf43926 is the standard check value of CRC-32 for these nine digits.
  expect(crc32([..."123456789"].map((digit) => digit.charCodeAt(0)))).toBe(0xcbf43926);
  expect(base32Decode("")).toEqual([]);
  expect(group("")).toBe("");
});
