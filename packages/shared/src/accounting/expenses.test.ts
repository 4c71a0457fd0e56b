/*
 * Parses small objects with the expense schemas and compares the issues or results. A valid base
 * expense is spread first and each case lays its own fields over it, so a failure comes from the
 * case alone. The GST rate rule and the limits of tags, reasons, page size and rates are covered.
 */
import { expect, test } from "vitest";
import {
  CreateExpenseSchema,
  EXPENSE_GST_RATES,
  ListExpensesQuerySchema,
  UpdateExpenseSchema,
  VoidExpenseSchema,
} from "./expenses.ts";

const expense = {
  expenseDate: "2026-04-01",
  description: "Rent",
  categoryId: "5b0a4f0e-51a1-4d22-9a06-0d7a4b6f1c11",
  totalAmount: "1180",
  paymentMethod: "bank_transfer",
};
const noRate = ["gstRate", "GST rate is required when GST applies"];

// The blank description also lacks a rate, yet only the description is reported: the rate rule
// waits until the fields themselves pass.
test.each([
  [{}, []],
  [{ taxType: "no_gst" }, []],
  [{ taxType: "gst_itc", gstRate: "18" }, []],
  [{ taxType: "gst_itc" }, [noRate]],
  [{ description: "  ", taxType: "gst_itc" }, [["description", "Description is required"]]],
  [{ tags: Array(20).fill("t".repeat(40)) }, []],
])("an expense with %j", (fields, problems) => {
  const issues = CreateExpenseSchema.safeParse({ ...expense, ...fields }).error?.issues ?? [];
  expect(issues.map((issue) => [issue.path.join("."), issue.message])).toEqual(problems);
});

test("limits of expense records", () => {
  expect(CreateExpenseSchema.safeParse({ ...expense, tags: Array(21).fill("t") }).success).toBe(false);
  expect(CreateExpenseSchema.safeParse({ ...expense, tags: ["t".repeat(41)] }).success).toBe(false);
  expect(UpdateExpenseSchema.parse({ notes: "Paid late" })).toEqual({ notes: "Paid late" });
  expect(VoidExpenseSchema.safeParse({ reason: " " }).error?.issues[0]?.message).toBe("A reason is required");
  expect(["0", "1", "101"].map((limit) => ListExpensesQuerySchema.safeParse({ limit }).success)).toEqual([
    false,
    true,
    false,
  ]);
  // Pins the ends of the list too, since rates keep their ascending order.
  expect([EXPENSE_GST_RATES.length, EXPENSE_GST_RATES[0], EXPENSE_GST_RATES.at(-1)]).toEqual([
    12,
    "0.1",
    "40",
  ]);
});
