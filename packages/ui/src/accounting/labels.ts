/*
 * Turns account types, entry sources and the manual or automatic origin of an entry into display
 * text, so that screens need not build the translation keys themselves.
 */
import type { AccountType } from "#shared/accounting/accounts.ts";
import type { JournalSourceType } from "#shared/accounting/journal-sources.ts";
import { translate } from "#ui/i18n/translate.ts";

/**
 * Texts are looked up once, when the module loads. The Record type demands a label for each
 * AccountType, so a new type fails to compile until it is named here; "expense" is accepted
 * besides.
 */
export const ACCOUNT_TYPE_LABELS: Readonly<Record<AccountType | "expense", string>> = {
  asset: translate("accounting.types.asset"),
  liability: translate("accounting.types.liability"),
  equity: translate("accounting.types.equity"),
  income: translate("accounting.types.income"),
  cogs: translate("accounting.types.cogs"),
  direct_expense: translate("accounting.types.directExpense"),
  indirect_expense: translate("accounting.types.indirectExpense"),
  expense: translate("accounting.types.expense"),
};

/** What an entry was made for: its document where it has one, else its kind. */
export const journalSourceText = (entry: { sourceLabel: string | null; sourceType: JournalSourceType }) =>
  entry.sourceLabel || translate(`accounting.source.${entry.sourceType}`);

export const originLabel = (isManual: boolean) =>
  translate(isManual ? "accounting.manual" : "accounting.auto");
