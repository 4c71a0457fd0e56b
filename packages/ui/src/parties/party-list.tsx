/*
 * Draws the list of one section of parties on top of the shared RecordList and supplies what
 * differs between sections: paths, guide names and texts, looked up in PARTY_LISTS by `section`.
 * PartyList passes its own props through and adds the create button, the import tool, the row
 * actions, a branch column and the footer. Rights decide what is built: creating hangs on the
 * section's permission, editing on `status.canEdit`. The ticked rows live in the store
 * `shown.ticks`, which the footer listens to and PartyList reads again when bulk editing starts.
 * Row actions, create buttons and the bulk bar sit inside NeedsConnection, which is told of
 * `isOffline`.
 */
import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import { useStore } from "zustand";
import { useBranchLabeler } from "#ui/data/branches.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { OFFLINE_LIST_LIMIT } from "#ui/data/offline-read.ts";
import { branchColumn } from "#ui/frame/branch-column.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { SplitButton } from "#ui/kit/button/split-button.tsx";
import { LoadMoreFooter, type PagedList, shownText } from "#ui/kit/list/load-more-footer.tsx";
import { BulkSelectionBar } from "#ui/kit/list/selection-bar.tsx";
import type { Ticks } from "#ui/kit/list/ticks.tsx";
import type { MenuAction, MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { useCreateShortcut } from "#ui/kit/shortcuts/create.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import type { FilterKinds } from "#ui/lists/filters.tsx";
import { RecordList, type RecordListProps } from "#ui/lists/record-list.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

interface ListedParty {
  id: string;
  name: string;
  /**
   * Read here for the branch column alone, and handed to the labeler as it is, null and undefined
   * included.
   */
  ownerBranchId?: string | null | undefined;
}

interface PartyListProps<
  Party extends ListedParty,
  Sort extends string,
  Name extends string,
  Kinds extends FilterKinds,
> extends Pick<
    RecordListProps<Party, Sort, Name, Kinds>,
    "shown" | "tab" | "tabs" | "total" | "unused" | "isOffline"
  > {
  section: PartySection;
  /**
   * One object serves RecordList, the footer's way to more rows, and the footer's check of
   * `firstPage`, where undefined means that nothing has been read yet.
   */
  list: RecordListProps<Party, Sort, Name, Kinds>["list"] & PagedList & { firstPage: unknown };
  /**
   * Extract keeps those members of the `opening` union that carry a `currentId`, so a list that
   * opens its rows in another way does not compile here. The row menu relies on `open` of this
   * same object.
   */
  profile: Extract<RecordListProps<Party, Sort, Name, Kinds>["opening"], { currentId: unknown }>;
  /**
   * `itemsFor` is asked for each row and may return an empty array; the row menu then drops the
   * separator too.
   */
  status: { canEdit: boolean; itemsFor: (party: Party) => readonly MenuAction[] };
  /** What a row's menu offers between the profile and the status. */
  menu: (party: Party, onEdit: (() => void) | undefined) => readonly MenuEntry[];
  /** For those who may take or pay out money. */
  onRecordPayment: ((party: Party) => void) | undefined;
}

/** The list of customers or suppliers, with all that leads on from it. */
export function PartyList<
  Party extends ListedParty,
  Sort extends string,
  Name extends string,
  Kinds extends FilterKinds,
>(props: PartyListProps<Party, Sort, Name, Kinds>) {
  const { section, shown, list, total, profile, status, menu, onRecordPayment, isOffline = false } = props;
  const { guide, one, paths } = PARTY_LISTS[section];
  const navigate = useNavigate();
  const canCreate = usePermission(`${section}.create`);
  // Where this gives no function, the list gets no branch column at all.
  const branchOf = useBranchLabeler(section);
  const add = () => void navigate(paths.new);

  const actions = (party: Party) => {
    // Undefined without the right to edit. That hides the edit button, and `menu` receives the
    // same undefined, so both follow one check.
    const onEdit = status.canEdit ? () => void navigate(paths.edit(party.id)) : undefined;
    const statusActions = status.itemsFor(party);
    return (
      <NeedsConnection active={isOffline}>
        {onEdit && (
          <IconButton
            icon="edit"
            label={translate("common.edit")}
            onClick={onEdit}
            guide={`${guide}.row-edit-btn`}
          />
        )}
        {onRecordPayment && (
          <IconButton
            icon="recordPayment"
            label={translate("ledger.recordPayment")}
            onClick={() => onRecordPayment(party)}
            guide={`${guide}.row-record-payment-btn`}
          />
        )}
        <RowMenu
          guide={`${guide}.row-more-btn`}
          items={[
            {
              label: translate(`${section}.rowMenu.viewProfile`),
              icon: "user",
              onSelect: () => profile.open(party),
            },
            ...menu(party, onEdit),
            ...(statusActions.length > 0 ? [{ kind: "separator" } as const, ...statusActions] : []),
          ]}
        />
      </NeedsConnection>
    );
  };

  // The props are spread first, so that `opening`, `total` and the others set after them win over
  // a prop of the same name. Bulk editing reads the ticks at the moment of the click and passes
  // them in the router's state under a key made from `one`: "customerIds" for customers,
  // "supplierIds" for suppliers. The page at `paths.bulkEdit` depends on that key.
  return (
    <RecordList
      {...props}
      opening={profile}
      // Of those that are looked for, the number is not known.
      total={shown.state.isNarrowed ? undefined : total}
      hiddenFields={useFieldConfig(one).data?.hiddenFields}
      create={canCreate && <NewPartyButton section={section} isOffline={isOffline} onAdd={add} />}
      tools={
        canCreate && (
          <Button
            variant="subtle"
            icon="importTray"
            onClick={() => void navigate(paths.import, { state: { openImport: true } })}
            guide={`${guide}.import-btn`}
          >
            {translate(`${section}.list.import`)}
          </Button>
        )
      }
      fixedColumns={branchOf ? [branchColumn((party: Party) => branchOf(party.ownerBranchId))] : []}
      actions={actions}
      first={canCreate && <FirstPartyButton section={section} onAdd={add} isOffline={isOffline} />}
      footer={
        <PartyListFooter
          section={section}
          ticks={shown.ticks}
          shown={list.rows.length}
          total={total}
          list={list}
          onBulkEdit={
            status.canEdit
              ? () => void navigate(paths.bulkEdit, { state: { [`${one}Ids`]: shown.ticks.getState() } })
              : undefined
          }
          isOffline={isOffline}
        />
      }
    />
  );
}

interface FirstPartyButtonProps {
  section: PartySection;
  onAdd: () => void;
  isOffline: boolean;
}

/**
 * Runs the same `onAdd` as the toolbar's button, but leaves the create key to NewPartyButton,
 * which binds it already.
 */
const FirstPartyButton = ({ section, onAdd, isOffline }: FirstPartyButtonProps): ReactNode => (
  <NeedsConnection active={isOffline}>
    <Button variant="ghost" icon="plus" onClick={onAdd} guide={`${PARTY_LISTS[section].guide}.empty-add-btn`}>
      {translate(`${section}.list.emptyCta`)}
    </Button>
  </NeedsConnection>
);

interface NewPartyButtonProps {
  section: PartySection;
  onAdd: () => void;
  isOffline: boolean;
}

/** Leads to the form, or to the grid for many at once; the create key does the first. */
function NewPartyButton({ section, onAdd, isOffline }: NewPartyButtonProps) {
  const { guide, one, paths } = PARTY_LISTS[section];
  const navigate = useNavigate();
  // A hook must run on every render, so being offline is told by null and not by skipping the
  // call. The key does not pass through the button below and needs its own check of `isOffline`.
  // As this component is mounted only with the right to create, the key is bound only then.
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
            // Goes straight to the grid, past `onAdd`, which leads to the form for one party.
            onSelect: () => void navigate(paths.bulkAdd),
            guide: `${guide}.bulk-add-btn`,
          },
        ]}
      />
    </NeedsConnection>
  );
}

