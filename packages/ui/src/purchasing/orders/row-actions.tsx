import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { DetailIconButton } from "../action-button.tsx";
import { PURCHASE_ORDERS } from "./list.tsx";
import type { OrderActions, OrderRights } from "./use-order-rights.ts";

const { guide: GUIDE } = PURCHASE_ORDERS;

interface OrderRowActionsProps extends OrderActions {
  order: PurchaseOrderResponse;
  rights: OrderRights;
  onOpen: () => void;
}

export function OrderRowActions(props: OrderRowActionsProps) {
  const { order, rights, onEdit, onReceive, onPay, onCancel, onOpen } = props;
  const edit = rights.edits(order) ? () => onEdit(order) : undefined;
  const receive = rights.receives(order) ? () => onReceive(order) : undefined;
  const isOwed = order.paymentStatus === "pending" || order.paymentStatus === "partial";
  const menuItem = (label: string, act?: () => void) => ({ label, inert: !act, onSelect: () => act?.() });
  return (
    <>
      {rights.canCreate && (
        <DetailIconButton
          icon="edit"
          label={translate("common.edit")}
          onClick={edit}
          title={edit ? undefined : translate("purchasing.list.editOnlyDraft")}
          guide={`${GUIDE}.row-edit`}
        />
      )}
      {rights.canReceive && (
        <DetailIconButton
          icon="receiveItems"
          label={translate("purchases.receiveItems")}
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
          menuItem(translate("purchases.receiveItems"), receive),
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
    </>
  );
}
