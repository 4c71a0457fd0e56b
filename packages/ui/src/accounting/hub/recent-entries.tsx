/*
 * Lists journal entries on the accounting hub, each as a button that opens its entry, with a link
 * to the full list in the section's header. RecentEntries owns the navigation and gives every
 * HubEntryRow a callback bound to that entry's id. The rows keep the order and number in which the
 * entries arrive; nothing is sorted or cut here.
 */
import { useNavigate } from "react-router";
import type { JournalEntrySummary } from "#shared/reports/accounting-overview.ts";
import { monthShortName } from "#shared/rules/business-date.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { originLabel } from "../labels.ts";
import { HubSection } from "./section.tsx";

export function RecentEntries({ entries }: { entries: readonly JournalEntrySummary[] }) {
  const navigate = useNavigate();
  // Built ahead of the markup because HubSection takes it as a prop and places it in the header
  // beside the title.
  const viewAll = (
    <Button
      variant="subtle"
      onClick={() => void navigate(ACCOUNTING_ROUTES.entries)}
      guide="accounting.hub.view-all-entries"
    >
      {translate("accounting.viewAll")}
      <Icon name="chevronRight" size={12} />
    </Button>
  );
  // The header and its link stay when there are no entries; only the note replaces the rows.
  return (
    <HubSection title={translate("accounting.recentEntries")} action={viewAll}>
      {entries.length === 0 && <p className="px-4 py-2 text-ink-3">{translate("accounting.noEntriesYet")}</p>}
      {entries.map((entry) => (
        <HubEntryRow
          key={entry.id}
          entry={entry}
          onOpen={() => void navigate(ACCOUNTING_ROUTES.entry(entry.id))}
        />
      ))}
    </HubSection>
  );
}

function HubEntryRow({ entry, onOpen }: { entry: JournalEntrySummary; onOpen: () => void }) {
  // The date is cut by position and must start as YYYY-MM-DD: 2024-03-09 gives the day 09 and the
  // month 03, which becomes 2 because monthShortName is called with a month counted from zero. The
  // main text falls from narration to sourceLabel to entryNumber, and an empty string is passed
  // over just like null.
  const { entryDate, entryNumber, narration, sourceLabel, isManual, amount } = entry;
  return (
    <button
      type="button"
      data-kb-row=""
      className="@container flex h-11 w-full items-center gap-3 border-t border-line-soft px-4 text-left hover:bg-hover focus-visible:-outline-offset-2"
      onClick={onOpen}
      {...guideId("accounting.hub.entry-row")}
    >
      <span className="w-7 flex-none text-center text-label leading-4 text-ink-3">
        <span className="block font-semibold text-ink-2">{entryDate.slice(8, 10)}</span>
        {monthShortName(Number(entryDate.slice(5, 7)) - 1)}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{narration || sourceLabel || entryNumber}</span>
        <span className="input-mono block truncate text-label text-ink-3">{entryNumber}</span>
      </span>
      <span className="@max-[22rem]:hidden">
        <ToneBadge>{originLabel(isManual)}</ToneBadge>
      </span>
      <span className="min-w-16 text-right font-medium">{formatRupeesRounded(amount)}</span>
    </button>
  );
}