interface PartyListFooterProps {
  section: PartySection;
  ticks: Ticks;
  /**
   * The number of rows loaded so far, not of those in the whole list.
   */
  shown: number;
  /**
   * Undefined while the number is not known; the noun is then chosen by `shown`.
   */
  total: number | undefined;
  list: PagedList & { firstPage: unknown };
  /** Takes the ticked rows to the grid, for those who may. */
  onBulkEdit: (() => void) | undefined;
  isOffline: boolean;
}

/** How much of the list is in view, and the way to more; with rows ticked, what can be done with them. */
function PartyListFooter(props: PartyListFooterProps) {
  const { section, ticks, shown, total, list, onBulkEdit, isOffline } = props;
  const { guide, one } = PARTY_LISTS[section];
  // Subscribes the footer to the ticks, so that it changes with each one. The `getState` in
  // PartyList does not subscribe and would not bring this about.
  const ticked = useStore(ticks);
  // Both must hold: without the right to edit, ticked rows leave the usual footer in place.
  // Clearing passes `true` to replace the state, because the state is the array itself and merging
  // an empty one into it would remove nothing.
  if (onBulkEdit && ticked.length > 0) {
    return (
      <NeedsConnection active={isOffline} className="contents!">
        <BulkSelectionBar
          count={ticked.length}
          onEdit={onBulkEdit}
          onClear={() => ticks.setState([], true)}
          list={list}
          guide={guide}
        />
      </NeedsConnection>
    );
  }
  // Only exactly one takes the singular: a total of 1 gives "words.customerOne", while 0 or 240
  // gives "words.customerMany". With the total undefined and 25 rows loaded, the 25 decides.
  const noun = translate(`words.${one}${(total ?? shown) === 1 ? "One" : "Many"}`);
  // The count waits for the first page, as a list still on its way would otherwise be announced as
  // having no rows. Offline, the notice appears from OFFLINE_LIST_LIMIT rows on, since a list that
  // has reached the limit may have been cut there.
  return (
    <LoadMoreFooter list={list} loadMoreGuide={`${guide}.load-more`}>
      {list.firstPage !== undefined && shownText(shown, total, noun)}
      {isOffline && shown >= OFFLINE_LIST_LIMIT && (
        <span className="text-warning-ink">{translate("common.offlineMode.capped")}</span>
      )}
    </LoadMoreFooter>
  );
}
