/*
 * Draws one bill as a table row: a tick box, the chosen columns, and the actions when there are
 * any. BillListRow takes the tick state from the shared ticks by bill id and leaves the values to
 * BillListCell. RowActions decides which icons and menu items appear, while the actions themselves
 * arrive ready-made from the caller.
 */
import type { ListedBill } from "#ui/data/bills.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { RowName } from "#ui/kit/list/row-name.ts";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { type Ticks, turnTick, useIsTicked } from "#ui/kit/list/ticks.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import type { RecordRowProps } from "#ui/kit/record/beside-list.ts";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { ActionIcon, menuOf } from "../actions.tsx";
import type { BillColumn } from "./columns.ts";
import { BillListCell } from "./list-cell.tsx";
import type { OfferedActions } from "./use-bill-actions.tsx";

interface BillListRowProps {
  bill: ListedBill;
  /**
   * Cells are drawn in this order, so the table's header must follow the same one.
   */
  columns: readonly BillColumn[];
  /** None while a bill stands open beside the list: they are there then. */
  actions: OfferedActions | null;
  /**
   * Passed to NeedsConnection, which wraps the actions only: ticking and the cells do not depend
   * on it.
   */
  isOffline: boolean;
  ticks: Ticks;
  row: RecordRowProps;
}

/**
 * Clicks in the tick and action cells are stopped there, or they would bubble up to the row and
 * set off its own click handling as well.
 */
export function BillListRow(props: BillListRowProps) {
  const { bill, columns, actions, isOffline, ticks, row } = props;
  const isTicked = useIsTicked(ticks, bill.id);
  // Names the row for the tick box label and, through RowName, for the actions. It is empty when a
  // bill has neither number.
  const name = bill.billNumber ?? bill.draftNumber ?? "";
  // The row's props are spread first, so selected and className set here win over them. The
  // actions are hidden by opacity and not removed, which keeps them reachable by keyboard; they
  // show on hover, on focus within, on the current row, and at all times on devices without hover.
  return (
    <TableRow {...row} selected={isTicked} className="group cursor-default" {...guideId("billing.bills.row")}>
      <TableCell className="pr-0" onClick={(event) => event.stopPropagation()}>
        <CheckboxInput
          aria-label={`${translate("billing.bills.selectRow")} - ${name}`}
          className="align-middle"
          checked={isTicked}
          onChange={() => turnTick(ticks, bill.id)}
          {...guideId("billing.bills.select-row")}
        />
      </TableCell>
      {columns.map((column) => (
        <BillListCell key={column} column={column} bill={bill} />
      ))}
      {actions && (
        <TableCell align="right" className="pr-1.5! pl-0" onClick={(event) => event.stopPropagation()}>
          <span className="inline-flex justify-end opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 group-aria-current:opacity-100 [@media(hover:none)]:opacity-100">
            <NeedsConnection active={isOffline} className="relative">
              <span className="inline-flex items-center">
                <RowName value={name}>
                  <RowActions actions={actions} />
                </RowName>
              </span>
            </NeedsConnection>
          </span>
        </TableCell>
      )}
    </TableRow>
  );
}

/**
 * Has two shapes: a lone restore icon, or three icons followed by a menu.
 */
function RowActions({ actions }: { actions: OfferedActions }) {
  const { restore, recordPayment, startReturn, share } = actions;
  // Restore shuts out all else: when it is offered, the other actions are not drawn even if they
  // are set.
  if (restore) return <ActionIcon action={restore} guide="billing.bills.row-restore-btn" />;
  // The menu gets its items in two groups, with deleteDraft and void kept apart from the everyday
  // ones.
  return (
    <>
      <ActionIcon action={recordPayment} guide="billing.bills.record-payment-btn" />
      <ActionIcon action={startReturn} guide="billing.bills.row-return-btn" />
      <ActionIcon action={share} guide="billing.bills.row-share-btn" />
      <RowMenu
        guide="billing.bills.row-more-btn"
        menuGuide="billing.bills.row-more-menu"
        items={menuOf(
          [actions.edit, actions.duplicate, actions.print, actions.downloadPdf],
          [actions.deleteDraft, actions.void],
        )}
      />
    </>
  );
}
