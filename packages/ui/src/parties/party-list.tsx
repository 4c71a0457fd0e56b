import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import { useBranchLabeler } from "#ui/data/branches.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { branchColumn } from "#ui/frame/branch-column.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import type { PagedList } from "#ui/kit/list/load-more-footer.tsx";
import type { MenuAction, MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import type { FilterKinds } from "#ui/lists/filters.tsx";
import { RecordList, type RecordListProps } from "#ui/lists/record-list.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { PartyListFooter } from "./list-footer.tsx";
import type { PartySort } from "./list-kind.tsx";
import { NewPartyButton } from "./new-party-button.tsx";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

interface ListedParty {
  id: string;
  name: string;
  ownerBranchId?: string | null | undefined;
}

type ListProps<Party extends ListedParty, Name extends string, Kinds extends FilterKinds> = RecordListProps<
  Party,
  PartySort,
  Name,
  Kinds
>;

interface PartyListProps<Party extends ListedParty, Name extends string, Kinds extends FilterKinds>
  extends Pick<ListProps<Party, Name, Kinds>, "shown" | "tab" | "tabs" | "total" | "unused" | "isOffline"> {
  section: PartySection;
  list: ListProps<Party, Name, Kinds>["list"] & PagedList & { firstPage: unknown };
  profile: Extract<ListProps<Party, Name, Kinds>["opening"], { currentId: unknown }>;
  status: { canEdit: boolean; itemsFor: (party: Party) => readonly MenuAction[] };
  /** What a row's menu offers between the profile and the status. */
  menu: (party: Party, onEdit: (() => void) | undefined) => readonly MenuEntry[];
  /** For those who may take or pay out money. */
  onRecordPayment: ((party: Party) => void) | undefined;
}

/** The list of customers or suppliers, with all that leads on from it. */
export function PartyList<Party extends ListedParty, Name extends string, Kinds extends FilterKinds>(
  props: PartyListProps<Party, Name, Kinds>,
) {
  const { section, shown, list, total, profile, status, menu, onRecordPayment, isOffline = false } = props;
  const { guide, one, paths } = PARTY_LISTS[section];
  const navigate = useNavigate();
  const canCreate = usePermission(`${section}.create`);
  const branchOf = useBranchLabeler(section);
  const add = () => void navigate(paths.new);

  const actions = (party: Party) => {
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

const FirstPartyButton = ({ section, onAdd, isOffline }: FirstPartyButtonProps): ReactNode => (
  <NeedsConnection active={isOffline}>
    <Button variant="ghost" icon="plus" onClick={onAdd} guide={`${PARTY_LISTS[section].guide}.empty-add-btn`}>
      {translate(`${section}.list.emptyCta`)}
    </Button>
  </NeedsConnection>
);
