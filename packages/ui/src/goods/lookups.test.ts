import { expect, test } from "vitest";
import { forgetUnknown, isFilling, newItemFrom, newLookups, noteUnknown, onTheWay } from "./lookups.ts";

test("a new item gets the barcode that was scanned in vain, and that of no other thing", async () => {
  const lookups = newLookups();
  const barcode = () => newItemFrom(lookups, "Jaggery").barcode;
  // The same code twice is one thing.
  for (const _ of "12") noteUnknown(lookups, "8901234567890");
  expect(barcode()).toBe("8901234567890");
  noteUnknown(lookups, "8901234567883");
  expect(barcode()).toBe("");
  void onTheWay(lookups, Promise.resolve(true));
  await expect.poll(() => isFilling(lookups.getState())).toBe(false);
  noteUnknown(lookups, "8901234567876");
  expect(barcode()).toBe("8901234567876");
  forgetUnknown(lookups);
  expect(barcode()).toBe("");
  expect(newItemFrom(lookups, "8901234567890")).toEqual({ name: "", barcode: "8901234567890" });
});
