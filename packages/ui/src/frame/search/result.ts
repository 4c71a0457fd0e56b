import type { SearchEntityType, SearchResult } from "#shared/commerce/search.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { formatQty, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";

export const SEARCH_RESULT_GROUPS: Record<SearchEntityType, { heading: TextKey; icon: IconName }> = {
  invoice: { heading: "search.group.invoices", icon: "sales" },
  item: { heading: "words.items", icon: "inventory" },
  customer: { heading: "words.customers", icon: "customers" },
  supplier: { heading: "nav.suppliersGroup", icon: "purchase" },
  expense: { heading: "words.expenses", icon: "expense" },
};

export const SEARCH_STATUS_LABELS: Readonly<Partial<Record<string, TextKey>>> = {
  draft: "words.draft",
  finalized: "search.status.finalized",
  voided: "words.voided",
  paid: "words.paid",
  pending: "search.status.pending",
  void: "search.status.void",
  inactive: "words.inactive",
  archived: "search.status.archived",
};

export const joinDetails = (parts: readonly (string | null | undefined)[]) =>
  parts.filter(Boolean).join(" · ");

export function searchResultTitle({ type, title, subtitle, code }: SearchResult): string {
  if (type === "invoice") return joinDetails([title, subtitle]);
  if (type === "expense") return joinDetails([code, title]);
  return title;
}

export function searchResultDetail(result: SearchResult, showBranch: boolean): string {
  const { type, subtitle, code, stock, branch } = result;
  const amount = result.amount && formatRupeesRounded(result.amount);
  if (type === "customer") return subtitle ?? "";
  if (type === "supplier") return joinDetails([subtitle, code]);
  if (type === "item") {
    return joinDetails([
      amount,
      stock && `${formatQty(stock)} ${translate("search.row.inStock")}`,
      code && `${translate("search.row.sku")} ${code}`,
    ]);
  }
  const status = SEARCH_STATUS_LABELS[result.status ?? ""];
  return joinDetails([
    amount,
    formatDayMonthYear(result.date),
    showBranch && branch ? branch : null,
    status && translate(status),
  ]);
}

/** Where a result leads: its form, or its view for those who may not change it. */
export function searchResultPaths({ type, id }: SearchResult): string[] {
  switch (type) {
    case "invoice":
      return [BILLING_ROUTES.bill(id)];
    case "customer":
      return [CUSTOMER_PATHS.edit(id), CUSTOMER_PATHS.view(id)];
    case "item":
      return [ITEM_ROUTES.edit(id), ITEM_ROUTES.view(id)];
    case "supplier":
      return [SUPPLIER_ROUTES.edit(id), SUPPLIER_ROUTES.ledgerOf(id)];
    case "expense":
      return [EXPENSE_ROUTES.edit(id), EXPENSE_ROUTES.list];
  }
}
