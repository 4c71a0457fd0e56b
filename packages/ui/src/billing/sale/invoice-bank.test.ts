import { expect, test } from "vitest";
import type { MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { hasOwnBank } from "./invoice-bank.ts";

const account = (id: string, isInvoiceDefault: boolean) =>
  ({
    id,
    kind: "bank",
    isActive: true,
    showOnInvoice: true,
    accountNumber: id,
    isInvoiceDefault,
  }) as MoneyAccountBundle;
const shop = settingsBundleFrom({}, "", undefined, [account("usual", true), account("second", false)]);
const untouched = { showBankDetails: null, bankAccountId: null, bankAccountNumber: null, estimateId: null };

test.each([
  ["an untouched bill", {}, false],
  ["the usual account, chosen by hand", { bankAccountId: "usual" }, false],
  ["another account", { bankAccountId: "second" }, true],
  ["another account that is not shown", { bankAccountId: "second", showBankDetails: false }, true],
  ["no account", { showBankDetails: false }, true],
  ["an estimate that names none", { showBankDetails: false, estimateId: "e" }, false],
  ["an estimate that names another", { bankAccountNumber: "second", estimateId: "e" }, true],
])("whether only the server can print %s", (_, bill, isOwn) => {
  expect(hasOwnBank({ ...untouched, ...bill }, shop)).toBe(isOwn);
});
