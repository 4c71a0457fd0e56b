/*
 * Gathers what a document needs to know of its shop, and works out from it which parts a document
 * can have. The settings bundle supplies the defaults, one account chosen for the branch supplies
 * both bank details and UPI ID, and the caller's overrides are laid over the result. Capabilities
 * are then read from the finished context, so they follow the overrides too.
 */
import { invoiceBankAccount, type MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import type { Capabilities } from "#shared/documents/data.ts";
import { classifySupply, type Place } from "#shared/documents/gst-states.ts";
import type { SupplyKind } from "#shared/money/gst.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";

/** What a document prints of the shop that issues it. */
export interface RenderContext {
  company: SettingsBundle["company"];
  modules: SettingsBundle["modules"];
  bankAccount: {
    bankName: string | null;
    accountName: string | null;
    accountNumber: string | null;
    ifsc: string | null;
  } | null;
  upiId: string | null;
  moneyAccounts: readonly MoneyAccountBundle[];
  branchName: string | null;
  /** Whose document it is; null where that is not known. */
  branchId: string | null;
  formatDate: (text: string | null | undefined) => string;
  currencySymbol: string;
  supplyKind: SupplyKind;
  /** Printed over the document's own custom values. */
  customFields?: Readonly<Record<string, string>>;
}

/**
 * An override replaces its own field alone: other moneyAccounts, for instance, do not change
 * bankAccount or upiId, which were picked from the bundle's accounts. The buyer serves only to
 * classify the supply and is not kept.
 */
export function renderContextFromSettings(
  bundle: SettingsBundle,
  { buyer = {}, branchId = null, ...overrides }: { buyer?: Place } & Partial<RenderContext> = {},
): RenderContext {
  const account = invoiceBankAccount(bundle.moneyAccounts, branchId);
  return {
    company: bundle.company,
    modules: bundle.modules,
    bankAccount: account && {
      bankName: account.bankName || account.name,
      accountName: account.accountName,
      accountNumber: account.accountNumber,
      ifsc: account.ifsc,
    },
    upiId: account?.upiId ?? null,
    moneyAccounts: bundle.moneyAccounts,
    branchName: null,
    branchId,
    formatDate: formatDayMonthYear,
    currencySymbol: "₹",
    supplyKind: classifySupply(bundle.company, buyer),
    ...overrides,
  };
}

export function capabilitiesFromContext(context: RenderContext): Capabilities {
  // A GSTIN of spaces counts as none, and a bank account counts only with a number.
  return {
    gst: Boolean(context.company.gstin?.trim()),
    salespersons: context.modules.salespersonEnabled,
    loyalty: context.modules.loyaltyEnabled,
    bank: Boolean(context.bankAccount?.accountNumber),
    upi: context.upiId?.includes("@") ?? false,
    shipping: false,
    einvoice: false,
  };
}
