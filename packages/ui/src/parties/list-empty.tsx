/*
 * Picks what stands in place of the rows when a list of customers or suppliers has none to show.
 * The cases are tried in order: nothing matched what was looked for, the open tab holds nobody
 * now, or there are no parties at all. The last one alone gets an icon, a hint and, where the
 * caller passes `onAdd`, a button to add somebody.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

interface EmptyPartyListProps {
  section: PartySection;
  /** Something was looked for, and there is none. */
  isNarrowed: boolean;
  /** A tab holds some of them alone. */
  isTab: boolean;
  /** Without it nobody can be added. */
  onAdd?: (() => void) | undefined;
  /**
   * Bears on the add button alone; the notices read the same either way.
   */
  isOffline: boolean;
}

export function EmptyPartyList({ section, isNarrowed, isTab, onAdd, isOffline }: EmptyPartyListProps) {
  // Goes before the tab: with both flags set, a search inside a tab is answered with the words on
  // no results.
  if (isNarrowed) return <ListNotice title={translate(`${section}.list.noResults`)} />;
  if (isTab) return <ListNotice title={translate("common.noneNow")} />;
  return (
    <ListNotice
      icon={section === "customers" ? "customers" : "supplier"}
      title={translate(`${section}.list.empty`)}
      hint={translate(`${section}.list.emptyHint`)}
    >
      {onAdd && (
        <NeedsConnection active={isOffline}>
          <Button
            type="button"
            variant="ghost"
            leftIcon={<Icon name="plus" />}
            onClick={onAdd}
            {...guideId(`${PARTY_LISTS[section].guide}.empty-add-btn`)}
          >
            {translate(`${section}.list.emptyCta`)}
          </Button>
        </NeedsConnection>
      )}
    </ListNotice>
  );
}
