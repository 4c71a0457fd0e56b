import { expect, test } from "vitest";
import "#ui/kit/theme/index.css";
import { page } from "vitest/browser";
import { openPage, Refused, testServer } from "#ui/session/test-page.tsx";
import { booksShop } from "../accounting.fixture.ts";

test.each(["payables", "receivables"])(
  "who may not see the %s is told so, not asked to retry",
  async (book) => {
    testServer({ ...booksShop, [`GET /api/v1/accounting/${book}`]: new Refused(403, "NOT_FOR_YOU") });
    await openPage(`/accounting/${book}`);
    await expect.element(page.getByRole("alert")).toHaveTextContent("NOT_FOR_YOU");
    expect(page.getByRole("button", { name: "Retry" }).elements()).toEqual([]);
  },
);
