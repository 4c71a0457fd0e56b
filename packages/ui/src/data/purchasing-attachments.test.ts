/*
 * Checks at their limits which files are turned away, and why, and how sizes are worded.
 */
import { expect, test } from "vitest";
import { attachmentRejection, formatFileSize } from "./purchasing-attachments.ts";

const MIB = 1024 * 1024;

// The name ends in .HEIC in every row, which is why an empty type and image/heif pass: the ending
// decides for them.
test.each([
  ["application/pdf", 10 * MIB, 9, null],
  ["text/plain", 11 * MIB, 10, /Attach a PDF or an image/],
  ["application/pdf", 10 * MIB + 1, 10, /over 10MB/],
  ["image/heic", 1, 10, /maximum of 10 files/],
  ["application/pdf", 0, 0, /is empty/],
  ["", 1, 0, null],
  ["image/heif", 1, 0, null],
])("%s of %i bytes beside %i others", (type, size, held, reason) => {
  const told = attachmentRejection({ type, size, name: "IMG_2041.HEIC" }, held);
  if (reason) expect(told).toMatch(reason);
  else expect(told).toBeNull();
});

test("sizes are told in the unit that fits", () => {
  // The unit is chosen before rounding: 1536 / 1024 = 1.5 becomes 2 KB, and one byte short of a
  // MiB still reads 1024 KB.
  expect([1023, 1536, MIB - 1, MIB].map(formatFileSize)).toEqual(["1023 B", "2 KB", "1024 KB", "1.0 MB"]);
});
