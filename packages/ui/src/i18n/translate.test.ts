/*
 * Checks the lookup of texts, the filling of placeholders and the wording of counts against the
 * real texts. `console.warn` is a silent spy for the whole run and is cleared after each test, so
 * a test sees just its own warnings.
 */
import { afterEach, expect, test, vi } from "vitest";
import { fillPlaceholders, pluralize, translate } from "./translate.ts";
import { translateAny } from "./translate-any.ts";

const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
afterEach(() => warn.mockClear());

test("a key gives its text with the product's name filled in", () => {
  expect(translate("common.save")).toBe("Save");
  expect(translate("auth.login.noAccount")).toBe("New to Tobrenk?");
  expect(warn).not.toHaveBeenCalled();
});

// `common.share` is a group and not a text, while `constructor` and `toString` exist on every
// object's prototype: neither may pass for a text.
test.each(["", "common.share", "common.save.more", "common.constructor.name", "common.toString", "nowhere"])("the key %j names no text: it is shown itself, with a warning each time", (key) => {
  expect([translateAny(key), translateAny(key)]).toEqual([key, key]);
  expect(warn.mock.calls).toEqual(Array(2).fill([`[i18n] missing key: ${key}`]));
});

test("a literal key without a text does not compile", () => {
  // @ts-expect-error
  translate("common.nothing");
  // @ts-expect-error
  translate(`common.nothing.${String(1)}`);
  translate(`common.share.channels.${String(1)}`);
});

test("placeholders take what is given, as it stands", () => {
  expect(fillPlaceholders("Showing {shown} of {total}, {shown}", { shown: 3, total: 10 })).toBe("Showing 3 of 10, 3");
  // `$&` would repeat the match in a plain replacement string, and the inserted `{amount}` must
  // not be filled in turn.
  expect(fillPlaceholders("{name} owes {amount} {code}", { name: "$& {amount}", amount: "₹5" })).toBe("$& {amount} owes ₹5 {code}");
});

test("a count takes the singular only for one", () => {
  expect([0, 1, 2].map((count) => pluralize(count, "item", "items"))).toEqual(["0 items", "1 item", "2 items"]);
});
