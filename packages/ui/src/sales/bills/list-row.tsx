import type { KeyboardEvent, ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { focusKeyboardRow } from "#ui/kit/list/keyboard-rows.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import type { BillColumn } from "./columns.ts";
import { BillListCell, type ListedBill } from "./list-cell.tsx";
import { BillMoreMenu } from "./more-menu.tsx";
import { menuOf, type OfferedActions } from "./use-bill-actions.tsx";

interface BillListRowProps {
  bill: ListedBill;
  columns: readonly BillColumn[];
  actions: OfferedActions;
  isOffline: boolean;
  isSelected: boolean;
  onSelect: () => void;
  /** Open beside the list. */
  isCurrent: boolean;
  /** Another bill is open beside the list: the focus leafs on to this one. */
  follows: boolean;
  onOpen: () => void;
}

export function BillListRow(props: BillListRowProps) {
  const { bill, columns, actions, isOffline, isSelected, onSelect, isCurrent, follows, onOpen } = props;
  return (
    <TableRow
      selected={isSelected}
      current={isCurrent}
      className="group cursor-default"
      onClick={(event) => {
        focusKeyboardRow(event.currentTarget);
        onOpen();
      }}
      onFocus={(event) => {
        if (follows && event.target === event.currentTarget) onOpen();
      }}
      onKeyDown={walkFromRow}
      {...guideId("billing.bills.row")}
    >
      <TableCell onClick={(event) => event.stopPropagation()}>
        <CheckboxInput
          aria-label={translate("billing.bills.selectRow")}
          className="align-middle"
          checked={isSelected}
          onChange={onSelect}
          {...guideId("billing.bills.select-row")}
        />
      </TableCell>
      {columns.map((column) => (
        <BillListCell key={column} column={column} bill={bill} />
      ))}
      <TableCell align="right" onClick={(event) => event.stopPropagation()}>
        <NeedsConnection active={isOffline}>
          <span className="inline-flex items-center justify-end opacity-0 group-hover:opacity-100 group-focus-within:opacity-100 group-aria-current:opacity-100 [@media(hover:none)]:opacity-100">
            <RowActions actions={actions} />
          </span>
        </NeedsConnection>
      </TableCell>
    </TableRow>
  );
}

/** The arrow keys also go on from a row that was clicked, not only from one reached from the search. */
function walkFromRow(event: KeyboardEvent<HTMLTableRowElement>): void {
  const row = event.currentTarget;
  if (event.defaultPrevented || event.target !== row) return;
  const next =
    event.key === "ArrowDown"
      ? row.nextElementSibling
      : event.key === "ArrowUp"
        ? row.previousElementSibling
        : null;
  if (!(next instanceof HTMLTableRowElement)) return;
  event.preventDefault();
  focusKeyboardRow(next);
}

function RowActions({ actions }: { actions: OfferedActions }) {
  const { restore, recordPayment, startReturn, share } = actions;
  if (restore) return <BillRowIconButton action={restore} guide="billing.bills.row-restore" />;
  return (
    <>
      {recordPayment && <BillRowIconButton action={recordPayment} guide="billing.bills.record-payment-btn" />}
      {startReturn && <BillRowIconButton action={startReturn} guide="billing.bills.row-return-btn" />}
      {share && <BillRowIconButton action={share} guide="billing.bills.row-share-btn" />}
      <BillMoreMenu
        guide="billing.bills.row-more"
        items={menuOf(
          [actions.edit, actions.duplicate, actions.print, actions.downloadPdf],
          [actions.deleteDraft, actions.void],
        )}
      />
    </>
  );
}

/** An action that its picture is enough for. */
export function BillRowIconButton({ action, guide }: { action: MenuAction; guide: string }): ReactNode {
  const { label, icon, inert, onSelect } = action;
  return (
    <button
      type="button"
      title={label}
      aria-label={label}
      disabled={inert}
      className={ICON_BUTTON_CLASS}
      onClick={onSelect}
      {...guideId(guide)}
    >
      {icon && <Icon name={icon} />}
    </button>
  );
}
