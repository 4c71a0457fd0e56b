import type { SUPPLIER_PAYMENT_METHODS } from "#shared/accounting/supplier-payments.ts";
import type { PurchaseReceiptResponse } from "#shared/commerce/deliveries.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import type { Delivery, DeliveryPayment } from "#ui/data/purchasing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { isAboveZero } from "#ui/purchasing/lines.ts";

/** Money handed over with the goods. */
export interface ReceivePayment {
  isOn: boolean;
  amount: string;
  method: (typeof SUPPLIER_PAYMENT_METHODS)[number];
}

export const NO_PAYMENT: ReceivePayment = { isOn: false, amount: "", method: "cash" };

/** Asked before the goods are posted: a payment that is refused then stands alone. */
export const canBePaid = (amount: string) => isAboveZero(amount) && MoneyString.safeParse(amount).success;

/** Tied to no delivery: the server decides what it settles. */
export const paymentOnDelivery = (
  { amount, method }: ReceivePayment,
  { id, receiptNumber }: PurchaseReceiptResponse,
  { supplierId, receivedAt: paymentDate }: Pick<Delivery, "supplierId" | "receivedAt">,
): DeliveryPayment => ({
  purchaseReceiptId: id,
  supplierId,
  amount,
  paymentMethod: method,
  paymentDate,
  memo: `${translate("purchasing.receive.paymentMemo")} ${receiptNumber}`,
});
