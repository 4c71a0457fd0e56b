import type { ComponentProps, ReactNode, RefObject } from "react";
import { useNavigate } from "react-router";
import { useBranchLabeler } from "#ui/data/branches.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { ListExportButton } from "#ui/export/list-export-button.tsx";
import { BranchHeadCell } from "#ui/frame/branch-column.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import type { ListFilterProps } from "#ui/kit/filters/use-filter-draft.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Answered } from "#ui/kit/list/answered.tsx";
import { ListPane, ListTabBar } from "#ui/kit/list/bars.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import type { PagedList } from "#ui/kit/list/load-more-footer.tsx";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { TableHeadCell } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { TickAllHead } from "#ui/kit/list/ticks.tsx";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";
import { NeedsConnection, OfflineBanner } from "#ui/kit/theme/connection.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import type { PartyListState, PartySort } from "./list-controls.ts";
import { EmptyPartyList } from "./list-empty.tsx";
import { PartyListFooter } from "./list-footer.tsx";
import type { PartyRowPlace } from "./list-row.tsx";
import { NewPartyButton } from "./new-party-button.tsx";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

interface ListedParty {
  id: string;
  ownerBranchId?: string | null | undefined;
}

interface PartyListProps<Party extends ListedParty, Filters extends object, Column extends string> {
  section: PartySection;
  controls: PartyListState<Filters>;
  list: PagedList & {
    firstPage: unknown;
    rows: readonly Party[];
    isPending: boolean;
    isError: boolean;
    isCurrent: boolean;
    error: unknown;
    refetch: () => unknown;
  };
  tabs: readonly ReactNode[];
  /** The tab in view, unless it holds everybody. */
  tabName: string | false | undefined;
  /** How many the tab holds, where that is known. */
  total: number | undefined;
  filterPanel: (panel: ListFilterProps<Filters>) => ReactNode;
  sorts: readonly SortOption<PartySort>[];
  exports: Pick<ComponentProps<typeof ListExportButton<Party>>, "right" | "filters" | "columns">;
  columns: ColumnPrefsControl<Column>;
  columnLabels: Readonly<Record<Column, string>>;
  inertColumns?: readonly string[];
  /** Of the columns between the name and the actions. */
  heads: readonly ReactNode[];
  row: (party: Party, place: PartyRowPlace) => ReactNode;
  profile: {
    currentId: string | null;
    open: (party: Party) => void;
    listRef: RefObject<HTMLDivElement | null>;
  };
  status: { canEdit: boolean; itemsFor: (party: Party) => readonly MenuAction[] };
  /** For those who may take or pay out money. */
  onRecordPayment: ((party: Party) => void) | undefined;
  isOffline?: boolean;
}

/** The list of customers or suppliers, with all that leads on from it. */
export function PartyList<Party extends ListedParty, Filters extends object, Column extends string>(
  props: PartyListProps<Party, Filters, Column>,
) {
  const { section, controls, list, tabName, total, heads, profile, status, isOffline = false } = props;
  const { guide, one, nameLabel, paths } = PARTY_LISTS[section];
  const navigate = useNavigate();
  const canCreate = usePermission(`${section}.create`);
  const { hiddenFields } = useFieldConfig(one).data ?? {};
  const branchOf = useBranchLabeler(section);
  const parties = list.rows;
  const { currentId } = profile;
  const add = () => void navigate(paths.new);

  return (
    <div ref={profile.listRef} className="flex min-h-0 min-w-0 flex-1 flex-col">
      <ListTabBar>
        {props.tabs}
        {canCreate && <NewPartyButton section={section} isOffline={isOffline} onAdd={add} />}
      </ListTabBar>
      <ListBar
        state={controls}
        searchLabel={translate(`${section}.list.searchPlaceholder`)}
        filterPanel={props.filterPanel}
        sorts={props.sorts}
        guide={guide}
        isOffline={isOffline}
      >
        <NeedsConnection active={isOffline} className="gap-2">
          {canCreate && (
            <Button
              type="button"
              variant="subtle"
              leftIcon={<Icon name="importTray" />}
              onClick={() => void navigate(paths.import, { state: { openImport: true } })}
              {...guideId(`${guide}.import-btn`)}
            >
              {translate(`${section}.list.import`)}
            </Button>
          )}
          <ListExportButton
            {...props.exports}
            tab={tabName}
            list={list}
            total={controls.isNarrowed ? undefined : total}
            hiddenFields={hiddenFields}
            isOfWholeShop
            fileBase={section}
            title={translate(`${section}.list.title`)}
            state={controls}
            guide={`${guide}.export-btn`}
          />
        </NeedsConnection>
        <ColumnsPopover
          columns={props.columns}
          labels={props.columnLabels}
          subtitle={translate(`${section}.list.columnsSub`)}
          fixed={[{ key: "name", label: translate(nameLabel) }]}
          inert={props.inertColumns}
          guide={guide}
        />
      </ListBar>
      {isOffline && <OfflineBanner message={translate("common.offlineMode.listLimited")} />}
      <ListPane>
        <Answered isCurrent={list.isCurrent}>
          <TableFrame
            list={list}
            whole={false}
            upTo={parties.findIndex(({ id }) => id === currentId)}
            columns={heads.length + (branchOf ? 4 : 3)}
            isEmpty={parties.length === 0}
            loadError={translate(`${section}.list.loadError`)}
            empty={
              <EmptyPartyList
                section={section}
                isNarrowed={controls.isNarrowed}
                isTab={Boolean(tabName)}
                onAdd={canCreate ? add : undefined}
                isOffline={isOffline}
              />
            }
            guide={`${guide}.table`}
            heads={
              <>
                <TickAllHead
                  ticks={controls.ticks}
                  rows={parties}
                  label={translate(`${section}.list.selectAll`)}
                />
                <SortableHeader
                  label={translate(nameLabel)}
                  field="name"
                  sort={controls.sort}
                  order={controls.order}
                  onSort={controls.turn}
                  inert={isOffline}
                />
                {branchOf && <BranchHeadCell />}
                {heads}
                <TableHeadCell className="w-28" />
              </>
            }
          >
            {parties.map((party) =>
              props.row(party, {
                branch: branchOf?.(party.ownerBranchId) ?? null,
                isCurrent: currentId === party.id,
                ticks: controls.ticks,
                onOpen: () => profile.open(party),
                onEdit: status.canEdit ? () => void navigate(paths.edit(party.id)) : undefined,
                onRecordPayment: props.onRecordPayment && (() => props.onRecordPayment?.(party)),
                statusActions: status.itemsFor(party),
                isOffline,
              }),
            )}
          </TableFrame>
        </Answered>
        <PartyListFooter
          section={section}
          controls={controls}
          shown={parties.length}
          total={total}
          list={list}
          onBulkEdit={
            status.canEdit
              ? () => void navigate(paths.bulkEdit, { state: { [`${one}Ids`]: controls.ticks.getState() } })
              : undefined
          }
          isOffline={isOffline}
        />
      </ListPane>
    </div>
  );
}
