import { expect, test } from "vitest";
import { helpText, reasonText } from "./waiting-help.ts";

const refused = (refusedWith: string | null, said: string) => ({
  isRefused: true,
  reason: `409 ${refusedWith ?? "UNKNOWN"}: ${said}`,
  refusedWith,
  formerShop: null,
});

test.each([
  ["a number that another sale holds", refused("NUMBER_TAKEN", "Gone"), "activate"],
  ["a number of which nobody knows whose it is", refused("NUMBER_IN_DOUBT", "Gone"), "asked again"],
  ["a document that the server calls a conflict", refused("CONFLICT", "already been issued"), "Mend"],
  ["a counter that the server has switched off", refused("DEVICE_REVOKED", "Switched off"), "activate"],
  ["figures that the server does not take", refused("VALIDATION_ERROR", "The totals"), "Mend"],
  ["a server that fails over it", refused(null, "Out of memory"), "failed over it"],
  ["somebody of another branch", { ...refused("FORBIDDEN", "Not you"), isRefused: false }, "has to sign in"],
  [
    "a refusal that this counter does not know",
    { ...refused(null, "Closed"), isRefused: false },
    "by itself",
  ],
  [
    "no server",
    { ...refused(null, ""), isRefused: false, reason: "transport: no route" },
    "as soon as the server answers",
  ],
  ["a shop that was left", { ...refused(null, ""), formerShop: "Rao Stores" }, "for Rao Stores"],
])("what helps against %s", (_, document, says) => {
  expect(helpText(document)).toContain(says);
});

test("the server's words stand without its codes, unless it has none", () => {
  expect(reasonText(refused("CONFLICT", "Gone"))).toBe("Gone");
  expect(reasonText(refused("CONFLICT", "no message"))).toContain("409 CONFLICT");
});
