import { expect, test } from "vitest";
import { CreateCustomerSchema } from "#shared/commerce/customers.ts";
import { EditPaymentSchema } from "#shared/commerce/payments.ts";
import { correctedText, textLimit } from "./text-limit.ts";

test("a field ends where its record does", () => {
  const names = ["name", "companyName", "notes", "phone", "tags", "noSuchField"];
  expect(names.map((name) => textLimit(CreateCustomerSchema, name))).toEqual([
    120,
    160,
    1000,
    undefined,
    undefined,
    undefined,
  ]);
});

test("a correction leaves out a text that is too long for it, unless it was changed", () => {
  const old = "x".repeat(400);
  const corrected = (before: string | null, now: string) =>
    correctedText(EditPaymentSchema, "note", before, now);
  expect([
    corrected(old, old),
    corrected(old, `${old}!`),
    corrected("paid", ""),
    corrected(null, " late "),
  ]).toEqual([{}, { note: `${old}!` }, { note: null }, { note: "late" }]);
});
