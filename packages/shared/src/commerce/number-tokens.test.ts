/*
 * Checks that the tokens, joined by their separator, give the expected number and the same one
 * that `previewDocumentNumber` builds, so the two cannot drift apart.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { previewDocumentNumber } from "#shared/rules/number-preview.ts";
import { NUMBERING_SETTINGS_DEFAULTS, type NumberingSettings } from "#shared/rules/numbering.ts";
import { numberPreviewTokens } from "./number-tokens.ts";

// The year in the number comes from the clock, so it is held in 2026; otherwise the expected 26
// would fail in another year.
beforeEach(() => void vi.useFakeTimers({ now: new Date("2026-06-01T06:00:00Z") }));
afterEach(() => void vi.useRealTimers());

/**
 * `formats` comes after the changes, so every case keeps this invoice format.
 */
const settings = (changes: Partial<NumberingSettings>): NumberingSettings => ({
  ...NUMBERING_SETTINGS_DEFAULTS,
  ...changes,
  formats: {
    ...NUMBERING_SETTINGS_DEFAULTS.formats,
    invoice: { prefix: "I", suffix: "X", sequencePadding: 6 },
  },
});

// Without a separator a one-letter counter code still runs on, but `AB` or a branch code brings
// the dash back.
test.each([
  [{ separator: "-" }, {}, "I-26-000042-X"],
  [{ separator: "none" }, {}, "I26000042X"],
  [{ separator: "none" }, { counterCode: "A" }, "IA26000042X"],
  [{ separator: "none" }, { counterCode: "AB" }, "I-AB-26-000042-X"],
  [{ separator: "none" }, { branchCode: "KB" }, "I-KB-26-000042-X"],
  [{ separator: "/", reset: "never" }, { branchCode: "KB", counterCode: "A" }, "I/KB/A/000042/X"],
] as const)("%j %j", (changes, codes, number) => {
  const { tokens, separator } = numberPreviewTokens(settings(changes), "invoice", { seq: 42, ...codes });
  expect(tokens.map((token) => token.text).join(separator)).toBe(number);
  expect(previewDocumentNumber(settings(changes), "invoice", { seq: 42, ...codes })).toBe(number);
});
