/*
 * Drives the bank and cash screen in a real browser page against a stubbed server, from the click
 * to the request body that leaves. Each test collects the bodies it is sent in an array and gives
 * answers that fit them, so the screen's own reaction to a save can be checked as well. One covers
 * routing a payment method, the other posting an opening balance.
 */
import { expect, test } from "vitest";
import "#ui/kit/theme/index.css";
import { page, userEvent } from "vitest/browser";
import type { MoneyAccountResponse } from "#shared/accounting/money-accounts.ts";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { openPage, testServer } from "#ui/testing/test-page.tsx";
import { booksShop } from "../accounting.fixture.ts";
import { bankDetailsFrom } from "./details.ts";

/**
 * A cash account that is neither a system one nor tied to a branch. Its opening balance counts as
 * posted, so the button for it is absent unless a test overrides that field.
 */
const till: MoneyAccountResponse = {
  ...bankDetailsFrom(),
  id: "m1",
  kind: "cash",
  code: "1102",
  name: "Till 2",
  bankAccountType: null,
  branchId: null,
  isActive: true,
  isSystem: false,
  balance: "0.00",
  hasOpeningBalance: true,
};

test("a payment method is sent to another account, and the keyboard goes on from there", async () => {
  const me = booksShop["GET /api/v1/me"];
  const settings = booksShop["GET /api/v1/settings"];
  const saved: unknown[] = [];
  const routedToTill = { shop: { in: { cash: till.id } } };
  testServer({
    ...booksShop,
    "GET /api/v1/me": { ...me, permissions: [...me.permissions, "settings.global"] },
    "GET /api/v1/accounting/money-accounts": [till, { ...till, id: "m0", name: "Cash box", isSystem: true }],
    "PUT /api/v1/settings/accounting": (body) => {
      // Kept to prove that the whole accounting settings go out with only `moneyRouting` replaced,
      // not the change alone.
      saved.push(body);
      return { ...settings, accounting: { ...settings.accounting, moneyRouting: routedToTill } };
    },
  });
  await openPage("/accounting/bank-cash");
  const route = page.getByRole("combobox", { name: "Cash · Money coming in" });
  await expect.element(route).toHaveTextContent(/^Default \(Cash box\)/);
  await userEvent.selectOptions(route, "Till 2");
  await expect.poll(() => saved).toEqual([{ value: { ...settings.accounting, moneyRouting: routedToTill } }]);
  // The select is disabled while the save runs, so focus is checked only once it is enabled again.
  await expect.element(route).toBeEnabled();
  await expect.element(route).toHaveFocus();
  await expect.element(route).toHaveValue("m1");
});

test("an account begins with what it held, also when it was overdrawn", async () => {
  const today = itIsNoon();
  const posted: unknown[] = [];
  // The accounts are answered by a function: after the post the same request reports an opening
  // balance, and the row must lose its button.
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/money-accounts": () => [{ ...till, hasOpeningBalance: posted.length > 0 }],
    "POST /api/v1/accounting/money-accounts/m1/opening-balance": (body) => {
      posted.push(body);
      return {};
    },
  });
  await openPage("/accounting/bank-cash");
  await page.getByRole("button", { name: "Opening balance" }).click();
  const dialog = page.getByRole("dialog");
  // A minus and a thousands comma are typed; the body below must carry the plain text "-2500".
  await dialog.getByLabelText("Balance before that day’s business").fill("-2,500");
  await dialog.getByRole("button", { name: "Post opening balance" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  expect(posted).toEqual([{ amount: "-2500", asOf: today }]);
  await expect.element(page.getByRole("button", { name: "Opening balance" })).not.toBeInTheDocument();
});
