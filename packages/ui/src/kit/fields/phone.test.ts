import { expect, test } from "vitest";
import { formatPhone, lastTenDigits, normalizeMobileInput, soughtText, withCountryCode } from "./phone.ts";

test.each([
  ["+91 00000 01014", "0000001014"],
  ["00000-01014", "0000001014"],
  ["0 1234567890", "1234567890"],
  ["9198765", "9198765"],
  ["+91 98765", "98765"],
  ["1234567890123", "1234567890123"],
  ["९२१२३४५६७८", "9212345678"],
  ["no digits", ""],
])("typed %j is kept as %j", (typed, kept) => {
  expect(normalizeMobileInput(typed)).toBe(kept);
});

test("a stored number is shown in two groups of five", () => {
  expect(formatPhone("+910000001014")).toBe("+91 00000 01014");
  expect(formatPhone("01014")).toBe("01014");
  expect(formatPhone("")).toBe("-");
  expect(formatPhone(null, "no phone")).toBe("no phone");
});

test("the country code is put on and taken off", () => {
  expect(withCountryCode("00000 01014")).toBe("+910000001014");
  expect(lastTenDigits("+910000001014")).toBe("0000001014");
});

test.each([
  ["+91 60001 00000", "6000100000"],
  ["60001 00000 ", "6000100000"],
  ["+916000100000", "6000100000"],
  ["098444-11111", "9844411111"],
  ["26-00001234", "26-00001234"],
  // A barcode.
  ["916000100000", "916000100000"],
  ["Rice 5 kg", "Rice 5 kg"],
  ["₹1,250.50", "1250.50"],
  ["Rao, Anil", "Rao, Anil"],
  ["९८४४४ १११११", "9844411111"],
  ["८९०१२३४", "8901234"],
  ["आटा ५", "आटा ५"],
  ["60001 00", "60001 00"],
])("a list that is searched for %j looks for %j", (typed, sought) => {
  expect(soughtText(typed)).toBe(sought);
});
