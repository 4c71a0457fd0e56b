import { isManualJournalSource } from "#shared/accounting/journal-sources.ts";
import type { JournalEntryResponse } from "#shared/accounting/journals.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import type { JournalEntrySummary } from "#shared/reports/accounting-overview.ts";
import type { Entry } from "../books.ts";
import { seededId } from "../seed/ids.ts";
import type { Shop } from "../store.ts";

/** A line as it is read: its amount on one of the two sides. */
export const sidesOf = (paise: Paise) => ({
  debit: toRupees(paise > 0n ? paise : 0n),
  credit: toRupees(paise < 0n ? -paise : 0n),
});

export const entryAmount = ({ lines }: Pick<Entry, "lines">) =>
  toRupees(lines.reduce((sum, { paise }) => (paise > 0n ? sum + paise : sum), 0n));

export const entrySummary = (entry: Entry): JournalEntrySummary => ({
  id: entry.id,
  entryNumber: entry.number,
  entryDate: entry.date,
  sourceType: entry.source.type,
  sourceId: entry.source.id,
  sourceLabel: entry.source.number,
  narration: entry.narration,
  amount: entryAmount(entry),
  isManual: isManualJournalSource(entry.source.type),
});

export function entryResponse(shop: Shop, entry: Entry): JournalEntryResponse {
  const { amount: total, isManual: _, ...header } = entrySummary(entry);
  return {
    ...header,
    reversesEntryId: entry.reverses,
    totalDebit: total,
    totalCredit: total,
    lines: entry.lines.map((line, position) => {
      const { accountId, paise, memo = null, customerId = null, supplierId = null } = line;
      const { code: accountCode, name: accountName } = shop.accounts.find(accountId);
      const account = { accountId, accountCode, accountName };
      const id = seededId(entry.id, position);
      return { ...account, ...sidesOf(paise), id, memo, customerId, supplierId, position };
    }),
    createdAt: entry.createdAt,
  };
}
