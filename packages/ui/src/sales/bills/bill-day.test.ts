/*
 * Checks the day and the issue note of a bill finalized shortly before midnight.
 */
import { expect, test } from "vitest";
import { billDay } from "./bill-day.ts";

test("an invoice made offline on the last of March was issued that evening, whenever the server got it", () => {
  // 18:28 UTC is 23:58 in India, so still 31 March.
  const finalizedAt = "2027-03-31T18:28:00.000Z";
  const bill = { invoiceDate: "2027-03-31", finalizedAt, createdAt: "2027-04-01T03:30:00.000Z" };
  expect(billDay(bill)).toEqual({ day: "31 Mar 2027", note: "11:58 pm" });
  expect(billDay({ ...bill, finalizedAt: null }).note).toBe("Issued 01 Apr");
});
