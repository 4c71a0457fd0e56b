/*
 * Draws the side column of the delivery form: payment, notes, the worth of the goods and the
 * buttons. It keeps no state of its own; values come from the form, and payment edits go back
 * through its `change`. Whether a receipt is already `posted` decides what the main button says
 * and whether the note on an unpaid delivery appears.
 */
import { SUPPLIER_PAYMENT_METHODS } from "#shared/accounting/supplier-payments.ts";
import { toRupees } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { formatAmount, formatRupees } from "#ui/lib/money-format.ts";
import { PurchaseRail, RailButtons } from "#ui/purchasing/rail.tsx";
import { canBePaid, type ReceivePayment } from "./payment.ts";
import { postedUnpaidText } from "./posting.ts";
import type { DeliveryForm } from "./use-delivery-form.ts";

const GUIDE = "purchasing.receive";

/** What the goods are worth, the money handed over with them, and the button that posts both. */
export function ReceiveRail({ form }: { form: DeliveryForm }) {
  const { goods, canPay, totalWithGst, canSave, isBusy, error, save, close } = form;
  const { payment, posted } = form.values;
  // The button calls `save` in all three cases; only its word differs. Once a receipt exists,
  // saving reuses it instead of posting the goods again, so what is left is the payment, or
  // nothing but leaving if the payment is switched off.
  const postLabel = !posted
    ? "purchasing.receive.post"
    : payment.isOn
      ? "words.recordPayment"
      : "common.close";
  // The receipt is set in the middle of saving, before the payment is sent. Without the check on
  // `isBusy` the unpaid note would flash up during a save that goes well.
  return (
    <PurchaseRail className="w-67">
      {canPay && <PaymentFields form={form} />}
      <span className="flex-1" />
      {posted && !isBusy && <Note tone="warning">{postedUnpaidText(posted)}</Note>}
      {error && <Note tone="danger">{error}</Note>}
      <Plate
        label={translate("purchasing.receive.goodsValue")}
        amount={formatAmount(toRupees(goods.value))}
        note={goods.hasHiddenCosts ? translate("purchasing.receive.lastPriceLeftOut") : undefined}
        also={
          goods.hasHiddenCosts || totalWithGst === null
            ? undefined
            : { label: translate("purchasing.receive.withGst"), amount: formatRupees(totalWithGst) }
        }
      />
      <RailButtons
        label={translate(isBusy ? "common.saving" : postLabel)}
        canSave={canSave}
        onSave={() => void save("save")}
        onLeave={close}
        guides={[`${GUIDE}.post-btn`, `${GUIDE}.cancel-btn`]}
      />
    </PurchaseRail>
  );
}

function PaymentFields({ form: { values, change, isBusy } }: { form: DeliveryForm }) {
  const { payment } = values;
  const { isOn, amount, method } = payment;
  // The payment is replaced as a whole, so callers spread the current one first. Switching it off
  // therefore keeps the amount and method for when it is switched on again; `isOn` alone decides
  // whether money is recorded.
  const setPayment = (changed: ReceivePayment) => change({ payment: changed });
  const amountLabel = translate("purchasing.receive.amountPaid");
  // Inert while saving, so the payment cannot be altered while it is being sent. An empty amount
  // is not marked as invalid, yet the form still counts it as missing; "0" is marked at once.
  return (
    <section className="grid gap-2" inert={isBusy}>
      <ToggleSwitch
        checked={isOn}
        onChange={(next) => setPayment({ ...payment, isOn: next })}
        label={translate("purchasing.receive.recordPayment")}
        guide={`${GUIDE}.record-payment-toggle`}
      />
      {isOn && (
        <>
          <div className="grid grid-cols-2 gap-2">
            <TextInput
              className="text-right"
              inputMode="decimal"
              isMoney
              aria-label={amountLabel}
              placeholder={amountLabel}
              invalid={amount.trim() !== "" && !canBePaid(amount)}
              value={amount}
              onChange={({ target }) => setPayment({ ...payment, amount: target.value })}
              guide={`${GUIDE}.payment-amount`}
            />
            <SelectInput
              aria-label={translate("purchasing.receive.paidBy")}
              value={method}
              onChange={({ target }) => {
                // The field gives back a plain string. Looking it up in the list yields a value of
                // the method's own type without a cast, and a string that is not in the list
                // leaves the method as it was.
                const chosen = SUPPLIER_PAYMENT_METHODS.find((known) => known === target.value);
                if (chosen) setPayment({ ...payment, method: chosen });
              }}
            >
              <Options
                of={SUPPLIER_PAYMENT_METHODS}
                text={(known) => translate(`purchasing.receive.method.${known}`)}
              />
            </SelectInput>
          </div>
          <p className="text-label text-ink-3">{translate("purchasing.receive.paymentNote")}</p>
        </>
      )}
    </section>
  );
}
