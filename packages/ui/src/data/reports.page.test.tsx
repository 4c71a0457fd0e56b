import { expect, test } from "vitest";
import { testServer } from "#ui/testing/test-page.tsx";
import { fetchWholeCashBook, fetchWholeSalesSummary } from "./reports.ts";

const ROUTE = "GET /api/v1/reports/sales-summary";

test("the whole sales summary is read page by page, but not when it is too long for a file", async () => {
  const pages = [
    { rows: ["a", "b"], nextCursor: "p2", totalBillCount: 10_000 },
    { rows: ["c"], nextCursor: null, totalBillCount: 10_000 },
  ];
  const server = testServer({ [ROUTE]: () => pages.shift() ?? null });
  expect(await fetchWholeSalesSummary({ search: "rice" })).toMatchObject({
    rows: ["a", "b", "c"],
    nextCursor: null,
  });

  server.asked.length = 0;
  server.answers = { [ROUTE]: { rows: ["a"], nextCursor: "p2", totalBillCount: 10_001 } };
  await expect(fetchWholeSalesSummary({})).rejects.toThrow("more than 10,000 rows");
  expect(server.asked).toEqual([ROUTE]);
});

test("a cash book that grows while it is read closes with its last entry", async () => {
  const pages = [
    { rows: ["a"], nextCursor: "p2", closing: "100.00" },
    { rows: ["b", "sold meanwhile"], nextCursor: null, closing: "150.00" },
  ];
  testServer({ "GET /api/v1/reports/cash-book": () => pages.shift() ?? null });
  expect(await fetchWholeCashBook({})).toEqual({
    rows: ["a", "b", "sold meanwhile"],
    nextCursor: null,
    closing: "150.00",
  });
});
