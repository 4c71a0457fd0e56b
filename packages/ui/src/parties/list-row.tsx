import type { ReactNode } from "react";
import { BranchCell } from "#ui/frame/branch-column.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { TickCell, type Ticks, useIsTicked } from "#ui/kit/list/ticks.tsx";
import type { MenuAction, MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { PARTY_LISTS, type PartySection } from "./sections.ts";

/** What a list gives each of its rows beside the party. */
export interface PartyRowPlace {
  /** Null when the list has no branch column. */
  branch: string | null;
  /** Its profile is open. */
  isCurrent: boolean;
  ticks: Ticks;
  onOpen: () => void;
  /** For those who may change parties. */
  onEdit: (() => void) | undefined;
  /** For those who may take or pay out money. */
  onRecordPayment: (() => void) | undefined;
  /** Archive and delete, for those who may. */
  statusActions: readonly MenuAction[];
  isOffline: boolean;
}

interface PartyRowProps extends PartyRowPlace {
  section: PartySection;
  id: string;
  name: string;
  phone: string | null;
  /** In place of the one that the name has everywhere. */
  colour?: string;
  /** Beside the name. */
  badge?: ReactNode;
  /** What the row's menu offers between the profile and the status. */
  menu: readonly MenuEntry[];
  /** The cells between the name and the actions. */
  children: ReactNode;
}

/** A customer or supplier in a list. */
export function PartyRow(props: PartyRowProps) {
  const { section, id, name, phone, colour, badge, branch, isCurrent, ticks, onOpen } = props;
  const { onEdit, onRecordPayment, menu, statusActions, isOffline, children } = props;
  const { guide } = PARTY_LISTS[section];
  return (
    <TableRow
      selected={useIsTicked(ticks, id)}
      current={isCurrent}
      className="group cursor-default"
      onClick={onOpen}
      onKeyDown={walkFromRow}
      {...guideId(`${guide}.row`)}
    >
      <TickCell ticks={ticks} id={id} name={name} />
      <TableCell>
        <div className="flex items-center gap-2">
          <Avatar name={name} colour={colour} />
          <div className="min-w-0">
            <div className="flex items-center gap-2">
              <span className="truncate font-medium" title={name}>
                {name}
              </span>
              {badge}
            </div>
            <div className="truncate text-label text-ink-3">{phone}</div>
          </div>
        </div>
      </TableCell>
      {branch !== null && <BranchCell label={branch} />}
      {children}
      <RowActionsCell of={name}>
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
              onClick={onRecordPayment}
              guide={`${guide}.row-record-payment-btn`}
            />
          )}
          <RowMenu
            guide={`${guide}.row-more-btn`}
            items={[
              { label: translate(`${section}.rowMenu.viewProfile`), icon: "user", onSelect: onOpen },
              ...menu,
              ...(statusActions.length > 0 ? [{ kind: "separator" } as const, ...statusActions] : []),
            ]}
          />
        </NeedsConnection>
      </RowActionsCell>
    </TableRow>
  );
}
