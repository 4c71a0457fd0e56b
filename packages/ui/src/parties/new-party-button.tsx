/*
 * Offers the ways to add parties in one split button: its main part and the first menu entry call
 * `onAdd`, the second entry opens the page for adding in bulk. The create shortcut runs that same
 * `onAdd`, so key and button lead to one place. The section picks the texts, guide ids and path.
 */
import { useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { SplitButton } from "#ui/kit/button/split-button.tsx";
import { useCreateShortcut } from "#ui/kit/shortcuts/create.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

interface NewPartyButtonProps {
  section: PartySection;
  onAdd: () => void;
  isOffline: boolean;
}

/** Leads to the form, or to the grid for many at once; the create key does the first. */
export function NewPartyButton({ section, onAdd, isOffline }: NewPartyButtonProps) {
  const { guide, one, paths } = PARTY_LISTS[section];
  const navigate = useNavigate();
  // The key does not pass through `NeedsConnection`, which wraps the button alone, so offline it
  // is given null instead of the handler. The choice is made in the argument because a hook must
  // not be called conditionally.
  useCreateShortcut(isOffline ? null : onAdd);
  return (
    <NeedsConnection active={isOffline}>
      <SplitButton
        size="toolbar"
        label={translate(`${section}.list.new`)}
        onClick={onAdd}
        guide={`${guide}.new-${one}-btn`}
        caretLabel={translate(`${section}.list.moreOptions`)}
        caretGuide={`${guide}.new-${one}-caret`}
        menuGuide={`${guide}.new-${one}-menu`}
        actions={[
          {
            label: translate(`${section}.list.addSingle`),
            hint: translate(`${section}.list.addSingleHint`),
            icon: "plus",
            onSelect: onAdd,
          },
          {
            label: translate(`${section}.list.addBulk`),
            hint: translate(`${section}.list.addBulkHint`),
            icon: "columns",
            // `void` drops what `navigate` returns, which can be a promise.
            onSelect: () => void navigate(paths.bulkAdd),
            guide: `${guide}.bulk-add-btn`,
          },
        ]}
      />
    </NeedsConnection>
  );
}
