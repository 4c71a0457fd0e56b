/*
 * Tests the accounting settings in a browser page against canned answers. The first test covers
 * moving an automatic entry to another account and having that refused, the second the switches
 * for ledgers split by rate. Bodies that were sent and settings that were saved are collected in
 * arrays and compared at the end.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import type { AccountResponse } from "#shared/accounting/accounts.ts";
import type { PostingRuleResponse } from "#shared/accounting/posting-rules.ts";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { keepIn, Refused } from "#ui/testing/test-page.tsx";
import { openSettings } from "../test-settings.tsx";

const account = (id: string, changes: Partial<AccountResponse> = {}): AccountResponse => ({
  id,
  code: id,
  name: `Account ${id}`,
  type: "income",
  parentId: null,
  description: null,
  isGroup: false,
  taxHead: null,
  gstRate: null,
  isSystem: false,
  isActive: true,
  createdAt: "2026-04-01T00:00:00Z",
  ...changes,
});
/**
 * For a rule on 4100 only 4200 is a fitting alternative: 4300 is inactive and 6100 is of another
 * type. 2310 and 2320 share a type but differ in tax head, so neither can stand in for the other.
 */
const accounts = [
  account("4100"),
  account("4200"),
  account("4300", { isActive: false }),
  account("6100", { type: "indirect_expense" }),
  account("2310", { type: "liability", taxHead: "output_cgst" }),
  account("2320", { type: "liability", taxHead: "output_sgst" }),
];
const rule = (role: PostingRuleResponse["role"], accountId: string): PostingRuleResponse => ({
  role,
  accountId,
  accountCode: accountId,
  accountName: `Account ${accountId}`,
});

test("an automatic entry moves only to an account that fits it; a refusal says why", async () => {
  const sent: unknown[] = [];
  const { screen } = await openSettings("/settings/accounting", {
    permissions: ["accounting.view", "accounting.account.manage"],
    answers: {
      "GET /api/v1/accounting/posting-rules": [rule("sales_revenue", "4100"), rule("output_cgst", "2310")],
      "GET /api/v1/accounting/accounts": { items: accounts },
      "PUT /api/v1/accounting/posting-rules": keepIn(sent, new Refused(409, "The period is locked")),
    },
  });
  const sales = screen.getByRole("combobox", { name: "Sales" });
  // The text of a select is that of its options run together, so this shows that there are exactly
  // two: 4100 and 4200.
  await expect.element(sales).toHaveTextContent("4100 · Account 41004200 · Account 4200");
  await expect.element(screen.getByText("2310 · Account 2310")).toBeVisible();
  // With its own account as the one choice, the rule for 2310 is written as text and gets no
  // select.
  await expect.element(screen.getByRole("combobox", { name: "CGST on sales" })).not.toBeInTheDocument();
  // The permissions given above lack "settings.global", so the rate switch is locked while the
  // accounts can still be moved.
  await expect.element(screen.getByRole("switch", { name: "Show ledgers rate-wise" })).toBeDisabled();

  await userEvent.selectOptions(sales, "4200 · Account 4200");
  await expect.element(screen.getByText("The period is locked")).toBeVisible();
  // The select follows the rule and not the click, so a refused change leaves it on 4100.
  await expect.element(sales).toHaveValue("4100");
  expect(sent).toEqual([{ role: "sales_revenue", accountId: "4200" }]);
});

test("rate-wise ledgers keep their split while they are off", async () => {
  const { screen, saved } = await openSettings("/settings/accounting", {
    settings: { accounting: { ...SETTINGS_DEFAULTS.accounting, rateLedgers: { on: true, by: "rate" } } },
  });
  await userEvent.click(screen.getByRole("radio", { name: "Own ledger" }));
  // The whole of the accounting settings is expected with each save. A click changes one key of
  // rateLedgers, and by: "rate" has to survive both of them.
  const saves = (on: boolean) => ({ moneyRouting: {}, rateLedgers: { on, by: "rate", returns: "own" } });
  await expect.poll(() => saved).toEqual([saves(true)]);
  await userEvent.click(screen.getByRole("switch", { name: "Show ledgers rate-wise" }));
  await expect.element(screen.getByText("Split by")).not.toBeInTheDocument();
  // Switching off hides the choices but keeps by and returns in what is saved, so they are there
  // again when it is switched on.
  expect(saved[1]).toEqual(saves(false));
});
