import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { RowActionsCell } from "#ui/kit/list/row-actions-cell.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { type Ticks, turnTick, useIsTicked } from "#ui/kit/list/ticks.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import type { RecordRowProps } from "#ui/kit/record/beside-list.ts";
import { DetailIconButton } from "../action-button.tsx";
import { EditedBadge } from "../status-pills.tsx";
import { PurchaseOrderCell } from "./cell.tsx";
import type { PurchaseOrderColumn } from "./columns.ts";
import type { OrderActions, OrderRights } from "./use-order-rights.ts";

const GUIDE = "purchasing.purchase-orders";

interface PurchaseOrderRowProps extends OrderActions {
  order: PurchaseOrderResponse;
  alias: string | undefined;
  columns: readonly PurchaseOrderColumn[];
  row: RecordRowProps;
  ticks: Ticks;
  rights: OrderRights;
  /** Beside an open order the list leaves the actions to that. */
  hasActions: boolean;
  onOpen: () => void;
}

export function PurchaseOrderRow(props: PurchaseOrderRowProps) {
  const { order, alias, columns, row, ticks, hasActions } = props;
  const isSelected = useIsTicked(ticks, order.id);
  return (
    <TableRow {...row} selected={isSelected} className="group cursor-default" {...guideId(`${GUIDE}.row`)}>
      <TableCell onClick={(event) => event.stopPropagation()}>
        <CheckboxInput
          aria-label={`${translate("purchasing.list.selectOne")} - ${order.poNumber}`}
          className="align-middle"
          checked={isSelected}
          onChange={() => turnTick(ticks, order.id)}
          {...guideId(`${GUIDE}.select-row`)}
        />
      </TableCell>
      <TableCell title={order.poNumber} className="font-medium">
        <span className="input-mono mr-2">{order.poNumber}</span>
        <EditedBadge editCount={order.editCount} />
      </TableCell>
      {columns.map((column) => (
        <PurchaseOrderCell key={column} column={column} order={order} alias={alias} />
      ))}
      {hasActions && <ActionsCell {...props} />}
    </TableRow>
  );
}

function ActionsCell(props: PurchaseOrderRowProps) {
  const { order, rights, onEdit, onReceive, onPay, onCancel, onOpen } = props;
  const edit = rights.edits(order) ? () => onEdit(order) : undefined;
  const receive = rights.receives(order) ? () => onReceive(order) : undefined;
  const isOwed = order.paymentStatus === "pending" || order.paymentStatus === "partial";
  const menuItem = (label: string, act?: () => void) => ({ label, inert: !act, onSelect: () => act?.() });
  return (
    <RowActionsCell of={order.poNumber}>
      {rights.canCreate && (
        <DetailIconButton
          icon="edit"
          label={translate("purchasing.list.edit")}
          onClick={edit}
          title={edit ? undefined : translate("purchasing.list.editOnlyDraft")}
          guide={`${GUIDE}.row-edit`}
        />
      )}
      {rights.canReceive && (
        <DetailIconButton
          icon="receiveItems"
          label={translate("purchasing.list.receive")}
          onClick={receive}
          title={receive ? undefined : translate("purchasing.list.receiveOnlySent")}
          guide={`${GUIDE}.row-receive`}
        />
      )}
      {rights.canPay && isOwed && (
        <DetailIconButton
          icon="recordPayment"
          label={translate("purchasing.list.recordPayment")}
          onClick={() => onPay(order)}
          guide={`${GUIDE}.row-record-payment`}
        />
      )}
      <RowMenu
        size={28}
        guide={`${GUIDE}.row-more`}
        items={[
          menuItem(translate("purchasing.list.view"), onOpen),
          menuItem(translate("purchasing.list.editOrder"), edit),
          menuItem(translate("purchasing.list.receive"), receive),
          { kind: "separator" },
          {
            ...menuItem(
              translate("purchasing.list.cancelOrder"),
              rights.cancels(order) ? () => onCancel(order) : undefined,
            ),
            danger: true,
          },
        ]}
      />
    </RowActionsCell>
  );
}
