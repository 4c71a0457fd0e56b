/*
 * Checks how stored records of an older shape are filled up from an empty one, first with a
 * handwritten blank and then with one derived from a schema.
 */
import { expect, test } from "vitest";
import { z } from "zod";
import { completed, readKept } from "./kept-records.ts";

test("a record of an earlier version gets what was added since, and keeps all that it says", () => {
  const blank = {
    note: "",
    buyer: { name: "", drugLicence: "" },
    lines: [{ name: "", hint: "-" }],
    payment: null,
  };
  const kept = {
    buyer: { name: "Asha" },
    lines: [{ name: "Rice" }, { name: "Tea", hint: "" }],
    payment: { split: 1 },
  };
  // The stored empty `hint` of "Tea" survives, since only a missing value is filled.
  expect(completed(kept, blank)).toEqual({
    note: "",
    buyer: { name: "Asha", drugLicence: "" },
    lines: [
      { name: "Rice", hint: "-" },
      { name: "Tea", hint: "" },
    ],
    payment: { split: 1 },
  });
  // A missing list becomes empty; the sample element of the blank must not turn into a real line.
  expect(completed({}, blank)).toEqual({ ...blank, lines: [] });
});

test("a paper of an earlier version is read without the texts that it did not have, but never without its sum", () => {
  const Paper = z.object({
    total: z.string(),
    licence: z.string().nullable(),
    isPaid: z.boolean(),
    items: z.array(z.object({ id: z.string(), batch: z.string().nullable() })),
  });
  expect(readKept(Paper, { total: "5.00", items: [{ id: "a" }] })).toEqual({
    total: "5.00",
    licence: null,
    isPaid: false,
    items: [{ id: "a", batch: null }],
  });
  // The missing `total` stays undefined, so the schema refuses the whole paper.
  expect(readKept(Paper, { licence: "KA-1", items: [] })).toBeNull();
});
